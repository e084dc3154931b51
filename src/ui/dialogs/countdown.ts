import { clock } from '#engine/clock.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';

const TICK_MS = 300;

/** The seconds that a question leaves for its answer. It runs on its owner's timers and ends with them. */
export class Countdown {
  @observable secondsLeft = 0;
  private endsAt = 0;

  /** Give it the wall time where the limit is the server's, and so runs on in the background. */
  constructor(private readonly now = () => clock.now) {}

  get isOver(): boolean {
    return this.now() >= this.endsAt;
  }

  start(owner: Owner, seconds: number, onEnd?: () => void): void {
    this.endsAt = this.now() + seconds * 1000;
    const tick = () => {
      this.secondsLeft = Math.max(0, Math.round((this.endsAt - this.now()) / 1000));
    };
    tick();
    owner.every(TICK_MS, tick);
    owner.after(seconds * 1000, () => {
      tick();
      owner.clearTimer(tick);
      onEnd?.();
    });
  }
}
