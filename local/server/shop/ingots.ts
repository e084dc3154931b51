/*
 * Turns a chosen ingot package into a payment order, and credits the ingots when the payments
 * service announces that order as paid. A client either pays with the order string it was given or
 * hands in an App Store receipt. Both ways end in the same listener on `paid`, so the crediting is
 * written in one place. The package's `payId` travels as the order's `ref`, and from it the
 * listener finds the package again.
 */
import type { IngotOrder } from '#protocol/replies/shop.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { type Context, Service } from '../context.ts';
import { Payments, type PayOrder } from '../payments/payments.ts';
import { readProof } from '../payments/proof.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { INGOT_PACKAGES } from './catalogue.ts';

const SUBJECT = 'ingots';

type Package = (typeof INGOT_PACKAGES)[number];

/** Sells ingots for money. They are credited once, as soon as the money is taken. */
export class Ingots extends Service {
  private readonly payments = this.ctx.service(Payments);
  /** The order that each App Store receipt has paid for. */
  private readonly receipts = this.db.collection<string>('apple_receipts');

  constructor(ctx: Context) {
    super(ctx);
    this.payments.paid.add(({ subject, playerId, ref }) => {
      // Orders of another subject are passed over, because `packageOf` would refuse a `ref` that
      // is no ingot `payId`.
      if (subject !== SUBJECT) return;
      const { amount, issueNum, name } = packageOf(ref);
      ctx
        .service(Players)
        .credit(playerId, 'goldIngot', amount + issueNum, { type: DMallSignType.INGOTS_BUY, productName: name });
    });
  }

  order(playerId: string, goods: Package): IngotOrder {
    const order = this.open(playerId, goods);
    return { orderNo: order.orderNo, payId: goods.payId, orderString: this.payments.orderString(order) };
  }

  /** Says whether the receipt was new. */
  verifyReceipt(playerId: string, receiptData: string, orderNo?: string): boolean {
    const receipt = readProof(Buffer.from(receiptData, 'base64').toString());
    const goods = packageOf(receipt.text('payId'));
    const key = `${goods.payId}:${receipt.text('transactionId')}`;
    // Asked before the transaction, which stores the key; after it the answer would be false for
    // every receipt.
    const isNew = !this.receipts.get(key);
    this.db.transaction(() => {
      // A known receipt keeps the order it first paid for. Only a new one claims an order.
      const paidFor = this.receipts.get(key) ?? this.receipts.put(key, this.awaiting(playerId, goods, orderNo).orderNo);
      if (orderNo && orderNo !== paidFor) refuse('支付凭证已被使用');
      // The order is fetched under the caller's own id, so a used receipt sent by another player
      // is refused.
      this.payments.settle(this.payments.get(playerId, paidFor));
      this.payments.confirm(playerId, paidFor);
    });
    return isNew;
  }

  /** A receipt that comes by itself pays the latest open order for its product, or a new one. */
  private awaiting(playerId: string, goods: Package, orderNo?: string): PayOrder {
    const open = this.payments
      .ordersOf(playerId)
      .filter(({ ref, state }) => ref === goods.payId && state === 'waiting');
    if (!orderNo) return open.at(-1) ?? this.open(playerId, goods);
    // A named order must be this player's, still waiting and for the same package.
    return open.find((order) => order.orderNo === orderNo) ?? refuse('支付凭证与订单不符');
  }

  private open(playerId: string, { payId, name, price }: Package): PayOrder {
    return this.payments.open({ playerId, subject: SUBJECT, ref: payId, title: name, yuan: price });
  }
}

function packageOf(payId: string): Package {
  return INGOT_PACKAGES.find((goods) => goods.payId === payId) ?? refuse('商品不存在');
}
