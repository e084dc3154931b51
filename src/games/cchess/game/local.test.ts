// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { GameResult } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import { TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CCColor } from '#rules/cchess/model.ts';
import { FEN_DEFAULT, iccs2Move } from '#rules/cchess/notation.ts';
import { FGameCCLocal, recordFromFen } from './local.ts';

const saved = () => DCache.getLocalDataByJson<RoomRule>(UserCacheType.cchessLocalData);
/**
 * Just longer than the 1000 ms pause after a move, so one call passes one pause. The async form
 * also lets the computer's promised reply settle.
 */
const pause = () => vi.advanceTimersByTimeAsync(1100);
/** Red mates with A7-A9, black with I2-I0. */
const MATE_IN_ONE = recordFromFen('4k4/1R7/R8/9/9/9/9/8r/7r1/3K5 w');

/** The computer answers with `replies`, in order. */
function setUp(...replies: string[]) {
  const { toasts, screens } = new TestTable(GameKind.cchess);
  // The save is shared storage, so one left by an earlier test has to go before a game is built.
  DCache.removeLocalData(UserCacheType.cchessLocalData);
  const ask = vi
    .spyOn(RemoteOpponent.prototype, 'ask')
    .mockImplementation(async () => iccs2Move(replies.shift() ?? ''));
  const game = new FGameCCLocal();
  const ended = vi.fn();
  game.events.on('ended', game, ended);
  onTestFinished(() => game.stop());
  return { game, toasts, screens, ask, ended };
}

// A round takes two pauses, one after each side's move, and the player can't move again until both
// are over. Undo and resignation asked for in between are refused, each with its own toast.
it('alternates with pauses, saves after each reply, and cuts the record and the save on undo', async () => {
  const { game, toasts } = setUp('H9-G7', 'B9-C7');
  game.start({ level: 1, color: CCColor.RED });
  game.undoMove();
  for (const move of ['H2-E2', 'H0-G2']) {
    expect(game.playerMove(move)).toBe(true);
    game.undoMove();
    game.reqLose();
    await pause();
    expect(game.canPlay).toBe(false);
    await pause();
  }
  const refusals = ['当前阶段不能悔棋', '待对方落子后发起'];
  expect(toasts).toEqual(['无棋可悔', ...refusals, ...refusals]);
  // Four moves have been played and one undo takes back a whole round, so H2-E2 and H9-G7 remain.
  // The restart from the save must find exactly those two; a second undo leaves none and saves the
  // default position.
  expect(game.undoMove()).toBe(true);
  expect(saved()).toMatchObject({ level: 1, color: CCColor.RED });

  game.start(saved() ?? {});
  expect([game.line.moves, game.canPlay]).toEqual([['H2-E2', 'H9-G7'], true]);
  game.undoMove();
  expect(saved()).toMatchObject({ fen: FEN_DEFAULT });
});

it('refuses a move against the rules, or into check, without passing the turn', () => {
  const { game, toasts } = setUp();
  game.start({ color: CCColor.RED, pgn: MATE_IN_ONE });
  // A7-B6 is a slanting step, which no rook may take. D0-E0 puts the red king on the open file of
  // the black one. The turn stays with the player after both.
  expect([game.playerMove('A7-B6'), game.playerMove('D0-E0'), game.canPlay]).toEqual([false, false, true]);
  expect(toasts).toEqual(['非法走棋', '落子会送将，请变招']);
});

// A7-A9 mates at once, while the quiet A7-A6 lets the computer mate with I2-I0.
it.each([
  ['A7-A9', GameResult.WIN],
  ['A7-A6', GameResult.LOSS],
])('after %s ends once, keeps no save and takes no more input', async (move, result) => {
  const { game, ended } = setUp('I2-I0');
  // Put there beforehand, so that its absence at the end proves that finishing the game removed
  // it.
  DCache.setLocalDataByJson(UserCacheType.cchessLocalData, { level: 1 });
  game.start({ color: CCColor.RED, pgn: MATE_IN_ONE });
  game.playerMove(move);
  await pause();
  await pause();
  // Resigning a finished game must not report a second end.
  game.reqLose();
  expect([ended.mock.calls, saved(), game.canPlay]).toEqual([[[result]], undefined, false]);
});

it('leaves the saved game alone when a puzzle ends', () => {
  const { game, ended } = setUp();
  DCache.setLocalDataByJson(UserCacheType.cchessLocalData, { level: 2 });
  // A puzzle starts through `initRobot` rather than `start`, and its end must not touch the save
  // of the ordinary game.
  game.initRobot({ color: CCColor.RED, pgn: MATE_IN_ONE });
  game.playerMove('A7-A9');
  expect([ended.mock.calls, saved()]).toEqual([[[GameResult.WIN]], { level: 2 }]);
});

it('plays a hint for the player, and drops one that his own move has overtaken', async () => {
  const { game } = setUp('H2-E2', 'H9-G7', 'H0-G2');
  game.start({ color: CCColor.RED });
  await game.AIReplacePlayMove();
  await pause();
  await pause();
  // The hint is asked for on the position before C3-C4. By the time it arrives the line has grown,
  // so it resolves to undefined and H0-G2 is not played.
  const hint = game.AIReplacePlayMove2();
  game.playerMove('C3-C4');
  expect([await hint, game.line.moves]).toEqual([undefined, ['H2-E2', 'H9-G7', 'C3-C4']]);
});

it('lets no reply land in a game that was left or started anew', async () => {
  const { game } = setUp('H2-E2', 'H9-G7');
  game.start({ color: CCColor.BLACK });
  // The first game has already asked the computer for its opening move. That reply belongs to a
  // line that is gone and must not appear in the new game; the same holds for a reply still due
  // when `stop` is called.
  game.start({ color: CCColor.RED });
  await pause();
  game.playerMove('C3-C4');
  game.stop();
  await pause();
  expect(game.line.moves).toEqual(['C3-C4']);
});

it('offers another try when the computer cannot be reached', async () => {
  const { game, ask, screens } = setUp('H2-E2');
  // Only the first request fails, and the player has to be offered a retry instead of waiting for
  // a move that will not come.
  ask.mockRejectedValueOnce(new Error('no worker'));
  game.start({ color: CCColor.BLACK });
  await pause();
  expect(screens.get('UISystemMessage')?.data).toMatchObject({ okTxt: '重试' });
});
