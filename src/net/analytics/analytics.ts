import { FNative } from '#core/native/native.ts';
import { clock } from '#engine/clock.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { LHttpAPI } from '../http/api.ts';
import type { BehaviorArea, BehaviorStep, TapEvent } from './analytics-events.ts';

/** By then the answer to the tap has been painted. Sent with it, a count would delay it on a modest phone. */
const COUNT_AFTER_MS = 300;

const count = (send: () => unknown) => clock.once(COUNT_AFTER_MS, {}, send);

/** Usage counts. Nobody waits for them, and a lost one is not worth a word to the player. */
export class CCalculate {
  sendEvent(eventId: TapEvent, data = ''): void {
    FNative.sendMobEvent(eventId, data);
    count(() => LHttpAPI.sendClickBehavior(eventId));
  }

  /** `item` is a `BoardPlay` or a `SudokuPlay`; `gameType` is given for competition games only. */
  sendApiEvent(module: BehaviorStep, type?: BehaviorArea, item?: number, gameType?: GameKind): void {
    count(() => LHttpAPI.sendBehavior(module, type, item, gameType));
  }
}

export const calculate = new CCalculate();
