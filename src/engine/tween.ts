import { clock } from './clock.ts';

export type Easing = (t: number) => number;

const OVERSHOOT = 1.70158;
const mirrored =
  (easeIn: Easing): Easing =>
  (t) =>
    1 - easeIn(1 - t);
const quadIn: Easing = (t) => t * t;
const cubicIn: Easing = (t) => t ** 3;
const circIn: Easing = (t) => 1 - Math.sqrt(1 - t * t);
const backIn: Easing = (t) => t * t * ((OVERSHOOT + 1) * t - OVERSHOOT);

export const Ease = {
  linear: (t) => t,
  quadIn,
  quadOut: mirrored(quadIn),
  cubicIn,
  cubicOut: mirrored(cubicIn),
  sineInOut: (t) => (1 - Math.cos(Math.PI * t)) / 2,
  circIn,
  circOut: mirrored(circIn),
  backIn,
  backOut: mirrored(backIn),
} satisfies Record<string, Easing>;

export interface TweenOptions {
  duration: number;
  from?: number;
  to?: number;
  ease?: Easing;
  onUpdate: (value: number) => void;
  onComplete?: () => void;
}

/** Moves a number from `from` (0) to `to` (1) on the clock. It starts when it is made. */
export class Tween {
  private readonly startedAt = clock.now;
  private ended = false;

  constructor(private readonly options: TweenOptions) {
    options.onUpdate(options.from ?? 0);
    clock.frameLoop(this, this.step);
    // The end is a timer, so that it comes on time also where frames are scarce.
    clock.once(options.duration, this, this.complete);
  }

  get running(): boolean {
    return !this.ended;
  }

  /** Jumps to the end and reports it. */
  complete(): void {
    if (this.ended) return;
    this.cancel();
    this.options.onUpdate(this.options.to ?? 1);
    this.options.onComplete?.();
  }

  /** Stops where it is and reports nothing. */
  cancel(): void {
    this.ended = true;
    clock.clearAll(this);
  }

  private step(): void {
    const { duration, from = 0, to = 1, ease = Ease.linear, onUpdate } = this.options;
    const progress = duration > 0 ? Math.min(1, (clock.now - this.startedAt) / duration) : 1;
    onUpdate(from + (to - from) * ease(progress));
  }
}
