/*
 * Plays a buyer's requests for cards and invoices through the routes of a test server. A shared
 * helper logs one player in and wraps buying, reading, paying and the stock count. The tests move
 * time with the server's own clock, so deadlines and reviews pass without waiting.
 */
import { expect, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { type CardOrder, CardOrderStatus, TicketStatus } from '#protocol/replies/cards.ts';
import { PAY_WITHIN_MS, Payments } from '../payments/payments.ts';
import { REVIEW_MS } from '../review.ts';
import { testServer } from '../testing/server.ts';
import { CardOrders } from './orders.ts';

const ORDER = {
  type: GameKind.go,
  packageType: 1,
  name: '林青山',
  mobile: '13800000000',
  idCard: '33010619900507001X',
};
const INVOICE = { type: 0, ticketTitle: '林青山', email: 'lin@example.com' };

async function shop() {
  const server = await testServer();
  const me = server.login();
  const buy = async (quantity: number) =>
    (await me.get<{ orderNo: string }>('api/learnCard/app/buy', { ...ORDER, quantity })).orderNo;
  const detail = (orderNo: string) => me.get<CardOrder>('api/learnCard/order/detail', { orderNo });
  // Settles through the service itself, so no pay channel has to be played.
  const pay = (orderNo: string) => server.service(Payments).settle(server.service(Payments).get(me.playerId, orderNo));
  const stock = () => server.service(CardOrders).offer(GameKind.go).stockList?.[0];
  return { server, me, buy, detail, pay, stock };
}

test('codes come once, only when paid and only to the buyer; an order that runs out gives its stock back', async () => {
  const { server, buy, detail, pay, stock } = await shop();
  // 3 + 497 takes the whole stock of 500, so one more card is refused although nothing is paid
  // yet.
  const [paid, lapsed] = [await buy(3), await buy(497)];
  await expect(buy(1)).rejects.toThrow('库存不足');
  expect(await detail(paid)).toMatchObject({ orderAmount: 299.7, cards: [] });

  pay(paid);
  const { cards } = await detail(paid);
  expect(new Set(cards?.map(({ activationCode }) => activationCode)).size).toBe(3);
  // A second settlement must not draw new codes: the cards are compared below with those read
  // before it.
  pay(paid);
  server.advance(PAY_WITHIN_MS);
  expect(await detail(paid)).toMatchObject({ status: CardOrderStatus.paid, cards });
  expect(await detail(lapsed)).toMatchObject({ status: CardOrderStatus.timedOut, cards: [] });
  // The lapsed 497 are back, while the 3 paid cards stay taken: 500 - 3.
  expect(stock()).toBe(497);
  await expect(server.login().get('api/learnCard/order/detail', { orderNo: paid })).rejects.toThrow('订单不存在');
});

test('a paid order gets one invoice, and may ask again only after a refusal', async () => {
  const { server, me, buy, detail, pay } = await shop();
  const orderNo = await buy(1);
  const ask = () => me.post('api/learnCard/request/ticket', { ...INVOICE, orderNo });
  await expect(ask()).rejects.toThrow('订单尚未支付');
  pay(orderNo);
  await ask();
  await expect(ask()).rejects.toThrow('已申请过');
  // The reason turns the decision into a refusal, which is what lets the next request through.
  await server.control('review-invoice', { orderNo, reason: '抬头有误' });
  await ask();
  // Nobody decides the second request, so it is issued once the review time has run out.
  server.advance(REVIEW_MS);
  expect((await detail(orderNo)).ticketStatus).toBe(TicketStatus.issued);
});
