/*
 * Holds the colours and SVG parts that clips are composed of. The parts are drawn around the
 * origin and keep no clock: the moving ones get `t` from the clip, so the same `t` gives the same
 * picture.
 */
import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { Ease } from '#engine/tween.ts';
import { fadeOut } from './clip.ts';

export const GOLD = '#d9b36a';
export const LIGHT_GOLD = '#f0d89f';
export const CINNABAR = '#b5301f';
export const TEAL = '#17696b';
export const ASH = '#56625f';

interface Pose {
  x?: number;
  y?: number;
  scale?: number;
  turn?: number;
  alpha?: number;
  children: ComponentChildren;
}

export function Posed({ x = 0, y = 0, scale = 1, turn = 0, alpha = 1, children }: Pose) {
  // SVG applies the list from right to left: the content is scaled and turned about its own
  // origin, then moved, so `x` and `y` are not scaled.
  return (
    <g transform={`translate(${x} ${y}) rotate(${turn}) scale(${scale})`} opacity={alpha}>
      {children}
    </g>
  );
}

/**
 * Angles in degrees without the closing 360: 12 gives 0, 30, up to 330.
 */
const around = (count: number) => Array.from({ length: count }, (_, index) => (index * 360) / count);

export const STAR = 'M0-12Q2-2 12 0Q2 2 0 12Q-2 2-12 0Q-2-2 0-12z';

/** Small shapes that fly out from the middle and fade. */
export function Burst({
  t,
  radius,
  colour,
  shape = STAR,
}: {
  t: number;
  radius: number;
  colour: string;
  shape?: string;
}) {
  // At 0 all the shapes would lie in a heap in the middle.
  if (t <= 0) return null;
  // Callers may run `t` past 1, so it is capped to keep the shapes within `radius`. Odd ones go
  // three quarters as far: with 115 they stop at 86.25.
  const reach = Ease.cubicOut(Math.min(1, t)) * radius;
  return (
    <g fill={colour} opacity={fadeOut(t, 0.55)}>
      {around(12).map((angle, index) => (
        <path
          key={angle}
          d={shape}
          transform={`rotate(${angle + 12}) translate(0 ${-reach * (index % 2 ? 0.75 : 1)}) scale(${index % 3 ? 0.8 : 1.2})`}
        />
      ))}
    </g>
  );
}

/** A halo of beams. It looks the same at `t` 0 and 1, so it loops. */
export function Rays({ t, radius, colour = LIGHT_GOLD }: { t: number; radius: number; colour?: string }) {
  // `url(#…)` is looked up in the whole document, so each halo needs its own gradient id.
  const id = useId();
  // In one clip the halo turns 30 degrees, the gap between two of its 12 beams, so each ends where
  // the next began. Another number of beams needs another angle.
  return (
    <g transform={`rotate(${t * 30})`} fill={`url(#${id})`}>
      <radialGradient id={id} gradientUnits="userSpaceOnUse" cx="0" cy="0" r={radius}>
        <stop offset="0.2" stop-color={colour} stop-opacity="0.8" />
        <stop offset="1" stop-color={colour} stop-opacity="0" />
      </radialGradient>
      <circle r={radius} opacity="0.35" />
      {around(12).map((angle) => (
        <path key={angle} d={`M0 0L${-radius / 8} ${-radius}h${radius / 4}z`} transform={`rotate(${angle})`} />
      ))}
    </g>
  );
}

/** Brush lettering on a plaque with scrolled ends. */
export function Plaque({ text, colour }: { text: string; colour: string }) {
  // Half the width: 42 is half the font size, and 48 is the margin at each end. Four characters
  // give 216, a plaque 432 wide.
  const half = text.length * 42 + 48;
  // Starts 10 units inside the plaque, which is drawn later and hides the seam.
  const wing = <path d={`M${half - 10}-38h62l-22 38l22 38h-62z`} fill={GOLD} />;
  return (
    <g>
      {wing}
      <g transform="scale(-1 1)">{wing}</g>
      <rect
        x={-half}
        y="-64"
        width={half * 2}
        height="128"
        rx="30"
        fill={colour}
        stroke={LIGHT_GOLD}
        stroke-width="5"
      />
      <rect
        x={11 - half}
        y="-53"
        width={half * 2 - 22}
        height="106"
        rx="21"
        fill="none"
        stroke={LIGHT_GOLD}
        stroke-width="1.5"
        opacity="0.6"
      />
      <text y="28" font-size="84" text-anchor="middle" fill="#fff3d1" style={{ fontFamily: 'var(--font-brush)' }}>
        {text}
      </text>
    </g>
  );
}
