import type { Countdown } from '#core/time/timer.ts';
import type { Owner } from '#engine/owner.ts';
import { uicenter } from '#ui/uicenter.ts';

/** A running level stands still beneath a game. Its end would come unseen, and its result would cover the game. */
export function restBeneathGames(owner: Owner, countdown: Countdown): void {
  owner.watch(
    () => uicenter.isEngaged,
    (isCovered) => (isCovered ? countdown.pauseTimer() : countdown.resumeTime()),
  );
}
