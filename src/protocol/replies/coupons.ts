import type { GameKind } from '../kinds.ts';

/** What a coupon can be spent on. Asking for `wallet` lists them all. */
export enum CouponScene {
  wallet = 0,
  market = 1,
  liveClass = 2,
  videoCourse = 3,
}

export enum CouponType {
  /** Pays for one unit. */
  voucher = 1,
  /** Takes an amount off the order. */
  discount = 2,
}

export enum DiscountType {
  always = 1,
  fromThreshold = 2,
}

/** The `hint` of a price that could not take the points asked for. */
export const POINTS_CHANGED = 59120;
/** The `code` inside a new order that is paid already, since nothing was left to pay. */
export const NOTHING_TO_PAY = 31508;

export interface Coupon {
  id: number | string;
  couponName: string;
  content: string;
  startTime: number;
  endTime: number;
  scene: CouponScene;
  courseType?: GameKind;
  discountType?: DiscountType;
  thresholdPrice?: number;
  discountPrice?: number;
  /** 1 when it has expired. */
  expireStatus?: number;
  /** 0 when it does not fit this order, for the reason in `invalidMsg`. */
  couponState?: number;
  invalidMsg?: string;
}

/** In yuan. */
export interface OrderPrice {
  total: number;
  /** By vouchers or the coupon. */
  discountedPrice: number;
  /** By points. */
  integralDeduction: number;
  /** Everything saved against the list price. */
  discounted: number;
  hint?: number;
}

export interface UsablePoints {
  canBeDeductedNum: number;
  /** Yuan for a point. */
  deductionRatio: number;
  playerIntegral: number;
}

export enum PointsRecordType {
  spent = 1,
  issued = 2,
  returned = 3,
}

export interface PointsRecord {
  type: PointsRecordType;
  productName?: string;
  schoolName?: string;
  /** Without a sign. */
  issueNum: number;
  createTime: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqCoupon: { list?: Coupon[]; expiredList?: Coupon[] };
    reqDiscountPrice: OrderPrice;
    reqAvailablePoints: UsablePoints;
    getUserIntegral: { integral: number } | null | undefined;
    getPointsFindStudentPoint: PointsRecord[] | null | undefined;
  }
}
