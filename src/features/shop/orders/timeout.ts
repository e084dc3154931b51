import { CMall } from '#net/pay/mall.ts';
import { ORDER_TIMED_OUT } from '#net/pay/payment.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export function tellTimedOut(then: () => unknown): void {
  const callback = () => {
    // The order's gold and feathers have come back.
    CMall.refreshGoldAndCoin();
    then();
  };
  uicenter.show('UIDialogConfirm', UILayer.dialog, { data: { content: ORDER_TIMED_OUT, callback } });
}
