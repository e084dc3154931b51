/** Paying for and polling course, points-shop and general orders. Each request shows and logs its own failure. */

import { Logger } from '#core/log/log.ts';
import { LHttpAPI } from '../http/api.ts';
import type { HttpResult } from '../http/client.ts';
import { telling } from '../http/failure.ts';

/** The order that the course payment screen is working on. */
export const DPayInfo: Record<string, unknown> = {};

export function reported<Args extends unknown[], Reply>(request: (...args: Args) => Promise<HttpResult<Reply>>) {
  return async (...args: Args) => {
    const result = await telling(request(...args));
    if (!result.ok) Logger.error('DPay', 'order request failed', result.code, result.msg);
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
