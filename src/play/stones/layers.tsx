import type { VNode } from 'preact';
import { useId, useMemo } from 'preact/hooks';
import type { BoardSkin, PieceSkin } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import type { StonePoint } from '#rules/stones/model.ts';
import { type Grid, samePoint } from '../board/grid.ts';
import { columnName, pointName, type Stone, type StonePosition } from './position.ts';
import { colorName, GoPiece, materialOf, StonePaints, stonePaint } from './stone-face.tsx';
import { BORDER, type StoneTable } from './stone-table.ts';
import css from './stones.module.css';

export const stoneRadius = ({ cell }: Grid) => cell * 0.48;

const lineIndexes = ({ columns }: Grid) => Array.from({ length: columns }, (_, i) => i);

interface DiscsProps {
  grid: Grid;
  points: readonly StonePoint[];
  radius: number;
  stroke?: string;
  transform?: string;
}

/** Many discs as one path: round caps on lines of no length. */
function Discs({ grid, points, radius, ...look }: DiscsProps) {
  const d = points.map((point) => grid.coordToLocal(point)).map(({ x, y }) => `M${x.toFixed(1)} ${y.toFixed(1)}h0`);
  return <path d={d.join('')} stroke-width={2 * radius} stroke-linecap="round" {...look} />;
}

const sameStone = (a: Stone, b: Stone | undefined) => a.x === b?.x && a.color === b.color && a.number === b.number;

/** Only a component's node is skipped when it is handed back unchanged. */
const Row = ({ children }: { children: VNode[] }) => <g>{children}</g>;

/** Draws row by row, and hands back the very node of an unchanged row: a step of a review then touches only its own. */
function useRows({ grid, skin }: StonesProps, stones: readonly Stone[], draw: (row: readonly Stone[]) => VNode[]) {
  const drawn = useMemo((): { row: readonly Stone[]; node: VNode }[] => [], [grid, skin]);
  const rows = lineIndexes(grid).map((): Stone[] => []);
  for (const stone of stones) rows[stone.y]?.push(stone);
  return rows.map((row, y) => {
    const before = drawn[y];
    if (before?.row.length === row.length && row.every((stone, i) => sameStone(stone, before.row[i]))) {
      return before.node;
    }
    const node = <Row key={y}>{draw(row)}</Row>;
    drawn[y] = { row, node };
    return node;
  });
}

export const Lines = memo(({ grid, skin, stars }: { grid: Grid; skin: BoardSkin; stars: readonly StonePoint[] }) => {
  const inner = lineIndexes(grid).slice(1, -1);
  const side = grid.width - 2 * grid.marginX;
  return (
    <g fill="none" stroke={skin.line}>
      <path d={grid.path(...inner.flatMap((i) => [grid.row(i), grid.column(i)]))} stroke-width="1.6" opacity="0.85" />
      <rect x={grid.marginX} y={grid.marginY} width={side} height={side} stroke-width="3.5" />
      <Discs grid={grid} points={stars} radius={3 + grid.cell / 20} />
    </g>
  );
});

export type LettersAt = 'top' | 'bottom';

export const Coordinates = memo(({ grid, skin, lettersAt }: { grid: Grid; skin: BoardSkin; lettersAt: LettersAt }) => {
  const inset = BORDER / 2 + 4;
  return (
    <g class={css.coords} fill={skin.text} font-size={Math.min(22, 35 - grid.rows)}>
      {lineIndexes(grid).map((i) => {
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

interface StonesProps {
  grid: Grid;
  skin: PieceSkin;
  position: StonePosition;
}

export function Stones(props: StonesProps) {
  const { grid, skin, position } = props;
  const id = useId();
  const radius = stoneRadius(grid);
  const shadow = { stroke: '#2a16044d', transform: `translate(${radius / 14} ${radius / 7})` };
  const draw = (stone: Stone) => {
    const { x, y } = grid.coordToLocal(stone);
    const name = pointName(stone, position.size);
    const paint = stonePaint(id, skin, stone.color);
    return <circle key={name} cx={x} cy={y} r={radius} {...paint} data-at={name} data-piece={colorName(stone.color)} />;
  };
  const rows = useRows(props, position.stones, (row) => [
    <Discs key="shadow" grid={grid} points={row} radius={radius} {...shadow} />,
    ...row.map(draw),
  ]);
  return (
    <>
      <StonePaints id={id} skin={skin} />
      {rows}
    </>
  );
}

/** The last stone has its mark in place of a number. */
export function Numbers(props: StonesProps) {
  const { grid, skin, position } = props;
  const numbered = position.stones.filter((stone) => stone.number !== undefined && !samePoint(position.last, stone));
  const draw = (stone: Stone) => {
    const name = pointName(stone, position.size);
    return (
      <text key={name} {...grid.coordToLocal(stone)} fill={materialOf(skin, stone.color).ink} data-number={name}>
        {stone.number}
      </text>
    );
  };
  return (
    <g class={css.numbers} font-size={7 + grid.cell * 0.25}>
      {useRows(props, numbered, (row) => row.map(draw))}
    </g>
  );
}

export function LastMark({ grid, point }: { grid: Grid; point: StonePoint }) {
  const { x, y } = grid.coordToLocal(point);
  const half = grid.cell / 4;
  const d = `M${x} ${y - half * 1.15}l${half} ${half * 1.75}h${-2 * half}z`;
  return <path class={css.last} d={d} data-last-move={pointName(point, grid.rows)} />;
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
  if (pending) {
    return (
      <g opacity="0.85" data-pending={pointName(pending, lineCnt)}>
        <LooseStone grid={grid} skin={skin} stone={pending} />
      </g>
    );
  }
  if (!selectPos) return null;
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
