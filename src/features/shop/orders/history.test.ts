// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { open } from '#halls/testing/screen.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { FEATHER_PAY_TYPE, OrderStatus } from '#protocol/replies/market.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIExchangeHistory } from './history.tsx';

beforeEach(() => void vi.useFakeTimers());
// Spies and the faked clock are undone so they cannot leak into another test.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it('lists an order as paid once feathers have paid for it', async () => {
  const order = { orderNo: 'n1', productName: '折扇', orderAmount: 30, createTime: 1, payType: FEATHER_PAY_TYPE };
  let status = OrderStatus.waiting;
  // A request line naming n1 marks the order as paid, and replies from then on list it that way.
  fakeFetch((line) => {
    if (line.includes('n1')) status = OrderStatus.paid;
    return { code: 1, result: { list: [{ ...order, status }] } };
  });
  // Opening screens is stubbed out, so the test stays on the history screen.
  vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const { control, tap } = await open(new UIExchangeHistory(), undefined);
  expect(control('label_status')).toBeNull();
  // The order has no freight, so the tap needs no payment screen, and the paid label appears in
  // the row.
  await tap('btn_pay');
  expect(control('label_status')?.textContent).toBe('已支付');
});
