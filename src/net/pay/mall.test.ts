// @vitest-environment happy-dom
import { afterEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { FNative } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { uicenter } from '#ui/uicenter.ts';
import { fakeFetch } from '../testing/fake-fetch.ts';
import { CMall } from './mall.ts';
import { unverifiedReceipts } from './receipts.ts';

/**
 * Holds both forms of payment data: the shell is given `payId` on channel 2 and `orderString` on
 * the other channels.
 */
const ORDER = { code: 1, result: { orderNo: 'n1', payId: 'p', orderString: 'o' } };
const REFUSED = { code: 2, msg: '订单尚未支付' };
/**
 * The inner `result` is pasted in with bare quotes, so the text as a whole cannot be parsed until
 * its signed block is escaped.
 */
const BADLY_QUOTED =
  '{"resultStatus":"9000","result":"{"alipay_trade_app_pay_response":{"code":"10000"},"sign":"a/b","sign_type":"RSA2"}"}';

/** A server that takes every order and gives `reply` to the rest. */
function watch(reply: object | (() => unknown)) {
  // A function is called anew for each request, so a test can vary its answers or reject.
  const answer = typeof reply === 'function' ? reply : () => reply;
  // Orders and player details have fixed answers and use up none of the verdicts that a test lines
  // up.
  const requests = fakeFetch((line) =>
    line.includes('buyGoldIngot') ? ORDER : line.includes('detail') ? { code: 1 } : answer(),
  );
  const boxes = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  const closed = vi.spyOn(uicenter, 'removeUI');
  return {
    requests,
    // Evaluated at each call, so it can be polled. The texts of several boxes are joined by
    // commas, and no box gives an empty string.
    outcome: () => ({
      shown: boxes.mock.calls.map(([text]) => text).join(),
      reloaded: requests.some(({ line }) => line === 'GET api/player/detail'),
      pickerClosed: closed.mock.calls.length > 0,
      locked: uiloading.locked,
    }),
  };
}

// Also undoes the platform getters, or a row run as iOS would affect the next one.
afterEach(() => vi.restoreAllMocks());

describe('buying ingots', () => {
  const paid = { code: 1, result: '已到账' };

  it.each<
    [
      channel: number,
      answer: string,
      verdict: object | undefined,
      shown: string,
      reloaded: boolean,
      pickerClosed: boolean,
    ]
  >([
    [0, BADLY_QUOTED, paid, '支付成功', true, true],
    [0, '{"resultStatus":"9000"}', REFUSED, '支付失败', false, false],
    [0, '{"resultStatus":"6001"}', undefined, '支付取消', false, false],
    [0, '{"resultStatus":"5000"}', undefined, '', false, false],
    [0, '{"resultStatus":"9000",', undefined, '支付失败', false, false],
    [1, '{"result":0}', paid, '支付成功', true, true],
    [1, '{"result":0}', REFUSED, '支付失败', false, true],
    [1, '{"result":1}', undefined, '支付取消', false, false],
    [1, 'null', undefined, '支付失败', false, false],
    [2, '{"receiptData":"r"}', paid, '已到账', true, false],
    [2, '{"receiptData":"r"}', REFUSED, '订单尚未支付', false, false],
    [2, '{"receiptData":"r"}', { code: 2 }, '支付失败', false, false],
    [2, '{}', undefined, '', false, false],
    [2, 'oops', undefined, '支付失败', false, false],
  ])('channel %i answering %s, verified as %j', async (channel, answer, verdict, shown, reloaded, pickerClosed) => {
    const { requests, outcome } = watch(verdict ?? {});
    vi.spyOn(FNative, channel === 2 ? 'isIos' : 'isAndroid', 'get').mockReturnValue(true);
    // The shell answers at once with the row's text, before any real payment screen could matter.
    const pay = vi.spyOn(FNative, 'pay').mockImplementation((done) => done(answer));
    const show = vi.spyOn(uicenter, 'show').mockImplementation(() => {});

    CMall.buyIngots(3);
    const choose: unknown = show.mock.lastCall?.[2]?.data;
    // Where a picker opens, its data is a function that takes the chosen channel, and calling it
    // is the player's choice.
    if (typeof choose === 'function') choose(channel);
    // The purchase goes on after `buyIngots` has returned, so the expectations are tried again
    // until they hold.
    await vi.waitFor(() => {
      expect(pay).toHaveBeenCalledWith(expect.anything(), channel === 2 ? 'p' : 'o', channel);
      expect(outcome()).toEqual({ shown, reloaded, pickerClosed, locked: false });
    });
    // The order is one POST and the check is the second. A row without a verdict must stop at the
    // order, as nothing was paid.
    expect(requests.filter(({ line }) => line.startsWith('POST'))).toHaveLength(verdict ? 2 : 1);
  });

  it.each([
    ['Alipay', () => CMall.zfbVerifyPay('{"resultStatus":"9000"}')],
    ['WeChat Pay', () => CMall.wxVerifyPay('n1')],
    ['the App Store', () => CMall.onIPAPay('{"receiptData":"r"}', 'n1')],
  ])('a payment by %s is no failure when the answer to its check is lost', async (_, check) => {
    // The check is repeated after a delay, which fake timers pass without real waiting.
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    // An undefined entry makes the request fail, so two answers are lost and the third accepts the
    // payment.
    const verdicts = [undefined, undefined, paid];
    const { requests, outcome } = watch(() => verdicts.shift() ?? Promise.reject(new TypeError('cut')));
    vi.spyOn(FNative, 'isAndroid', 'get').mockReturnValue(true);
    const checks = () => requests.filter(({ line }) => /Verify|Alipay|Query/.test(line)).length;
    DUser.uid = 'unlucky';

    // Awaited further down, because the test first looks at the state between the two attempts.
    const checked = check();
    await vi.waitUntil(() => outcome().shown);
    expect(outcome()).toMatchObject({ shown: '支付确认中', pickerClosed: true });
    // While a payment is unconfirmed, a new purchase must not reach the server, so the one check
    // remains the sole request.
    await CMall.wxBuyIngot(3, 1);
    expect(requests).toHaveLength(1);
    // Long enough for the second attempt, whose answer is lost as well.
    await vi.advanceTimersByTimeAsync(3000);
    await checked;
    expect([checks(), outcome().shown]).toEqual([2, '支付确认中,支付确认中']);

    // Starting again sends the third check for the payment that was kept. Its acceptance empties
    // the list, so the start after that has nothing to send.
    CMall.start();
    await vi.waitUntil(() => checks() === 3);
    await vi.waitUntil(() => unverifiedReceipts.list().length === 0);
    CMall.start();
    expect(checks()).toBe(3);
  });

  it('sends a badly quoted Alipay answer to the server in its repaired form', async () => {
    const { requests } = watch({ code: 1 });
    await CMall.zfbPayNotifiy(BADLY_QUOTED);
    // The parameters are the third part of the recorded line. Parsing twice shows that both the
    // outer text and the `result` string inside it are valid JSON after the repair.
    const resp = new URLSearchParams(requests[0]?.line.split(' ')[2]).get('resp') ?? '';
    expect(JSON.parse(JSON.parse(resp).result)).toMatchObject({ sign: 'a/b', sign_type: 'RSA2' });
  });

  it('verifies a receipt that the shell delivers by itself without an order number, and quietly', async () => {
    // The refusal has a text that a purchase would show, so the empty `shown` below proves that
    // this path stays quiet.
    const { requests, outcome } = watch(REFUSED);
    await CMall.onIPAPay('{"receiptData":"r"}');
    expect(requests.map(({ line }) => line)).toEqual(['POST api/player/appleVerify receiptData=r']);
    expect(outcome()).toMatchObject({ shown: '', locked: false });
  });

  it('tries a paid receipt again at each login of its account until the server accepts it', async () => {
    // The first refusal answers the payment itself, the second the first login of `payer`, and the
    // login after that is accepted. The login of `other` uses up none.
    const verdicts = [REFUSED, REFUSED, paid];
    const { requests, outcome } = watch(() => verdicts.shift());
    const sent = () => requests.flatMap(({ line }) => (line.includes('appleVerify') ? line : []));
    // Gives the total of checks sent so far, not the number that this login added.
    const logIn = (uid: string) => {
      DUser.uid = uid;
      CMall.start();
      return sent().length;
    };
    DUser.uid = 'payer';
    await CMall.onIPAPay('{"receiptData":"r"}', 'n1');
    expect([logIn('other'), logIn('payer'), logIn('payer')]).toEqual([1, 2, 3]);
    await vi.waitFor(() => expect(outcome().reloaded).toBe(true));
    // Still 3, because an accepted receipt is no longer kept.
    expect(logIn('payer')).toBe(3);
    // A set of one line: each attempt repeats the same receipt and order number.
    expect(new Set(sent())).toEqual(new Set(['POST api/player/appleVerify receiptData=r&orderNo=n1']));
    // There were two refusals but one refusal box, so a repeated check that fails does not bother
    // the player again.
    expect(outcome().shown).toBe('订单尚未支付,已到账');
  });
});

// Code 31501 shows no box, and the caller recognises the shortage by the code in the returned
// reply.
it.each([
  [{ code: 1, msg: '购买成功' }, '购买成功', true],
  [{ code: 2, msg: '商品不存在' }, '商品不存在', false],
  [{ code: 31501, msg: '元宝不足' }, '', false],
])('an exchange answered %j leaves only a shortage to its caller', async (reply, shown, reloaded) => {
  const { outcome } = watch(reply);
  expect((await CMall.buyDiamond(1)).reply?.code).toBe(reply.code);
  expect(outcome()).toMatchObject({ shown, reloaded });
});
