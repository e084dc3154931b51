/*
 * Sells cards from a fixed stock and issues their codes. Creating an order opens a payment and
 * stores a sale under the payment's order number. The payment service later reports that the order
 * is paid or closed, and the listeners set in the constructor then add the cards or end the sale.
 * The stock is not stored: it is worked out from the sales each time, so a change of status is
 * enough to take or return cards.
 */
import { randomInt } from 'node:crypto';
import { GameKind } from '#protocol/kinds.ts';
import { yuanTimes } from '#protocol/money.ts';
import {
  type CardKind,
  type CardOrder,
  CardOrderStatus,
  type DCardInfo,
  type DCardOrderListItem,
  type LearnCard,
} from '#protocol/replies/cards.ts';
import { type Context, Service } from '../context.ts';
import { PAY_WITHIN_MS, Payments, type PayOrder } from '../payments/payments.ts';
import { refuse } from '../reply.ts';

/**
 * Marks a payment as one for cards; payments with another subject are ignored by the listeners
 * below.
 */
const SUBJECT = 'learnCard';
const PACKAGE_TYPE = 1;
const PHONES = { contactMobile: '0571-00000001', invoiceMobile: '0571-00000002' };
/**
 * The stock is the total ever on offer, not what is left, and it is not lowered by a sale.
 */
const CARDS = {
  [GameKind.go]: { title: '枰澜围棋在线考核', prefix: 'WQ', price: 99.9, stock: 500 },
  [GameKind.cchess]: { title: '枰澜象棋在线考核', prefix: 'XQ', price: 68, stock: 300 },
};
/** Without the characters that are mistaken for each other when typed in. */
const CODE_CHARACTERS = '23456789ABCDEFGHJKMNPQRSTUVWXYZ';

export type Buyer = Record<'name' | 'mobile' | 'idCard', string> &
  Partial<Record<'orgName' | 'province' | 'city' | 'area', string>>;

/**
 * The cards are empty until payment, and the buyer is gone once the player is forgotten. The unit
 * price is kept with the sale, so a later change in the table does not touch old orders.
 */
interface Sale extends DCardOrderListItem {
  playerId: string;
  type: CardKind;
  unitAmount: number;
  buyer?: Buyer;
  cards: LearnCard[];
}

const newCode = () => Array.from({ length: 12 }, () => CODE_CHARACTERS[randomInt(CODE_CHARACTERS.length)]).join('');

/**
 * Picks the fields one by one, so that the buyer's data and the activation codes stay out of
 * lists.
 */
function summary({ orderNo, type, quantity, createTime, orderAmount, status }: Sale): DCardOrderListItem {
  return { orderNo, type, quantity, createTime, orderAmount, status };
}

/** An order holds its cards out of the stock while it waits, and gets their codes when it is paid. */
export class CardOrders extends Service {
  private readonly payments = this.ctx.service(Payments);
  private readonly sales = this.db.collection<Sale>('card_orders');

  /**
   * The service must exist before a payment settles or closes, or nobody would hear of it.
   */
  constructor(ctx: Context) {
    super(ctx);
    this.payments.paid.add((order) => order.subject === SUBJECT && this.deliver(order));
    this.payments.closed.add((order) => order.subject === SUBJECT && this.close(order));
  }

  offer(type: CardKind): DCardInfo {
    return {
      priceList: [CARDS[type].price],
      stockList: [this.stockOf(type)],
      packageTypeList: [PACKAGE_TYPE],
      contactMobile: PHONES.contactMobile,
      learnCardAiSystemUrl: type === GameKind.go ? 'https://assessment.pinglan.example/go' : undefined,
    };
  }

  create(playerId: string, type: CardKind, packageType: number, quantity: number, buyer: Buyer) {
    if (packageType !== PACKAGE_TYPE) refuse('套餐不存在');
    // Waiting orders count as taken too, so two unpaid orders cannot hold the same cards.
    if (quantity > this.stockOf(type)) refuse('库存不足');
    const { title, price: unitAmount } = CARDS[type];
    // Three cards at 99.9 come to 299.7.
    const orderAmount = yuanTimes(unitAmount, quantity);
    const deadline = this.clock.now() + PAY_WITHIN_MS;
    return this.db.transaction(() => {
      const purchase = { playerId, subject: SUBJECT, ref: String(type), title, yuan: orderAmount, deadline };
      // The payment comes first because it gives the order number under which the sale is stored.
      const { orderNo, createTime } = this.payments.open(purchase);
      const status = CardOrderStatus.waiting;
      this.save({ orderNo, playerId, type, quantity, unitAmount, orderAmount, createTime, status, buyer, cards: [] });
      // A length of time, not a moment: the deadline itself stays with the payment.
      return { orderNo, expireTime: PAY_WITHIN_MS };
    });
  }

  /** Newest first. */
  list(playerId: string, type: CardKind): DCardOrderListItem[] {
    return this.sales
      .where('playerId', playerId)
      .filter((sale) => sale.type === type)
      .reverse()
      .map(summary);
  }

  /** Refuses an order that is somebody else's, or not for cards. */
  detail(playerId: string, orderNo: string): CardOrder {
    const order = this.payments.get(playerId, orderNo);
    // The payment lookup is tied to the player; this one then refuses a payment that has no sale
    // of cards.
    const sale = this.saleOf(order);
    const { unitAmount, cards } = sale;
    // Time and channel of payment are kept by the payment alone, so they are joined to the sale on
    // each reading.
    const payment = { payTime: order.payTime, payType: order.channel, expireTime: this.payments.timeLeft(order) };
    return { ...summary(sale), ...payment, ...PHONES, unitAmount, cards };
  }

  /** The cards stay without their codes, since new ones are numbered after them. */
  forget(playerId: string): void {
    // The sale itself stays as well, so its quantity still counts against the stock.
    for (const sale of this.sales.where('playerId', playerId)) {
      const cards = sale.cards.map((card) => ({ ...card, activationCode: '' }));
      this.save({ ...sale, buyer: undefined, cards });
    }
  }

  private stockOf(type: CardKind): number {
    // Relies on the numeric order of the statuses: up to paid, an order holds its cards. With 3
    // paid and 497 waiting, 500 leaves 0; when the 497 time out, 497 are free again.
    const taken = this.sales.where('type', type).filter(({ status }) => status <= CardOrderStatus.paid);
    return taken.reduce((left, { quantity }) => left - quantity, CARDS[type].stock);
  }

  private deliver(order: PayOrder): void {
    const sale = this.saleOf(order);
    // Card numbers run on through all sales of a kind, while ids start at 1 in each order. After 3
    // go cards, the next is WQ00000004.
    const issued = this.sales.where('type', sale.type).reduce((count, { cards }) => count + cards.length, 0);
    const cards = Array.from({ length: sale.quantity }, (_, index) => ({
      id: index + 1,
      cardNo: `${CARDS[sale.type].prefix}${String(issued + index + 1).padStart(8, '0')}`,
      activationCode: newCode(),
    }));
    // Status and codes go in with one write, so a paid sale is not seen without its cards.
    this.save({ ...sale, status: CardOrderStatus.paid, cards });
  }

  private close(order: PayOrder): void {
    // Any state but cancelled is taken as a lapse of time. Saving the new status is what returns
    // the cards to the stock.
    const status = order.state === 'cancelled' ? CardOrderStatus.cancelled : CardOrderStatus.timedOut;
    this.save({ ...this.saleOf(order), status });
  }

  private saleOf({ orderNo }: PayOrder): Sale {
    return this.sales.get(orderNo) ?? refuse('订单不存在');
  }

  private save(sale: Sale): void {
    this.sales.put(sale.orderNo, sale);
  }
}
