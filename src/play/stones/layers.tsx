/*
 * Draws a stone board as SVG layers: lines and coordinates, stones with their numbers, the last
 * move's mark and the cursor. Stars and stones are round-capped strokes inside OnGrid, where one
 * unit is one cell, while labels, the mark and the cursor are placed in design units through
 * grid.coordToLocal. Position, AimLines and Cursor take the whole StoneTable and read its
 * observables as they render, so each redraws on its own while the memoised lines and coordinates
 * stay put.
 */
import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import type { BoardSkin, PieceSkin } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import { StoneColor, type StonePoint } from '#rules/stones/model.ts';
import { type Grid, samePoint } from '../board/grid.ts';
import { NUMERAL_HEIGHT, numeralPath } from './numerals.ts';
import { columnName, pointName, type Stone } from './position.ts';
import { colorName, GoPiece, materialOf, STONE_EDGE, StonePaints, stonePaint } from './stone-face.tsx';
import { BORDER, type StoneTable } from './stone-table.ts';
import css from './stones.module.css';

const COLORS = [StoneColor.BLACK, StoneColor.WHITE];
/** A stone's width, in cells. */
const STONE = 0.96;

/**
 * In design units, for stones drawn outside OnGrid. On 19 lines a cell is (750 - 60) / 19 = 36.3,
 * which gives a radius of 17.4.
 */
export const stoneRadius = ({ cell }: Grid) => (cell * STONE) / 2;

/**
 * Serves for rows as well as columns, which holds because StoneTable makes its grids square.
 */
const lineIndexes = ({ columns }: Grid) => Array.from({ length: columns }, (_, i) => i);

/** Path data that makes discs of a round-capped stroke: lines of no length, one at each point, in grid units. */
const dots = (points: readonly StonePoint[]) => points.map(({ x, y }) => `M${x} ${y}h0`).join('');

/** Its children count in grid points, with the origin on the first. */
function OnGrid({ grid, children }: { grid: Grid; children: ComponentChildren }) {
  // Strokes are scaled along with the points, so a width in design units must be divided by the
  // cell before it is used in here.
  return (
    <g class={css.pen} transform={`translate(${grid.marginX} ${grid.marginY}) scale(${grid.cell})`}>
      {children}
    </g>
  );
}

export const Lines = memo(({ grid, skin, stars }: { grid: Grid; skin: BoardSkin; stars: readonly StonePoint[] }) => {
  // The outermost lines are left out, since the heavier rectangle draws them.
  const inner = lineIndexes(grid).slice(1, -1);
  const side = grid.width - 2 * grid.marginX;
  return (
    <g fill="none" stroke={skin.line}>
      <path d={grid.path(...inner.flatMap((i) => [grid.row(i), grid.column(i)]))} stroke-width="1.6" opacity="0.85" />
      <rect x={grid.marginX} y={grid.marginY} width={side} height={side} stroke={skin.outline} stroke-width="3.5" />
      <OnGrid grid={grid}>
        <path d={dots(stars)} stroke-width={0.1 + 6 / grid.cell} />
      </OnGrid>
    </g>
  );
});

export type LettersAt = 'top' | 'bottom';

export const Coordinates = memo(({ grid, skin, lettersAt }: { grid: Grid; skin: BoardSkin; lettersAt: LettersAt }) => {
  const inset = BORDER / 2 + 4;
  // The type shrinks as lines are added: 16 for 19 rows, 20 for 15, and the full 22 from 13 down.
  return (
    <g class={css.coords} fill={skin.text} font-size={Math.min(22, 35 - grid.rows)}>
      {lineIndexes(grid).map((i) => {
        // A point on the diagonal gives the height of row i and the place of column i in one call.
        // Row numbers count up from the bottom, as in pointName.
        const { x, y } = grid.coordToLocal({ x: i, y: i });
        return (
          <g key={i}>
            <text x={inset} y={y}>
              {grid.rows - i}
            </text>
            <text x={x} y={lettersAt === 'top' ? inset : grid.height - inset}>
              {columnName(i)}
            </text>
          </g>
        );
      })}
    </g>
  );
});

/** A tile for each point, so that one stroke shades every stone alike. */
const StoneTiles = memo(({ id, skin }: { id: string; skin: PieceSkin }) => (
  <>
    <StonePaints id={id} skin={skin} />
    {COLORS.map((color) => (
      <pattern
        key={color}
        id={`${id}-tile-${color}`}
        x="-0.5"
        y="-0.5"
        width="1"
        height="1"
        patternUnits="userSpaceOnUse"
      >
        <rect width="1" height="1" fill={stonePaint(id, skin, color).fill} />
      </pattern>
    ))}
  </>
));

interface StonesProps {
  grid: Grid;
  skin: PieceSkin;
  stones: readonly Stone[];
}

/**
 * An empty list gives undefined instead of an empty string, so that the attribute is left out.
 */
const namesOf = (stones: readonly Stone[], { rows }: Grid) =>
  stones.map((stone) => pointName(stone, rows)).join(' ') || undefined;

/** A few paths for all stones, so that a position costs the same however far it is from the one before. */
function Stones({ grid, skin, stones }: StonesProps) {
  // SVG paint ids are shared by the whole page, so boards with different skins need a prefix of
  // their own.
  const id = useId();
  const sides = COLORS.map((color) => {
    const own = stones.filter((stone) => stone.color === color);
    return { color, names: namesOf(own, grid), d: dots(own) };
  });
  // The edge width in cells. The edge stroke is wider than STONE by this and the face over it
  // narrower by as much, which leaves a ring as wide as STONE_EDGE.
  const edge = STONE_EDGE / grid.cell;
  return (
    <OnGrid grid={grid}>
      <StoneTiles id={id} skin={skin} />
      <path class={css.shadow} d={sides.map(({ d }) => d).join('')} stroke-width={STONE} />
      {sides.map(({ color, names, d }) => (
        <g key={color} data-at={names} data-piece={colorName(color)}>
          <path d={d} stroke={materialOf(skin, color).edge} stroke-width={STONE + edge} />
          <path d={d} stroke={`url(#${id}-tile-${color})`} stroke-width={STONE - edge} />
        </g>
      ))}
    </OnGrid>
  );
}

/** The last stone has its mark in place of a number. */
function Numbers({ grid, skin, stones, last }: StonesProps & { last: StonePoint | undefined }) {
  // A whole number of the numerals' units to a cell keeps the path data short.
  const units = Math.round((NUMERAL_HEIGHT * grid.cell) / (4.6 + grid.cell * 0.17));
  // Points are multiplied by `units` and the group is scaled back by it. With a cell of 36.3
  // `units` is 30, so column 3 lies at 90 and a digit is 9 / 30 of a cell high.
  return (
    <OnGrid grid={grid}>
      <g transform={`scale(${1 / units})`} stroke-width="1.35">
        {COLORS.map((color) => {
          const own = stones.filter((stone) => stone.color === color && stone.number && !samePoint(last, stone));
          const d = own.map(({ number = 0, x, y }) => numeralPath(number, x * units, y * units)).join('');
          return <path key={color} d={d} stroke={materialOf(skin, color).ink} data-number={namesOf(own, grid)} />;
        })}
      </g>
    </OnGrid>
  );
}

function LastMark({ grid, point }: { grid: Grid; point: StonePoint }) {
  const { x, y } = grid.coordToLocal(point);
  // The triangle runs from 1.15 halves above the point to 0.6 below it, which puts its centre of
  // gravity almost on the point.
  const half = grid.cell / 4;
  const d = `M${x} ${y - half * 1.15}l${half} ${half * 1.75}h${-2 * half}z`;
  return <path class={css.last} d={d} data-last-move={pointName(point, grid.rows)} />;
}

interface PositionProps {
  board: StoneTable;
  skin: PieceSkin;
  numbers: boolean;
  /** Drawn between the stones and their numbers. */
  children: ComponentChildren;
}

/** Reads the position itself, so that a move redraws nothing else of the board. */
export function Position({ board, skin, numbers, children }: PositionProps) {
  const { grid, position } = board;
  const { stones, last } = position;
  return (
    <>
      <Stones grid={grid} skin={skin} stones={stones} />
      {children}
      {numbers && <Numbers grid={grid} skin={skin} stones={stones} last={last} />}
      {last && <LastMark grid={grid} point={last} />}
    </>
  );
}

function LooseStone({ grid, skin, stone }: { grid: Grid; skin: PieceSkin; stone: Stone }) {
  return <GoPiece {...grid.coordToLocal(stone)} radius={stoneRadius(grid)} color={stone.color} skin={skin} />;
}

export function AimLines({ board: { grid, selectPos } }: { board: StoneTable }) {
  return selectPos ? <path class={css.aim} d={grid.path(grid.row(selectPos.y), grid.column(selectPos.x))} /> : null;
}

/** Reads the cursor itself, so that aiming redraws nothing else. */
export function Cursor({ board, skin, ghost }: { board: StoneTable; skin: PieceSkin; ghost: boolean }) {
  const { grid, selectPos, pending, playColor, lineCnt } = board;
  // A confirmed stone goes before the cursor: StoneTable.play clears selectPos, then keeps
  // `pending` until the next position, a refusal or a new aim.
  if (pending) {
    return (
      <g opacity="0.85" data-pending={pointName(pending, lineCnt)}>
        <LooseStone grid={grid} skin={skin} stone={pending} />
      </g>
    );
  }
  if (!selectPos) return null;
  // The ring's radius of 0.56 cells clears the stone's 0.48, so it shows around the ghost.
  const { x, y } = grid.coordToLocal(selectPos);
  return (
    <g data-cursor={pointName(selectPos, lineCnt)}>
      {ghost && (
        <g opacity="0.82">
          <LooseStone grid={grid} skin={skin} stone={{ ...selectPos, color: playColor }} />
        </g>
      )}
      <circle class={css.aim} cx={x} cy={y} r={grid.cell * 0.56} />
    </g>
  );
}
