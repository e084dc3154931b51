import { wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import type { ReplayClock } from '#play/replay/record-play.ts';

/** Counts down by the wall clock, so that it is right again after the app was in the background. */
export class MatchClock extends Owner implements ReplayClock {
  @observable secondsLeft = 0;
  private gameTime = 0;

  renderTimer(seconds: number): void {
    this.gameTime = seconds;
    this.setTimer(0);
  }

  /** A replay delivers its record again and again, and later ones may lack the time. */
  renderFirstTimer(seconds: number): void {
    this.renderTimer(this.gameTime || seconds);
  }

  setTimer(elapsed: number): void {
    const origin = wallTime() - elapsed * 1000;
    this.stopTimer();
    this.every(1000, () => this.refreshTime(Math.round((wallTime() - origin) / 1000)));
    this.refreshTime(elapsed);
  }

  stopTimer(): void {
    this.release();
  }

  refreshTime(elapsed: number): void {
    this.secondsLeft = Math.max(0, this.gameTime - elapsed);
    if (this.secondsLeft === 0) this.stopTimer();
  }
}
