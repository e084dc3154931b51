// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { GameResult } from '#play/model/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CK_COLOR } from '#rules/checkers/model.ts';
import { checkersOpponent } from '#rules/checkers/search.ts';
import { FGameCheckersLocal } from './local.ts';
import { CheckersUtils } from './utils.ts';

const { getCacheGame } = CheckersUtils;

const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);

/**
 * Clears the saved game first, so that one left by another test cannot satisfy an expectation. The
 * opponent's `ask` is answered by calling the search directly, which keeps the reply under the
 * test's own clock.
 */
function setUp(isExam = false) {
  new TestTable(GameKind.checkers);
  DCache.removeLocalData(UserCacheType.checkersLocalData);
  vi.spyOn(RemoteOpponent.prototype, 'ask').mockImplementation(async (question) => checkersOpponent(question));
  const game = new FGameCheckersLocal(isExam);
  onTestFinished(() => game.stop());
  return game;
}

it('saves after an own move and after taking back', async () => {
  const game = setUp();
  game.start({ level: 3, color: CK_COLOR.WHITE });
  game.playerMove('32-28');
  expect(getCacheGame()).toEqual({ level: 3, color: CK_COLOR.WHITE, pgn: expect.stringMatching(/ 1\. 32-28$/) });
  // Outlasts the computer's wait of 1000 ms, so there is a reply to take back as well.
  await wait(1100);
  expect(game.undoMove()).toBe(true);
  // A text that ends in a header tag has no moves left: the undo took back both the reply and
  // 32-28.
  expect(getCacheGame()?.pgn).toMatch(/"\]$/);
});

it('opens after a second, and never replies into another game or after a resignation', async () => {
  const game = setUp();
  game.start({ level: 3, color: CK_COLOR.BLACK });
  // Stops 100 ms short of the reply. At 1800 ms the first game's reply would be overdue, while the
  // second game's is due at 1900 ms, so no move may be there yet.
  await wait(900);
  game.start({ level: 3, color: CK_COLOR.BLACK });
  await wait(900);
  expect(game.line.moves).toHaveLength(0);
  await wait(200);
  game.playerMove('16-21');
  // Resigns before the answer to 16-21 is due, so the line stays at two moves: the computer's
  // opening and 16-21.
  game.reqLose();
  await wait(2000);
  expect([game.line.moves.length, game.result, getCacheGame()]).toEqual([2, GameResult.LOSS, undefined]);
});

it('lets an examinee open whatever the FEN says, decline a capture, and saves nothing', async () => {
  const game = setUp(true);
  // The FEN gives White the move, but the player is Black. Black's 23 could take 28, yet 1-6 is
  // accepted, and the computer then takes with 28x19.
  game.initRobot({ level: 3, color: CK_COLOR.BLACK, pgn: '[FEN "W:W28,50:B1,23"]' });
  expect(game.playerMove('1-6')).toBe(true);
  await wait(1100);
  expect([game.line.moves, getCacheGame()]).toEqual([['1-6', '28x19'], undefined]);
});

it('wins at once a position in which the computer cannot move', () => {
  const game = setUp();
  // Black's man on 36 is blocked by 41, and 47 fills the square behind it, so the computer can
  // neither step nor capture.
  game.initRobot({ level: 3, color: CK_COLOR.WHITE, pgn: '[FEN "B:W41,47:B36"]' });
  expect(game.result).toBe(GameResult.WIN);
});

it('leaves both sides to the caller while the computer is switched off', async () => {
  const game = setUp();
  game.aiOpen = false;
  game.initRobot({ level: 3, color: CK_COLOR.WHITE });
  // Each pause is longer than the computer's wait, so an unwanted reply would show up between the
  // moves.
  for (const cmd of ['32-28', '19-23', '28x19']) {
    game.startMove(cmd);
    await wait(2000);
  }
  expect(game.line.moves).toEqual(['32-28', '19-23', '28x19']);
});
