/** The rows of an order's detail. */

import { timeText } from '#core/time/time.ts';
import { yuanTimes } from '#protocol/money.ts';
import { EPayment } from '#protocol/pay.ts';
import { FEATHER_PAY_TYPE, type MarketOrder, OrderStatus } from '#protocol/replies/market.ts';
import { freightSuffix, withGold } from '../texts.ts';

export interface PriceRow {
  tagName: string;
  value: string | number;
  feathers?: boolean;
  isDiscount?: boolean;
}

/**
 * `value` may be undefined because some fields, such as the courier's name, are passed on just as
 * the order holds them.
 */
export interface FactRow {
  tagName: string;
  value: string | undefined;
  copyable?: boolean;
}

/**
 * The key type admits undefined so that an order without a payType can be looked up; it finds
 * nothing and factRows shows '--'.
 */
const PAY_METHODS = new Map<number | undefined, string>([
  [EPayment.ALIPAY, '支付宝支付'],
  [EPayment.WX, '微信支付'],
  [FEATHER_PAY_TYPE, '羽毛兑换'],
]);

/**
 * Freight is added only for a feather order without gold. An amount of 500 with freight 10 gives
 * "500+10元"; with 20 gold as well it gives "500 + 20金币", without the freight.
 */
export function priceLine({ orderAmount, orderGoldCoin, payType, freight }: MarketOrder): string {
  const suffix = payType === FEATHER_PAY_TYPE && !orderGoldCoin ? freightSuffix(freight, '元') : '';
  return withGold(orderAmount, orderGoldCoin) + suffix;
}

export function priceRows(order: MarketOrder): PriceRow[] {
  const { orderAmount, totalOriginalPrice, freight = 0 } = order;
  const feathers = order.payType === FEATHER_PAY_TYPE;
  // The offer row appears only when this differs from the original total. A unit amount of 99.9
  // for 3 pieces makes 299.7, which against an original 417 adds the row.
  const offer = yuanTimes(order.unitAmount, order.quantity);
  // Returns an array so that the caller can spread it: a missing or zero value, or an order in
  // feathers, yields an empty one and adds no row.
  const reduction = (tagName: string, value?: number) =>
    !feathers && value ? [{ tagName, value, isDiscount: true }] : [];
  return [
    {
      tagName: '商品总价: ',
      value: `${feathers ? orderAmount : totalOriginalPrice}${freightSuffix(freight, '元')}`,
      feathers,
    },
    ...(!feathers && offer !== totalOriginalPrice ? [{ tagName: '优惠价: ', value: offer }] : []),
    ...reduction('兑换/优惠券: ', order.preferentialAmount),
    ...reduction('积分抵扣: ', order.integralDeduction),
    ...reduction('已优惠: ', order.discounted),
    ...(freight > 0 ? [{ tagName: '运费: ', value: `${freight}元` }] : []),
    { tagName: '需付款: ', value: withGold(orderAmount, order.orderGoldCoin), feathers },
  ];
}

/**
 * The rows grow with the order's progress. Paid and packed orders add how and when they were paid;
 * a dispatched one also lists its parcel and leaves out the service phone. Other statuses, such as
 * waiting or cancelled, get only number, creation time and service.
 */
export function factRows(order: MarketOrder): FactRow[] {
  const number = { tagName: '订单编号', value: order.orderNo, copyable: true };
  const created = { tagName: '下单时间', value: timeText(order.createTime) };
  const service = { tagName: '售后服务', value: order.afterSaleMobile };
  const payment = [
    { tagName: '支付方式', value: PAY_METHODS.get(order.payType) ?? '--' },
    { tagName: '支付时间', value: timeText(order.payTime) },
  ];
  if (order.status === OrderStatus.paid || order.status === OrderStatus.packed)
    return [number, ...payment, created, service];
  if (order.status !== OrderStatus.dispatched) return [number, created, service];
  return [
    number,
    created,
    ...payment,
    { tagName: '快递单号', value: order.expressNo, copyable: true },
    { tagName: '快递公司', value: order.expressCompany },
    { tagName: '发货时间', value: timeText(order.expressTime) },
  ];
}
