// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { UIAmbitusBuyDetail } from './confirmation.tsx';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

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
