import { observable } from '#engine/observable.ts';
import { yuanMinus, yuanTimes } from '#protocol/money.ts';
import { type Coupon, type CouponType, type OrderPrice, POINTS_CHANGED } from '#protocol/replies/coupons.ts';
import { type MarketSku, unitYuan } from '#protocol/replies/market.ts';
import { uicenter } from '#ui/uicenter.ts';

/** An order's coupons and points with the price that the server gave for them. They only ever change together. */
export class Bargain {
  readonly listTotal: number;
  readonly offerTotal: number;
  readonly feathers: number;
  readonly gold: number;
  @observable price: OrderPrice;
  @observable points = 0;
  couponType: CouponType | undefined;
  coupons = '';
  selectExchange: readonly Coupon[] = [];

  constructor(
    readonly sku: MarketSku,
    readonly count: number,
  ) {
    this.listTotal = yuanTimes(sku.originalPrice ?? 0, count);
    this.offerTotal = yuanTimes(unitYuan(sku), count);
    this.feathers = (sku.featherCount ?? 0) * count;
    this.gold = (sku.discountGoldCoin ?? 0) * count;
    const discounted = yuanMinus(this.listTotal, this.offerTotal);
    this.price = { total: this.offerTotal, discounted, discountedPrice: 0, integralDeduction: 0 };
  }

  takePrice(price: Partial<OrderPrice>, points = this.points): void {
    const pointsFit = price.hint !== POINTS_CHANGED;
    this.price = { ...this.price, ...price, ...(!pointsFit && { integralDeduction: 0 }) };
    this.points = pointsFit ? points : 0;
    if (!pointsFit) uicenter.createWaitBox('当前价格有变动，请重新选择积分抵扣');
  }
}
