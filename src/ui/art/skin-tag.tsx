/*
 * Draws previews of board skins and piece skins as SVGs with a fixed 120 by 120 viewBox, scaled by
 * `size`. Both tags look the skin up by kind and style, then paint plain shapes with its colours.
 * Their gradients are found by id across the whole page, so each tag builds its ids from `useId`
 * to keep several previews apart.
 */
import { useId } from 'preact/hooks';
import { type BoardSkin, CSkinMgr } from '#core/skins.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';

interface SkinTagProps {
  kind: PlayableKind;
  style?: string;
  size?: number;
}

/**
 * Nine cells of 32 that start at 12 and end at 108, which leaves the same margin on both sides.
 * Cell 5 lies at x = 12 + 2 * 32 = 76 and y = 12 + 32 = 44.
 */
const CELLS = Array.from({ length: 9 }, (_, cell) => ({
  cell,
  x: 12 + (cell % 3) * 32,
  y: 12 + Math.floor(cell / 3) * 32,
}));

function Markings({ kind, skin }: { kind: PlayableKind; skin: BoardSkin }) {
  // These kinds get a grid of lines; the others get the block of nine cells below.
  if (kind === GameKind.go || kind === GameKind.gobang || kind === GameKind.cchess) {
    // Appended to the grid's path: for cchess the two diagonals of the square from (40, 20) to
    // (80, 60), otherwise a ring of radius 3 around the middle crossing at (60, 60).
    const centre = kind === GameKind.cchess ? 'M40 20l40 40M80 20L40 60' : 'M57 60a3 3 0 1 0 6 0a3 3 0 1 0-6 0';
    return (
      <path
        d={`M20 20h80v80H20zM40 20v80M60 20v80M80 20v80M20 40h80M20 60h80M20 80h80${centre}`}
        fill="none"
        stroke={skin.line}
        stroke-width="1.6"
      />
    );
  }
  // Colouring by odd and even gives a chequered pattern only because a row has three cells; an
  // even number would give stripes. Sudoku writes digits in the even cells, so 1, 3, 5, 7 and 9
  // appear, with the 5 of cell 4 in the mark colour.
  return (
    <>
      {CELLS.map(({ cell, x, y }) => (
        <g key={cell}>
          <rect
            x={x}
            y={y}
            width="32"
            height="32"
            fill={cell % 2 ? skin.dark : skin.light}
            stroke={skin.line}
            stroke-width="0.6"
          />
          {kind === GameKind.sudoku && cell % 2 === 0 && (
            <text x={x + 16} y={y + 24} font-size="22" text-anchor="middle" fill={cell === 4 ? skin.mark : skin.text}>
              {cell + 1}
            </text>
          )}
        </g>
      ))}
    </>
  );
}

/** The small picture of a board skin, for the shop and the backpack. */
export function BoardTag({ kind, style = 'style0', size = 120 }: SkinTagProps) {
  const id = useId();
  const skin = CSkinMgr.getBoardStyleSkin(kind, style);
  return (
    <svg role="img" aria-label={`${skin.name}棋盘`} viewBox="0 0 120 120" width={size} height={size}>
      <linearGradient id={id} x2="1" y2="1">
        <stop stop-color={skin.surface[0]} />
        <stop offset="1" stop-color={skin.surface[1]} />
      </linearGradient>
      <rect x="3" y="3" width="114" height="114" rx="10" fill={`url(#${id})`} stroke={skin.frame} stroke-width="5" />
      <Markings kind={kind} skin={skin} />
    </svg>
  );
}

/**
 * Go and gobang have no entry, so the optional lookup in PieceTag leaves their pieces blank.
 */
const FACES: Partial<Record<PlayableKind, { light: string; dark: string }>> = {
  [GameKind.cchess]: { light: '帥', dark: '將' },
  [GameKind.chess]: { light: '♚', dark: '♞' },
  [GameKind.checkers]: { light: '◎', dark: '◎' },
  [GameKind.sudoku]: { light: '9', dark: '1' },
};

/** The small picture of a piece skin. */
export function PieceTag({ kind, style = 'style0', size = 120 }: SkinTagProps) {
  const id = useId();
  const skin = CSkinMgr.getPieceStyleSkin(kind, style);
  // `centre` serves for both x and y, so the pieces lie on the diagonal. The side is part of the
  // gradient's id, as both pieces stand in one SVG and would otherwise share a gradient.
  const piece = (side: 'light' | 'dark', centre: number) => (
    <g transform={`translate(${centre} ${centre})`}>
      <radialGradient id={id + side} cx="0.36" cy="0.3" r="0.75">
        <stop stop-color={skin[side].face[0]} />
        <stop offset="1" stop-color={skin[side].face[1]} />
      </radialGradient>
      <circle cx="1" cy="4" r="34" opacity="0.2" />
      <circle r="34" fill={`url(#${id}${side})`} stroke={skin[side].edge} stroke-width="1.5" />
      <text y="14" font-size="40" font-weight="700" text-anchor="middle" fill={skin[side].ink}>
        {FACES[kind]?.[side]}
      </text>
    </g>
  );
  // The light piece comes second and so overlaps the dark one: their centres are about 54 apart,
  // less than two radii of 34.
  return (
    <svg role="img" aria-label={`${skin.name}棋子`} viewBox="0 0 120 120" width={size} height={size}>
      {piece('dark', 40)}
      {piece('light', 78)}
    </svg>
  );
}
