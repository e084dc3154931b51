import { stageBus, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { clock } from '#engine/clock.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { LHttpAPI } from '../http/api.ts';
import { credentials } from '../session/credentials.ts';
import type { BehaviorArea, BehaviorStep, TapEvent } from './analytics-events.ts';

/** Long enough for the screen that a tap leads to to have come in. */
const POST_DELAY_MS = 600;

/** Usage counts. Nobody waits for them, and a lost one is not worth a word to the player. */
export class CCalculate {
  private readonly waiting: { era: number; post(): unknown }[] = [];

  constructor() {
    stageBus.on(UI_EVENT.UI_ENTER_GROUND, this, this.flush);
  }

  sendEvent(eventId: TapEvent, data = ''): void {
    FNative.sendMobEvent(eventId, data);
    this.postSoon(() => LHttpAPI.sendClickBehavior(eventId));
  }

  /** `item` is a `BoardPlay` or a `SudokuPlay`; `gameType` is given for competition games only. */
  sendApiEvent(module: BehaviorStep, type?: BehaviorArea, item?: number, gameType?: GameKind): void {
    this.postSoon(() => LHttpAPI.sendBehavior(module, type, item, gameType));
  }

  private postSoon(post: () => unknown): void {
    this.waiting.push({ era: credentials.era, post });
    clock.once(POST_DELAY_MS, this, this.flush);
  }

  /** A count is never sent in the name of whoever has logged in since. */
  private flush(): void {
    for (const { era, post } of this.waiting.splice(0)) if (era === credentials.era) post();
  }
}

export const calculate = new CCalculate();
