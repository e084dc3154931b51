import { randomText } from '../cipher.ts';
import { Hook, Service } from '../context.ts';
import { refuse } from '../reply.ts';

export interface Purchase {
  playerId: string;
  /** Which subject sells it ("ingots"); the hooks' listeners pick their own orders by it. */
  subject: string;
  /** What is bought, in the subject's own terms. */
  ref: string;
  title: string;
  yuan: number;
}

export interface PayOrder extends Purchase {
  orderNo: string;
  /** Known only to whoever was given the order's text: order numbers can be guessed. */
  sign: string;
  createTime: number;
  state: 'waiting' | 'paid' | 'confirmed';
}

/** Orders paid with money, for every subject that sells something. Each hook fires at most once for an order. */
export class Payments extends Service {
  /** The payment service has taken the money. */
  readonly paid = new Hook<[order: PayOrder]>();
  /** The app has asked after a paid order. */
  readonly confirmed = new Hook<[order: PayOrder]>();
  private readonly orders = this.db.collection<PayOrder>('pay_orders');

  open(purchase: Purchase): PayOrder {
    const createTime = this.clock.now();
    const serial = String(this.db.count('SELECT COUNT(*) FROM pay_orders') + 1).padStart(6, '0');
    const orderNo = `${Math.floor(createTime / 1000)}${serial}`;
    return this.orders.put(orderNo, { ...purchase, orderNo, sign: randomText(32), createTime, state: 'waiting' });
  }

  /** The text that the app hands to Alipay or WeChat Pay. */
  orderString({ orderNo, yuan, sign }: PayOrder): string {
    return `out_trade_no=${orderNo}&total_amount=${yuan.toFixed(2)}&sign=${sign}`;
  }

  ordersOf(playerId: string): PayOrder[] {
    return this.orders.where('playerId', playerId);
  }

  /** Refuses an order that is somebody else's. */
  get(playerId: string, orderNo: string): PayOrder {
    const order = this.orders.get(orderNo);
    return order?.playerId === playerId ? order : refuse('订单不存在');
  }

  /** Takes the payment service's word that the order is paid, if it comes with the order's own `sign`. */
  settle({ orderNo, sign }: Pick<PayOrder, 'orderNo' | 'sign'>): void {
    const order = this.orders.get(orderNo);
    if (order?.sign !== sign) refuse('订单不存在');
    if (order.state === 'waiting') this.advance(order, 'paid');
  }

  /** Refuses an unpaid order; asking again about a confirmed one succeeds and changes nothing. */
  confirm(playerId: string, orderNo: string): void {
    const order = this.get(playerId, orderNo);
    if (order.state === 'waiting') refuse('订单尚未支付');
    if (order.state === 'paid') this.advance(order, 'confirmed');
  }

  private advance(order: PayOrder, state: 'paid' | 'confirmed'): void {
    this.db.transaction(() => this[state].fire(this.orders.put(order.orderNo, { ...order, state })));
  }
}
