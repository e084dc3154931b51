/*
 * Keeps each player's stock of exam attempts per game and sells more of them through `Payments`.
 * An order is opened for one attempt, the pay request then rewrites its quantity and price, and
 * `deliver` reads the quantity back from the order's `ref` to raise the count. That `ref` is the
 * only link between the payment and the goods, so whatever writes it must keep to the shape of
 * `Bought`.
 */
import { type ExamGame, OrderState } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { yuanTimes } from '#protocol/money.ts';
import { PAY_CHANNELS } from '#protocol/pay.ts';
import type { TriesOrder, TriesOrderRow } from '#protocol/replies/exams.ts';
import { Service } from '../context.ts';
import type { Params } from '../params.ts';
import { isPaid, PAY_WITHIN_MS, Payments, type PayOrder } from '../payments/payments.ts';
import { refuse } from '../reply.ts';

export const TRIES_SUBJECT = 'exam-tries';
const MOST_AT_ONCE = 99;
/**
 * Stands in `ref` where an order is not tied to one level.
 */
const ANY_RANK = 0;
const GOODS: Record<ExamGame, { title: string; price: number }> = {
  [GameKind.gobang]: { title: '五子棋考核次数', price: 60 },
  [GameKind.checkers]: { title: '国际跳棋考核次数', price: 50 },
  [GameKind.sudoku]: { title: '数独考级次数', price: 39.9 },
};

export const priceOfTry = (game: ExamGame) => GOODS[game].price;

/** An order's `ref`. The quantity is known only at the pay request. */
interface Bought {
  game: ExamGame;
  rank: number;
  quantity: number;
}

/**
 * Only for orders whose subject is TRIES_SUBJECT: the cast is unchecked, so another subject's
 * `ref` would be read as if it were a `Bought`.
 */
const boughtBy = ({ ref }: PayOrder): Bought => JSON.parse(ref);

export function orderState(order: PayOrder): OrderState {
  // Payment is tested first, so a paid order is reported as paid whatever its `state` says. What
  // is neither paid, waiting nor cancelled counts as expired.
  if (isPaid(order)) return OrderState.paid;
  if (order.state === 'waiting') return OrderState.unpaid;
  return order.state === 'cancelled' ? OrderState.cancelled : OrderState.expired;
}

/** How many attempts each player may still make, and the orders that buy more. */
export class Tries extends Service {
  private readonly counts = this.db.collection<{ playerId: string; count: number }>('exam_tries');
  private readonly payments = this.ctx.service(Payments);

  count(playerId: string, game: ExamGame): number {
    return this.counts.get(`${playerId}:${game}`)?.count ?? 0;
  }

  add(playerId: string, game: ExamGame, change: number): void {
    // The row repeats `playerId` although the key contains it, because `forget` removes rows by
    // that field. The sum has no floor at zero, so a caller that passes a negative change must
    // look at `count` first.
    this.counts.put(`${playerId}:${game}`, { playerId, count: this.count(playerId, game) + change });
  }

  /** `rank` is the level that the player is to sit next. */
  order(playerId: string, game: ExamGame, rank: number | undefined): TriesOrder {
    // An undefined rank means that no level is left to sit, so there is nothing to sell.
    if (rank === undefined) refuse('你已通过全部级别的考核');
    const { title, price } = GOODS[game];
    const ref = JSON.stringify({ game, rank, quantity: 1 } satisfies Bought);
    const deadline = this.clock.now() + PAY_WITHIN_MS;
    const { orderNo } = this.payments.open({ playerId, subject: TRIES_SUBJECT, ref, title, yuan: price, deadline });
    // `expireTime` is a span in milliseconds, not a moment, and `price` is for a single attempt.
    return { orderNo, price, expireTime: PAY_WITHIN_MS };
  }

  pay(playerId: string, params: Params): { orderString: string } {
    return this.request(this.own(playerId, params), params.int('cardNum', { min: 1 }), params);
  }

  /** For tries that serve any level, whose order is made by the pay request. */
  orderAndPay(playerId: string, game: ExamGame, params: Params): { orderString: string } {
    // The order has to exist before it can be paid, yet `num` and `payType` are checked only
    // afterwards. One transaction holds both steps together.
    return this.db.transaction(() => {
      const order = this.payments.get(playerId, this.order(playerId, game, ANY_RANK).orderNo);
      return this.request(order, params.int('num', { min: 1 }), params);
    });
  }

  /**
   * Each call adds the quantity again, so it must run once per paid order.
   */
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
  orders(playerId: string, game: ExamGame): TriesOrderRow[] {
    // The subject is compared before `boughtBy` runs, because a player's orders may be for other
    // goods with a different `ref`.
    const isOfGame = (order: PayOrder) => order.subject === TRIES_SUBJECT && boughtBy(order).game === game;
    const orders = this.payments.ordersOf(playerId).filter(isOfGame);
    return orders.map((order) => this.rowOf(order)).reverse();
  }

  forget(playerId: string): void {
    this.counts.removeWhere('playerId', playerId);
  }

  private request(order: PayOrder, quantity: number, params: Params): { orderString: string } {
    // 99 passes and 100 is refused. The lower bound is set by the callers, through `min: 1`.
    if (quantity > MOST_AT_ONCE) refuse(`一次最多购买${MOST_AT_ONCE}次`);
    // The game and rank stay as they were ordered and only the quantity is replaced. Three gobang
    // attempts at 60 make 180 yuan, and the price is always worked out here, not taken from the
    // request.
    const bought = { ...boughtBy(order), quantity };
    const priced = { yuan: yuanTimes(priceOfTry(bought.game), quantity), ref: JSON.stringify(bought) };
    const channel = params.oneOf('payType', PAY_CHANNELS);
    return { orderString: this.payments.request(order.playerId, order.orderNo, channel, priced) };
  }

  private own(playerId: string, params: Params): PayOrder {
    const order = this.payments.get(playerId, params.text('orderNo'));
    // An order for other goods is refused as if it did not exist, which also keeps its `ref` away
    // from `boughtBy`.
    return order.subject === TRIES_SUBJECT ? order : refuse('订单不存在');
  }

  private rowOf(order: PayOrder): TriesOrderRow {
    const { rank, quantity } = boughtBy(order);
    // Whole seconds, rounded down: 1999 ms left is shown as 1.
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
