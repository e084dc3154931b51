/*
 * Checks which pushed messages lead the user into his running game, and which leave him where he
 * is. `hearOwnGames` is called once for the whole file, as its listeners are meant for every
 * account, and each test then pushes messages through a new `TestTable`, lets the timers run and
 * looks at the calls of `CGameMgr.startWatch`. The lookup of a running game gets the same answer
 * in every test, so the outcome turns on the message, on what is showing and on the hold.
 */
import { expect, it, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Hold } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { calls } from '../calls/calls.ts';
import { CGameMgr } from '../router.ts';
import { GAME_ID, TestTable } from '../testing/table.ts';
import { hearOwnGames } from './own-game.ts';

const KIND = GameKind.chess;
const REFUSED = { code: GameRespCode.FAIL };
const RUNNING = { gameId: GAME_ID, type: KIND, gt: GameGt.FAST };

hearOwnGames();

function openTable() {
  const table = new TestTable(KIND);
  vi.spyOn(LHttpAPI, 'getGaming').mockResolvedValue({ ok: true, data: RUNNING, reply: { code: 1, result: RUNNING } });
  const entered = vi.spyOn(CGameMgr, 'startWatch').mockReturnValue();
  return { table, entered };
}

// The last column is how often the game must be opened. A refusal carries no body, so there the
// game can come only from the lookup.
it.each([
  ['a pairing', GameOp.QUICK_JOIN, { id: GAME_ID }, {}, 1],
  ['a friend game', GameOp.START, { id: GAME_ID, pp: [{ id: 'me' }, { id: 'rival' }] }, {}, 1],
  ['a friend game between others', GameOp.START, { id: GAME_ID, pp: [{ id: 'a' }, { id: 'b' }] }, {}, 0],
  ['a refused search', GameOp.QUICK_JOIN, undefined, REFUSED, 1],
  ['a refused room', GameOp.NEW, undefined, REFUSED, 1],
] as const)('after %s', async (_, op, body, changes, times) => {
  const { table, entered } = openTable();
  table.push(op, body, changes);
  // A pushed start is acted on in a timer of 0 ms, after the other listeners, so nothing would be
  // open without this step.
  await vi.advanceTimersByTimeAsync(20);
  // Zero times gives an empty list, so one comparison covers both the number of calls and their
  // arguments.
  expect(entered.mock.calls).toEqual(Array(times).fill([GAME_ID, KIND, true]));
});

it('leaves a game that a screen has taken to that screen', async () => {
  const { table, entered } = openTable();
  vi.spyOn(CGameMgr, 'isShowing').mockReturnValue(true);
  table.push(GameOp.QUICK_JOIN, { id: GAME_ID });
  await vi.advanceTimersByTimeAsync(20);
  expect(entered).not.toHaveBeenCalled();
});

it('waits for the end of an exam, unless the account changes', async () => {
  const { table, entered } = openTable();
  const engaged = vi.spyOn(uicenter, 'hold', 'get');
  // The order matters, since `entered` counts over both rounds: forgetting the waiting call must
  // leave 0, and the second round then brings the total to 1.
  for (const changesAccount of [true, false]) {
    engaged.mockReturnValue(Hold.game);
    table.push(GameOp.QUICK_JOIN, { id: GAME_ID });
    await vi.advanceTimersByTimeAsync(20);
    if (changesAccount) calls.forget();
    engaged.mockReturnValue(Hold.none);
    // The mocked getter changes without an assignment, so the list is replaced by an equal one to
    // give the change an occasion to be noticed.
    uicenter.open = [...uicenter.open];
    await vi.advanceTimersByTimeAsync(500);
    expect(entered).toHaveBeenCalledTimes(changesAccount ? 0 : 1);
  }
});
