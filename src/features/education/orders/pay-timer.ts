import { FTimer } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';

const QUERY_EVERY = 5;

export interface Tick {
  /** The seconds left have reached a multiple of five: time to ask for the order's state. */
  due: boolean;
  /** The last tick. */
  over: boolean;
}

/** Counts an order's time down by the wall clock. Each tick shows the time that was left a second before. */
export class PayTimer {
  @observable secondsLeft = 0;
  msLeft = 0;
  private readonly timer: FTimer;

  constructor(owner: Owner) {
    this.timer = new FTimer(owner);
  }

  start(ms: number, onTick: (tick: Tick) => void): void {
    const markOf = (seconds: number) => Math.ceil(seconds / QUERY_EVERY);
    let mark = markOf(Math.trunc(ms / 1000) + 1);
    this.msLeft = ms;
    this.secondsLeft = Math.max(0, Math.trunc(ms / 1000));
    this.timer.initTimer(0, undefined, 1000, (elapsed) => {
      const shown = ms - (elapsed - 1) * 1000;
      const seconds = Math.max(0, Math.trunc(shown / 1000));
      // By marks passed, since a late tick or a stay in the background skips seconds.
      const due = markOf(seconds) < mark || seconds === 0;
      const over = !(shown > 0);
      mark = markOf(seconds);
      this.msLeft = shown - 1000;
      if (over) this.stop();
      else this.secondsLeft = seconds;
      onTick({ due, over });
    });
  }

  stop(): void {
    this.timer.stopTimer();
  }
}
