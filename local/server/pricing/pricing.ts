import type { GameKind } from '#protocol/kinds.ts';
import { toCents, toYuan } from '#protocol/money.ts';
import {
  type CouponScene,
  CouponType,
  type OrderPrice,
  POINTS_CHANGED,
  PointsRecordType,
  type UsablePoints,
} from '#protocol/replies/coupons.ts';
import { Service } from '../context.ts';
import type { Params } from '../params.ts';
import type { PayOrder } from '../payments/payments.ts';
import { refuse } from '../reply.ts';
import { Coupons, type HeldCoupon } from './coupons.ts';
import { Points } from './points.ts';

const CENTS_A_POINT = 10;

/** One unit of something that is sold for money. */
export interface Priced {
  scene: CouponScene;
  /** The price asked. */
  yuan: number;
  /** The list price, where the price asked is an offer. */
  listYuan?: number;
  /** The game of a course. */
  courseType?: GameKind;
}

export interface Choice {
  count: number;
  couponType?: number;
  couponIds: readonly string[];
  points: number;
}

export interface Quote extends OrderPrice {
  couponIds: readonly string[];
  points: number;
}

/** From `count`, `couponType`, `couponIdList` and `integral`. */
export function choiceOf(params: Params): Choice {
  return {
    count: params.optionalInt('count', { min: 1, max: 9999 }) ?? 1,
    couponType: params.optionalInt('couponType'),
    couponIds: params.list('couponIdList'),
    points: params.optionalInt('integral', { min: 0 }) ?? 0,
  };
}

/** What an order costs: vouchers (one a unit) or one coupon come off first, then points. */
export class Pricing extends Service {
  private readonly coupons = this.ctx.service(Coupons);
  private readonly points = this.ctx.service(Points);
  private readonly spentPoints = this.db.collection<number>('points_by_order');
  private readonly finders = new Map<CouponScene, (params: Params) => Priced>();

  /** A selling module says at its start how to find its goods by a request's `skuCode`, `netClassId` or `courseId`. */
  sell(scene: CouponScene, find: (params: Params) => Priced): void {
    this.finders.set(scene, find);
  }

  goodsOf(scene: CouponScene, params: Params): Priced {
    return this.finders.get(scene)?.(params) ?? refuse('商品不存在');
  }

  /** Empty when it fits. Without a count, a threshold is left for the price request to check. */
  objection(coupon: HeldCoupon, goods: Priced, count?: number): string {
    const { scene, courseType, worth, thresholdPrice = 0, endTime } = coupon;
    if (endTime <= this.clock.now()) return '该券已过期';
    if (scene !== goods.scene || (courseType && courseType !== goods.courseType)) return '该券不适用于此商品';
    if (!goods.yuan) return '该商品无需支付现金';
    if (worth && goods.yuan > worth) return `仅可兑换售价${worth}元以内的商品`;
    return count && toCents(goods.yuan) * count < toCents(thresholdPrice) ? `订单满${thresholdPrice}元可用` : '';
  }

  usablePoints(playerId: string, goods: Priced, choice: Choice): UsablePoints {
    const playerIntegral = this.points.balance(playerId);
    const due = toCents(goods.yuan) * choice.count - this.couponCents(playerId, goods, choice);
    const canBeDeductedNum = Math.min(playerIntegral, Math.floor(due / CENTS_A_POINT));
    return { canBeDeductedNum, deductionRatio: toYuan(CENTS_A_POINT), playerIntegral };
  }

  /** Refuses a coupon that does not fit. Points that no longer fit are left out, with a `hint`. */
  quote(playerId: string, goods: Priced, choice: Choice): Quote {
    const byCoupons = this.couponCents(playerId, goods, choice);
    const pointsFit = choice.points <= this.usablePoints(playerId, goods, choice).canBeDeductedNum;
    const points = pointsFit ? choice.points : 0;
    const total = toCents(goods.yuan) * choice.count - byCoupons - points * CENTS_A_POINT;
    return {
      total: toYuan(total),
      discountedPrice: toYuan(byCoupons),
      integralDeduction: toYuan(points * CENTS_A_POINT),
      discounted: toYuan(toCents(goods.listYuan ?? goods.yuan) * choice.count - total),
      hint: pointsFit ? undefined : POINTS_CHANGED,
      couponIds: choice.couponIds,
      points,
    };
  }

  /** Takes a quote's coupons and points, in the transaction that opens its order. They come back if the order closes. */
  spend({ playerId, orderNo, title }: PayOrder, { hint, couponIds, points }: Quote): void {
    if (hint) refuse('当前价格有变动，请重新选择积分抵扣', hint);
    this.coupons.spend(playerId, couponIds, orderNo);
    this.points.write(playerId, { type: PointsRecordType.spent, productName: title, issueNum: points });
    this.spentPoints.put(orderNo, points);
  }

  giveBack({ playerId, orderNo, title }: PayOrder): void {
    const issueNum = this.spentPoints.get(orderNo);
    if (issueNum === undefined) return;
    this.coupons.giveBack(playerId, orderNo);
    this.points.write(playerId, { type: PointsRecordType.returned, productName: title, issueNum });
  }

  private couponCents(playerId: string, goods: Priced, { count, couponType, couponIds }: Choice): number {
    const held = this.coupons
      .unspent(playerId)
      .filter(({ type, id }) => type === couponType && couponIds.includes(`${id}`));
    if (held.length !== couponIds.length) refuse('优惠券不存在或已使用');
    if (held.length > (couponType === CouponType.voucher ? count : 1)) refuse('超出可使用的券数量');
    for (const coupon of held) {
      const objection = this.objection(coupon, goods, count);
      if (objection) refuse(objection);
    }
    const unit = toCents(goods.yuan);
    if (couponType === CouponType.voucher) return unit * held.length;
    return Math.min(unit * count, toCents(held[0]?.discountPrice ?? 0));
  }
}
