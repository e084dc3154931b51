import { FNative } from '#core/native/native.ts';
import { painted } from '#engine/painted.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { LHttpAPI } from '../http/api.ts';
import type { BehaviorArea, BehaviorStep, TapEvent } from './analytics-events.ts';

/** A tap may be answered only after the server's own answer, as a hall is. */
const SPARE_MS = 300;

/** Usage counts. Nobody waits for them, and a lost one is not worth a word to the player. */
export class CCalculate {
  sendEvent(eventId: TapEvent, data = ''): void {
    FNative.sendMobEvent(eventId, data);
    void painted(SPARE_MS).then(() => LHttpAPI.sendClickBehavior(eventId));
  }

  /** `item` is a `BoardPlay` or a `SudokuPlay`; `gameType` is given for competition games only. */
  sendApiEvent(module: BehaviorStep, type?: BehaviorArea, item?: number, gameType?: GameKind): void {
    void painted(SPARE_MS).then(() => LHttpAPI.sendBehavior(module, type, item, gameType));
  }
}

export const calculate = new CCalculate();
