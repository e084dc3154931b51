/*
 * Runs orders for goods, cards and ingots through payment, expiry and several restarts on one data
 * folder. Half-way, notices are repeated and deadlines passed more than once, so a second delivery
 * or refund would show up in the orders, card codes or bills. At the end each currency's bills are
 * replayed from the starting balance.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import type { CurrencyBill } from '#protocol/replies/bills.ts';
import type { CardOrder } from '#protocol/replies/cards.ts';
import { type MarketOrder, OrderStatus } from '#protocol/replies/market.ts';
import { PAY_TYPES } from '../players/ledger.ts';
import { testServer } from '../testing/server.ts';
import { PAY_WITHIN_MS } from './payments.ts';

const START = { goldCoin: 5000, goldIngot: 0, diamond: 0, feather: 500 };
const HOME = { name: '青山', tel: '13800000000', address: '西湖区', room: '1号', sex: 0 };
const CARDS = { type: GameKind.go, packageType: 1, quantity: 2, name: '青山', mobile: HOME.tel, idCard: '330106' };

interface Ticket {
  orderNo: string;
  orderString: string;
}

test('over restarts each paid order is delivered once, each lapsed one refunded once, and the bills add up', async () => {
  // The data must lie on disk, because a restarted server has to find the orders again.
  const dataDir = mkdtempSync(join(tmpdir(), 'payments-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const server = await testServer({ dataDir });
  const me = server.login(START);
  const { id: addressId } = await me.post<{ id: number }>('api/product/save/address', HOME);
  // Creates an order and then requests payment. `orderNo` comes last so that the ticket keeps the
  // number from the first reply, whatever the second one holds.
  const goods = async (skuCode: string, road: string) => {
    const { orderNo } = await me.post<Ticket>('api/product/create/order', { count: 1, skuCode, addressId });
    return { ...(await me.post<Ticket>(`api/product/${road}`, { orderNo, payType: 0 })), orderNo };
  };
  const cards = async () => {
    const { orderNo } = await me.get<Ticket>('api/learnCard/app/buy', CARDS);
    return { ...(await me.get<Ticket>('api/learnCard/app/pay', { orderNo, payType: 1 })), orderNo };
  };
  // The order matters: the card order is third, where `codesOf` looks for it.
  const ordersOfEachKind = async () => [
    await goods('P105-1', 'pay'),
    await goods('P108-1', 'feather/pay'),
    await cards(),
  ];
  // Sends each order string as a payment notice from a guest and reduces the replies to their
  // distinct codes, so a set with one code means that all notices fared alike.
  const settle = async (tickets: readonly Ticket[]) => {
    const replies = tickets.map(({ orderString }) => server.guest.send('POST', 'local/pay/settle', orderString));
    return new Set((await Promise.all(replies)).map(({ code }) => code));
  };
  const ingots = await me.post<Ticket>('api/player/buyGoldIngot', { ingotId: 1, payType: 1 });
  // Four orders will be paid and three left to lapse. The ingots join just the first group.
  const [paid, lapsed] = [[...(await ordersOfEachKind()), ingots], await ordersOfEachKind()];

  await server.restart();
  // Every notice arrives twice. The repeat also succeeds, since settling a paid order changes
  // nothing.
  expect(await settle([...paid, ...paid])).toEqual(new Set([1]));
  await server.restart();
  // Passes the deadline of the orders left waiting. The server started just before this must have
  // set their timers anew from the stored orders.
  server.advance(PAY_WITHIN_MS);
  await server.restart();
  // Another full wait after another restart: orders already timed out must not be closed again.
  server.advance(PAY_WITHIN_MS);
  // Late notices for paid orders are still accepted, while those for lapsed orders are refused
  // with code 2.
  expect([await settle(paid), await settle(lapsed)]).toEqual([new Set([1]), new Set([2])]);

  const { list } = await me.get<{ list: MarketOrder[] }>('api/product/order/list', { page: 1, size: 20 });
  const { timedOut, dispatched } = OrderStatus;
  // Newest first, so the two lapsed goods orders precede the two paid ones. Card and ingot orders
  // aren't in this list.
  expect(list.map(({ status }) => status)).toEqual([timedOut, timedOut, dispatched, dispatched]);
  const codesOf = async ([, , order]: readonly Ticket[]) =>
    (await me.get<CardOrder>('api/learnCard/order/detail', { orderNo: order?.orderNo })).cards?.length;
  // The paid order yields one code for each of its two cards, the lapsed one none.
  expect([await codesOf(paid), await codesOf(lapsed)]).toEqual([2, 0]);
  expect(await me.get('api/player/getConsumeList')).toHaveLength(paid.length);

  // Spends across the currencies, so that the bills include exchanges as well as orders and
  // refunds.
  await me.post('api/player/exchangeGoldDiamond', { diamondId: 2 });
  await me.post('api/player/exchangeGoldCoin', { coinId: 1 });
  await me.post('api/player/exchangeProps', { productId: 311 });
  expect(me.player).toMatchObject({ goldCoin: 2000, goldIngot: 0, diamond: 50, feather: 400 });
  for (const currency of ['goldCoin', 'goldIngot', 'diamond', 'feather'] as const) {
    const query = { currency: PAY_TYPES[currency], page: 1, size: 20 };
    const bills = await me.post<{ list: CurrencyBill[] }>('api/currency/find_bill', query);
    // Bills arrive newest first and are reversed for the replay. Each one must lead from the
    // previous balance to its own `surplus`, and the last to what the player holds. This works
    // while all bills fit on the one page requested.
    let balance = START[currency];
    for (const { count, surplus } of bills.list.reverse()) {
      balance += count;
      expect(surplus).toBe(balance);
    }
    expect(me.player[currency]).toBe(balance);
  }
});
