/** Paying for and polling course, points-shop and general orders. Each request shows and logs its own failure. */

import { Logger } from '#core/log/log.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { EPayment } from '#protocol/pay.ts';
import type { CouponScene } from '#protocol/replies/coupons.ts';
import type { EOrderType } from '#protocol/replies/course-orders.ts';
import { LHttpAPI } from '../http/api.ts';
import type { HttpResult } from '../http/client.ts';
import { telling } from '../http/failure.ts';

/** A purchase, as the education payment screens take it. Callers fill in what theirs needs. */
export interface DPayInfo {
  orderType?: EOrderType;
  /** Empty while the order is still to be made. */
  orderId?: string;
  payment?: EPayment | null;
  /** Yuan. */
  pirce?: number;
  /** The price before an order's coupons. */
  listPrice?: number;
  /** The milliseconds left to pay. */
  endTime?: number;
  /** A course's `id`, or a live class's. */
  classId?: Id;
  courseId?: Id;
  sceneId?: CouponScene;
  addressId?: Id;
  count?: number;
  skuCode?: string;
  /** Runs whenever the payment choice closes. */
  callBack?: () => unknown;
}

export function reported<Args extends unknown[], Reply>(request: (...args: Args) => Promise<HttpResult<Reply>>) {
  return async (...args: Args) => {
    const result = await telling(request(...args));
    if (!result.ok) Logger.error('LHttpAPI', 'request failed', result.code, result.msg);
    return result;
  };
}

export const DPayOrder = { getNetworkOrder: reported(LHttpAPI.getNetworkOrder) };

export const DPayOrderInfo = { getTeachPay: reported(LHttpAPI.getTeachPay) };

export const DPayOrderState = {
  getNetworkState: reported(LHttpAPI.getNetworkState),
  queryPointsOrder: reported(LHttpAPI.queryPointsOrder),
  getGeneralOrderQuery: reported(LHttpAPI.getGeneralOrderQuery),
};

export const DPayVideoInfo = {
  getPayVideoAli: reported(LHttpAPI.getPayVideoAli),
  getPayVideoWeChat: reported(LHttpAPI.getPayVideoWeChat),
};

export const DPayVideoState = { getVideoState: reported(LHttpAPI.getVideoState) };

export const DGeneralPayInfo = {
  getGeneralPayInfoAli: reported(LHttpAPI.getGeneralPayInfoAli),
  getGeneralPayInfoWeChat: reported(LHttpAPI.getGeneralPayInfoWeChat),
};

export const DCardAppPay = { reqAppPay: reported(LHttpAPI.getLearnCardAppPay) };
