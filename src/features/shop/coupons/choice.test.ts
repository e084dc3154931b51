/*
 * Tries the rules of choosing coupons without any screen. The ids come as strings and as numbers
 * on purpose of the comparison, which must treat '2' and 2 as one coupon.
 */
import { expect, test } from 'vitest';
import { type Coupon, CouponScene, CouponType } from '#protocol/replies/coupons.ts';
import { CouponChoice } from './choice.ts';

const { voucher, discount } = CouponType;
/**
 * The coupons differ in nothing but their id, the one field that identifies a choice.
 */
const coupon = (id: Coupon['id']): Coupon => ({
  id,
  couponName: '',
  content: '',
  startTime: 0,
  endTime: 0,
  scene: CouponScene.market,
});

test("vouchers stop at the count, shut out coupons, and leave the opener's list alone", () => {
  const earlier = [coupon('2')];
  const choice = new CouponChoice(2, earlier);
  choice.toggle(voucher, coupon(1));
  expect([choice.couponType, choice.couponIdList]).toEqual([voucher, '2,1']);
  // Two of two are taken, but coupon 2 is one of them, so it meets no objection and can still be
  // unticked.
  expect(choice.objection(voucher, coupon(2))).toBeUndefined();
  expect(choice.objection(voucher, coupon(3))).toBe('超出可选择兑换券数量');
  expect(choice.objection(discount, coupon(4))).toBe('兑换券与优惠券不可叠加使用');
  choice.toggle(voucher, coupon(2));
  expect(choice.objection(voucher, coupon(3))).toBeUndefined();
  expect(earlier).toEqual([coupon('2')]);
});

test('one coupon replaces another, and a second tap clears it', () => {
  // The third argument restores an earlier discount coupon, which blocks vouchers from the start.
  const choice = new CouponChoice(1, undefined, '7');
  expect(choice.has(discount, coupon(7))).toBe(true);
  expect(choice.objection(voucher, coupon(1))).toBe('兑换券与优惠券不可叠加使用');
  choice.toggle(discount, coupon(8));
  expect(choice.couponIdList).toBe('8');
  choice.toggle(discount, coupon(8));
  expect([choice.couponType, choice.couponIdList]).toEqual([undefined, '']);
});
