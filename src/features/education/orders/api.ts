/** Education orders and live classes. Each request but the list's shows and logs its own failure. */
import { LHttpAPI } from '#net/http/api.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { reported } from '#net/pay/orders.ts';
import { DPointsShopProduct } from '#net/pay/points.ts';

export const DEducationOrderDetail = { getEducationOrderDetail: reported(LHttpAPI.getEducationOrderDetail) };

export const DEducationOrder = {
  ...DEducationOrderDetail,
  getEducationOrderList: LHttpAPI.getEducationOrderList,
  cancelTeachLiveOrder: reported(LHttpAPI.cancelTeachLiveOrder),
  cancelVideoOrder: reported(LHttpAPI.cancelVideoOrder),

  /** The order gives back what it was to cost, so the balances are asked for again. */
  async cancelPointsOrder(orderNo: string) {
    const reply = await reported(LHttpAPI.cancelPointsOrder)(orderNo);
    if (reply.ok) {
      reloadPlayer();
      void DPointsShopProduct.getUserIntegral();
    }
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
