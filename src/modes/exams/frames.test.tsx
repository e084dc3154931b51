// @vitest-environment happy-dom
import { render } from 'preact';
import { act } from 'preact/test-utils';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { TestTable } from '#play/testing/table.ts';
import { CODE_EXCHANGED, SELECT_TYPE } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { Screen } from '#ui/screen.ts';
import { UIApplyCertificateRecord } from './certificates/applications.tsx';
import { UIApplyInformation, UIApplyPay } from './certificates/apply.tsx';
import { UICertificateCom } from './certificates/certificate.tsx';
import { ORG_TYPE } from './examinee/binding.ts';
import { UIExamContact } from './examinee/contact.tsx';
import { UIFindOrganization } from './examinee/organisations.tsx';
import { UIExamCountTime } from './hall/notices.tsx';
import { EExamCode, UIExchangeCode } from './records/exchange-code.tsx';
import { EExamHistor, UIExamBuyHistory, UIExamHistory } from './records/histories.tsx';

let table: TestTable;

// Each test gets a new table, so the toasts and screens it checks are its own.
beforeEach(() => {
  table = new TestTable(GameKind.gobang_exam);
});

/**
 * Gives every later request the same successful result until it is called again. vi.mocked only
 * changes the type, so httpReq must already be a mock. The mock is returned for tests that look at
 * its calls.
 */
const answerWith = (result: unknown) => vi.mocked(LHttpAPI.httpReq).mockResolvedValue(resultOf({ code: 1, result }));
/**
 * Moves the fake clock inside act, so that renders caused by timers and replies are done before
 * the test goes on. With 0 it lets waiting promises settle without time passing.
 */
const pass = (ms: number) => act(async () => void (await vi.advanceTimersByTimeAsync(ms)));

/**
 * Begins a screen with its data and renders it into a page of its own. The data must be there
 * first, because render reads it. When the test ends, the page is unmounted before the screen
 * ends.
 */
async function open<Data>(screen: Screen<Data>, data: Data) {
  const page = document.createElement('div');
  const Scene = () => screen.render();
  screen.begin(data);
  render(<Scene />, page);
  onTestFinished(() => {
    render(null, page);
    screen.end();
  });
  await pass(0);
  const control = (name: string) => page.querySelector<HTMLInputElement>(`[data-name="${name}"]`);
  return {
    control,
    // The text of each record without its first cell, joined by spaces.
    rows: () =>
      [...page.querySelectorAll('[data-name="box_record"]')].map((row) =>
        [...row.children]
          .slice(1)
          .map((cell) => cell.textContent)
          .join(' '),
      ),
    // A missing control is passed over in silence, so a test notices it only by what it expects
    // afterwards.
    async tap(name: string) {
      control(name)?.click();
      await pass(0);
    },
    // Setting the value alone tells the screen nothing; the input event is what runs its onInput.
    fill(name: string, value: string) {
      Object.assign(control(name) ?? {}, { value });
      control(name)?.dispatchEvent(new Event('input'));
    },
  };
}

it.each([
  [GameKind.gobang_exam, [10, 6], ['定级组', '7级组']],
  [GameKind.checkers_exam, [15, 14], ['无等级组', '15级组']],
] as const)('the history of exam %i names the group that sat it', async (gameType, ranks, [first, second]) => {
  // The index serves as both adopt and examineType, so the first row is a failure and the second a
  // success marked 补. The 61,900 milliseconds show as 01:01, with the part of a second dropped.
  answerWith({
    list: ranks.map((rank, adopt) => ({
      createTime: 0,
      timeSpent: 61_900,
      rank,
      score: 70,
      adopt,
      examineType: adopt,
    })),
  });
  const { rows } = await open(new UIExamHistory(), { gameType, pageType: EExamHistor.EXAM_HISTORY });
  expect(rows()).toEqual([`01:01 ${first} 70 失败`, `01:01 ${second} 70 成功(补)`]);
});

it('a failed history says so; orders show what they bought, or count down the time to pay', async () => {
  const orders = { gameType: GameKind.gobang_exam, pageType: EExamHistor.EXAM_BUY } as const;
  // No answer has been set yet, so this first request fails and must leave exactly one toast.
  await open(new UIExamHistory(), orders);
  expect(table.toasts).toHaveLength(1);

  const order = { createTime: 0, rank: 10, orderAmount: 180 };
  answerWith({
    list: [
      { ...order, status: 1, waitTime: 3 },
      { ...order, status: 2, quantity: 3 },
    ],
  });
  const { rows } = await open(new UIExamHistory(), orders);
  expect(rows()).toEqual(['10级 180元 待支付 --:--', '10级 180元 已支付 考核次数+3']);
  // The waitTime of 3 shows as dashes at first, then as 00:02 and 00:01 after one and two seconds,
  // and as dashes again once the third has passed.
  for (const shown of ['00:02', '00:01', '--:--']) {
    await pass(1000);
    expect(rows()[0]).toContain(shown);
  }
});

it('the contact form asks in order, and one typed organisation is enough', async () => {
  const callfun = vi.fn();
  const form = await open(new UIExamContact(), {
    gametype: GameKind.gobang,
    showSchool: true,
    orgType: ORG_TYPE.INPUT,
    callfun,
  });
  // Each round submits before it fills the next field, so every tap meets the first field still
  // empty. Four rounds give the four messages, and the tap after the loop goes through.
  for (const input of ['input_name', 'input_phone', 'input_id', 'input_mechanism']) {
    await form.tap('btn_apply');
    form.fill(input, '青');
  }
  await form.tap('btn_apply');
  expect(table.toasts).toEqual(['请输入姓名', '请输入联系方式', '请输入身份证', '请输入所属单位/学校的名称']);
  // Submit waits for the region before it calls back, so the call may come later than the tap.
  await vi.waitFor(() =>
    expect(callfun).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ province: '浙江省', orgId: 'other', orgName: '', trainOrgName: '青' }),
    ),
  );
});

it('a certificate downloads only a picture, and a finished one has neither code nor save button', async () => {
  // The stub counts the clicks on links that start a download, and keeps them from doing anything.
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
  fakeFetch(() => new Response(''));
  const gametype = GameKind.checkers;
  const composed = await open(new UICertificateCom(), { gametype, certificateInfo: { rank: 15, template: '/t.png' } });
  // The first address is no picture and ends in the toast; the second is saved. That makes one
  // click and one message in all.
  for (const address of ['javascript:alert(1)', '/c.jpg']) {
    answerWith(address);
    await composed.tap('btn_download');
  }
  await vi.waitFor(() => expect(click).toHaveBeenCalledOnce());
  expect(table.toasts).toEqual(['证书生成中，请稍后再试']);

  const finished = await open(new UICertificateCom(), { gametype, certificateInfo: { rank: 15, pic: '/c.jpg' } });
  // A control that is not on the page comes back as null, so the filter keeps only the names that
  // were found.
  expect(['btn_download', 'qrCode'].filter(finished.control)).toEqual([]);
});

it('the delivery form remembers its address even when the order fails', async () => {
  const data = { gameType: GameKind.gobang, org: 3, rank: 10 } as const;
  const form = await open(new UIApplyInformation(), data);
  for (const input of ['input_name', 'input_phone', 'input_address']) form.fill(input, '138');
  await form.tap('btn_apply');
  await vi.waitFor(() => expect(LHttpAPI.httpReq).toHaveBeenCalled());
  expect(table.screens.has('ApplyPay')).toBe(false);
  // This is a second instance of the form, so the address cannot come from the state of the first.
  expect((await open(new UIApplyInformation(), data)).control('input_address')?.value).toBe('138');
});

it('a pull asks for the applications again, and the answer takes their place', async () => {
  const application = { createTime: 0, rank: 15, payAmount: 30 };
  answerWith([{ ...application, traceStatus: 0 }]);
  const { rows, control } = await open(new UIApplyCertificateRecord(), GameKind.checkers);
  expect(rows()).toEqual(['15级 30元 办理中 —']);

  answerWith([{ ...application, traceStatus: 1 }]);
  // The test page has no layout and would report a height of 0, so the list is given one before
  // the wheel turns.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(800);
  control('panel_list')?.dispatchEvent(new WheelEvent('wheel', { deltaY: 10 }));
  await pass(0);
  // Two requests in all: the one on opening and the one caused by the pull.
  expect([rows(), vi.mocked(LHttpAPI.httpReq).mock.calls.length]).toEqual([['15级 30元 已邮寄 查看'], 2]);
});

it('the tab of exchanges puts them in place of the orders, and a code without an end shows a dash', async () => {
  answerWith({ list: [{ createTime: 0, rank: 15, orderAmount: 60, status: 2, quantity: 1 }] });
  const { rows, tap } = await open(new UIExamBuyHistory(), GameKind.checkers_exam);
  expect(rows()).toEqual(['60元 已支付 考核次数+1 180天']);
  // Set before the tap, because changing the tab sends a request of its own.
  answerWith({ list: [{ createTime: 0, cardId: 8, cipher: 'TQ1', status: CODE_EXCHANGED }] });
  await tap('tab_exchange');
  expect(rows()).toEqual(['8 TQ1 兑换成功 180天']);

  // Built from local date parts, so the text expected below holds in any time zone. Months count
  // from 0, which makes 4 May.
  answerWith({ list: [{ createTime: new Date(2026, 4, 16, 9, 30).getTime(), cipher: 'TQ1' }] });
  const details = await open(new UIExchangeCode(), { gametype: GameKind.checkers, type: EExamCode.CODE_DETAILED });
  expect(details.rows()).toEqual(['2026/05/16 09:30:00 -']);
});

it("a certificate's order that times out says so, and closes once that is read", async () => {
  const screen = new UIApplyPay();
  // Stubbed so that the call is counted without the screen closing.
  const close = vi.spyOn(screen, 'close').mockReturnValue();
  await open(screen, { orderId: 7, payAmount: 30, expireTime: 5000, type: GameKind.gobang });
  // At 4 seconds the order's 5000 milliseconds have not run out; the next 2 seconds go past them.
  await pass(4000);
  expect(table.screens.has('UIDialogConfirm')).toBe(false);
  await pass(2000);
  const data = table.screens.get('UIDialogConfirm')?.data;
  // The dialog is open but close has not been called: that waits for the dialog's callback.
  expect([data, close.mock.calls]).toMatchObject([{ content: '订单已超时，请重新下单' }, []]);
  if (data instanceof Object && 'callback' in data && data.callback instanceof Function) data.callback();
  expect(close).toHaveBeenCalledOnce();
});

it('organisations are asked for again after a failure, searched by the typed word, and chosen', async () => {
  const callBack = vi.fn();
  const data = { gametype: GameKind.gobang, selectType: SELECT_TYPE.SCHOOL, callBack } as const;
  // Opened without an answer, so that the list fails and offers the retry button.
  const { control, fill, tap } = await open(new UIFindOrganization(), data);
  answerWith({ list: [] });
  await tap('btn_retry');
  // Leaves time for the frame loop, which runs at least one step even for an empty list.
  await pass(100);
  expect(control('box_empty')).not.toBeNull();

  const school = { orgId: 3, orgName: '青禾小学' };
  const request = answerWith({ list: [{ orgIndex: 'Q', orgs: [school] }] });
  fill('input_find', '青禾');
  control('input_find')?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  await pass(100);
  // Searches the whole call as text, so the test does not depend on where the word stands in the
  // request.
  expect(JSON.stringify(request.mock.lastCall)).toContain('青禾');
  await tap('btn_organisation');
  expect(callBack).toHaveBeenCalledExactlyOnceWith(school);
});

// The second value lists the expected calls of callfun: [[31]] is one call with the notice's data,
// [] is none. Either button must close the notice once.
it.each([
  ['btn_agree', [[31]]],
  ['btn_refuse', []],
])('the notice of a wait closes on %s, and calls back only when agreed to', async (button, calls) => {
  const callfun = vi.fn();
  const notice = new UIExamCountTime();
  const close = vi.spyOn(notice, 'close').mockReturnValue();
  const { tap } = await open(notice, { type: 0, time: 90, callfun, data: 31 });
  await tap(button);
  expect([callfun.mock.calls, close.mock.calls.length]).toEqual([calls, 1]);
});
