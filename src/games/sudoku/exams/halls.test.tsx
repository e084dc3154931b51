// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { Dispatcher, EXAM_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { TestTable } from '#play/testing/table.ts';
import { EXAM_RUNNING } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { EPayType } from '#protocol/replies/shop.ts';
import type { LevelCertificate } from '#protocol/replies/sudoku-exams.ts';
import {
  AuditStatus,
  BuyStatus,
  ERankType,
  ESudoExamLevelStage,
  ExamOutcome,
  GradedState,
} from '#protocol/sudoku-exams.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UISudoExamHall } from './graded/hall.tsx';
import { ESudoExamHistor, UISudoExamHistory } from './histories.tsx';
import { LevelAccount } from './level/account.ts';
import { UISudoExamLevelCertificateList } from './level/certificates.tsx';
import { UISudoExamLevelInfo } from './level/detail.tsx';
import { UISudoExamLevelHall } from './level/hall.tsx';
import { UISimulationRankType } from './mock/suites.tsx';
import { UISudoExamPay } from './pay.tsx';
import { ExamType } from './play/opening.ts';

/**
 * Replaced before each test, so the screens and toasts that a test reads are those it caused
 * itself.
 */
let table: TestTable;

beforeEach(() => {
  table = new TestTable(GameKind.sudokuExam);
  // mockRestore exists only on a mock, so httpReq must already be one when this runs. Restoring it
  // takes away the stub, so that requests reach the fetch which each test fakes.
  vi.mocked(LHttpAPI.httpReq).mockRestore();
});

it('after a paid answer and a failed order check, confirming only repeats the check', async () => {
  // Each order check takes the next reply off this queue: the first fails with a message, the
  // second finds the order. A third check would get undefined.
  const checks = [
    { code: 0, msg: '繁忙' },
    { code: 1, result: { orderNo: '7', orderAmount: 30 } },
  ];
  fakeFetch((line) =>
    line.includes('order/detail') ? checks.shift() : { code: 1, result: { orderString: 'signed' } },
  );
  vi.spyOn(FNative, 'isMobile', 'get').mockReturnValue(true);
  // The stub calls back within the call itself, so the payment has been answered before the order
  // check starts.
  const pay = vi.spyOn(FNative, 'pay').mockImplementation((answer) => void answer('{"resultStatus":9000}'));
  const payCall = vi.fn();
  const { tap } = await open(new UISudoExamPay(), { text: '', payType: EPayType.RMB, code: '7', payCall });
  await tap('btn_agree');
  // The toast shows that the first check has come back. Tapping earlier would test a double tap
  // during a request, not a repeat after a failure.
  await vi.waitFor(() => expect(table.toasts).toEqual(['繁忙']));
  expect(payCall).not.toHaveBeenCalled();
  await tap('btn_agree');
  await vi.waitFor(() => expect(payCall).toHaveBeenCalledOnce());
  // Two taps and a single payment: the second tap went straight to the check, so the player is not
  // charged again.
  expect(pay).toHaveBeenCalledOnce();
});

it('the graded hall counts down on its last waiting rank, and a rank that a refresh leaves out takes no tap', async () => {
  // Ranks 31, 32 and 33 fill slots 0, 1 and 2. The same waiting record serves the opening data and
  // the refresh.
  const waiting = { state: GradedState.paid, activeTime: 90_000 };
  const sent = fakeFetch((line) => ({ code: 1, result: line.includes('examine/info') ? { 33: waiting } : null }));
  const { control, tap } = await open(new UISudoExamHall(), { 31: waiting, 32: waiting });
  const times = () => [0, 1, 2].map((slot) => control(`label_time${slot}`)?.textContent);
  // Slot 2 has no time label yet, because rank 33 is not in the opening data. Of the other two, no
  // countdown has ticked so far.
  expect(times()).toEqual(['--:--', '--:--', undefined]);
  await vi.advanceTimersByTimeAsync(1000);
  // 90,000 ms less one second is 89 s, shown as 00:01:29. Rank 31 waits just as long, but its
  // label stays blank because a later rank is waiting too.
  expect(times()).toEqual(['--:--', '00:01:29', undefined]);

  stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH);
  // The third request belongs to the refresh. From here the count is a baseline: the tap on slot
  // 0, whose rank the refresh left out, must not raise it.
  await vi.waitFor(() => expect(sent).toHaveLength(3));
  await tap('btn_type0');
  expect(sent).toHaveLength(3);
  // Rank 33 came with the refresh, so its slot now takes a tap and leads to the countdown screen.
  await tap('btn_type2');
  await vi.waitFor(() => expect(table.screens.get('ExamCountTime')?.data).toMatchObject({ type: 1 }));
});

it.each([
  ['a failed page', { code: 0, msg: '繁忙' }, ['繁忙']],
  ['the first page of an empty timetable', { code: 1, result: { list: [] } }, []],
])('the level hall asks for %s again at the next pull, and not at a mere scroll', async (_, reply, toasts) => {
  // Only the timetable gets the reply under test. The hall's other requests succeed without a
  // result, so they add no toast.
  const sent = fakeFetch((line) => (line.includes('exam/page') ? reply : { code: 1 }));
  const pages = () => sent.filter(({ line }) => line.includes('exam/page?page=1')).length;
  const { control } = await open(new UISudoExamLevelHall(), undefined);
  // Waiting for aria-busy to turn false makes sure that the first load is over. The toasts are
  // compared in the same step, so the empty timetable must also have stayed silent.
  await vi.waitFor(() =>
    expect([table.toasts, control('list_exams')?.getAttribute('aria-busy')]).toEqual([toasts, 'false']),
  );
  const list = control('list_exams') ?? expect.unreachable();
  // happy-dom does no layout, so the height would read 0. With 600 the list looks like a visible
  // box that its rows do not fill.
  vi.spyOn(list, 'clientHeight', 'get').mockReturnValue(600);
  list.dispatchEvent(new Event('scroll'));
  // Advancing by nothing still lets work that is already due run, so a request wrongly caused by
  // the scroll would show up in the count below.
  await vi.advanceTimersByTimeAsync(0);
  expect(pages()).toBe(1);
  // A drag from 300 up to 200 with the main button held is the pull. Without buttons set, the move
  // would be a mere hover.
  list.dispatchEvent(new PointerEvent('pointerdown', { clientY: 300 }));
  list.dispatchEvent(new PointerEvent('pointermove', { clientY: 200, buttons: 1 }));
  await vi.waitFor(() => expect(pages()).toBe(2));
});

it.each([
  [90_000, { rank: 31, isReload: true, type: ExamType.graded }, []],
  [4000, undefined, ['考核时间已经到！']],
])('the graded hall resumes a running exam unless it is as good as over: %i ms', async (examineTime, data, toasts) => {
  // Just the request for the running exam gets a record; the others get null.
  fakeFetch((line) => ({
    code: 1,
    result: line.includes('examine/examine') ? { state: EXAM_RUNNING, examineTime } : null,
  }));
  // With activeTime 0 the rank has no wait left, so the tap goes on to ask for the exam instead of
  // opening a countdown.
  const { tap } = await open(new UISudoExamHall(), { 31: { state: GradedState.paid, activeTime: 0 } });
  await tap('btn_type0');
  // Screen and toasts are compared together. In the 4000 ms case the screen is undefined from the
  // start, so that check alone would pass before any reply had come.
  await vi.waitFor(() => expect([table.screens.get('SudoExamGame')?.data, table.toasts]).toEqual([data, toasts]));
});

// 31 is the first rank, 粉一段, so 32 reads 粉二段, while 30 lies below it and counts as holding no
// rank.
it.each([
  [30, '当前段位：—'],
  [32, '当前段位：粉二段'],
])('the graded hall shows the held rank %i', async (result, label) => {
  fakeFetch((line) => ({ code: 1, result: line.includes('player/rank') ? result : null }));
  const { control } = await open(new UISudoExamHall(), {});
  await vi.advanceTimersByTimeAsync(100);
  expect(control('img_user_rank')?.textContent).toBe(label);
});

it('an answered suite starts again only once the player agrees', async () => {
  // The question box is stubbed to do nothing, so the test itself answers it through the callbacks
  // that were handed over.
  const box = vi.spyOn(uicenter, 'createSelectorBox2').mockReturnValue();
  const suite = { level: 31, price: 0, buyType: EPayType.MONEY, buyStatus: BuyStatus.bought, answerRecord: 1 };
  const suites = [3101, 3102].map((suiteCode) => ({ ...suite, suiteCode }));
  const { tap } = await open(new UISimulationRankType(), suites);
  // Buttons are numbered from 0, so replay1 belongs to the second suite, 3102.
  await tap('btn_type_replay1');
  expect(table.screens.size).toBe(0);
  // Calling rightCallBack stands for the player's consent. Until then no screen may have opened,
  // which the line above checks.
  box.mock.lastCall?.[0].rightCallBack?.();
  expect(table.screens.get('SudoExamGame')?.data).toEqual({
    rank: 31,
    isReload: false,
    type: ExamType.mock,
    code: 3102,
  });
});

// Each pattern is tied to the end of the text only, which leaves the formatted start date out of
// the test. 61,900 ms drops its fraction and reads 01:01; 125,000 ms is 125 s and reads 02:05. The
// audit row ends in —— because it has no remarks. The level history wraps its rows in list, while
// the other two replies are the rows themselves.
it.each([
  [ESudoExamHistor.EXAM_HISTORY, [{ createTime: 0, examineTime: 61_900, rank: 31, adopt: 1 }], /01:01粉一段成功$/],
  [ESudoExamHistor.EXAMINE_HISTORY, [{ createTime: 0, level: 1, status: AuditStatus.waiting }], /黄一段审核中——$/],
  [
    ESudoExamHistor.EXAM_LEVEL_HISTORY,
    { list: [{ startTime: 0, timeSpent: 125_000, rank: 1, area: 1, result: ExamOutcome.pending }] },
    /02:05结果未出$/,
  ],
] as const)('history %i lists its records', async (history, result, row) => {
  fakeFetch(() => ({ code: 1, result }));
  const { control } = await open(new UISudoExamHistory(), history);
  await vi.waitFor(() => expect(control('box_record')?.textContent).toMatch(row));
});

/** Plays the part of a screen that the one under test has opened, and calls back. */
async function callBack(screen: ScreenName, name: string, ...args: unknown[]): Promise<void> {
  // Screens often open only after a reply, so this waits for the screen before it reaches for the
  // callback.
  await vi.waitFor(() => expect(table.screens.has(screen)).toBe(true));
  // The data is of unknown type, hence the lookup by name. The callback runs without its object as
  // this. Awaiting it lets the work that it returns finish before the test goes on.
  await Reflect.get(Object(table.screens.get(screen)?.data), name)(...args);
}

it('a rank is bought ahead through its countdown, and starts without a refresh once that has ended', async () => {
  const paid = { 31: { state: GradedState.paid, activeTime: 30_000 } };
  // The keys are parts of request paths, and a request that matches none of them gets null. The
  // paid record is served as soon as the hall asks again, which must not happen before the
  // payment.
  const results = { 'examine/order': { orderNo: '7', price: 30 }, 'examine/info': paid, 'examine/tip': { rank: 31 } };
  const sent = fakeFetch((line) => ({
    code: 1,
    result: Object.entries(results).find(([path]) => line.includes(path))?.[1] ?? null,
  }));
  // The rank starts unpaid with 900 s to wait, so the first tap leads to the countdown, and its
  // callback leads on to the order.
  const { tap, control } = await open(new UISudoExamHall(), { 31: { state: GradedState.unpaid, activeTime: 900_000 } });
  await tap('btn_type0');
  await callBack('ExamCountTime', 'callfun');
  expect(table.screens.get('SudoExamPay')?.data).toMatchObject({ text: '考核需支付30元', code: '7' });
  await callBack('SudoExamPay', 'payCall');
  await vi.advanceTimersByTimeAsync(2000);
  // Two of the 30 seconds have been let pass. The pattern accepts 20 to 29 s, so the test does not
  // depend on the exact tick.
  await vi.waitFor(() => expect(control('label_time0')?.textContent).toMatch(/^00:00:2/));
  expect(table.screens.has('SudoExamTimeTips')).toBe(false);

  // Another 30 s carries the clock past the end of the wait, so the same tap now opens the start
  // tips.
  await vi.advanceTimersByTimeAsync(30_000);
  await tap('btn_type0');
  await vi.waitFor(() => expect(table.screens.has('SudoExamTimeTips')).toBe(true));
  // The one info request is the one after the payment. The end of the countdown was worked out
  // locally.
  expect(sent.filter(({ line }) => line.includes('examine/info'))).toHaveLength(1);
});

it("a level exam's detail shows the tries that were bought from it, and registers though it is left at once", async () => {
  // The account reply holds 3 tries. Every other request, the registration among them, gets 60,
  // which only has to count as a success.
  fakeFetch((line) => ({ code: 1, result: line.includes('exam/info') ? { num: 3 } : 60 }));
  const area = ERankType.OUTSIDE;
  const examList = { examId: 7, name: '考级', rank: 1, area, startAt: 0, fee: 1, stage: ESudoExamLevelStage.Pre };
  const userInfo = new LevelAccount({ num: 0 });
  const screen = new UISudoExamLevelInfo();
  const { tap, control } = await open(screen, { examList, userInfo, examArea: area });
  await tap('btn_buy');
  await callBack('UISudoExamLevelPay', 'payCall');
  // The account was created with 0 tries, so the 3 can only come from the request that follows the
  // payment.
  expect(control('btn_register')?.textContent).toContain('剩余考级次数：3次');

  // The spy is set after the purchase, so it counts what the registration dispatches and nothing
  // earlier.
  const refresh = vi.spyOn(Dispatcher, 'dispatch');
  await tap('btn_register');
  // This call is not awaited on purpose: the screen has to end while the registration is still
  // under way.
  Reflect.get(Object(table.screens.get('UISudoExamPot')?.data), 'applyCall')(5);
  screen.end();
  await vi.waitFor(() => expect(refresh).toHaveBeenCalledExactlyOnceWith(UI_EVENT.REFRESH_SUDO_EXAM_LEVEL_HALL));
  // The exam has a fee, so registering takes one of the 3 tries, and the shared account object
  // shows it although the screen is gone.
  expect(userInfo.num).toBe(2);
});

it('the level hall shows an unread refusal even after a double tap, and then a new form', async () => {
  // An audit that is refused and has notice 0 is a result the player has not seen yet.
  const account = { num: 0, auditId: 4, auditStatus: AuditStatus.refused, notice: 0 };
  fakeFetch((line) => ({ code: 1, result: line.includes('exam/info') ? account : { name: '青' } }));
  const { tap, control } = await open(new UISudoExamLevelHall(), undefined);
  // The authentication button does nothing until the account is there, so the test waits for the
  // number of tries.
  await vi.waitFor(() => expect(control('label_num')?.textContent).toContain('0'));
  // If both taps were carried out, the second would find notice already at 1 and open a form over
  // the result.
  await Promise.all([tap('btn_auth'), tap('btn_auth')]);
  await vi.advanceTimersByTimeAsync(100);
  expect([...table.screens.keys()]).toEqual(['SudoExamLevelAuthState']);
  // The result has been read by now, so the next tap leads to a new claim.
  await tap('btn_auth');
  await vi.waitFor(() => expect(table.screens.has('SudoExamLevelAuth')).toBe(true));
});

it('the level hall lets the player on once the examinee is saved', async () => {
  let examinee: unknown = null;
  // The examinee becomes known to the fake server only through the save request. That makes the
  // hall's second binding check differ from its first.
  const sent = fakeFetch((line) => {
    if (line.includes('org/user/save')) examinee = { name: '青' };
    // An empty list is still a result, so the certificates screen opens even for a player who has
    // none.
    if (line.includes('exam/certificate')) return { code: 1, result: [] };
    return { code: 1, result: line.includes('org/user/info') ? examinee : null };
  });
  const { tap } = await open(new UISudoExamLevelHall(), undefined);
  await tap('btn_certificates');
  expect([...table.screens.keys()]).toEqual(['UIExamContact']);
  await callBack('UIExamContact', 'callfun', { name: '青', mobile: '138' });
  expect(sent.map(({ line }) => line)).toContainEqual(expect.stringMatching(/org\/user\/save.*"mobile":"138"/));
  // The hall checks the binding anew after the save, and a tap before that reply only brings the
  // form back. Tapping is therefore repeated until the list opens.
  await vi.waitFor(async () => {
    await tap('btn_certificates');
    expect(table.screens.has('SudoExamLevelCertificateList')).toBe(true);
  });
});

it('opens the certificate that is tapped, whose rank the paper is ordered for', async () => {
  const held = [1, 2].map((rank) => ({ rank, certificate: `/${rank}.svg` }));
  // Asked without a rank, the fake server returns both certificates; asked with one, only the
  // match. Taking the first row is right only if the rank was sent.
  fakeFetch((line) => ({
    code: 1,
    result: held.filter(({ rank }) => !/rank=/.test(line) || line.includes(`rank=${rank}`)),
  }));
  const { control } = await open(new UISudoExamLevelCertificateList(), held as LevelCertificate[]);
  // control finds the first button of that name, so the second is reached through their common
  // parent.
  control('btn_certificate')?.parentElement?.querySelectorAll<HTMLElement>('[data-name="btn_certificate"]')[1]?.click();
  await vi.waitFor(() =>
    expect(table.screens.get('CertificateCom')?.data).toMatchObject({ certificateInfo: { rank: 2 } }),
  );
});
