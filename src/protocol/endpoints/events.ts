/*
 * Request rows for the daily sign-in and for activities, their tasks, prizes and exchange shop.
 * Most activity calls carry the activityId the caller supplies, since nothing is remembered
 * between calls. In reqSignDay a day of 0 or none is left out, so only the activity is sent.
 */
import { get, type Id, ifSet, post } from './endpoint.ts';

/**
 * Shared by the sign task, coin balance and pending reward rows, which need nothing beyond the
 * activity.
 */
const byActivity = (activityId: Id) => ({ activityId });

/** The daily sign-in, and the activities with their tasks and shops. */
export const eventEndpoints = {
  reqDailySignInfo: get('api/sign/signInfo'),
  reqDailySign: get('api/sign/report'),
  reqSignLog: post('api/login/log', (loginType: string) => ({ loginType })),
  reqSignData: get('api/activity/content/get/activity', (type: number) => ({ type })),
  reqSignDay: get('api/activity/content/day/task/data', (activityId: Id, day?: number) => ({
    activityId,
    day: ifSet(day),
  })),
  reqSignNum: get('api/activity/content/sign/task/data', byActivity),
  reqSignPrize: post('api/activity/content/receive/prize', (activityId: Id, taskId: Id, prizeId: Id) => ({
    activityId,
    taskId,
    prizeId,
  })),
  reqGoldNum: get('api/activity/content/myExchangeCoin', byActivity),
  reqShopData: get('api/activity/content/mall/list', (page: number, size: number, activityId: Id) => ({
    activityId,
    page,
    size,
  })),
  reqSignExchange: post('api/activity/content/exchange/product', (exchangeCoinId: Id, productId: Id) => ({
    exchangeCoinId,
    productId,
  })),
  getPotState: get('api/activity/content/wait/receive', byActivity),
};
