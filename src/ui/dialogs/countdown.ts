import { clock } from '#engine/clock.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';

const TICK_MS = 300;

/** The seconds that a question leaves for its answer. It runs on its owner's timers and ends with them. */
export class Countdown {
  @observable secondsLeft = 0;

  start(owner: Owner, seconds: number, onEnd: () => void): void {
    const endsAt = clock.now + seconds * 1000;
    const tick = () => {
      this.secondsLeft = Math.max(0, Math.round((endsAt - clock.now) / 1000));
    };
    tick();
    owner.every(TICK_MS, tick);
    owner.after(seconds * 1000, () => {
      owner.clearTimer(tick);
      onEnd();
    });
  }
}
