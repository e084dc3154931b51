/*
 * Draws chess pieces from SVG paths that are put together from a few turned shapes. The helpers
 * return path text rather than elements, so a figure is plain data until Chessman paints it with a
 * skin. The origin is the middle of a piece and y grows downwards.
 */
import { useId } from 'preact/hooks';
import type { PieceSkin } from '#core/skins.ts';

/**
 * A circle needs two half arcs, since an arc that ends where it starts draws nothing. With x = 0
 * and r = 13 it runs from -13 to 13 and back.
 */
const ball = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`;
/**
 * A bar 7 high with round ends, whose top is at y. The ends add 3.5 on each side, so ring(18, 23)
 * is 43 wide and reaches down to 30.
 */
const ring = (half: number, y: number) =>
  `M${-half} ${y}h${2 * half}a3.5 3.5 0 0 1 0 7h${-2 * half}a3.5 3.5 0 0 1 0-7z`;
/**
 * The corners take 8 on each side, so half has to be more than 8. The top lies at 29 and the
 * bottom at 41.
 */
const foot = (half: number) => `M${-half} 41v-4q0-8 8-8h${2 * half - 16}q8 0 8 8v4z`;
/**
 * Flares to a half width of 18 at y = 26, where the ring of STAND covers its lower edge.
 */
const stem = (half: number, top: number) =>
  `M${-half} ${top}C${-half} 14-13 21-18 26H18C13 21 ${half} 14 ${half} ${top}z`;
/**
 * Comes last in a figure's parts, so that it is painted over the body.
 */
const STAND = [ring(18, 23), foot(27)];

export interface ChessFigure {
  name: string;
  /** From back to front, in a square of 100 units around the origin. */
  parts: readonly string[];
  /** Carved lines, which show on a dark piece too. */
  carving: string;
}

/**
 * Using satisfies checks the entries yet keeps the exact keys, so CHESS_FIGURES.knight is known to
 * exist. Within one figure no two parts may be equal, because the path text is also the key.
 */
export const CHESS_FIGURES = {
  pawn: {
    name: '兵',
    parts: ['M-6 0C-6 13-11 23-17 30H17C11 23 6 13 6 0z', ball(0, -17, 13), ring(11, -6), foot(23)],
    carving: 'M-9 1H9M-14 29H14',
  },
  knight: {
    name: '马',
    parts: [
      'M-18 26C-18 15-8 10-3 2C-2 0-2-3-3-5C-7-2-12-2-16 1C-18 3-20 7-24 6C-29 5-33 1-32-3C-30-8-23-15-20-23C-18-27-15-30-11-32L-11-42L-3-34L2-41L5-33C23-29 29-7 20 26z',
      ...STAND,
    ],
    carving: `M7-26C18-19 20-3 15 17M-3-5C1-8 3-12 3-16${ball(-12, -21, 1.4)}M-27-2l1-1M-16 23H16M-17 30H17`,
  },
  bishop: {
    name: '象',
    parts: [
      stem(7, 6),
      'M0-35C10-28 18-20 18-11C18-4 14 1 9 3H-9C-14 1-18-4-18-11C-18-20-10-28 0-35z',
      ball(0, -38, 4.5),
      ring(13, 1),
      ...STAND,
    ],
    carving: 'M9-24L-1-10M-10 1H10M-10 8H10M-16 23H16M-17 30H17',
  },
  rook: {
    name: '车',
    parts: ['M-14-15L-17 24H17L14-15z', 'M-23-36h10v8h8v-8h10v8h8v-8h10v15l-8 8h-30l-8-8z', ...STAND],
    carving: 'M-19-21H19M-13-13H13M-16 23H16M-17 30H17',
  },
  queen: {
    name: '后',
    parts: [
      stem(9, 2),
      'M-14 0L-29-28L-15-17L-15-35L-5-19L0-39L5-19L15-35L15-17L29-28L14 0z',
      ball(-29, -29, 3.8) + ball(-15, -36, 3.8) + ball(0, -40, 3.8) + ball(15, -36, 3.8) + ball(29, -29, 3.8),
      ring(15, -3),
      ...STAND,
    ],
    carving: 'M-13-3H13M-12 4H12M-16 23H16M-17 30H17',
  },
  king: {
    name: '王',
    parts: [
      stem(10, 4),
      'M-3-46h6v6h6v6h-6v14h-6v-14h-6v-6h6z',
      'M-14 1C-17-6-27-11-27-20C-27-30-10-32 0-22C10-32 27-30 27-20C27-11 17-6 14 1z',
      ring(15, -1),
      ...STAND,
    ],
    carving: 'M0-20V-5M-13-1H13M-12 6H12M-16 23H16M-17 30H17',
  },
} satisfies Record<string, ChessFigure>;

/** A turned figure that fits a square of 84 units around the origin. */
export function Chessman({ figure, white, skin }: { figure: ChessFigure; white: boolean; skin: PieceSkin }) {
  // Several pieces can be on the page at once. Each needs its own gradient id, or url(#…) could
  // pick up the colours of another piece.
  const id = useId();
  const { face, edge, ink } = white ? skin.light : skin.dark;
  const { parts, carving } = figure;
  // The gradient is laid out in the piece's own units, so one light falls across all parts instead
  // of starting afresh in each. Scaling 100 units by 0.82 gives 82, and the outline brings it to
  // about 84.
  return (
    <g transform="scale(0.82)" stroke-linejoin="round" stroke-linecap="round">
      <linearGradient id={id} gradientUnits="userSpaceOnUse" x1="-16" y1="-14" x2="22" y2="4">
        <stop offset="0" stop-color={face[0]} />
        <stop offset="1" stop-color={face[1]} />
      </linearGradient>
      <ellipse cx="2" cy="41" rx="32" ry="5.5" fill="#1a1004" fill-opacity="0.25" />
      <g fill={`url(#${id})`} stroke={white ? ink : edge} stroke-width="2.4">
        {parts.map((d) => (
          <path key={d} d={d} />
        ))}
      </g>
      <path d={carving} fill="none" stroke={ink} stroke-width="2" stroke-opacity="0.85" />
    </g>
  );
}
