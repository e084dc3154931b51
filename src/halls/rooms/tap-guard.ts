import { wallTime } from '#core/time/timer.ts';

const PAUSE_MS = 2000;

/** Keeps a double tap from creating two rooms. A refused tap does not prolong the pause. */
export class TapGuard {
  private lastPassed = Number.NEGATIVE_INFINITY;

  passes(): boolean {
    const now = wallTime();
    if (now - this.lastPassed < PAUSE_MS) return false;
    this.lastPassed = now;
    return true;
  }
}
