import { clock } from '#engine/clock.ts';

const PATTERN = [1, 2, 1, 0];

/** Draws the eye to something that the player has overlooked. */
export class FAnimation {
  private shaking = false;

  /** While one shake runs, any other is ignored. */
  exe(target: HTMLElement | null, interval = 30, duration = 500, amplitude = 10): void {
    if (this.shaking || !target) return;
    this.shaking = true;
    const startedAt = clock.now;
    let ticks = 0;
    clock.loop(interval, this, () => {
      this.shaking = clock.now - startedAt < duration;
      target.style.translate = this.shaking ? `${amplitude * (PATTERN[ticks++ % PATTERN.length] ?? 0)}px` : '';
      if (!this.shaking) clock.clearAll(this);
    });
  }
}

export const fAnimation = new FAnimation();
