import type { MoneyChannel } from '#protocol/pay.ts';
import { MINUTE } from '../calendar.ts';
import { randomText } from '../cipher.ts';
import { type Context, Hook, Service } from '../context.ts';
import { refuse } from '../reply.ts';

/** How long an order with a deadline usually waits. */
export const PAY_WITHIN_MS = 15 * MINUTE;

export interface Purchase {
  playerId: string;
  /** Which subject sells it ("ingots"); the hooks' listeners pick their own orders by it. */
  subject: string;
  /** What is bought, in the subject's own terms. */
  ref: string;
  title: string;
  yuan: number;
  /** When it times out, by the server's clock. Without it the order waits for good. */
  deadline?: number;
}

export interface PayOrder extends Purchase {
  orderNo: string;
  /** Known only to whoever was given the order's latest text: order numbers can be guessed. */
  sign: string;
  createTime: number;
  state: 'waiting' | 'paid' | 'confirmed' | 'cancelled' | 'timedOut';
  /** Of the latest pay request; none for an order that was paid without money. */
  channel?: MoneyChannel;
  payTime?: number;
}

export const isPaid = ({ state }: PayOrder): boolean => state === 'paid' || state === 'confirmed';

/** The orders of every subject that sells something. Each hook fires at most once for an order, in its transaction. */
export class Payments extends Service {
  /** The payment service has taken the money, or none was due. */
  readonly paid = new Hook<[order: PayOrder]>();
  /** The app has asked after a paid order. */
  readonly confirmed = new Hook<[order: PayOrder]>();
  /** Cancelled or timed out: give back what the order had taken. */
  readonly closed = new Hook<[order: PayOrder]>();
  private readonly orders = this.db.collection<PayOrder>('pay_orders');

  constructor(ctx: Context) {
    super(ctx);
    for (const order of this.orders.where('state', 'waiting')) this.closeInTime(order);
  }

  open(purchase: Purchase): PayOrder {
    const createTime = this.clock.now();
    const serial = String(this.db.count('SELECT COUNT(*) FROM pay_orders') + 1).padStart(6, '0');
    const orderNo = `${Math.floor(createTime / 1000)}${serial}`;
    const order = this.save({ ...purchase, orderNo, sign: randomText(32), createTime, state: 'waiting' });
    this.closeInTime(order);
    return order;
  }

  /** The text that the app hands to Alipay or WeChat Pay. */
  orderString({ orderNo, yuan, sign }: PayOrder): string {
    return `out_trade_no=${orderNo}&total_amount=${yuan.toFixed(2)}&sign=${sign}`;
  }

  /** Answers a pay request with the order's text. Earlier texts lapse, so only the latest amount can be paid. */
  request(
    playerId: string,
    orderNo: string,
    channel: MoneyChannel,
    changes: Partial<Pick<Purchase, 'yuan' | 'ref' | 'title'>> = {},
  ): string {
    const order = this.waiting(playerId, orderNo);
    return this.orderString(this.save({ ...order, ...changes, channel, sign: randomText(32) }));
  }

  ordersOf(playerId: string): PayOrder[] {
    return this.orders.where('playerId', playerId);
  }

  /** Refuses an order that is somebody else's. */
  get(playerId: string, orderNo: string): PayOrder {
    const order = this.orders.get(orderNo);
    return order?.playerId === playerId ? order : refuse('订单不存在');
  }

  /** Refuses an order that cannot be paid now. */
  waiting(playerId: string, orderNo: string): PayOrder {
    const order = this.get(playerId, orderNo);
    if (isPaid(order)) refuse('订单已支付');
    if (order.state === 'cancelled') refuse('订单已取消');
    return this.timeLeft(order) > 0 ? order : refuse('订单已超时');
  }

  /** In milliseconds: 0 unless it waits, and endless without a deadline. */
  timeLeft({ state, deadline = Number.POSITIVE_INFINITY }: PayOrder): number {
    return state === 'waiting' ? Math.max(0, deadline - this.clock.now()) : 0;
  }

  /** Takes the payment service's word that the order is paid, if it comes with the order's own `sign`. */
  settle({ orderNo, sign }: Pick<PayOrder, 'orderNo' | 'sign'>): void {
    const order = this.orders.get(orderNo);
    if (order?.sign !== sign) refuse('订单不存在');
    if (!isPaid(order)) this.markPaid(this.waiting(order.playerId, orderNo));
  }

  /** For an order that gold, feathers or vouchers have paid. */
  settleWithoutMoney(playerId: string, orderNo: string): void {
    this.markPaid({ ...this.waiting(playerId, orderNo), channel: undefined });
  }

  /** Refuses an unpaid order; asking again about a confirmed one succeeds and changes nothing. */
  confirm(playerId: string, orderNo: string): void {
    const order = this.get(playerId, orderNo);
    if (!isPaid(order)) refuse('订单尚未支付');
    if (order.state === 'paid') this.advance({ ...order, state: 'confirmed' }, this.confirmed);
  }

  cancel(playerId: string, orderNo: string): void {
    this.advance({ ...this.waiting(playerId, orderNo), state: 'cancelled' }, this.closed);
  }

  private markPaid(order: PayOrder): void {
    this.advance({ ...order, state: 'paid', payTime: this.clock.now() }, this.paid);
  }

  private closeInTime({ orderNo, deadline }: PayOrder): void {
    if (deadline === undefined) return;
    this.clock.at(deadline, () => {
      const order = this.orders.get(orderNo);
      // The number of an order that was rolled back goes to the next one.
      if (order?.state === 'waiting' && order.deadline === deadline)
        this.advance({ ...order, state: 'timedOut' }, this.closed);
    });
  }

  private advance(order: PayOrder, hook: Hook<[order: PayOrder]>): void {
    this.db.transaction(() => hook.fire(this.save(order)));
  }

  private save(order: PayOrder): PayOrder {
    return this.orders.put(order.orderNo, order);
  }
}
