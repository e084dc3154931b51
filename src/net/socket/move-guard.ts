import { Owner } from '#engine/owner.ts';

const HOLD_MS = 5000;

/** Holds a second move back until a move arrives, or the first has gone unanswered for five seconds. */
export class MoveGuard extends Owner {
  private waiting = false;

  tryPass(): boolean {
    if (this.waiting) return false;
    this.waiting = true;
    this.after(HOLD_MS, this.lift);
    return true;
  }

  lift(): void {
    this.waiting = false;
    this.clearTimer(this.lift);
  }
}
