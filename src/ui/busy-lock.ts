import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';

const SELF_UNLOCK_MS = 10_000;

/** Blocks input at once, shows its spinner only if the wait is long, and never stays on for good. */
class UILoadingView extends Owner {
  @observable locked = false;
  @observable spinning = false;

  delayShow(delay: number): void {
    this.hide();
    this.locked = true;
    this.after(delay, () => {
      this.spinning = true;
    });
    this.after(SELF_UNLOCK_MS, this.hide);
  }

  hide(): void {
    this.release();
    this.locked = false;
    this.spinning = false;
  }
}

export const uiloading = new UILoadingView();
