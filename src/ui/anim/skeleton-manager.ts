import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { Armature, type SequenceOptions } from './armature.ts';
import type { Skeleton } from './clip.ts';

/** Where a screen plays animations from code; `AnimationLayer` draws it. They end with the owner. */
export class AnimationBox {
  @observable armatures: readonly Armature[] = [];

  constructor(readonly owner: Owner) {}
}

export interface PlayOptions extends SequenceOptions {
  /** Tells apart several playings of one skeleton. */
  tag?: string;
  /** Off: the last frame stays. */
  autoRemove?: boolean;
}

export class CSkeleton {
  private readonly live = new Map<Armature, { tag: string; remove: () => void }>();

  /** `position` is where the animation's middle lies in the box. */
  play(skeleton: Skeleton, box: AnimationBox, position: { x: number; y: number }, options: PlayOptions = {}): Armature {
    const { tag = '', autoRemove = true, onEnd } = options;
    const armature = new Armature(skeleton);
    armature.x = position.x;
    armature.y = position.y;
    const remove = () => {
      withdraw();
      armature.release();
      this.live.delete(armature);
      box.armatures = box.armatures.filter((other) => other !== armature);
    };
    const withdraw = box.owner.onRelease(remove);
    this.live.set(armature, { tag, remove });
    box.armatures = [...box.armatures, armature];
    armature.play({
      ...options,
      onEnd: () => {
        if (autoRemove) remove();
        onEnd?.();
      },
    });
    return armature;
  }

  /** Ends it now, and reports the end. */
  stop(skeleton: Skeleton, tag = ''): void {
    this.find(skeleton, tag)?.[0].stop();
  }

  stopAll(): void {
    for (const armature of [...this.live.keys()]) armature.stop();
  }

  /** Takes it away, and reports nothing. */
  removeSk(skeleton: Skeleton, tag = ''): void {
    this.find(skeleton, tag)?.[1].remove();
  }

  removeAll(): void {
    for (const { remove } of [...this.live.values()]) remove();
  }

  private find(skeleton: Skeleton, tag: string) {
    return [...this.live].findLast(([armature, entry]) => armature.skeleton === skeleton && entry.tag === tag);
  }
}

export const SkeletonMgr = new CSkeleton();

/** Plays animations that nobody addresses again: each ends by itself, or all at once. */
export class SkeletonAniManager {
  private readonly skeletons = new CSkeleton();

  playSkeletonAni(
    parent: AnimationBox | undefined,
    skeleton: Skeleton,
    pos: { x: number; y: number },
    options: SequenceOptions = {},
  ): void {
    if (parent) this.skeletons.play(skeleton, parent, pos, options);
  }

  clearAll(): void {
    this.skeletons.removeAll();
  }
}

export const skeletonAniManager = new SkeletonAniManager();
