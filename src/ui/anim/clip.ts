import type { ComponentChildren } from 'preact';
import { Ease } from '#engine/tween.ts';

export interface Clip {
  duration: number;
  /** The picture at `t`, from 0 to 1, as SVG around the origin. */
  draw: (t: number) => ComponentChildren;
}

export interface Skeleton {
  /** What a screen reader says; decoration has none. */
  label?: string;
  width: number;
  height: number;
  /** The first is played when none is named. */
  clips: Readonly<Record<string, Clip>>;
}

type Keyframe = readonly [at: number, value: number];

/** The value at `t`, eased between the keyframes around it. */
export function keyed(t: number, ...frames: [Keyframe, ...Keyframe[]]): number {
  let [from, value] = frames[0];
  for (const [to, next] of frames) {
    if (t < to) return t <= from ? value : value + (next - value) * Ease.sineInOut((t - from) / (to - from));
    [from, value] = [to, next];
  }
  return value;
}

/** From -1 to 1 and back, `turns` times in a clip. */
export const sway = (t: number, turns = 1): number => Math.sin(t * turns * 2 * Math.PI);

/** Springs from nothing to full size by `end`. */
export const pop = (t: number, end = 0.3): number => Ease.backOut(Math.min(1, t / end));

export const fadeOut = (t: number, start = 0.85): number => keyed(t, [start, 1], [1, 0]);
