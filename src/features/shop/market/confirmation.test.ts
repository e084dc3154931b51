// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIAmbitusBuyDetail } from './confirmation.tsx';

vi.mock('../question.ts', () => ({ ask: (_tip: string, agree: () => unknown) => agree() }));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it.each([
  [{ originalPrice: 30, discountGoldCoin: 100 }, '60'],
  [{ originalPrice: 30, discountPrice: 20, discountGoldCoin: 100 }, '40'],
  [{ originalPrice: 0, discountGoldCoin: 100 }, '0'],
])('asks for the money that is advertised beside the gold (%j)', async (price, total) => {
  fakeFetch(() => ({ code: 1 }));
  const itemData = { skuCode: 'a1', spec: '竹', storeNum: 3, ...price };
  const data = { count: '2', img: '', name: '棋盘', productCode: 'a', itemData, freight: 0 };
  const { control } = await open(new UIAmbitusBuyDetail(), data);
  expect(control('label_bottom_price')?.textContent).toBe(total);
});

it('says what the points are worth when a thousand make a yuan, and prices them', async () => {
  DUser.integral = 900;
  const sent = fakeFetch((line) => {
    if (line.includes('coupon/integral'))
      return { code: 1, result: { canBeDeductedNum: 500, deductionRatio: 0.001, playerIntegral: 900 } };
    return { code: 1, result: { integral: 900, total: 29.5, discounted: 0.5, integralDeduction: 0.5 } };
  });
  const itemData = { skuCode: 'a1', spec: '竹', storeNum: 3, originalPrice: 30, discountPrice: 30 };
  const data = { count: '1', img: '', name: '棋盘', productCode: 'a', itemData, freight: 0 };
  const { control, tap } = await open(new UIAmbitusBuyDetail(), data);
  await tap('box_score');
  control('checkbox_score')?.dispatchEvent(new Event('change'));
  expect(control('label_usable_score')?.parentElement?.textContent).toContain('本单抵扣0.5元');
  await tap('btn_submit');
  expect(sent.at(-1)?.line).toContain('integral=500');
  expect(control('box_score')?.textContent).toContain('本单抵扣0.5元');
  expect(control('label_bottom_price')?.textContent).toBe('29.5');
});

const CUT = () => Promise.reject(new TypeError('cut'));
const FAN = {
  count: '1',
  img: '',
  name: '折扇',
  productCode: 'b',
  itemData: { skuCode: 'b1', spec: '', storeNum: 3, featherCount: 30 },
  freight: 0,
  shippingAddress: { id: 7, name: '林', sex: 0, tel: '1', address: '', room: '', acquiescence: 1 },
};

it.each([
  { name: 'refused', pays: [{ code: 59102 }, { code: 1 }], paid: false, creates: 1, payments: 2 },
  { name: 'not answered, and not carried out', pays: [CUT, { code: 1 }], paid: false, creates: 1, payments: 2 },
  { name: 'carried out, but not answered', pays: [CUT], paid: true, creates: 1, payments: 1 },
])('one feather order is made and paid when its payment is $name', async ({ pays, paid, creates, payments }) => {
  const answers = [...pays];
  const sent = fakeFetch((line) => {
    if (line.includes('create/order')) return { code: 1, result: { orderNo: 'n1' } };
    if (line.includes('order/detail')) return { code: 1, result: { status: paid ? 2 : 1 } };
    if (!line.includes('feather/pay')) return { code: 1 };
    const answer = answers.shift();
    return typeof answer === 'function' ? answer() : answer;
  });
  const said = vi.spyOn(uicenter, 'createWaitBox');
  const screen = new UIAmbitusBuyDetail();
  const close = vi.spyOn(screen, 'close');
  const { tap } = await open(screen, FAN);
  for (let taps = 0; taps < 2 && !close.mock.calls.length; taps++) await tap('btn_buy');
  const count = (path: string) => sent.filter(({ line }) => line.includes(path)).length;
  expect([count('create/order'), count('feather/pay')]).toEqual([creates, payments]);
  expect(said).toHaveBeenLastCalledWith('兑换成功');
});

it('leads to the orders when the answer to a new one is lost', async () => {
  fakeFetch((line) => (line.includes('create/order') ? CUT() : { code: 1 }));
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const { tap } = await open(new UIAmbitusBuyDetail(), FAN);
  await tap('btn_buy');
  expect(show.mock.calls.map(([name]) => name)).toContain('ExchangeHistory');
});
