/*
 * Opens the order detail and the payment screen for card orders, so that the shop and the detail
 * screen start payment in the same way.
 */
import { ESceneType } from '#protocol/pay.ts';
import type { CardOrder } from '#protocol/replies/cards.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export function openOrder(orderNo: string): void {
  uicenter.show('CardOrder', UILayer.sceneTop, { data: { orderNo } });
}

/** Paid or not, the player ends on the order's detail. */
export function openPayment(
  { orderNo, expireTime }: Pick<CardOrder, 'orderNo' | 'expireTime'>,
  total: string | number,
): void {
  uicenter.show('MallPay', UILayer.sceneTop, {
    data: {
      orderNo,
      expire: expireTime,
      money: total,
      price: total,
      sceneType: ESceneType.CARD,
      wxHide: true,
      // Keeps only the order number; the detail screen loads the current status itself.
      sceneCallFun: () => openOrder(orderNo),
    },
  });
}
