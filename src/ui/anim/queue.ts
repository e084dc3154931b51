interface Entry {
  animFunc: () => void;
  clearFunc?: () => void;
}

/** Runs animations one after another, so that a move has been shown before the next message is applied. */
export class CAnimationMgr {
  private queue: Entry[] = [];
  private busy = false;

  /** `animFunc` must end by calling `animationOver`. `clearFunc` applies the entry at once when the queue is flushed. */
  addAnimation(animFunc: () => void, clearFunc?: () => void): void {
    this.queue.push({ animFunc, clearFunc });
    if (!this.busy) this.checkQueue();
  }

  animationOver(): void {
    this.queue.shift();
    this.checkQueue();
  }

  /** Flushes the queue, the running entry included. */
  endAnimations(): void {
    const entries = this.queue;
    // Taken out first: an entry that reports its end while being cleared must not start the next.
    this.queue = [];
    this.busy = false;
    for (const entry of entries) entry.clearFunc?.();
  }

  /** Drops the entries without calling them. The running one still has to report its end. */
  clearQueue(): void {
    this.queue = [];
  }

  private checkQueue(): void {
    const [head] = this.queue;
    this.busy = head !== undefined;
    head?.animFunc();
  }
}

export const AnimationMgr = new CAnimationMgr();
