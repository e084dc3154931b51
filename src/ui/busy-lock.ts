import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { taps } from '#engine/taps.ts';

const SELF_UNLOCK_MS = 10_000;
/** An answer may come before the second tap of a double one, which would ask again. */
const DOUBLE_TAP_MS = 400;

/** Blocks input at once, shows its spinner only if the wait is long, and never stays on for good. */
class UILoadingView extends Owner {
  @observable locked = false;
  @observable spinning = false;
  private readonly unheard = new Set<unknown>();
  private readonly holders = new Set<object>();

  /** Whether the back key would close a screen over an answer that the player has to hear of. */
  get holdsBackKey(): boolean {
    return this.locked && this.unheard.size > 0;
  }

  /** For what spends, submits or starts something. */
  async hearOut<T>(answer: Promise<T>): Promise<T> {
    this.unheard.add(answer);
    try {
      return await answer;
    } finally {
      this.unheard.delete(answer);
    }
  }

  /** Locks until every holder has let go. */
  lock(holder: object, delay: number): void {
    this.holders.add(holder);
    this.delayShow(delay);
  }

  unlock(holder: object): void {
    if (this.holders.delete(holder) && this.holders.size === 0) this.hide();
  }

  delayShow(delay: number): void {
    this.release();
    this.spinning = false;
    this.locked = true;
    taps.settle(DOUBLE_TAP_MS);
    this.after(delay, () => {
      this.spinning = true;
    });
    this.after(SELF_UNLOCK_MS, this.hide);
  }

  hide(): void {
    this.release();
    // An answer that belongs to a closed screen may never come.
    this.unheard.clear();
    this.holders.clear();
    if (this.locked) taps.settle();
    this.locked = false;
    this.spinning = false;
  }
}

export const uiloading = new UILoadingView();
