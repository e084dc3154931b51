import type { Countdown } from '#core/time/timer.ts';
import { Hold } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

/**
 * A running level stands still beneath a game, until the player has left that too. Its end would come unseen, and its
 * result would cover the game.
 */
export function restBeneathGames(level: Screen<unknown>, countdown: Countdown): void {
  let isResting = false;
  const follow = () => {
    if (uicenter.hold >= Hold.place) isResting = true;
    else if (uicenter.getTopView(true) === level) isResting = false;
    if (isResting) countdown.pauseTimer();
    else countdown.resumeTime();
  };
  level.watch(() => uicenter.hold >= Hold.place, follow);
  level.listen(uicenter.events, 'changed', follow);
}
