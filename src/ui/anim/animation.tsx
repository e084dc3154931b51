/*
 * Draws armatures as SVG. `Animation` owns an armature and plays it for as long as it is mounted,
 * while `AnimationLayer` only shows those that a box holds and leaves their timing to others. Both
 * draw through `Figure`.
 */
import { useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import styles from './animation.module.css';
import { Armature, type SequenceOptions } from './armature.ts';
import type { Skeleton } from './clip.ts';
import type { AnimationBox } from './skeleton-manager.ts';

/**
 * The view box puts the origin in the middle, where clips draw around it. `scale` changes the size
 * on the page but not the clip's coordinates.
 */
function Figure({ armature, scale = 1 }: { armature: Armature; scale?: number }) {
  const { width, height, label } = armature.skeleton;
  return (
    <svg
      class={styles.figure}
      role="img"
      aria-label={label}
      aria-hidden={!label}
      viewBox={`${-width / 2} ${-height / 2} ${width} ${height}`}
      width={width * scale}
      height={height * scale}
    >
      {armature.clip?.draw(armature.progress)}
    </svg>
  );
}

export interface AnimationProps extends SequenceOptions {
  of: Skeleton;
  scale?: number;
}

/** Plays while it is in the scene, and holds its last frame. A new `key` plays it again. */
export function Animation({ of, scale, animations, loop, onEnd }: AnimationProps) {
  const armature = useMemo(() => new Armature(of), [of]);
  // Holds the newest callback, so a parent that passes a new function on each render does not
  // restart the clip.
  const latestOnEnd = useRef(onEnd);
  latestOnEnd.current = onEnd;
  // Runs before the browser paints, as there is no clip to draw until `play`. The names are joined
  // to compare them by content, so a new array with the same names does not restart it.
  useLayoutEffect(() => {
    armature.play({ animations, loop, onEnd: () => latestOnEnd.current?.() });
    return () => armature.release();
  }, [armature, animations?.join(), loop]);
  return <Figure armature={armature} scale={scale} />;
}

function Placed({ armature }: { armature: Armature }) {
  return (
    <div class={styles.placed} style={{ left: `${armature.x}px`, top: `${armature.y}px` }}>
      <Figure armature={armature} />
    </div>
  );
}

/** Covers its positioned parent and lets taps through. */
export function AnimationLayer({ box, name }: { box: AnimationBox; name?: string }) {
  // Keys by place are enough, as `Placed` and `Figure` keep no state that could pass to another
  // armature.
  return (
    <div class={styles.layer} data-name={name}>
      {box.armatures.map((armature, place) => (
        <Placed key={place} armature={armature} />
      ))}
    </div>
  );
}
