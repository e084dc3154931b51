/*
 * Drives the shop through its HTTP routes, with a fresh test server for each case, and judges by
 * reply codes, balances and lists. In the codes, 1 is success and 2 a plain refusal. The payment
 * cases repeat and mix up the steps of a purchase to show that ingots are credited once and to the
 * right player. The last case covers the behaviour log, which is no part of the shop.
 */
import { describe, expect, it } from 'vitest';
import type { IngotOrder } from '#protocol/replies/shop.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import type { PlayerCaller } from '../testing/caller.ts';
import { testServer } from '../testing/server.ts';

/**
 * Package 3 is the one named 300元宝, which brings 330 ingots in all.
 */
const order = (buyer: PlayerCaller, payType: number, ingotId = 3) =>
  buyer.post<IngotOrder>('api/player/buyGoldIngot', { ingotId, payType });
const receipt = (payId: string, transactionId: number) => btoa(JSON.stringify({ payId, transactionId }));
const codeOf = async (caller: PlayerCaller, path: string, fields: Record<string, string | number | undefined>) =>
  (await caller.send('POST', path, fields)).code;

describe('ingot orders', () => {
  // A row holds the `payType`, the path that verifies the payment, and the form in which that path
  // takes the order number: inside two layers of JSON for the first channel, plain for the second.
  it.each([
    [
      0,
      'api/pay/getAlipayResult',
      (out_trade_no: string) => ({
        resp: JSON.stringify({ result: JSON.stringify({ alipay_trade_app_pay_response: { out_trade_no } }) }),
      }),
    ],
    [1, 'api/wx_pay/orderQuery', (orderNo: string) => ({ orderNo })],
  ])('channel %i credits its buyer once, even if the verification never comes', async (payType, path, proof) => {
    const server = await testServer();
    const [buyer, stranger] = [server.login({ goldIngot: 0 }), server.login()];
    const { orderNo, orderString } = await order(buyer, payType);
    // A settlement with a wrong sign must leave the order unpaid, so the buyer's query right after
    // it is still refused.
    await server.guest.send('POST', 'local/pay/settle', { out_trade_no: orderNo, sign: 'guessed' });
    expect(await codeOf(buyer, path, proof(orderNo))).toBe(2);

    await server.guest.send('POST', 'local/pay/settle', orderString);
    expect(await codeOf(stranger, path, proof(orderNo))).toBe(2);
    // The ingots are there before the buyer has asked for them: the settlement alone brings them.
    expect(buyer.player.goldIngot).toBe(330);

    // Verifying, settling again and verifying once more must change nothing. A second credit would
    // show as 660.
    await buyer.post(path, proof(orderNo));
    await server.guest.send('POST', 'local/pay/settle', orderString);
    await buyer.post(path, proof(orderNo));
    expect(buyer.player.goldIngot).toBe(330);
    // `toMatchObject` also compares the length of an array, so this proves that the purchase was
    // noted only once.
    expect(await buyer.get('api/player/getConsumeList')).toMatchObject([{ productName: '300元宝' }]);
  });

  it('takes an App Store receipt once, with or without its order', async () => {
    const server = await testServer();
    const [buyer, stranger] = [server.login({ goldIngot: 0 }), server.login()];
    const verify = (caller: PlayerCaller, receiptData: string, orderNo?: string) =>
      codeOf(caller, 'api/player/appleVerify', { receiptData, orderNo });
    // `cheap` and `again` are orders for the same package and share a `payId`; `dear` is for
    // another.
    const [cheap, dear, again] = [await order(buyer, 2, 1), await order(buyer, 2, 6), await order(buyer, 2, 1)];
    const paid = receipt(cheap.payId, 1);

    expect(await verify(buyer, 'garbage')).toBe(2);
    // The receipt does not fit the package of `dear`. The refusal must not use it up, or the next
    // line would fail.
    expect(await verify(buyer, paid, dear.orderNo)).toBe(2);
    expect(await verify(buyer, paid, cheap.orderNo)).toBe(1);
    // Sent again without an order number, the receipt leads back to the order it paid for: a
    // success, but no new credit.
    expect(await verify(buyer, paid)).toBe(1);
    // `again` is waiting and for the right package, yet the receipt already belongs to `cheap`.
    expect(await verify(buyer, paid, again.orderNo)).toBe(2);
    expect(await verify(stranger, paid)).toBe(2);
    expect(buyer.player.goldIngot).toBe(60);

    // A new transaction without an order number pays `again`, the latest waiting order for that
    // package: 60 + 60 = 120.
    expect(await verify(buyer, receipt(cheap.payId, 2))).toBe(1);
    expect(buyer.player.goldIngot).toBe(120);
  });
});

describe('exchanges', () => {
  it('turn ingots into diamonds and diamonds into gold, and name a shortage by its code', async () => {
    const buyer = (await testServer()).login({ goldIngot: 10, diamond: 0, goldCoin: 0 });
    expect(await codeOf(buyer, 'api/player/exchangeGoldCoin', { coinId: 1 })).toBe(31501);
    await buyer.post('api/player/exchangeGoldDiamond', { diamondId: 1 });
    await buyer.post('api/player/exchangeGoldCoin', { coinId: 1 });
    expect(await codeOf(buyer, 'api/player/exchangeGoldDiamond', { diamondId: 1 })).toBe(31501);
    expect(await codeOf(buyer, 'api/player/exchangeProps', { productId: 601 })).toBe(31502);
    // The 10 ingots paid for exactly one diamond package, and its diamonds for exactly one gold
    // package. The refused attempts in between took nothing.
    expect(buyer.player).toMatchObject({ goldIngot: 0, diamond: 0, goldCoin: 1000 });
  });

  it('sell a skin once and a tool again and again', async () => {
    const buyer = (await testServer()).login({ goldCoin: 10_000 });
    const codes = [];
    for (const productId of [601, 601, 701, 701])
      codes.push(await codeOf(buyer, 'api/player/exchangeProps', { productId }));
    expect(codes).toEqual([1, 2, 1, 1]);
    // One skin and two tools cost 5000 together; the refused second skin was not charged.
    expect(buyer.player.goldCoin).toBe(5000);
    const { list } = await buyer.get<ReplyOf<'reqItems'>>('api/player/getPropsProducts', {
      type: 1,
      page: 1,
      size: 10_000,
      propsTyep: 6,
    });
    expect(list).toMatchObject([{ productId: 601, buyFlag: 1 }, { buyFlag: 0 }]);
  });
});

it('records taps and behaviour steps', async () => {
  const server = await testServer();
  const player = server.login();
  // Taps are added up by `eventId`, while steps are kept one by one in a list.
  for (const eventId of ['event_my event', 'event_my event']) await player.post('api/behavior/incr', { eventId });
  await player.post('api/behavior/record', { type: -2, item: 1, module: 'MODULE' });
  expect(await server.control('behavior', { playerId: player.playerId })).toMatchObject({
    clicks: { 'event_my event': 2 },
    steps: [{ module: 'MODULE', type: -2, item: 1 }],
  });
});
