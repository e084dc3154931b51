import type { LucideIcon } from 'lucide-preact';
import { calculate } from '#net/analytics/analytics.ts';
import type { BehaviorArea, TapEvent } from '#net/analytics/analytics-events.ts';
import { type ToldResult, tellFailure } from '#net/http/failure.ts';
import type { HttpResult } from '#net/http/result.ts';
import { EBannedType, isBanned } from '#ui/ban.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type Edition, isEdition } from './editions.ts';

export type HallAction = (hall: Screen) => unknown;

/** What a tap on a control of a hall does. The fields apply in this order. */
export interface HallControl {
  /** The chess-court build greys it and refuses the tap. */
  notInCourt?: boolean;
  event?: TapEvent;
  /** Recorded as the step "PLAY_AGAINST". */
  play?: readonly [area: BehaviorArea, item: number];
  /** A player who is banned from play gets no further. */
  bannable?: boolean;
  run: HallAction;
}

export interface HallEntry extends HallControl {
  name: string;
  label: string;
  icon: LucideIcon;
  /** The small line of a tile. A function is followed as it changes. */
  hint?: string | (() => string);
  /** A count, or true for a dot; `unread` is the hall's count of messages, which the tap clears. */
  badge?: 'unread' | (() => number | boolean);
  hiddenIn?: readonly Edition[];
  /** The chess-court build greys it, but the tap works. */
  greyInCourt?: boolean;
}

const isRefused = ({ notInCourt }: HallControl): boolean => Boolean(notInCourt) && isEdition('court');

export const isGrey = (entry: HallEntry): boolean =>
  isRefused(entry) || (Boolean(entry.greyInCourt) && isEdition('court'));

export const offered = (entries: readonly HallEntry[]): HallEntry[] =>
  entries.filter(({ hiddenIn = [] }) => !isEdition(...hiddenIn));

/** In the chess-court build, tells the player that the feature is not there. */
export function refusedInCourt(): boolean {
  if (isEdition('court')) uicenter.createWaitBox('当前模式不支持此功能，请前往枰澜app体验更多功能!');
  return isEdition('court');
}

export function runControl(control: HallControl, hall: Screen): void {
  if (control.notInCourt && refusedInCourt()) return;
  if (control.event) calculate.sendEvent(control.event);
  if (control.play) calculate.sendApiEvent('PLAY_AGAINST', ...control.play);
  if (control.bannable && isBanned(EBannedType.play)) return;
  control.run(hall);
}

/** Asks the server with the stage locked, and hands on the answer or tells of the failure, unless that has been done. */
export function fetches<T>(
  request: () => Promise<HttpResult<T> | ToldResult<T>>,
  use: (data: T, hall: Screen) => unknown,
) {
  return async (hall: Screen): Promise<void> => {
    const reply = await hall.busy(request());
    if (reply.ok) use(reply.data, hall);
    else if (!reply.told) tellFailure(reply);
  };
}
