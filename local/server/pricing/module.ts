/*
 * Answers what a player asks before he pays: which coupons he holds, what an order would cost and
 * how many points he could use. Requests for a price first find the goods by scene, then hand the
 * player's choice to `Pricing`. None of these routes spends anything, but closed orders are wired
 * here to return what they took.
 */
import { type Coupon, CouponScene, CouponType } from '#protocol/replies/coupons.ts';
import type { Context } from '../context.ts';
import { Payments } from '../payments/payments.ts';
import type { Routes } from '../router.ts';
import { Coupons, type HeldCoupon } from './coupons.ts';
import { Points } from './points.ts';
import { choiceOf, Pricing } from './pricing.ts';

const { wallet, market, liveClass, videoCourse } = CouponScene;

/**
 * `type` and `worth` serve the checks on the server and are not part of the coupon on the wire.
 */
const shown = ({ type: _, worth: __, ...coupon }: HeldCoupon): Coupon => coupon;

export default function pricingRoutes(routes: Routes, ctx: Context): void {
  const pricing = ctx.service(Pricing);
  const points = ctx.service(Points);
  // Safe to call for every closed order, as `giveBack` returns early when no points were recorded
  // under its number, even zero.
  ctx.service(Payments).closed.add((order) => pricing.giveBack(order));

  routes.get('api/coupon/list', ({ player, params }) => {
    const type = params.oneOf('type', [CouponType.voucher, CouponType.discount]);
    const scene = params.oneOf('scene', [wallet, market, liveClass, videoCourse]);
    // The wallet scene has no goods, so it shows the coupons of all scenes and judges none of
    // them.
    const goods = scene === wallet ? undefined : pricing.goodsOf(scene, params);
    const held = ctx
      .service(Coupons)
      .unspent(player.playerId)
      .filter((coupon) => coupon.type === type && (!goods || coupon.scene === scene));
    // A coupon is over at the very moment of its end, as in `Pricing.objection`.
    const isOver = ({ endTime }: Coupon) => endTime <= ctx.clock.now();
    const judged = (coupon: HeldCoupon) => {
      // Only the market sells more than one of a thing, and this request does not say how many.
      const invalidMsg = goods ? pricing.objection(coupon, goods, scene === market ? undefined : 1) : '';
      // A market coupon from 150 yuan thus shows as usable for goods of 40, since four of them
      // would reach it.
      return { ...shown(coupon), expireStatus: 0, couponState: invalidMsg ? 0 : 1, invalidMsg };
    };
    return {
      list: held.filter((coupon) => !isOver(coupon)).map(judged),
      expiredList: held.filter(isOver).map((coupon) => ({ ...shown(coupon), expireStatus: 1 })),
    };
  });

  routes.get('api/product/coupon/calculate_price', ({ player, params }) => {
    const goods = pricing.goodsOf(params.int('scene'), params);
    // The order needs these two for spending; the client gets the amounts and the `hint`.
    const { couponIds: _, points: __, ...price } = pricing.quote(player.playerId, goods, choiceOf(params));
    return price;
  });

  routes.get('api/product/coupon/integral', ({ player, params }) =>
    pricing.usablePoints(player.playerId, pricing.goodsOf(market, params), choiceOf(params)),
  );

  routes.get('api/product/player/integral', ({ player }) => ({ integral: points.balance(player.playerId) }));

  routes.post('api/points/find_student_point', ({ player, params }) => params.page(points.history(player.playerId)));
}
