// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import { failure } from '#net/http/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { GameKind } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIChessEndgameGame } from './level.ts';
import { playOnBoard } from './testing/play.ts';

const ROOK = '7k/8/8/8/8/8/R7/K7 w - - 0 1';
const QUEEN = '7k/8/5K2/8/8/8/6Q1/8 w - - 0 1';
/**
 * Just over the computer's 1000 ms wait, so one pause lets one reply happen.
 */
const pause = () => vi.advanceTimersByTimeAsync(1100);

/**
 * Reassigning leave makes it callable from the tests.
 */
class TestScreen extends UIChessEndgameGame {
  override leave = super.leave;
  play = (san: string) => playOnBoard(this.game, san);
}

function setUp(fen: string, line: string, playerColor = 1) {
  new TestTable(GameKind.chess);
  // The refusal carries a code, and the tests read the outcome from the arguments of the call, not
  // from its answer.
  const report = vi.spyOn(LHttpAPI, 'reqCheckPointPassPoint').mockResolvedValue(failure({ code: 2, result: null }));
  const screen = new TestScreen();
  const names = { bigPointCode: 'A', bigPointTitle: '', smallPointCode: '3', smallPointTitle: '' };
  screen.begin({ ...names, chessBook: `[FEN "${fen}"]↵${line}`, playerColor, countDown: 30, tips: 0 });
  onTestFinished(() => screen.end());
  // The fifth argument of the report says whether the level was lost.
  return { screen, outcomes: () => report.mock.calls.map(([, , , , failed]) => (failed ? 'lost' : 'won')) };
}

// In the first row the book's Ra8 must match the played Ra8+. In the third, Kb1 comes after the
// last book move and any move would do. In the last, Qg6 leaves the book with a stalemate, which
// still wins.
it.each([
  ['a line that omits the check sign', ROOK, '1. Ra8 Kh7 2. Ra7', 1, ['Ra8+', 'Ra7+'], ['won']],
  ['a move off the line', ROOK, '1. Ra8+ Kh7 2. Ra7+', 1, ['Ra7'], ['lost']],
  ['any move after a line that the computer ends', ROOK, '1. Ra8+ Kh7', 1, ['Ra8+', 'Kb1'], ['won']],
  ['a line that the computer opens', ROOK, '1. Ra8+ Kh7', 0, ['Kh7'], ['won']],
  ['a mate off the line', QUEEN, '1. Qg3', 1, ['Qg7#'], ['won']],
  ['a stalemate', QUEEN, '1. Qg7#', 1, ['Qg6'], ['won']],
])('judges %s', async (_, fen, line, color, moves, expected) => {
  const { screen, outcomes } = setUp(fen, line, color);
  for (const san of moves) {
    // The pause comes before the move so that the computer can open, as in the fourth row, or
    // answer the move before.
    await pause();
    screen.play(san);
  }
  // A line that the player finishes is won only when the computer's turn comes and finds no entry.
  await pause();
  expect(outcomes()).toEqual(expected);
});

// Kxh7 takes the rook and leaves two bare kings, which is a draw.
it('without a line is lost by a draw that the search brings about', async () => {
  const { screen, outcomes } = setUp('7k/R7/8/8/8/8/8/K7 w - - 0 1', '');
  vi.spyOn(RemoteOpponent.prototype, 'ask').mockResolvedValue({ move: { san: 'Kxh7' }, globalSum: 0 });
  screen.play('Rh7+');
  await pause();
  expect(outcomes()).toEqual(['lost']);
});

it('is lost when its time is up, once, and can be left after a failed report', async () => {
  const { screen, outcomes } = setUp(ROOK, '');
  const ask = vi.spyOn(uicenter, 'createSelectorBox2').mockReturnValue();
  const close = vi.spyOn(screen, 'close').mockReturnValue();
  screen.leave();
  // Half a second short of the 30 second countdown, so nothing is reported yet. The next pause of
  // 1.1 seconds passes the limit.
  await vi.advanceTimersByTimeAsync(29_500);
  expect(outcomes()).toEqual([]);
  await pause();
  ask.mock.lastCall?.[0].rightCallBack?.();
  screen.leave();
  // Answering the question and leaving again add no second report, and the screen closes once.
  expect([outcomes(), close.mock.calls.length]).toEqual([['lost'], 1]);
});
