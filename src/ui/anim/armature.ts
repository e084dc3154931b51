import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import type { Clip, Skeleton } from './clip.ts';

export interface SequenceOptions {
  /** The clips to play in turn, by name or index. */
  animations?: readonly (string | number)[];
  /** The last clip repeats, and the sequence ends only by `stop`. */
  loop?: boolean;
  /** Above 0, it ends after this time, however long its clips are. */
  seconds?: number;
  onEnd?: () => void;
}

/** One playing of a skeleton. It runs on the clock, so it ends whether or not anyone draws it. */
export class Armature extends Owner {
  @observable clip: Clip | undefined;
  @observable progress = 0;
  @observable x = 0;
  @observable y = 0;
  private onEnd: (() => void) | undefined;
  private isTimed = false;

  constructor(readonly skeleton: Skeleton) {
    super();
  }

  play({ animations = [0], loop = false, seconds = 0, onEnd }: SequenceOptions = {}): void {
    const { clips } = this.skeleton;
    this.release();
    this.onEnd = onEnd;
    this.onRelease(() => (this.onEnd = undefined));
    const sequence = animations.flatMap(
      (name) => (typeof name === 'number' ? Object.values(clips)[name] : clips[name]) ?? [],
    );
    this.isTimed = seconds > 0;
    // A sequence of unknown names still ends, or whoever waits for it would stall.
    if (this.isTimed || sequence.length === 0) this.after(Math.max(0, seconds) * 1000, this.stop);
    if (sequence.length > 0) this.run(sequence, loop);
  }

  /** Holds the current frame and reports the end. */
  stop(): void {
    const { onEnd } = this;
    this.release();
    onEnd?.();
  }

  /** Moves at constant speed. */
  moveTo(to: { x: number; y: number }, duration: number, onComplete?: () => void): void {
    const { x, y } = this;
    const onUpdate = (t: number) => {
      this.x = x + (to.x - x) * t;
      this.y = y + (to.y - y) * t;
    };
    this.tween({ duration, onUpdate, onComplete });
  }

  private run([clip, ...rest]: readonly Clip[], loop: boolean): void {
    if (!clip) {
      if (!this.isTimed) this.stop();
      return;
    }
    this.clip = clip;
    this.tween({
      duration: clip.duration,
      onUpdate: (t) => (this.progress = t),
      onComplete: () => this.run(loop && rest.length === 0 ? [clip] : rest, loop),
    });
  }
}
