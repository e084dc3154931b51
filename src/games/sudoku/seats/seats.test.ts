// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { SOCKET_EVENT } from '#core/events.ts';
import { open } from '#halls/testing/screen.ts';
import { CSocket } from '#net/socket/socket.ts';
import { CTableMgr } from '#play/tables/table-manager.ts';
import { ME, RIVAL, TestTable } from '#play/testing/table.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { UISudokuSeatHall } from './seat-hall.tsx';
import { UISudokuWaitTable } from './wait-table.tsx';

const type = GameKind.sudoku;
/**
 * Addresses a pushed message to the user.
 */
const toMe = { to_id: [ME] };
/**
 * Builds a desk of rule 3 at a gold table, where each player's name is simply his id.
 */
const desk = (deskId: number, ...ids: string[]) => ({
  deskId,
  ruleId: 3,
  gt: GameGt.GOLD,
  playerDTOList: ids.map((playerId) => ({ playerId, nickName: playerId })),
});
let table: TestTable;

// Each test gets its own table and a newly initialised manager. Vitest runs the returned function
// as clean-up after the test.
beforeEach(() => {
  table = new TestTable(type);
  CTableMgr.init();
  return () => CTableMgr.clear();
});

/**
 * Keeps the order of sending, so the assertions check sequence as well as content.
 */
const sentOps = () => table.sent().map(({ op }) => op);

it('offers to try again when the room does not answer, rejoins after a login, and leaves desk and room', async () => {
  const hall = new UISudokuSeatHall();
  const { control, tap } = await open(hall, { rule: { id: 3, type }, isReconnect: false });
  // Exactly the time join() waits before it sets overdue, which brings up the retry button.
  vi.advanceTimersByTime(8000);
  await tap('btn_retry');
  table.push(GameOp.JOIN_ROOM, { ruleId: 3, type, deskDtoList: [desk(2, ME), desk(1)] }, toMe);
  // The room lists desk 2 before desk 1, so the pattern proves the sorting. The ready button at
  // the end belongs to desk 2, where the user sits.
  expect(control('panel_desk')?.textContent).toMatch(/^1号桌.*2号桌.*准备$/);
  // He sits at desk 2, so this tap on desk 1 must ask for a change and not a join.
  await tap('box_seat1');
  CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS);
  hall.onDisable();
  const { JOIN_ROOM, CHANGE_TABLE, LEAVE_TABLE, LEAVE_ROOM } = GameOp;
  // The joins come from opening, retrying and the login. The change stands between the last two,
  // and disabling leaves the desk before the room.
  expect(sentOps()).toEqual([JOIN_ROOM, JOIN_ROOM, CHANGE_TABLE, JOIN_ROOM, LEAVE_TABLE, LEAVE_ROOM]);
});

it('follows the rival at the waiting table, and goes back to the hall on leaving', async () => {
  // The screen needs a desk when it opens, or it would not ask for the desk's details.
  CTableMgr.gameDeskInfo = desk(2);
  const { control } = await open(new UISudokuWaitTable(), true);
  const waiting = () => control('img_wait')?.textContent;
  table.push(GameOp.DESK_INFO, desk(2, ME, RIVAL), toMe);
  // Opening asks for the details, and their arrival sends the ready request because the screen's
  // data is true.
  expect(sentOps()).toEqual([GameOp.DESK_INFO, GameOp.PLAYER_READY]);
  expect(waiting()).toBe('等待他人准备...');
  table.push(GameOp.PLAYER_READY, { isReady: 1 }, { ...toMe, from_id: RIVAL });
  // With the rival ready there is nothing left to wait for, so the text is empty. The user is not
  // ready yet and may still leave.
  expect([waiting(), control('btn_leave')]).toEqual(['', expect.anything()]);
  table.push(GameOp.PLAYER_READY, { isReady: 1 }, { ...toMe, from_id: ME });
  expect([control('btn_leave'), control('btn_cancel_ready')]).toEqual([null, expect.anything()]);
  table.push(GameOp.LEAVE_TABLE, {}, { ...toMe, from_id: RIVAL });
  expect(waiting()).toBe('等待他人进入...');
  // His own departure, unlike the rival's, closes the waiting and opens the hall with the same
  // rule.
  table.push(GameOp.LEAVE_TABLE, {}, { ...toMe, from_id: ME });
  expect(table.screens.get('SudokuSeatHall')?.data).toMatchObject({ rule: { id: 3 } });
});
