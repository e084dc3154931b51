/*
 * Turns network readings into two signals: the callback given at construction when the network is
 * gone, and `NET_RECOVER` on the stage bus when it is back. The browser's timer and the phone's
 * change reports both end in `take`, which compares each reading with the last one. Regular
 * watching begins with `start`; `check` takes a reading on demand.
 */
import { stageBus, UI_EVENT } from '#core/events.ts';
import { Logger } from '#core/log/log.ts';
import { Owner } from '#engine/owner.ts';
import { uiloading } from '#ui/busy-lock.ts';

export enum NetCheck {
  direct = 0,
  periodic = 2,
}

const NO_NETWORK = 0;
const CHECK_MS = 1000;

/** Follows the device's network. A browser is asked every second; a phone reports changes itself. */
export class NetworkWatch extends Owner {
  private lastNetType: number | undefined;

  constructor(private readonly onLost: () => void) {
    super();
  }

  start(): void {
    this.every(CHECK_MS, this.checkPeriodically);
    globalThis.nativeRuntime?.network?.onChange((type) => {
      Logger.debug(this, 'network', type);
      if (this.take(type)) uiloading.hide();
    });
  }

  check(kind: NetCheck): void {
    const phone = globalThis.nativeRuntime?.network;
    if (!phone) this.take(navigator.onLine ? 1 : NO_NETWORK);
    else if (kind === NetCheck.direct) this.take(phone.type());
  }

  private checkPeriodically(): void {
    this.check(NetCheck.periodic);
  }

  /** True when the network has just come back. */
  private take(type: number): boolean {
    // The first reading finds `lastNetType` undefined, so starting online is no recovery: 0 then 1
    // is one, 1 then 1 is not.
    const recovered = type !== NO_NETWORK && this.lastNetType === NO_NETWORK;
    this.lastNetType = type;
    // Runs for every offline reading, so in a browser the callback repeats each second until the
    // network returns.
    if (type === NO_NETWORK) this.onLost();
    if (recovered) {
      Logger.debug(this, 'no network to net work');
      stageBus.event(UI_EVENT.NET_RECOVER);
    }
    return recovered;
  }
}
