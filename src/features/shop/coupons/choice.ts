/*
 * Keeps what is ticked among vouchers and discount coupons, and derives from it the type and ids
 * that an order needs. `toggle` changes the choice without checking the limit or the mix, so a
 * caller has to ask `objection` first.
 */
import { observable } from '#engine/observable.ts';
import { type Coupon, CouponType } from '#protocol/replies/coupons.ts';

/**
 * An id may be a number or a string; as text, 2 and '2' are the same.
 */
const sameId = (one: Coupon['id'], other: Coupon['id']) => String(one) === String(other);

/** Up to `limit` vouchers, or one discount coupon; never both. */
export class CouponChoice {
  @observable selectExchange: readonly Coupon[];
  @observable selectDiscount: Coupon['id'];

  constructor(
    private readonly limit: number,
    selectExchange: readonly Coupon[] = [],
    selectDiscount: Coupon['id'] = '',
  ) {
    this.selectExchange = selectExchange;
    this.selectDiscount = selectDiscount;
  }

  get couponType(): CouponType | undefined {
    if (this.selectExchange.length) return CouponType.voucher;
    return this.selectDiscount === '' ? undefined : CouponType.discount;
  }

  /**
   * Vouchers are joined in the order of choosing, as in '2,1'. With none, the discount id is used,
   * which is empty when nothing is chosen.
   */
  get couponIdList(): string {
    return this.selectExchange.map(({ id }) => id).join(',') || String(this.selectDiscount);
  }

  has(type: CouponType, { id }: Coupon): boolean {
    if (type === CouponType.discount) return sameId(id, this.selectDiscount);
    return this.selectExchange.some((chosen) => sameId(chosen.id, id));
  }

  toggle(type: CouponType, coupon: Coupon): void {
    const had = this.has(type, coupon);
    // `filter` makes a new array, so the one passed in by the opener stays as it was.
    const others = this.selectExchange.filter(({ id }) => !sameId(id, coupon.id));
    if (type === CouponType.discount) this.selectDiscount = had ? '' : coupon.id;
    else this.selectExchange = had ? others : [...others, coupon];
  }

  /** Why it cannot be chosen now. The server's reason may be empty. */
  objection(type: CouponType, coupon: Coupon): string | undefined {
    // An empty string is an objection too, so callers must compare the result with undefined.
    if (coupon.couponState === 0) return coupon.invalidMsg ?? '';
    if (this.couponType && this.couponType !== type) return '兑换券与优惠券不可叠加使用';
    return this.selectExchange.length >= this.limit && !this.has(type, coupon) ? '超出可选择兑换券数量' : undefined;
  }
}
