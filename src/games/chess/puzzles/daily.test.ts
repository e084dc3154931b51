// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { DDaily } from '#modes/daily/requests.ts';
import { failure } from '#net/http/result.ts';
import { GameResult } from '#play/model/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { GameKind } from '#protocol/kinds.ts';
import { TryStatus } from '#protocol/replies/daily.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIChessDailyErr, UIChessDailyGame, UIChessDailyHall } from './daily.tsx';
import { playOnBoard } from './testing/play.ts';

/**
 * White can mate at once with Qg7, guarded by the king on f6. Qg6 instead leaves the king on h8
 * unchecked and without a square, which is stalemate.
 */
const QUEEN = '[FEN "7k/8/5K2/8/8/8/6Q1/8 w - - 0 1"]';

const PUZZLE = { questionId: 7, useDate: '', showName: '' };

/**
 * The shape of a successful reply, with the same data both unpacked and inside the raw reply.
 */
const answer = <T>(data: T) => ({ ok: true as const, data, reply: { code: 1, result: data } });

/**
 * Plays through the real board and reads the step from the protected labels, so the tests go the
 * way a player does.
 */
class TestScreen extends UIChessDailyGame {
  play = (san: string) => playOnBoard(this.game, san);
  step = () => this.labels().facts.label_step;
}

// In the second row the book supplies two moves, so the mating move is the third. In the last row
// the player has Black and White is to move, so the computer plays first and its mate counts
// against the player.
it.each([
  ['a stalemate loses', QUEEN, 1, ['Qg6'], '', TryStatus.failed, '第1手'],
  ['the book’s moves are set-up', `${QUEEN}↵1. Qg3 Kh7`, 1, ['Qg7#'], '', TryStatus.solved, '第3手'],
  ['the computer opens if it is to move, and its mate loses', QUEEN, 0, [], 'Qg7#', TryStatus.failed, '第1手'],
])('%s', async (_, chessBook, playerColor, moves, reply, status, step) => {
  new TestTable(GameKind.chess);
  // A failure that carries a code is an answer from the server and is not sent again, so one
  // submission is expected. The bare failure() in the tests below stands for an answer that was
  // lost.
  const submit = vi.spyOn(DDaily, 'reqDailySubmit').mockResolvedValue(failure({ code: 2, result: null }));
  vi.spyOn(RemoteOpponent.prototype, 'ask').mockResolvedValue({ move: { san: reply }, globalSum: 0 });
  const screen = new TestScreen();
  screen.begin({ questionId: 7, useDate: '', showName: '', chessBook, playerColor });
  onTestFinished(() => screen.end());
  // Still 0 in the second row, although two book moves are already on the board.
  expect(screen.step()).toBe('第0手');
  for (const san of moves) screen.play(san);
  // Longer than the 1000 ms that the computer waits before it replies.
  await vi.advanceTimersByTimeAsync(2500);
  expect([submit.mock.calls.map((call) => call[1]), screen.step()]).toEqual([[status], step]);
});

it.each([
  { name: 'arrived', found: answer(null), submits: 1 },
  { name: 'has to be sent again', found: undefined, submits: 2 },
])(
  'a solved puzzle keeps its result when the answer to its submission is lost, and it $name',
  async ({ found, submits }) => {
    const table = new TestTable(GameKind.chess);
    // The first submission gets no answer and later ones succeed. What the history then returns
    // decides whether a second is needed.
    const submit = vi.spyOn(DDaily, 'reqDailySubmit').mockResolvedValueOnce(failure()).mockResolvedValue(answer(null));
    vi.spyOn(DDaily, 'findInHistory').mockResolvedValue(found);
    const screen = new TestScreen();
    screen.begin({ ...PUZZLE, chessBook: QUEEN, playerColor: 1 });
    onTestFinished(() => screen.end());
    screen.play('Qg7#');
    await vi.advanceTimersByTimeAsync(2500);
    expect(submit).toHaveBeenCalledTimes(submits);
    expect(table.screens.get('ChessDailyOver')?.data).toMatchObject({ result: GameResult.WIN });
  },
);

it('asks before it sends a puzzle that could not be handed in, and sends it once more for a player who leaves', async () => {
  new TestTable(GameKind.chess);
  const submit = vi.spyOn(DDaily, 'reqDailySubmit').mockResolvedValue(failure());
  vi.spyOn(DDaily, 'findInHistory').mockResolvedValue(undefined);
  // Keeps the real question off the screen while recording its callbacks, so the test can press OK
  // itself.
  const ask = vi.spyOn(uicenter, 'showSystemTip').mockReturnValue();
  const screen = new TestScreen();
  screen.begin({ ...PUZZLE, chessBook: QUEEN, playerColor: 1 });
  screen.play('Qg7#');
  await vi.advanceTimersByTimeAsync(2500);
  ask.mock.lastCall?.[0].okCall?.();
  await vi.advanceTimersByTimeAsync(0);
  // Two submissions fail before the first question. OK sends a third, which fails too and brings
  // the second question.
  expect([submit.mock.calls.length, ask.mock.calls.length]).toEqual([3, 2]);
  screen.end();
  await vi.advanceTimersByTimeAsync(0);
  expect(submit).toHaveBeenCalledTimes(4);
  // The set folds the four calls together, so it holds one status only if no resend changed the
  // result.
  expect(new Set(submit.mock.calls.map((call) => call[1]))).toEqual(new Set([TryStatus.solved]));
});

it('replays a solved puzzle from the history for nothing, and a failed one only with a try left', async () => {
  const table = new TestTable(GameKind.chess);
  const attempt = { questionId: 7, useDate: '2024-02-09', showName: '题', chessBook: QUEEN, playerColor: 1 };
  const list = vi.spyOn(DDaily, 'reqDailyList');
  // The check for a free try fails throughout, so a puzzle that depends on it cannot start.
  const check = vi.spyOn(DDaily, 'reqDailyFreeNum').mockResolvedValue(failure());
  const start = vi.spyOn(DDaily, 'reqDailyAnswerStart').mockResolvedValue(answer(attempt));
  list.mockResolvedValue(answer({ list: [{ ...attempt, status: TryStatus.solved }] }));
  const { tap } = await open(new UIChessDailyErr(), undefined);
  await tap('btn_replay');
  expect(check).not.toHaveBeenCalled();
  expect(table.screens.get('ChessDailyGame')?.data).toEqual(attempt);

  // A new id tells the failed puzzle's requests apart from those of the solved one.
  list.mockResolvedValue(answer({ list: [{ ...attempt, questionId: 8, status: TryStatus.failed }] }));
  await tap('btn_lose');
  await tap('btn_replay');
  expect(list.mock.calls.map(([status]) => status)).toEqual([TryStatus.solved, TryStatus.failed]);
  expect(check.mock.calls).toEqual([[8, GameKind.chess]]);
  // The single start belongs to the solved puzzle 7. The failed puzzle 8 got as far as the check
  // and no further.
  expect(start.mock.calls).toEqual([['2024-02-09', 7, GameKind.chess]]);
});

it('steps through the champion’s answer, and leaves it by the menu without a question', async () => {
  new TestTable(GameKind.chess);
  const screen = new UIChessDailyGame();
  const close = vi.spyOn(screen, 'close').mockReturnValue();
  const puzzle = { questionId: 7, useDate: '', showName: '', chessBook: QUEEN, playerColor: 1 };
  // The submitted answer has one move, so steps 0 and 1 are the two ends of the review.
  const { control, tap } = await open(screen, { ...puzzle, isOb: true, submitAnswer: `${QUEEN}↵1. Qg7#` });
  await tap('btn_left');
  expect(control('label_step')?.textContent).toBe('第0手');
  await tap('btn_right');
  expect(control('label_step')?.textContent).toBe('第1手');
  await tap('btn_more');
  await tap('btn_leave');
  // The close comes straight from the menu tap, with no question to answer in between.
  expect(close).toHaveBeenCalledOnce();
});

it('takes a puzzle only from a player who is certified in chess', async () => {
  const table = new TestTable(GameKind.chess);
  const ask = vi.spyOn(uicenter, 'createSelectorBox2').mockReturnValue();
  const { tap } = await open(new UIChessDailyHall(), { dailyQuestions: [], freeNum: 1, maxFreeNum: 3 });
  // The similarly named flag alone must not open the form: the player gets a question and
  // UIChessIssue stays unshown.
  DUser.isCchessAuth = true;
  await tap('btn_issue');
  expect([ask.mock.calls.length, table.screens.has('UIChessIssue')]).toEqual([1, false]);
  DUser.isChessAuth = true;
  await tap('btn_issue');
  expect(table.screens.get('UIChessIssue')?.data).toEqual({ type: GameKind.chess });
});
