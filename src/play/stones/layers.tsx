import { useId } from 'preact/hooks';
import type { BoardSkin, PieceSkin } from '#core/skins.ts';
import type { StonePoint } from '#rules/stones/model.ts';
import { type Grid, samePoint } from '../board/grid.ts';
import { columnName, pointName, type Stone, type StonePosition } from './position.ts';
import { colorName, GoPiece, materialOf, StonePaints, stonePaint } from './stone-face.tsx';
import { BORDER, type StoneTable } from './stone-table.ts';
import css from './stones.module.css';

export const stoneRadius = ({ cell }: Grid) => cell * 0.48;

const lineIndexes = ({ columns }: Grid) => Array.from({ length: columns }, (_, i) => i);

/** Many discs as one path. */
function discs(grid: Grid, points: readonly StonePoint[], radius: number): string {
  const round = `m${-radius} 0a${radius} ${radius} 0 1 0 ${2 * radius} 0a${radius} ${radius} 0 1 0 ${-2 * radius} 0`;
  return points
    .map((point) => grid.coordToLocal(point))
    .map(({ x, y }) => `M${x} ${y}${round}`)
    .join('');
}

export function Lines({ grid, skin, stars }: { grid: Grid; skin: BoardSkin; stars: readonly StonePoint[] }) {
  const inner = lineIndexes(grid).slice(1, -1);
  const side = grid.width - 2 * grid.marginX;
  return (
    <g fill="none" stroke={skin.line}>
      <path d={grid.path(...inner.flatMap((i) => [grid.row(i), grid.column(i)]))} stroke-width="1.6" opacity="0.85" />
      <rect x={grid.marginX} y={grid.marginY} width={side} height={side} stroke-width="3.5" />
      <path d={discs(grid, stars, 3 + grid.cell / 20)} fill={skin.line} stroke="none" />
    </g>
  );
}

export type LettersAt = 'top' | 'bottom';

export function Coordinates({ grid, skin, lettersAt }: { grid: Grid; skin: BoardSkin; lettersAt: LettersAt }) {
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
}

interface StonesProps {
  grid: Grid;
  skin: PieceSkin;
  position: StonePosition;
}

export function Stones({ grid, skin, position: { stones, size } }: StonesProps) {
  const id = useId();
  const radius = stoneRadius(grid);
  const shadows = discs(grid, stones, radius);
  return (
    <>
      <StonePaints id={id} skin={skin} />
      <g fill="#2a1604">
        <path d={shadows} transform={`translate(${radius / 9} ${radius / 5})`} opacity="0.1" />
        <path d={shadows} transform={`translate(${radius / 16} ${radius / 9})`} opacity="0.22" />
      </g>
      <g>
        {stones.map((stone) => {
          const { x, y } = grid.coordToLocal(stone);
          const name = pointName(stone, size);
          const paint = stonePaint(id, skin, stone.color);
          return (
            <circle key={name} cx={x} cy={y} r={radius} {...paint} data-at={name} data-piece={colorName(stone.color)} />
          );
        })}
      </g>
    </>
  );
}

/** The last stone has its mark in place of a number. */
export function Numbers({ grid, skin, position: { stones, size, last } }: StonesProps) {
  const numbered = stones.filter((stone) => stone.number !== undefined && !samePoint(last, stone));
  return (
    <g class={css.numbers} font-size={8 + grid.cell * 0.24}>
      {numbered.map((stone) => {
        const name = pointName(stone, size);
        return (
          <text key={name} {...grid.coordToLocal(stone)} fill={materialOf(skin, stone.color).ink} data-number={name}>
            {stone.number}
          </text>
        );
      })}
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
      <path class={css.aim} d={grid.path(grid.row(selectPos.y), grid.column(selectPos.x))} opacity="0.8" />
      {ghost && (
        <g opacity="0.82">
          <LooseStone grid={grid} skin={skin} stone={{ ...selectPos, color: playColor }} />
        </g>
      )}
      <circle class={css.aim} cx={x} cy={y} r={grid.cell * 0.56} />
    </g>
  );
}
