/*
 * Drives the table manager with pushed server messages through a TestTable, and checks the desk,
 * room and player list that it holds, the ready request that it sends and the games that it opens.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { Dispatcher, TABLE_EVENT } from '#core/events.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { BoardGameMgr } from '../online/manager.ts';
import { CGameMgr } from '../router.ts';
import { ME, RIVAL, TestTable } from '../testing/table.ts';
import { CTableMgr } from './table-manager.ts';

const desk = (deskId: number, ...ids: string[]) => ({
  deskId,
  ruleId: 3,
  playerDTOList: ids.map((playerId) => ({ playerId })),
});
const ROOM = { ruleId: 3, type: GameKind.sudoku, deskDtoList: [desk(4, RIVAL), desk(5, ME)] };
const toMe = { to_id: [ME] };
let table: TestTable;

// Vitest runs the function returned here after each test; the manager is one shared object and
// would otherwise carry its state over.
beforeEach(() => {
  table = new TestTable(GameKind.sudoku);
  CTableMgr.init();
  return () => CTableMgr.clear();
});

it('follows the own desk through the room, before the screens hear of it', () => {
  const seen: unknown[] = [];
  CTableMgr.listen(Dispatcher, TABLE_EVENT.JOIN_ROOM, () => seen.push(CTableMgr.deskId));
  // Addressed to the rival alone, so it must leave no trace: `seen` ends up with one entry.
  table.push(GameOp.JOIN_ROOM, ROOM, { to_id: [RIVAL] });
  table.push(GameOp.JOIN_ROOM, ROOM, toMe);
  expect(seen).toEqual([5]);

  table.push(GameOp.DESK_CHANGE, desk(4, RIVAL, ME));
  expect(CTableMgr.roomInfo?.deskDtoList?.[0]).toEqual(desk(4, RIVAL, ME));
  // Without from_id the message does not say that this player left, so the desk stays. With it the
  // desk is dropped, but the room's ruleId is kept.
  table.push(GameOp.LEAVE_TABLE, {}, toMe);
  expect(CTableMgr.deskId).toBe(4);
  table.push(GameOp.LEAVE_TABLE, {}, { ...toMe, from_id: ME });
  expect([CTableMgr.deskId, CTableMgr.ruleId]).toEqual([undefined, 3]);
  table.push(GameOp.JOIN_ROOM, ROOM, toMe);
  // A room without the player's own desk clears the desk that the push before had set.
  table.push(GameOp.JOIN_ROOM, { ...ROOM, deskDtoList: [] }, toMe);
  expect(CTableMgr.deskId).toBeUndefined();
  table.push(GameOp.LEAVE_ROOM, {}, toMe);
  expect([CTableMgr.roomInfo, CTableMgr.ruleId]).toEqual([undefined, undefined]);
});

it('marks a quick-started player ready, and unlocks when that is refused', async () => {
  table.push(GameOp.JOIN_ROOM, ROOM, toMe);
  table.push(GameOp.TABLE_FAST_START, desk(6, ME), toMe);
  expect(table.sent()).toMatchObject([{ op: GameOp.PLAYER_READY, body: { ruleId: 3, deskId: 6, isReady: 1 } }]);
  expect(uiloading.locked).toBe(true);
  // The lock stays on until the answer; a code of 2 releases it and shows the message.
  await table.answer(GameOp.PLAYER_READY, undefined, { ...toMe, code: 2, msg: '金币不足' });
  expect([uiloading.locked, table.toasts]).toEqual([false, ['金币不足']]);
});

it('keeps the list of players current', () => {
  table.push(GameOp.ROOM_ONLIE, [{ playerId: 'a' }, { playerId: 'b' }]);
  table.push(GameOp.ROOM_CHANGE, { playerId: 'c' });
  table.push(GameOp.ROOM_CHANGE, { playerId: 'b', status: 2 });
  table.push(GameOp.ROOM_CHANGE, { playerId: 'a', online: 1 });
  table.push(GameOp.ROOM_CHANGE, { playerId: 'x', online: 1 });
  // 'b' was changed in place, 'a' was dropped by its online of 1, 'c' was added, and the unknown
  // 'x' was ignored.
  expect(CTableMgr.playerList).toEqual([{ playerId: 'b', status: 2 }, { playerId: 'c' }]);
});

it('opens a started sudoku game, but not one that is being replayed', () => {
  const startSeatGame = vi.fn();
  const manager = Object.assign(new BoardGameMgr(GameKind.go, vi.fn()), { startSeatGame });
  CGameMgr.register(GameKind.sudoku, manager);
  // Three starts are delivered: a replayed one under GameKind.unknown, one of another kind, and a
  // live sudoku one. Only the last may reach startSeatGame.
  const replayed = { op: GameOp.GAME_START, code: 1, body: JSON.stringify({ t: GameKind.sudoku }) };
  CSocket.event(FConst.gameEvent.get(GameOp.GAME_START), replayed, GameKind.unknown);
  table.push(GameOp.GAME_START, { t: GameKind.go });
  table.push(GameOp.GAME_START, { t: GameKind.sudoku });
  expect(startSeatGame).toHaveBeenCalledOnce();
});
