/** Education orders and live classes. Each request but the list's shows and logs its own failure. */
import { LHttpAPI } from '#net/http/api.ts';
import { reported } from '#net/pay/orders.ts';
import { DPointsShopProduct } from '#net/pay/points.ts';

export const DEducationOrderDetail = { getEducationOrderDetail: reported(LHttpAPI.getEducationOrderDetail) };

export const DEducationOrder = {
  ...DEducationOrderDetail,
  getEducationOrderList: LHttpAPI.getEducationOrderList,
  cancelTeachLiveOrder: reported(LHttpAPI.cancelTeachLiveOrder),
  cancelVideoOrder: reported(LHttpAPI.cancelVideoOrder),

  /** The order gives back its points, so they are asked for again. */
  async cancelPointsOrder(orderNo: string) {
    const reply = await reported(LHttpAPI.cancelPointsOrder)(orderNo);
    if (reply.ok) void DPointsShopProduct.getUserIntegral();
    return reply;
  },
};

/** @public */
export const DTeachLiveHallData = {
  getNetworkList: reported(LHttpAPI.getNetworkList),
  getFindNetwork: reported(LHttpAPI.getFindNetwork),
};

/** @public */
export const DTeachLiveNetworkFrom = { getNetworkFrom: reported(LHttpAPI.getNetworkFrom) };

/** @public */
export const DTeachLivePushInfo = { getNetworkGobuy: reported(LHttpAPI.getNetworkGobuy) };
