import { EHallWindow, stageBus, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import type { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { Interruptions } from './interruptions.ts';

const DHallWindowSort = { reqHallWindowSort: LHttpAPI.getHallWindowSort };

const ADVERT_GAP_MS = 500;

interface EventSteps {
  refreshSignDot(): unknown;
  /** Reports ACTIVITY once it has its answer. */
  openCandyEvent(): unknown;
}

/** Runs the lobby's pop-ups in the server's order. Each reports its end with `HALL_WINDOW`, which starts the next. */
export class PopupChain {
  private order: readonly EHallWindow[] = [];
  private running = true;

  constructor(
    private readonly lobby: Owner,
    private readonly events: EventSteps,
    private readonly interruptions: Interruptions,
  ) {}

  /** At each opening of the lobby. */
  listen(): void {
    this.running = true;
    this.lobby.listen(stageBus, UI_EVENT.HALL_WINDOW, (finished) => this.goOn(finished));
    this.lobby.listen(stageBus, UI_EVENT.GUIDANCE_OVER, () => this.start());
    this.lobby.watch(
      () => DUser.floatAdvertisingMsg,
      (data) => data && uicenter.show('FloatAdvertising', UILayer.sceneTop, { data, tween: false }),
      { skipFirst: true },
    );
  }

  async start(): Promise<void> {
    const reply = await this.lobby.own(DHallWindowSort.reqHallWindowSort());
    if (!reply.ok) return tellFailure(reply);
    if (!reply.data) return;
    // A kind that came twice would lead the chain in a circle.
    this.order = [...new Set(reply.data.sortList)];
    this.goOn(EHallWindow.UNKNOW);
  }

  private following(finished: EHallWindow): EHallWindow | undefined {
    if (finished === EHallWindow.FLOAT || finished === EHallWindow.END) return finished;
    return this.order[finished === EHallWindow.UNKNOW ? 0 : this.order.indexOf(finished) + 1];
  }

  private goOn(finished: EHallWindow): void {
    this.interruptions.whenFree(() => this.checkWindow(finished));
  }

  private checkWindow(finished: EHallWindow): void {
    if (!this.running) return;
    switch (this.following(finished)) {
      case EHallWindow.SIGN:
        this.checkWindow(EHallWindow.SIGN);
        this.events.refreshSignDot();
        break;
      case EHallWindow.ACTIVITY:
        this.events.openCandyEvent();
        break;
      case EHallWindow.NOTICE:
        void CNoticMgr.getHallAnnouncement();
        break;
      case EHallWindow.FLOAT:
        this.showNextAdvert();
        break;
      default:
        this.running = false;
    }
  }

  private showNextAdvert(): void {
    const { arrFloatAdvertisingMsg: adverts, floatAdvertisingMsg: shown } = DUser;
    if (adverts.length === 0) {
      this.running = false;
    } else if (shown) {
      const next = adverts[adverts.findIndex(({ id }) => id === shown.id) + 1];
      if (next)
        this.lobby.after(ADVERT_GAP_MS, () => this.interruptions.whenFree(() => (DUser.floatAdvertisingMsg = next)));
    } else {
      DUser.floatAdvertisingMsg = adverts[0];
    }
  }
}
