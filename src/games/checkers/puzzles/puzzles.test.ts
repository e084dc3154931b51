// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { DCache } from '#core/storage/cache.ts';
import { DDaily } from '#modes/daily/requests.ts';
import { expectReturnToChapters } from '#modes/levels/testing/chapters.ts';
import { playOnView } from '#modes/puzzles/testing/play.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { failure } from '#net/http/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { GameKind } from '#protocol/kinds.ts';
import { TryStatus } from '#protocol/replies/daily.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { checkersOpponent } from '#rules/checkers/search.ts';
import { UICheckersEndgameHall } from './chapters.ts';
import { UICheckersDailyGame } from './daily.ts';
import { UICheckersEndgame } from './level.ts';

const KEY = 'CheckesEndgameInformation';
/**
 * The man on 32 takes two in one move: over 27 to 21, then over 17 to 12. Black keeps the man on
 * 1, so the game is not over with it.
 */
const DOUBLE = 'W:W32,50:B1,17,27';
/** Black's only move, 36-41, gives a man away; the one on 5 is blocked. */
const BAIT = 'W:W10,14,46,50:B5,36';
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);

class Level extends UICheckersEndgame {
  play = (cmd: string) => playOnView(this.game, cmd);
  /**
   * Captures come first and moves second, in the order in which tallyLabels lists them.
   */
  tally = () => Object.values(this.labels().counters);
}

class Daily extends UICheckersDailyGame {
  play = (cmd: string) => playOnView(this.game, cmd);
}

function setUp<S extends Level | Daily>(screen: S, stored = '') {
  new TestTable(GameKind.checkers);
  DCache.setNativeDataByString(KEY, stored);
  // The computer's answer is computed in place of the worker's, so it arrives under the fake
  // timers.
  vi.spyOn(RemoteOpponent.prototype, 'ask').mockImplementation(async (question) => checkersOpponent(question));
  // Both reports are answered with a failure. The tests look only at what was sent.
  const report = vi.spyOn(LHttpAPI, 'reqCheckPointPassPoint').mockResolvedValue(failure({ code: 2, result: null }));
  const submit = vi.spyOn(DDaily, 'reqDailySubmit').mockResolvedValue(failure({ code: 2, result: null }));
  onTestFinished(() => screen.end());
  // A level reports through the fifth argument whether it failed, a daily puzzle through its
  // status.
  const wins = () => [
    ...report.mock.calls.map(([, , , , failed]) => !failed),
    ...submit.mock.calls.map(([, status]) => status === TryStatus.solved),
  ];
  return {
    screen,
    // Empty as long as nothing has been reported. A second report would show as 'won,won' and fail
    // the test.
    outcome: () =>
      wins()
        .map((isWin) => (isWin ? 'won' : 'lost'))
        .join(),
  };
}

/**
 * One object that serves as a level and as a daily attempt, so that both modes can play the same
 * puzzle.
 */
function puzzleOf(fen: string, changes: Partial<DEndgameGame> = {}) {
  const level = {
    bigPointCode: 'A',
    bigPointTitle: '',
    smallPointCode: '3',
    smallPointTitle: '',
    countDown: 600,
    tips: 0,
  };
  const question = { questionId: 7, useDate: '', showName: '' };
  return {
    ...level,
    ...question,
    chessBook: `[FEN "${fen}"]`,
    playerColor: 1,
    reachLimit: 2,
    stepLimit: 5,
    ...changes,
  };
}

// Each row holds the position, target, limit and moves, then the outcome as a level and as a daily
// puzzle. Declining a capture is a move only in a level, so the daily puzzle reports nothing.
// Where the last piece falls on the last allowed move, the level has already judged 1 capture of 5
// a loss, while the daily puzzle goes on to the engine's win.
it.each([
  ['the target', DOUBLE, 2, 1, '32x21x12', 'won', 'won'],
  ['a capture declined', 'W:W32,50:B1,27,28', 1, 1, '50-45', 'lost', ''],
  ['the target one move over the limit', BAIT, 1, 1, '50-45 46x37', 'lost', 'won'],
  ['too few pieces one move over the limit', 'W:W50:B1', 2, 1, '50-45 45-40', 'lost', 'lost'],
  ['a computer without a move', 'W:W32:B27', 5, 3, '32x21', 'won', 'won'],
  ['the last piece taken with the last move', 'W:W32:B27', 5, 1, '32x21', 'lost', 'won'],
  ['a limit of none', DOUBLE, 2, 0, '32x21x12', '', 'won'],
])('judges %s', async (_, fen, reachLimit, stepLimit, moves, ...expected) => {
  const outcomes = [];
  for (const mode of [new Level(), new Daily()]) {
    const { screen, outcome } = setUp(mode);
    screen.begin(puzzleOf(fen, { reachLimit, stepLimit }));
    for (const cmd of moves.split(' ')) {
      screen.play(cmd);
      // Time for the move to be shown and for the computer to reply before the next one.
      await wait(1100);
    }
    outcomes.push(outcome());
    // Both modes spy on the same methods, so the level's reports must be cleared before the daily
    // puzzle is counted.
    vi.clearAllMocks();
  }
  expect(outcomes).toEqual(expected);
});

it('plays a level on at zero, and reports when the last capture has been shown', async () => {
  const { screen, outcome } = setUp(new Level());
  screen.begin(puzzleOf(DOUBLE, { countDown: 2 }));
  // The two seconds of the countdown have run out, and the level must still accept a move.
  await wait(3000);
  screen.play('32x21x12');
  // Two pieces were taken, so the report waits for two legs: not yet sent after 500 ms, sent by
  // 700 ms.
  await wait(500);
  expect(outcome()).toBe('');
  await wait(200);
  expect(outcome()).toBe('won');
});

it('resumes a level from the computer’s last move, with its counters', async () => {
  const { screen } = setUp(new Level());
  screen.begin(puzzleOf(BAIT));
  screen.play('50-45');
  await wait(1100);
  // Left without waiting for the reply, so this move is not saved.
  screen.play('45-40');
  screen.begin(puzzleOf(BAIT, { countDown: 300 }));
  await wait(0);
  // Possible only in the position after 50-45 and the reply 36-41. The saved tally of no captures
  // and one move becomes 1 and 2.
  screen.play('46x37');
  expect(screen.tally()).toEqual(['当前吃子数：1', '当前步数：2']);
});

// The level played has the code A3. A save wrongly accepted from the first or last row would bring
// 1 capture and 3 moves along, and the tally would end at 2 and 4.
it.each([
  ['unreadable', { Code: 'A3', eatCount: 1, MoveCount: 3, chessBook: '[FEN "?"]' }],
  ['without counters', { Code: 'A3', chessBook: `[FEN "${DOUBLE}"] 1. 50-45 1-6` }],
  ['of another level', { Code: 'A4', eatCount: 1, MoveCount: 3, chessBook: `[FEN "${DOUBLE}"]` }],
])('takes a save that is %s for none', async (_, save) => {
  const { screen } = setUp(new Level(), JSON.stringify(save));
  screen.begin(puzzleOf(DOUBLE, { countDown: 300 }));
  await wait(0);
  screen.play('32x21');
  expect(screen.tally()).toEqual(['当前吃子数：1', '当前步数：1']);
});

it('comes back from a map to fresh chapters', async () => {
  const { screens } = new TestTable(GameKind.checkers);
  await expectReturnToChapters(new UICheckersEndgameHall(), screens, 'CheckersEndgameHall');
});
