/*
 * Runs the market through its routes, from order to payment, dispatch or time-out. `market` gives
 * each test a fresh server, a player with known funds and an address, and short helpers around the
 * calls. The tests compare three views of the same event: the order's status, the player's balance
 * and the sum of his bills. Time moves only through `server.advance`, so deadlines are met without
 * waiting.
 */
import { expect, test } from 'vitest';
import { EPayType } from '#protocol/replies/shop.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { Params } from '../params.ts';
import { PAY_WITHIN_MS } from '../payments/payments.ts';
import { Ledger } from '../players/ledger.ts';
import { REVIEW_MS } from '../review.ts';
import { testServer } from '../testing/server.ts';
import { Addresses } from './addresses.ts';

const HOME = { name: '青山', tel: '13800000000', address: '西湖区', room: '1号', sex: 0 };
/**
 * The sums below lean on these: two folding fans at 3000 gold are too dear, and so are two fans at
 * 300 feathers.
 */
const START = { goldCoin: 5000, feather: 500 };
const [VOUCHER, COUPON] = [1, 2];

/**
 * `undefined` is allowed because `idOf` may find no coupon of that name.
 */
type Fields = Record<string, string | number | undefined>;

async function market() {
  const server = await testServer();
  const me = server.login(START);
  const addressId = server.service(Addresses).save(me.playerId, new Params(HOME));
  const coupons = async (type: number) =>
    (await me.get<ReplyOf<'reqCoupon'>>('api/coupon/list', { type, scene: 0 })).list ?? [];
  // The net of all bills in one currency: spending counts below zero, and a refund brings the sum
  // back up.
  const billed = (currency: EPayType) =>
    server
      .service(Ledger)
      .bills(me.playerId, currency)
      .reduce((sum, { count }) => sum + count, 0);
  return {
    server,
    me,
    addressId,
    coupons,
    idOf: async (type: number, name: string) => (await coupons(type)).find((each) => each.couponName === name)?.id,
    order: (skuCode: string, more: Fields = {}) =>
      me.post<ReplyOf<'reqCreateSign'>>('api/product/create/order', { count: 1, skuCode, addressId, ...more }),
    detail: (orderNo: string) => me.get<ReplyOf<'reqAmbitusSignDetail'>>('api/product/order/detail', { orderNo }),
    // Opens a payment and returns its text, which `settle` sends back as the paying side would.
    sheet: async (path: string, orderNo: string) =>
      (await me.post<{ orderString: string }>(path, { orderNo, payType: 1 })).orderString,
    // Sent by the guest, as settling needs no login of the player's. The code is 1 for a settled
    // payment and 2 for a refused one.
    settle: async (orderString: string) => (await server.guest.send('POST', 'local/pay/settle', orderString)).code,
    billed: () => ({ goldCoin: billed(EPayType.MONEY), feather: billed(EPayType.FEATHER) }),
  };
}

// Each row names the goods, the count, the route that pays, the money on the sheet, and the gold
// and feathers taken. Freight is charged once for an order: two bags cost 200 feathers and 8 yuan,
// not 16.
test.each([
  ['money with an offer', 'P101-1', 3, 'pay', '299.70', 0, 0],
  ['money without an offer', 'P106-1', 1, 'pay', '129.00', 0, 0],
  ['money plus gold', 'P105-1', 2, 'pay', '116.00', 2000, 0],
  ['gold only', 'P103-1', 1, 'coin/pay', undefined, 3000, 0],
  ['feathers', 'P104-1', 2, 'feather/pay', undefined, 0, 60],
  ['feathers plus freight', 'P108-1', 2, 'feather/pay', '8.00', 0, 200],
])('%s is charged once, billed, and dispatched', async (_, skuCode, count, road, yuan, gold, feathers) => {
  const { server, me, order, detail, sheet, settle, billed } = await market();
  const { orderNo } = await order(skuCode, { count });
  const path = `api/product/${road}`;
  // Only an order priced in gold alone may take the gold route; even money plus gold is turned
  // away there.
  if (road !== 'coin/pay')
    expect(await me.send('POST', 'api/product/coin/pay', { orderNo })).toMatchObject({ code: 2 });
  if (yuan) {
    // Opening a second sheet makes the first one void, so an order cannot be paid through both.
    const [lapsed, latest] = [await sheet(path, orderNo), await sheet(path, orderNo)];
    expect(latest).toContain(`total_amount=${yuan}&`);
    // Settling the same sheet twice succeeds twice; the balances further down show that it was
    // charged once.
    expect([await settle(lapsed), await settle(latest), await settle(latest)]).toEqual([2, 1, 1]);
  } else await me.post(path, { orderNo });

  expect(await me.send('POST', path, { orderNo, payType: 0 })).toMatchObject({ msg: '订单已支付' });
  expect(await detail(orderNo)).toMatchObject({ status: 2, expressStatus: 1 });
  // Past the payment deadline as well, to show that a paid order no longer times out.
  server.advance(PAY_WITHIN_MS + REVIEW_MS);
  expect(await detail(orderNo)).toMatchObject({ status: 4, expressStatus: 2 });
  expect(me.player).toMatchObject({ goldCoin: START.goldCoin - gold, feather: START.feather - feathers });
  // `0 - gold` and not `-gold`: for 0 the latter gives -0, which `toEqual` tells apart from 0.
  expect(billed()).toEqual({ goldCoin: 0 - gold, feather: 0 - feathers });
});

test('orders that time out give everything back and can no longer be paid', async () => {
  const { server, me, order, detail, sheet, settle, billed, coupons, idOf } = await market();
  // Kept to compare the whole list after the time-out, not just the one coupon.
  const held = await coupons(COUPON);
  const choice = { couponType: COUPON, couponIdList: await idOf(COUPON, '集市新客券'), integral: 300 };
  const price = await me.get('api/product/coupon/calculate_price', {
    scene: 1,
    count: 1,
    skuCode: 'P105-1',
    ...choice,
  });
  // From the offer price of 58, the coupon takes 5 and 300 points take 30, which leaves 23.
  // `discounted` counts from the list price: 98 - 23 = 75.
  expect(price).toEqual({ total: 23, discountedPrice: 5, integralDeduction: 30, discounted: 75 });
  const { orderNo } = await order('P105-1', choice);
  // An unpaid order already holds its coupon and its points, so a second order gets neither, not
  // even a single point.
  await expect(order('P105-1', { ...choice, integral: 0 })).rejects.toThrow('已使用');
  await expect(order('P105-1', { integral: 1 })).rejects.toThrow('价格有变动');
  const text = await sheet('api/product/pay', orderNo);
  expect(text).toContain('total_amount=23.00');
  // A feather order whose freight is never settled, so that the time-out has feathers to account
  // for too.
  await sheet('api/product/feather/pay', (await order('P108-1')).orderNo);
  // The whole stock of this variant is 3, so the next order finds none left.
  await order('P101-3', { count: 3 });
  await expect(order('P101-3')).rejects.toThrow('库存不足');

  server.advance(PAY_WITHIN_MS);
  expect(await settle(text)).toBe(2);
  expect(await detail(orderNo)).toMatchObject({ status: 6 });
  expect(me.player).toMatchObject(START);
  expect(billed()).toEqual({ goldCoin: 0, feather: 0 });
  expect(await coupons(COUPON)).toEqual(held);
  expect(await me.get('api/product/player/integral')).toEqual({ integral: 300 });
  // Works again only if the time-out has put all three back.
  await order('P101-3', { count: 3 });
});

test('vouchers pay for one unit each, and an order reduced to nothing is paid at once', async () => {
  const { order, detail, idOf } = await market();
  const both = `${await idOf(VOUCHER, '新人好礼兑换券')},${await idOf(VOUCHER, '棋院结业兑换券')}`;
  const choice = { couponType: VOUCHER, couponIdList: both };
  // Two vouchers for one unit are one too many.
  await expect(order('P107-1', choice)).rejects.toThrow('券数量');
  // This variant costs 59.9, above the vouchers' limit of 40 yuan.
  await expect(order('P107-3', { ...choice, count: 2 })).rejects.toThrow('40元以内');
  const { orderNo, code } = await order('P107-1', { ...choice, count: 2 });
  expect(code).toBe(31508);
  // Two units at the offer price of 28.8 make 57.6, all of it covered. The order counts as paid
  // without any call to a payment route.
  expect(await detail(orderNo)).toMatchObject({ status: 2, orderAmount: 0, preferentialAmount: 57.6 });
});

test("a shortage has its code, and nobody uses another's address, coupon or order", async () => {
  const { server, me, addressId, order, idOf } = await market();
  const create = 'api/product/create/order';
  // Gold is checked when the order is made: 2 * 3000 is more than 5000. Feathers are checked only
  // at payment, so the next order is accepted first and refused later.
  expect(await me.send('POST', create, { count: 2, skuCode: 'P103-1', addressId })).toMatchObject({ code: 59102 });
  const { orderNo } = await order('P124-1', { count: 2 });
  expect(await me.send('POST', 'api/product/feather/pay', { orderNo, payType: 0 })).toMatchObject({ code: 59102 });

  // Has the same funds and an address of his own, so that each refusal below can only come from
  // the one thing that is not his.
  const other = server.login(START);
  const own = server.service(Addresses).save(other.playerId, new Params(HOME));
  const coupon = { couponType: COUPON, couponIdList: await idOf(COUPON, '集市新客券') };
  await expect(other.post(create, { skuCode: 'P101-1', addressId })).rejects.toThrow('地址不存在');
  await expect(other.post(create, { skuCode: 'P101-1', addressId: own, ...coupon })).rejects.toThrow('不存在');
  await expect(other.get('api/product/del/address', { id: addressId })).rejects.toThrow('地址不存在');
  await expect(other.get('api/product/order/detail', { orderNo })).rejects.toThrow('订单不存在');
  await expect(other.post('api/product/order/cancel', { orderNo })).rejects.toThrow('订单不存在');
});
