import { reloadPlayer } from '#net/pay/balance.ts';
import { tellOrderTimedOut } from '#net/pay/payment.ts';

export function tellTimedOut(then: () => unknown): void {
  tellOrderTimedOut(() => {
    // The order's gold and feathers have come back.
    reloadPlayer();
    then();
  });
}
