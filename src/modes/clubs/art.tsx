/*
 * Draws a club table as a picture, with a reduced board of 6 by 6 cells. Chess gets squares, and
 * the other kinds get lines with a river across the middle. The pieces have fixed places and only
 * tell that the table is in use, not how its game stands. Everything on the board is measured from
 * the board's own corner, and one cell is 96 / 6 = 16 units wide.
 */
import { GameKind } from '#protocol/kinds.ts';
import type { ClubKind } from '#protocol/replies/clubs.ts';
import { range } from '#rules/range.ts';

const BOARD = { x: 52, y: 14, size: 96 };
const CELLS = 6;
const CELL = BOARD.size / CELLS;

function Squares() {
  // Adding the row number shifts the pattern by one in each row. With six cells to a row, the
  // parity of the cell alone would give stripes: cell 6 begins row 1, and 6 + 1 = 7 makes it dark,
  // while cell 0 above it is light.
  const dark = range(CELLS * CELLS).filter((cell) => (cell + Math.floor(cell / CELLS)) % 2);
  const square = (cell: number) =>
    `M${CELL * (cell % CELLS)} ${CELL * Math.floor(cell / CELLS)}h${CELL}v${CELL}h-${CELL}z`;
  return <path d={dark.map(square).join('')} fill="var(--chess)" opacity="0.75" />;
}

function Lines() {
  // The height of the board on one side of the river: (96 - 16) / 2 = 40.
  const bank = (BOARD.size - CELL) / 2;
  // Five inner files, at 16 to 80. Each runs down 40, jumps the river of 16 and runs 40 more,
  // which ends at 96. The outer edges come from the frame of the board.
  const files = range(CELLS - 1).map((file) => `M${CELL * (file + 1)} 0v${bank}m0 ${CELL}v${bank}`);
  const ranks = [bank / 2, bank, bank + CELL, BOARD.size - bank / 2].map((y) => `M0 ${y}h${BOARD.size}`);
  return <path d={[...files, ...ranks].join('')} stroke="var(--wood-line)" stroke-width="1.5" />;
}

/** A table from above, with a bowl of tea on each side. Pieces stand on it while it is in use. */
export function TableArt({ kind, inUse, width = 200 }: { kind: ClubKind; inUse: boolean; width?: number }) {
  const isChess = kind === GameKind.chess;
  const [near, far] = isChess ? ['#fffdf8', '#22302f'] : ['var(--cinnabar)', '#22302f'];
  // Pieces left of the middle, at x below 48, take the near colour and the others the far one,
  // three of each.
  const pieces = [
    [16, 20],
    [32, 60],
    [24, 80],
    [80, 20],
    [64, 40],
    [72, 76],
  ] as const;
  return (
    <svg width={width} viewBox="0 0 200 128" aria-hidden="true">
      <rect y="6" width="200" height="122" rx="22" fill="var(--wood-line)" />
      <rect width="200" height="122" rx="22" fill="#b9854a" />
      {[
        [26, 36],
        [174, 88],
      ].map(([cx, cy]) => (
        <circle key={cx} cx={cx} cy={cy} r="10" fill="#8fae72" stroke="var(--card)" stroke-width="5" />
      ))}
      <g transform={`translate(${BOARD.x} ${BOARD.y})`}>
        <rect
          width={BOARD.size}
          height={BOARD.size}
          fill="var(--wood-light)"
          stroke="var(--wood-line)"
          stroke-width="2.5"
        />
        {isChess ? <Squares /> : <Lines />}
        {inUse &&
          pieces.map(([cx, cy]) => (
            <circle
              key={`${cx},${cy}`}
              cx={cx}
              cy={cy}
              r="7"
              fill={cx < BOARD.size / 2 ? near : far}
              stroke="var(--gold-light)"
              stroke-width="1.5"
            />
          ))}
      </g>
    </svg>
  );
}
