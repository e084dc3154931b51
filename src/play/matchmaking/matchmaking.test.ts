// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { forgetLeft } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { enterRoom } from '../model/room.ts';
import { CGameMgr } from '../router.ts';
import { TestTable } from '../testing/table.ts';
import { UIMatchFight } from './match-fight.ts';
import { UIMatchGame } from './match-game.ts';
import type { MatchScreen } from './match-screen.tsx';

/**
 * Begins a screen directly, without `uicenter`, in a room whose rule has the id 5. The returned
 * table records what is sent and can push answers.
 */
function search(screen: MatchScreen, roomType = RoomType.FAST, { offline = false } = {}) {
  const table = new TestTable(GameKind.sudoku);
  // An empty id from `send` stands for a request that did not go out.
  if (offline) vi.spyOn(CSocket, 'send').mockReturnValue('');
  enterRoom(roomType, { joinRule: { id: 5 } });
  // Closing is replaced by `end`, which still runs the release handlers and so withdraws a pending
  // search.
  const close = vi.spyOn(screen, 'close').mockImplementation(() => screen.end());
  screen.begin({ gameType: GameKind.sudoku });
  onTestFinished(() => {
    screen.end();
    forgetLeft();
  });
  return { table, screen, close };
}

// `GOLD` shows the difference between the two screens: `UIMatchFight` has no search for it and
// sends nothing, while `UIMatchGame` sends the one of `FAST`.
it.each([
  [UIMatchFight, RoomType.FAST, [{ body: { r: 5, gt: 0 } }]],
  [UIMatchFight, RoomType.RANK, [{ body: { r: 5, gt: 1 } }]],
  [UIMatchFight, RoomType.SOLVE, [{ body: { r: 5, gt: 102 } }]],
  [UIMatchFight, RoomType.MATCH, [{ op: GameOp.JOIN_MATCH, groupId: 5 }]],
  [UIMatchFight, RoomType.GOLD, []],
  [UIMatchGame, RoomType.GOLD, [{ body: { r: 5, gt: 0 } }]],
])('asks for the game of its room (%#)', (Screen, roomType, requests) => {
  expect(search(new Screen(), roomType).table.sent()).toMatchObject(requests);
});

it('just closes when no search went out', () => {
  const { screen, close } = search(new UIMatchFight(), RoomType.FAST, { offline: true });
  // Without a request id `cancelMatch` closes at once and never reaches `busy`, so no lock is
  // taken.
  screen.onBackPress();
  expect(close).toHaveBeenCalledOnce();
  expect(uiloading.locked).toBe(false);
});

it('leaves no lock behind when an opponent is found while it cancels', () => {
  const { screen } = search(new UIMatchFight());
  screen.onBackPress();
  expect(uiloading.locked).toBe(true);
  // The cancel is still unanswered here, so it is the end of the screen that has to release the
  // lock.
  screen.end();
  expect(uiloading.locked).toBe(false);
});

it.each([
  ['goes on', false, [GameOp.CANCEL, GameOp.QUICK_JOIN]],
  ['was given up meanwhile', true, [GameOp.CANCEL]],
])('withdraws the search of a lost connection, which may have outlived it, if it %s', async (_, isLeft, requests) => {
  const { table, screen, close } = search(new UIMatchFight());
  table.sent();
  if (isLeft) {
    // Two sends fail: the cancel from the back key, and the one that `leaveSearch` tries as the
    // screen ends. The withdrawal is therefore still owed at the login.
    vi.mocked(CSocket.send).mockReturnValueOnce('').mockReturnValueOnce('');
    screen.onBackPress();
  }
  table.login();
  // Lets the pending promises run, so that `seekOwnGame` is done and the new search has gone out
  // where one is due.
  await vi.advanceTimersByTimeAsync(0);
  const sent = table.sent();
  expect(sent.map(({ op }) => op)).toEqual(requests);
  // The withdrawal comes first and names the old search.
  expect(sent[0]?.body).toEqual({ id: 'request' });
  // The server refuses the withdrawal because an opponent was found. This answers the old search,
  // so its message must not reach the player.
  table.push(GameOp.CANCEL, undefined, {
    code: GameRespCode.TOO_LATE_TO_CANCEL,
    msg: '已匹配到对手',
    request_id: 'request',
  });
  await vi.advanceTimersByTimeAsync(0);
  expect([close.mock.calls.length, table.toasts]).toEqual([isLeft ? 1 : 0, []]);
  // The refusal has settled the old search, so a second login does not withdraw it again. The
  // screen that went on withdraws its newer search; the list is read before `seekOwnGame` has
  // finished, so no further search is in it.
  table.login();
  expect(table.sentOps()).toEqual(isLeft ? [] : ['CANCEL']);
});

it.each([
  ['is withdrawn when another game closes its screen', undefined, ['CANCEL']],
  ['has ended with its pairing', { id: 'g7' }, []],
])('a search %s', (_, pairing, requests) => {
  const { table, screen } = search(new UIMatchFight());
  table.sent();
  // The pairing carries the id of the pending search, so `onAnswered` clears `requestId` and the
  // release finds nothing to withdraw.
  if (pairing) table.push(GameOp.QUICK_JOIN, pairing, { request_id: 'request' });
  screen.end();
  expect(table.sentOps()).toEqual(requests);
});

it('opens a sudoku game itself, and offers the shop to a player short of coins', () => {
  const { table } = search(new UIMatchGame(), RoomType.GOLD);
  const open = vi.spyOn(CGameMgr, 'startWatch');
  // Carries no request id, so it counts as the answer to this search.
  table.push(GameOp.QUICK_JOIN, undefined, { code: GameRespCode.TOO_FEW_COINS });
  expect(table.screens.get('UISystemMessage')?.data).toMatchObject({ tip: '金币不足去补充点吧' });
  // The screen was begun outside the match group, so clearing the group has not ended it and it
  // hears this second answer. The numeric id 7 must reach `startWatch` as text.
  table.push(GameOp.QUICK_JOIN, { id: 7 });
  expect(open).toHaveBeenCalledExactlyOnceWith('7', GameKind.sudoku, true);
});
