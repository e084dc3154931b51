// @vitest-environment happy-dom
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { clock } from '#engine/clock.ts';
import { open as show } from '#halls/testing/screen.ts';
import { orderedTries } from '#modes/exams/hall/tries-pay.tsx';
import { payThrice } from '#modes/exams/testing/tries.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { TestTable } from '#play/testing/table.ts';
import { EXAM_RUNNING, LevelStatus } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIGobangBoard } from '../board/gobang-board.ts';
import { UIGoBangExamPay, UIGoBangeExamNum } from './dialogs.tsx';
import { UIGoBangSelectHall } from './entry.tsx';
import { UIGoBangExamGame } from './game.tsx';
import { UIGoBangExamHall, UIGoBangsimulationHall } from './halls.tsx';

const examType = GameKind.gobang_exam;
/**
 * Two stones are down, so black is to move. Tests spread this and change single fields.
 */
const question = { num: 3, total: 8, type: 2, questionName: '黑先', score: 0, book: '(;SZ[15];B[hh];W[ih])' };
let table: TestTable;

// A new table for each test, so that no screens, toasts or sent messages carry over.
beforeEach(() => {
  table = new TestTable(examType);
});

function open() {
  const screen = new UIGoBangExamGame();
  // Stubbed, so that a test can count the attempts to close while the screen goes on.
  const close = vi.spyOn(screen, 'close').mockReturnValue();
  screen.begin({ rank: 10, examType });
  // Ends the attempt even when an assertion fails, so its listeners do not reach the next test.
  onTestFinished(() => screen.end());
  return close;
}

/**
 * Puts the attempt at a given question, with 90 seconds left. The total counts the final game as
 * well, so 7 of 8 goes straight on to that game.
 */
function resumeAt(num: number): void {
  table.push(GameOp.EXAM_RECONNECTION, { recordId: 5, examineTime: 90_000, num, total: 8 });
}

// The refused begin gives a toast and the first close. The tip for code 4006 is stubbed, so its
// `backCall` is run by hand and must bring the second.
it('closes on a refused begin, and on either way out of the tip that the exam is over', () => {
  const close = open();
  table.push(GameOp.EXAM_BEGIN, undefined, { code: 2, msg: '当前无考核次数' });
  expect([table.toasts, close.mock.calls.length]).toEqual([['当前无考核次数'], 1]);

  const tip = vi.spyOn(uicenter, 'showSystemTip').mockReturnValue();
  table.push(GameOp.EXAM_QUESTION, question, { code: 4006 });
  tip.mock.lastCall?.[0].backCall?.();
  expect(close).toHaveBeenCalledTimes(2);
});

it('moves on from an answered board question, unless a reconnection has brought another', () => {
  open();
  resumeAt(3);
  table.push(GameOp.EXAM_QUESTION, { ...question, finish: 1, answerBook: question.book });
  // Empties the list of sent messages, so that the next check sees just what the timer sends.
  table.sent();
  vi.advanceTimersByTime(3000);
  expect(table.sent()).toMatchObject([{ op: GameOp.EXAM_QUESTION, body: { num: 4 } }]);

  table.push(GameOp.EXAM_QUESTION, { ...question, num: 4 });
  // The answer brings up the animation, which would lead on to question 5 in its own time.
  table.push(GameOp.EXAM_MOVE, { submitAnswer: 'play black aa', code: 0 });
  expect(table.screens.get('ComAct')?.data).toMatchObject([{ ani: ['dui'] }]);
  resumeAt(5);
  table.push(GameOp.EXAM_QUESTION, { ...question, num: 5 });
  // The reconnection must take the animation away. Otherwise its end would move the exam on from a
  // question that is no longer the current one.
  expect(table.screens.has('ComAct')).toBe(false);
});

// Two stones are in the record, so the move with `s: 3` is the next one. It is first sent under
// another game's group, and the result under the operation of the mock exam, and neither may open
// a screen.
it("takes neither another exam's end nor another game's move, and nothing after its own result", () => {
  open();
  resumeAt(7);
  expect(table.sentOps()).toEqual(['EXAM_BEGIN', 'EXAM_CREATE_AI']);
  table.push(GameOp.EXAM_CREATE_AI, { id: 'g1', gr: 1, score: 70, b: '(;SZ[15]BH[0]HT[-];B[hh];W[ih])' });
  const third = { cmd: 'play black if', s: 3 };
  const result = { adopt: 1, rank: 10, score: 70 };
  table.push(GameOp.MOVE, third, { group_id: 'other' });
  table.push(GameOp.EXAM_END, result, { op: localToSvrOp(GameOp.EXAM_END, GameKind.gobang_simulation) });
  expect([...table.screens.keys()]).toEqual([]);

  // The same move without the foreign group is taken, which shows that the group alone kept it out
  // before.
  table.push(GameOp.MOVE, third);
  expect([...table.screens.keys()]).toEqual(['GoBangHitCount']);
  table.push(GameOp.EXAM_END, result);
  table.login();
  // One list for screens and messages: the result has replaced the dialog for the count, and
  // logging in again asks for no reconnection.
  expect([...table.screens.keys(), ...table.sentOps()]).toEqual(['GoBangExamOver']);
});

// Two absences of 60 seconds are set against 90 seconds of exam. After the first 30 are left and
// nothing is asked. The second runs past the end, and one request brings the result.
it('asks for the result only when the time has run out in the background', async () => {
  const request = vi.mocked(LHttpAPI.httpReq).mockResolvedValue(resultOf({ code: 1, result: { state: 2, score: 30 } }));
  open();
  resumeAt(3);
  for (const calls of [0, 1]) {
    // With the clock paused the countdown does not notice the end by itself, so the check on
    // return has to.
    clock.pause();
    await vi.advanceTimersByTimeAsync(60_000);
    clock.resume();
    stageBus.event(UI_EVENT.UI_BACK_GROUND, 0);
    expect(request).toHaveBeenCalledTimes(calls);
  }
  await vi.waitFor(() => expect(table.screens.get('GoBangExamOver')?.data).toMatchObject({ score: 30 }));
});

// Three tries at confirming lead to one payment, and the purchase is reported at the third alone.
it('pays for tries once, and asks for the confirmation until it is whole', async () => {
  expect(await payThrice(new UIGoBangExamPay())).toEqual({ payments: 1, bought: [0, 0, 1] });
});

// 61,999 ms show as 00:01:01, as part seconds are dropped. After 60.5 seconds about 1.5 are left
// and the dialog is open. After 61.5 less than one whole second remains, which counts as none, and
// it closes without a toast.
it('closes the payment without a word once the time to pay is up', async () => {
  const dialog = new UIGoBangExamPay();
  const close = vi.spyOn(dialog, 'close').mockReturnValue();
  const { control } = await show(dialog, orderedTries({ price: 12.5, orderNo: '1', expireTime: 61_999 }, vi.fn()));
  expect(control('label_time')?.textContent).toBe('00:01:01');
  await vi.advanceTimersByTimeAsync(60_500);
  expect(close).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1000);
  expect([close.mock.calls.length, table.toasts]).toEqual([1, []]);
});

/** Answers by a part of the address, and otherwise with an empty record. */
function serve(results: Record<string, unknown>) {
  // Puts the real request function back, so that calls get as far as the faked fetch.
  vi.mocked(LHttpAPI.httpReq).mockRestore();
  // The first matching part wins, so a more specific path has to come before a general one.
  return fakeFetch((line) => ({
    code: 1,
    result: Object.entries(results).find(([path]) => line.includes(path))?.[1] ?? {},
  }));
}

/**
 * The state of the graded hall: the tries left, and a single level of rank 10.
 */
const hallState = (status: LevelStatus, count: number) => ({ count, data: [{ rank: 10, status }] });

it('each hall goes back into its own running exam, which reconnects and does not begin anew', async () => {
  const running = { state: EXAM_RUNNING, examineTime: 90_000 };
  serve({ 'examine/examine': running, 'simulation/simulation': running });
  // The graded hall takes its full state, the mock hall just a list of ranks.
  const halls = [
    [await show(new UIGoBangExamHall(), hallState(LevelStatus.open, 1)), examType],
    [await show(new UIGoBangsimulationHall(), [10]), GameKind.gobang_simulation],
  ] as const;
  for (const [hall, kind] of halls) {
    const data = { rank: 10, isReload: true, examType: kind };
    // The control for rank 10 carries the number 11.
    await hall.tap('box_level11');
    await vi.waitFor(() => expect(table.screens.get('GoBangExamGame')?.data).toEqual(data));
    // Opens the exam with the very data the hall has passed on. `isReload` has to turn the begin
    // into a reconnection.
    await show(new UIGoBangExamGame(), data);
    expect(table.sentOps()).toEqual(['EXAM_RECONNECTION']);
  }
});

// The hall starts with no tries, and the server's state already has one. The count can change only
// if the exchange makes the hall ask again.
it('without tries the hall offers an exchange, and shows the try that the code has brought', async () => {
  const sent = serve({ currentState: hallState(LevelStatus.open, 1) });
  // Confirms the offer at once, as if the player had tapped the right button.
  vi.spyOn(uicenter, 'createSelectorBox2').mockImplementation(({ rightCallBack }) => void rightCallBack?.());
  const state = hallState(LevelStatus.noTries, 0);
  const hall = await show(new UIGoBangExamHall(), state);
  await hall.tap('box_level11');
  await vi.waitFor(() => expect(table.screens.get('GoBangeExamNum')?.data).toEqual(state));

  const box = await show(new UIGoBangeExamNum(), state);
  const input = box.control('input_text') ?? expect.unreachable();
  // The field takes its text from the input event, so setting the value alone would leave the code
  // empty.
  Object.assign(input, { value: 'WZQ1' }).dispatchEvent(new Event('input'));
  await box.tap('btn_exchange');
  await vi.waitFor(() => expect(hall.control('label_num')?.textContent).toBe('剩余考核次数：1'));
  expect(sent.map(({ line }) => line)).toContainEqual(expect.stringMatching(/card\/exchange.*cipher=WZQ1/));
});

/** Opens the exam, and gives its board with a way to aim and confirm on it. */
function openBoard() {
  // The exam makes its board itself. Spying on the prototype lets `reset` run as usual and records
  // the board it was called on, so this relies on the exam resetting its board as it opens.
  const reset = vi.spyOn(UIGobangBoard.prototype, 'reset');
  open();
  const board = reset.mock.contexts.at(-1);
  // Fails the test at once if no board was reset, and narrows the type for the rest.
  if (!(board instanceof UIGobangBoard)) return expect.unreachable();
  const place = (x: number, y: number) => {
    board.selectPos = { x, y };
    board.confirmChoicePos();
  };
  return { board, place };
}

/**
 * A refusal without a body, used for moves and for candidate points alike.
 */
const REFUSED = { code: 2, msg: '落子无效' };

// The stone is pending until the server answers. After the refusal the two stones of the record
// are left, and a second `EXAM_MOVE` shows that the board accepts moves again.
it('takes a refused stone off the board, and lets the player answer again', () => {
  const { board, place } = openBoard();
  resumeAt(3);
  table.push(GameOp.EXAM_QUESTION, question);
  table.sent();
  place(6, 6);
  expect(board.pending).toMatchObject({ x: 6, y: 6 });
  table.push(GameOp.EXAM_MOVE, undefined, REFUSED);
  expect([board.pending, board.position.stones.length, table.toasts]).toEqual([undefined, 2, [REFUSED.msg]]);
  place(5, 5);
  expect(table.sentOps()).toEqual(['EXAM_MOVE', 'EXAM_MOVE']);
});

// The question names two points in `HT`, and both appear. The game that follows names none, so the
// candidates of the question must not remain on its board.
it('shows the candidates that the position of a question or of the game has named', () => {
  const { board } = openBoard();
  resumeAt(3);
  const book = '(;SZ[15]HT[fj,gj];B[hh];W[ih];B[if];W[gi])';
  table.push(GameOp.EXAM_QUESTION, { ...question, book });
  expect(board.candidates).toHaveLength(2);
  table.push(GameOp.EXAM_CREATE_AI, { id: 'g1', b: '(;SZ[15]HT[-])' });
  expect(board.candidates).toEqual([]);
});

// Two candidates are wanted, so the second point sends them and stops play. Sending has put the
// board back in 'move' mode, so clearing the points is not enough: it has to be told the count
// again before it can collect.
it('clears refused candidate points, and collects the same number anew', () => {
  const { board, place } = openBoard();
  resumeAt(7);
  table.push(GameOp.EXAM_CREATE_AI, { id: 'g1', gr: 1, b: '(;SZ[15]BH[2];B[hh];W[ih];B[if];W[gi])' });
  table.sent();
  place(5, 5);
  place(6, 5);
  expect([table.sentOps(), board.canPlay]).toEqual([['HIT_POINT'], false]);
  table.push(GameOp.HIT_POINT, undefined, REFUSED);
  expect(board.candidates).toEqual([]);
  place(5, 5);
  // One point of two sends nothing, which shows that the old ones no longer count.
  expect(table.sent()).toEqual([]);
  place(9, 9);
  expect(table.sentOps()).toEqual(['HIT_POINT']);
});

// Without examinee details the tap leads to the form for them, and otherwise to the exchange
// dialog.
it.each([
  [null, 'UIExamContact'],
  [{ name: '青' }, 'GoBangeExamNum'],
])("the entry's exchange is for examinees only: %o gets %s", async (examinee, screen) => {
  fakeFetch((line) => ({
    code: 1,
    result: line.includes('org/user/info') ? examinee : hallState(LevelStatus.open, 1),
  }));
  vi.mocked(LHttpAPI.httpReq).mockRestore();
  const { tap } = await show(new UIGoBangSelectHall(), undefined);
  await tap('btn_exam_exchange');
  await vi.waitFor(() => expect([...table.screens.keys()]).toEqual([screen]));
});

// One try is left in both cases, so the reason given must come from the status and not from a lack
// of tries.
it.each([
  [LevelStatus.locked, '不能越级考核'],
  [LevelStatus.passed, '无需再次考核'],
])('a level of status %i says why it cannot be sat, and asks the server nothing', async (status, reason) => {
  const box = vi.spyOn(uicenter, 'createSelectorBox2').mockReturnValue();
  const { tap } = await show(new UIGoBangExamHall(), hallState(status, 1));
  // Cleared after the hall has opened, so that only requests caused by the tap are counted.
  const request = vi.mocked(LHttpAPI.httpReq).mockClear();
  await tap('box_level11');
  expect(box.mock.lastCall?.[0].content).toContain(reason);
  expect(request).not.toHaveBeenCalled();
});
