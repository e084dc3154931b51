/*
 * Draws the sign of each game as a small picture in a square of 100 units. Emblem looks up the
 * drawing for the kind and hands it a disc function bound to its own gradients, so the drawings
 * need not know any ids. Drawings without round pieces ignore that function.
 */
import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { CSkinMgr } from '#core/skins.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { CHESS_FIGURES, Chessman } from './chessmen.tsx';

/**
 * The colour is also the ending of the gradient's id, so the names here have to match the keys of
 * SHADES.
 */
type Disc = (x: number, y: number, r: number, colour: 'black' | 'white' | 'wood') => ComponentChildren;

/**
 * The lit colour comes first, then the shaded one at the rim.
 */
const SHADES = { black: ['#5b6164', '#101314'], white: ['#ffffff', '#d6d3c8'], wood: ['#fdf0d2', '#e2bd7e'] };

/** WebKit does not inherit the baseline from a group. */
const letter = (x: number, y: number, size: number, fill: string, text: string, family = 'var(--font-serif)') => (
  <text
    x={x}
    y={y}
    font-size={size}
    fill={fill}
    style={{ fontFamily: family }}
    font-weight="700"
    dominant-baseline="central"
  >
    {text}
  </text>
);

const ring = (x: number, y: number, r: number, stroke: string) => (
  <circle cx={x} cy={y} r={r} fill="none" stroke={stroke} stroke-width="1" />
);

/**
 * The Record type makes a kind without a drawing a compile error.
 */
const DRAWINGS: Record<PlayableKind, (disc: Disc) => ComponentChildren> = {
  // Lines are 30 apart and stones 29 wide, so neighbours almost touch. White stands on three sides
  // of the black stone, and only the point above it is open.
  [GameKind.go]: (disc) => (
    <>
      <path d="M6 20h88M6 50h88M6 80h88M20 6v88M50 6v88M80 6v88" stroke="#fff" stroke-opacity="0.35" />
      {disc(20, 50, 14.5, 'white')}
      {disc(50, 50, 14.5, 'black')}
      {disc(80, 50, 14.5, 'white')}
      {disc(50, 80, 14.5, 'white')}
    </>
  ),
  // The second disc overlaps the first and is painted later, so it lies in front. Each letter sits
  // one unit above the centre of its disc.
  [GameKind.cchess]: (disc) => (
    <>
      {disc(33, 38, 27, 'wood')}
      {ring(33, 38, 22, '#22302f')}
      {letter(33, 37, 30, '#22302f', '將')}
      {disc(67, 66, 29, 'wood')}
      {ring(67, 66, 24, '#b5301f')}
      {letter(67, 65, 32, '#b5301f', '帥')}
    </>
  ),
  [GameKind.chess]: () => {
    // Always the skin of style0, whatever skin a player uses.
    const skin = CSkinMgr.getPieceStyleSkin(GameKind.chess, 'style0');
    return (
      <>
        <g transform="translate(29 46) scale(1.05)">
          <Chessman figure={CHESS_FIGURES.knight} white={false} skin={skin} />
        </g>
        <g transform="translate(70 55) scale(1.15)">
          <Chessman figure={CHESS_FIGURES.king} white skin={skin} />
        </g>
      </>
    );
  },
  [GameKind.checkers]: (disc) => (
    <>
      {disc(34, 40, 27, 'black')}
      {[19, 12].map((r) => ring(34, 40, r, '#7b8184'))}
      {disc(67, 67, 27, 'white')}
      {[19, 12].map((r) => ring(67, 67, r, '#b3afa2'))}
    </>
  ),
  // Five stones on the rising diagonal, from (14, 86) for step 0 to (86, 14) for step 4, with the
  // middle one at (50, 50).
  [GameKind.gobang]: (disc) => (
    <>
      {[0, 1, 2, 3, 4].map((step) => disc(14 + 18 * step, 86 - 18 * step, 11, 'black'))}
      {disc(32, 32, 11, 'white')}
      {disc(68, 68, 11, 'white')}
    </>
  ),
  // The string stands for the nine cells row by row, and a space is an empty cell, drawn fainter.
  // Its length has to stay nine to fill the square.
  [GameKind.sudoku]: () =>
    [...'5 3 7 1 9'].map((digit, cell) => {
      // Cells are 28 wide at a distance of 30. Cell 5, for example, is the last of the second row,
      // at (66, 36).
      const [x, y] = [6 + 30 * (cell % 3), 6 + 30 * Math.floor(cell / 3)];
      return (
        <g key={cell}>
          <rect x={x} y={y} width="28" height="28" rx="5" fill="#fff" opacity={digit === ' ' ? 0.3 : 0.95} />
          <rect x={x} y={y} width="28" height="28" rx="5" fill="none" stroke="#1d6478" opacity="0.3" />
          {letter(x + 14, y + 13, 20, '#1d6478', digit, 'var(--font)')}
        </g>
      );
    }),
};

/** A few of a game's pieces: its sign in the lobby and its hall. */
export function Emblem({ kind, size, class: className }: { kind: PlayableKind; size?: number; class?: string }) {
  // Keeps the gradients of several emblems on one page apart.
  const id = useId();
  // The first circle is a faint shadow, a little lower and to the right, so it has to come before
  // the disc.
  const disc: Disc = (x, y, r, colour) => (
    <>
      <circle cx={x + 0.5} cy={y + 2} r={r} opacity="0.3" />
      <circle cx={x} cy={y} r={r} fill={`url(#${id}${colour})`} />
    </>
  );
  // Without a size, the class has to set the dimensions. The picture is hidden from screen
  // readers, so the name of the game has to stand beside it. Letters inherit their horizontal
  // centring from the group.
  return (
    <svg
      class={className}
      width={size}
      height={size}
      viewBox="0 0 100 100"
      overflow="visible"
      aria-hidden="true"
      data-emblem
    >
      {Object.entries(SHADES).map(([colour, [lit, shaded]]) => (
        <radialGradient key={colour} id={id + colour} cx="0.35" cy="0.3" r="0.75">
          <stop stop-color={lit} />
          <stop offset="1" stop-color={shaded} />
        </radialGradient>
      ))}
      <g text-anchor="middle">{DRAWINGS[kind](disc)}</g>
    </svg>
  );
}
