/*
 * Sells market goods for money, gold or feathers on top of `Payments`, which keeps each order's
 * state and the money due. `create` checks the stock, prices the goods, then opens the payment and
 * takes gold, discounts and stock in one transaction; one of the pay methods later settles the
 * order or asks for money. From there the two listeners set up in the constructor carry on: a paid
 * order opens a parcel review that ends in `send`, and a closed one goes to `giveBack`. Sales are
 * kept by order number and sold units by sku code.
 */
import { yuanTimes } from '#protocol/money.ts';
import type { MoneyChannel } from '#protocol/pay.ts';
import { CouponScene, NOTHING_TO_PAY } from '#protocol/replies/coupons.ts';
import {
  type AddressInfo,
  ExpressStatus,
  FEATHER_PAY_TYPE,
  MARKET_SHORTAGE,
  type MarketOrder,
  type NewOrder,
  OrderStatus,
  unitYuan,
} from '#protocol/replies/market.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { type Context, Service } from '../context.ts';
import { isPaid, PAY_WITHIN_MS, Payments, type PayOrder } from '../payments/payments.ts';
import { Players } from '../players/players.ts';
import { type Choice, type Priced, Pricing } from '../pricing/pricing.ts';
import { refuse } from '../reply.ts';
import { Review } from '../review.ts';
import { type Sku, skuOf } from './catalogue.ts';

/**
 * Marks the orders that belong to this service among those of `Payments`.
 */
const SUBJECT = 'market';
const AFTER_SALES = '400-000-1018';

/** What the market adds to an order of `Payments`, which holds its state and the money due. */
interface Sale {
  playerId: string;
  skuCode: string;
  /** Feathers are taken at the first pay request, not with the order. */
  feathersTaken: number;
  /** Set once the parcel has left, or cannot. */
  fate?: OrderStatus.dispatched | OrderStatus.failed;
  /**
   * The status is left out because `detail` works it out at each read from the payment and `fate`.
   */
  facts: Omit<MarketOrder, 'status'>;
}

/**
 * Goods priced in feathers count as 0 yuan here, and the `&&` then makes their list price 0 too,
 * so the quote holds no money for them.
 */
export function pricedSku(sku: Sku): Priced {
  const yuan = sku.featherCount ? 0 : unitYuan(sku);
  return { scene: CouponScene.market, yuan, listYuan: yuan && sku.originalPrice };
}

/** An order takes stock, gold, coupons and points at once, and gives them back unless it is paid and dispatched. */
export class MarketOrders extends Service {
  /**
   * The review answers with a reason, and `send` reads an empty one as approval.
   */
  readonly dispatch = new Review(this.ctx, 'parcels', (orderNo, reason) => this.send(orderNo, reason));
  private readonly payments = this.ctx.service(Payments);
  private readonly pricing = this.ctx.service(Pricing);
  private readonly players = this.ctx.service(Players);
  private readonly sales = this.db.collection<Sale>('market_sales');
  /**
   * Units per sku code, unpaid orders included, so stock is held from the moment of ordering until
   * `giveBack`.
   */
  private readonly sold = this.db.collection<number>('market_sold');

  constructor(ctx: Context) {
    super(ctx);
    // Both listeners test the subject first, because `sale` refuses an order number that has no
    // market sale.
    this.payments.paid.add(({ subject, orderNo }) => subject === SUBJECT && this.dispatch.open(orderNo));
    this.payments.closed.add(({ subject, orderNo }) => subject === SUBJECT && this.giveBack(this.sale(orderNo)));
  }

  soldOf(skuCode: string): number {
    return this.sold.get(skuCode) ?? 0;
  }

  /**
   * Stock and quote are checked before the transaction, so a refusal there comes before anything
   * is written.
   */
  create(playerId: string, skuCode: string, address: AddressInfo, choice: Choice): NewOrder {
    const sku = skuOf(skuCode);
    const { productName, img, spec, freight, featherCount = 0, originalPrice = 0 } = sku;
    const { count } = choice;
    // With a stock of 10 and 8 sold, a count of 2 passes and 3 is refused.
    if (this.soldOf(skuCode) + count > sku.stock) refuse('库存不足');
    const quote = this.pricing.quote(playerId, pricedSku(sku), choice);
    const orderGoldCoin = (sku.discountGoldCoin ?? 0) * count;
    // Freight joins after the quote, so no discount lowers it, and it is added once whatever the
    // count.
    const yuan = quote.total + freight;
    // An order that costs only gold is not free in this sense: it waits for `payGold`.
    const isFree = !yuan && !featherCount && !orderGoldCoin;

    // The order, the debits, the stock count and the sale must stand or fall together.
    return this.db.transaction(() => {
      const deadline = this.clock.now() + PAY_WITHIN_MS;
      const order = this.payments.open({
        playerId,
        subject: SUBJECT,
        ref: skuCode,
        title: productName,
        yuan,
        deadline,
      });
      const { orderNo, createTime } = order;
      this.pricing.spend(order, quote);
      this.take(order, 'goldCoin', orderGoldCoin);
      this.sold.put(skuCode, this.soldOf(skuCode) + count);
      // A copy of the product and address as they were when ordered. `orderAmount` is in feathers
      // for feather goods, so 2 pieces at 50 give 100; otherwise it is the quoted yuan without
      // freight.
      const facts = {
        orderNo,
        createTime,
        productName,
        img,
        spec,
        payType: featherCount ? FEATHER_PAY_TYPE : undefined,
        supportRMB: originalPrice > 0,
        quantity: count,
        unitAmount: featherCount || unitYuan(sku),
        unitOriginalPrice: originalPrice,
        totalOriginalPrice: yuanTimes(originalPrice, count),
        orderAmount: featherCount * count || quote.total,
        orderGoldCoin,
        preferentialAmount: quote.discountedPrice,
        integralDeduction: quote.integralDeduction,
        discounted: quote.discounted,
        freight,
        expressfreightStatus: freight,
        receiverName: address.name,
        receiverPhone: address.tel,
        address: `${address.address} ${address.room}`,
        afterSaleMobile: AFTER_SALES,
      };
      // Saved before any settling, so that listeners to the payment can find the sale.
      this.save({ playerId, skuCode, feathersTaken: 0, facts });
      if (isFree) this.payments.settleWithoutMoney(playerId, orderNo);
      return { orderNo, expire: PAY_WITHIN_MS, code: isFree ? NOTHING_TO_PAY : undefined };
    });
  }

  /** Newest first. */
  list(playerId: string): MarketOrder[] {
    const sales = this.sales.where('playerId', playerId).reverse();
    return sales.map(({ facts }) => this.detail(playerId, facts.orderNo));
  }

  /**
   * Joins the saved facts with the state of the payment and the fate of the parcel; nothing is
   * written back.
   */
  detail(playerId: string, orderNo: string): MarketOrder {
    const order = this.payments.get(playerId, orderNo);
    const { facts, fate } = this.sale(orderNo);
    const expire = this.payments.timeLeft(order);
    const unpaid = order.state === 'cancelled' ? OrderStatus.cancelled : OrderStatus.timedOut;
    // No time left ends the waiting, even if nothing has closed the order yet.
    if (!isPaid(order)) return { ...facts, expire, status: expire ? OrderStatus.waiting : unpaid };
    const parcel = fate ? ExpressStatus.dispatched : ExpressStatus.waiting;
    return {
      ...facts,
      expire,
      status: fate ?? OrderStatus.paid,
      payType: facts.payType ?? order.channel,
      payTime: order.payTime,
      expressStatus: fate === OrderStatus.failed ? undefined : parcel,
    };
  }

  /** Gives the text for the shell. */
  payMoney(playerId: string, orderNo: string, channel: MoneyChannel): string {
    const { yuan } = this.waiting(playerId, orderNo, false);
    // An order that owes no yuan belongs to `payGold`.
    return yuan ? this.payments.request(playerId, orderNo, channel) : refuse('该订单无需支付现金');
  }

  /** The gold went with the order, so this only closes the deal. */
  payGold(playerId: string, orderNo: string): void {
    if (this.waiting(playerId, orderNo, false).yuan) refuse('该订单需要支付现金');
    this.payments.settleWithoutMoney(playerId, orderNo);
  }

  /** With freight, the order is paid only when the text that this gives has been paid. */
  payFeathers(playerId: string, orderNo: string, channel?: MoneyChannel): string | undefined {
    const order = this.waiting(playerId, orderNo, true);
    const sale = this.sale(orderNo);
    return this.db.transaction(() => {
      // Only the part not yet taken is debited: the first request for 300 feathers takes 300, and
      // a second one, perhaps through another channel, takes 300 - 300 = 0.
      this.take(order, 'feather', sale.facts.orderAmount - sale.feathersTaken);
      this.save({ ...sale, feathersTaken: sale.facts.orderAmount });
      // A missing channel is refused after the debit and the save, so both rely on the transaction
      // to be undone.
      if (order.yuan) return this.payments.request(playerId, orderNo, channel ?? refuse('请选择运费的支付方式'));
      this.payments.settleWithoutMoney(playerId, orderNo);
      return undefined;
    });
  }

  cancel(playerId: string, orderNo: string): void {
    // Looking up the sale first refuses orders of other subjects. Goods and gold return through
    // the `closed` listener.
    this.payments.cancel(playerId, this.sale(orderNo).facts.orderNo);
  }

  /** The orders stay for the accounts; whom they went to does not. */
  forget(playerId: string): void {
    for (const sale of this.sales.where('playerId', playerId))
      this.save({ ...sale, facts: { ...sale.facts, receiverName: '', receiverPhone: '', address: '' } });
  }

  /**
   * Refuses an order that is paid for in the wrong way: `inFeathers` must agree with the pay type
   * fixed at ordering, which is undefined for money and gold.
   */
  private waiting(playerId: string, orderNo: string, inFeathers: boolean): PayOrder {
    const order = this.payments.waiting(playerId, orderNo);
    return (this.sale(orderNo).facts.payType === FEATHER_PAY_TYPE) === inFeathers ? order : refuse('支付方式不正确');
  }

  private take({ playerId, title }: PayOrder, currency: 'goldCoin' | 'feather', amount: number): void {
    const cause = { type: DMallSignType.MARKET_PRODUCT_BUY, productName: title };
    this.players.debit(playerId, currency, amount, cause, MARKET_SHORTAGE);
  }

  /**
   * Returns the feathers really taken, not the price, since an order closed before its first pay
   * request has given none. Coupons and points are not handled here; `send` turns to `Pricing` for
   * them.
   */
  private giveBack({ playerId, skuCode, feathersTaken, facts }: Sale): void {
    const cause = { type: DMallSignType.ORDER_CANCEL, productName: facts.productName };
    this.players.credit(playerId, 'goldCoin', facts.orderGoldCoin ?? 0, cause);
    this.players.credit(playerId, 'feather', feathersTaken, cause);
    this.sold.put(skuCode, this.soldOf(skuCode) - facts.quantity);
  }

  private send(orderNo: string, objection: string): void {
    const sale = this.sale(orderNo);
    if (objection) {
      // The fate is saved first, and `save` hands on the updated sale.
      this.giveBack(this.save({ ...sale, fate: OrderStatus.failed }));
      this.pricing.giveBack(this.payments.get(sale.playerId, orderNo));
      return;
    }
    // The parcel number reuses the last twelve characters of the order number: one ending in
    // 000000000042 gives QN000000000042.
    const parcel = { expressTime: this.clock.now(), expressNo: `QN${orderNo.slice(-12)}`, expressCompany: '青鸟速运' };
    this.save({ ...sale, fate: OrderStatus.dispatched, facts: { ...sale.facts, ...parcel } });
  }

  private sale(orderNo: string): Sale {
    return this.sales.get(orderNo) ?? refuse('订单不存在');
  }

  private save(sale: Sale): Sale {
    return this.sales.put(sale.facts.orderNo, sale);
  }
}
