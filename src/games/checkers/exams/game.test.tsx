// @vitest-environment happy-dom
import { render } from 'preact';
import { act } from 'preact/test-utils';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { loader } from '#engine/loader.ts';
import { open } from '#halls/testing/screen.ts';
import { EExamCode } from '#modes/exams/records/exchange-code.tsx';
import { payThrice } from '#modes/exams/testing/tries.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { ME, RIVAL, TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { MovePicker } from '../board/move-picker.ts';
import { UICheckersExamOver, UICheckersExamPay } from './dialogs.tsx';
import { UICheckersExamGame } from './game.tsx';
import { UICheckersExamHall } from './hall.tsx';

/**
 * `num` counts from zero: 4 of 5 is the last question, shown as 5/5, and index 5 fails the `index
 * < nums` test in `mayAskFor`.
 */
const question = { num: 4, nums: 5, score: 0, book: '[FEN "W:W32,36:B28,19,31"]' };
let table: TestTable;
let screen: UICheckersExamGame;
let page: HTMLElement;

// Starts every test from a mounted screen that is rejoining an exam. The closing `table.sent()`
// empties the record of outgoing messages, so the tests see only what they cause themselves.
beforeEach(() => {
  table = new TestTable(GameKind.checkers_exam);
  screen = new UICheckersExamGame();
  page = document.createElement('div');
  screen.begin({ rank: 13, isReload: true });
  const Scene = () => screen.render();
  render(<Scene />, page);
  table.sent();
  onTestFinished(() => {
    render(null, page);
    screen.end();
  });
});

/**
 * `act` lets Preact finish rendering before the test goes on, so the page can be read straight
 * after a push.
 */
const push = (...message: Parameters<TestTable['push']>) => act(() => table.push(...message));
/**
 * Stands in for the server's answer to a reconnection. With `aiStatus` 1 the attempt ends in a
 * game, with 0 it ends after the last question.
 */
const resume = (aiStatus: number) =>
  push(GameOp.EXAM_RECONNECTION, { recordId: 5, examineTime: 90_000, num: 4, total: 5, aiStatus });

it('has one answer in flight, until it is refused or the exam is resumed', async () => {
  const follow = vi.spyOn(MovePicker.prototype, 'follow');
  // Plays both moves through the view last handed to the picker, without touching the board. The
  // first call sets `isMoving`, the second is turned away by it, so two taps must yield a single
  // EXAM_MOVE. Reading `sent()` first drops older messages.
  const answersOfTwoTaps = () => {
    table.sent();
    for (const cmd of ['32x23', '36x27']) follow.mock.lastCall?.[0].play(cmd);
    return table.sentOps();
  };
  await resume(0);
  await push(GameOp.EXAM_QUESTION, question);
  expect(answersOfTwoTaps()).toEqual(['EXAM_MOVE']);
  // The refusal has to do two things: ask for a reconnection and release the lock, or the next
  // pair of taps would send nothing.
  await push(GameOp.EXAM_MOVE, undefined, { code: 2001, msg: '棋局已更新' });
  expect(table.sentOps()).toEqual(['EXAM_RECONNECTION']);
  expect(answersOfTwoTaps()).toEqual(['EXAM_MOVE']);
  await push(GameOp.EXAM_QUESTION, question);
  expect(answersOfTwoTaps()).toEqual(['EXAM_MOVE']);
});

// Both refusals answer the same request, yet part ways: 2001 asks for a reconnection and leaves
// the screen open, while 3 sends nothing and closes it. `close` is stubbed, so the screen survives
// for the second half.
it('resumes the attempt when its begin is out of step, and closes when it is refused', async () => {
  const close = vi.spyOn(screen, 'close').mockReturnValue();
  await push(GameOp.EXAM_BEGIN, undefined, { code: 2001, msg: '考核正在进行中' });
  expect([table.sentOps(), close.mock.calls.length]).toEqual([['EXAM_RECONNECTION'], 0]);
  await push(GameOp.EXAM_BEGIN, undefined, { code: 3, msg: '考核次数不足' });
  expect([table.sentOps(), close.mock.calls.length]).toEqual([[], 1]);
});

it('shows an answered last question with its answer, and asks for nothing after it', async () => {
  await resume(0);
  expect(table.sent()).toMatchObject([{ op: GameOp.EXAM_QUESTION, body: { num: 4 } }]);
  // A reply with a `code` counts as answered, so `answerBook` is appended to `book` and the board
  // opens with the man already on 23 and input locked.
  await push(GameOp.EXAM_QUESTION, { ...question, code: 1, answerBook: ' 1. 32x23' });
  expect(page.querySelector('[data-at="23"]')).not.toBeNull();
  expect(page.querySelector('[data-can-move="false"]')).not.toBeNull();
  // Gives the automatic step to the next question time to fire; with no question left to ask for,
  // nothing may go out.
  vi.advanceTimersByTime(5000);
  expect(table.sentOps()).toEqual([]);
});

it('runs the final game on the clocks, and resumes after the background until there is a result', async () => {
  await resume(1);
  const pp = [
    { id: RIVAL, c: 0, t: 500 },
    { id: ME, c: 1, t: 300 },
  ];
  await push(GameOp.EXAM_CREATE_AI, { id: 'g1', b: '', pp, passStep: 20, lostNum: 3, score: 40 });
  // The two moves arrive back to back, so the second waits in the animation queue until the first
  // is drawn.
  await push(GameOp.MOVE, { cmd: '32-28', t: 290 }, { from_id: ME });
  await push(GameOp.MOVE, { cmd: '18-23', t: 498 });
  // The time covers both slides and then about ten seconds of the examinee's clock: 290 falls to
  // 280, shown as 04:40, while the rival rests at 498, shown as 08:18. Two moves make one round.
  await act(() => void vi.advanceTimersByTime(10_600));
  expect(page.textContent).toMatch(/回合：1.*局时08:18.*局时04:40.*在20回合内丢兵少于3即为胜/);

  table.sent();
  stageBus.event(UI_EVENT.UI_BACK_GROUND, 0);
  await push(GameOp.EXAM_END, { adopt: 0, rank: 13, score: 40 });
  // The exam is over by now, so this second event must add nothing: the one reconnection expected
  // below belongs to the first.
  stageBus.event(UI_EVENT.UI_BACK_GROUND, 0);
  expect(table.sentOps()).toEqual(['EXAM_RECONNECTION']);
});

it('pays for tries once, and asks for the confirmation until it comes, even empty', async () => {
  expect(await payThrice(new UICheckersExamPay())).toEqual({ payments: 1, bought: [0, 1, 1] });
});

/**
 * Gives every later HTTP request the same reply until it is called again. `vi.mocked` only changes
 * the type, so `httpReq` must already be a mock.
 */
const answerWith = (result: unknown) => vi.mocked(LHttpAPI.httpReq).mockResolvedValue(resultOf({ code: 1, result }));

it('the hall orders tries, and shows them once they are paid', async () => {
  const hall = await open(new UICheckersExamHall(), { count: 0 });
  answerWith({ price: 60, orderNo: '7', expireTime: 60_000 });
  await hall.tap('btn_exbuy');
  // Pins the keys under which the order travels to the pay page: `price` as `pirce`, `orderNo` as
  // `code` and `expireTime` as `countTime`.
  const data = table.screens.get('CheckersExamPay')?.data;
  expect(data).toMatchObject({ pirce: 60, code: '7', countTime: 60_000 });

  answerWith({ count: 2 });
  // `payCall` only raises the hall's refresh event and hands back no promise for the new request,
  // hence the `waitFor` below.
  if (data && typeof data === 'object' && 'payCall' in data && typeof data.payCall === 'function') data.payCall();
  await vi.waitFor(() => expect(hall.control('label_num')?.textContent).toBe('剩余考核次数：2'));
});

it('the page of a pass gives way to its certificate, but stays while that has no picture', async () => {
  vi.spyOn(loader, 'picture').mockResolvedValue(undefined);
  const over = new UICheckersExamOver();
  const close = vi.spyOn(over, 'close').mockReturnValue();
  const { tap } = await open(over, { adopt: 1, rank: 13, score: 90 });
  answerWith({ rank: 13 });
  await tap('btn_certificate');
  expect([table.toasts, table.screens.size, close.mock.calls]).toEqual([['证书图片出错请联系客服。'], 0, []]);

  // Differs from the first reply only in its `template`. Without one there is a toast and the page
  // stays; with one the certificate opens and the page closes once.
  const certificateInfo = { rank: 13, template: '/t.png' };
  answerWith(certificateInfo);
  await tap('btn_certificate');
  expect(table.screens.get('CertificateCom')?.data).toEqual({ certificateInfo, gametype: GameKind.checkers });
  expect(close).toHaveBeenCalledOnce();
});

// An empty record leads to the contact form and no further. Only the second tap, made once a name
// is on record, reaches the code page.
it("the hall's exchange asks for the examinee's record before it takes a code", async () => {
  const { tap } = await open(new UICheckersExamHall(), { count: 0 });
  answerWith(null);
  await tap('btn_exchange');
  expect([...table.screens.keys()]).toEqual(['UIExamContact']);
  answerWith({ name: '青' });
  await tap('btn_exchange');
  expect(table.screens.get('UIExchangeCode')?.data).toEqual({
    gametype: GameKind.checkers,
    type: EExamCode.CODE_EXCHANGE,
  });
});
