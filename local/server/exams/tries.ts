import { OrderState } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { yuanTimes } from '#protocol/money.ts';
import { PAY_CHANNELS } from '#protocol/pay.ts';
import type { TriesOrder, TriesOrderRow } from '#protocol/replies/exams.ts';
import { Service } from '../context.ts';
import type { Params } from '../params.ts';
import { isPaid, Payments, type PayOrder } from '../payments/payments.ts';
import { refuse } from '../reply.ts';

export type TriesGame = GameKind.gobang | GameKind.checkers;

export const TRIES_SUBJECT = 'exam-tries';
export const TIME_TO_PAY_MS = 15 * 60_000;
const MOST_AT_ONCE = 99;
const GOODS: Record<TriesGame, { title: string; price: number }> = {
  [GameKind.gobang]: { title: '五子棋考核次数', price: 60 },
  [GameKind.checkers]: { title: '国际跳棋考核次数', price: 50 },
};

/** An order's `ref`. The quantity is known only at the pay request. */
interface Bought {
  game: TriesGame;
  rank: number;
  quantity: number;
}

const boughtBy = ({ ref }: PayOrder): Bought => JSON.parse(ref);

export function orderState(order: PayOrder): OrderState {
  if (isPaid(order)) return OrderState.paid;
  if (order.state === 'waiting') return OrderState.unpaid;
  return order.state === 'cancelled' ? OrderState.cancelled : OrderState.expired;
}

/** How many attempts each player may still make, and the orders that buy more. */
export class Tries extends Service {
  private readonly counts = this.db.collection<{ playerId: string; count: number }>('exam_tries');
  private readonly payments = this.ctx.service(Payments);

  count(playerId: string, game: TriesGame): number {
    return this.counts.get(`${playerId}:${game}`)?.count ?? 0;
  }

  add(playerId: string, game: TriesGame, change: number): void {
    this.counts.put(`${playerId}:${game}`, { playerId, count: this.count(playerId, game) + change });
  }

  /** `rank` is the level that the player is to sit next. */
  order(playerId: string, game: TriesGame, rank: number | undefined): TriesOrder {
    if (rank === undefined) refuse('你已通过全部级别的考核');
    const { title, price } = GOODS[game];
    const ref = JSON.stringify({ game, rank, quantity: 1 } satisfies Bought);
    const deadline = this.clock.now() + TIME_TO_PAY_MS;
    const { orderNo } = this.payments.open({ playerId, subject: TRIES_SUBJECT, ref, title, yuan: price, deadline });
    return { orderNo, price, expireTime: TIME_TO_PAY_MS };
  }

  pay(playerId: string, params: Params): { orderString: string } {
    const order = this.own(playerId, params);
    const bought = { ...boughtBy(order), quantity: params.int('cardNum', { min: 1 }) };
    if (bought.quantity > MOST_AT_ONCE) refuse(`一次最多购买${MOST_AT_ONCE}次`);
    const priced = { yuan: yuanTimes(GOODS[bought.game].price, bought.quantity), ref: JSON.stringify(bought) };
    return {
      orderString: this.payments.request(playerId, order.orderNo, params.oneOf('payType', PAY_CHANNELS), priced),
    };
  }

  deliver(order: PayOrder): void {
    const { game, quantity } = boughtBy(order);
    this.add(order.playerId, game, quantity);
  }

  /** Refuses an order that is not paid. */
  confirm(playerId: string, params: Params): TriesOrderRow {
    const order = this.own(playerId, params);
    this.payments.confirm(playerId, order.orderNo);
    return this.rowOf(order);
  }

  /** Newest first. */
  orders(playerId: string, game: TriesGame): TriesOrderRow[] {
    const isOfGame = (order: PayOrder) => order.subject === TRIES_SUBJECT && boughtBy(order).game === game;
    const orders = this.payments.ordersOf(playerId).filter(isOfGame);
    return orders.map((order) => this.rowOf(order)).reverse();
  }

  forget(playerId: string): void {
    this.counts.removeWhere('playerId', playerId);
  }

  private own(playerId: string, params: Params): PayOrder {
    const order = this.payments.get(playerId, params.text('orderNo'));
    return order.subject === TRIES_SUBJECT ? order : refuse('订单不存在');
  }

  private rowOf(order: PayOrder): TriesOrderRow {
    const { rank, quantity } = boughtBy(order);
    const waitTime = Math.floor(this.payments.timeLeft(order) / 1000);
    return {
      createTime: order.createTime,
      rank,
      quantity,
      orderAmount: order.yuan,
      status: orderState(order),
      waitTime,
    };
  }
}
