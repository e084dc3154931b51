import { ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { range } from '#rules/range.ts';
import type { Grid, Point } from '#rules/sudoku/grid.ts';
import { linesOf } from '#rules/sudoku/variants.ts';
import css from './board.module.css';

/** The four bent lines share their arms, so each is drawn a little towards its own side, in its own colour. */
const BENT_LINES = [
  { shift: '0 -0.13', color: '#e0913a' },
  { shift: '0.13 0', color: '#3f9f8a' },
  { shift: '0 0.13', color: '#d9728c' },
  { shift: '-0.13 0', color: '#7f86d6' },
];

/** Lines after every `across`th column and every `down`th row of each sudoku, in cell units. */
function rules({ origins, digits }: Grid, across: number, down: number): string {
  const every = (step: number) => range(digits / step + 1).map((count) => count * step);
  return origins
    .flatMap((origin) => [
      ...every(across).map((x) => `M${origin + x} ${origin}v${digits}`),
      ...every(down).map((y) => `M${origin} ${origin + y}h${digits}`),
    ])
    .join('');
}

const throughCentres = (line: Point[]) => line.map(({ x, y }) => `${x + 0.5},${y + 0.5}`).join(' ');

/** The rules between cells and boxes and a variant's lines: over the cells' grounds, under their digits. */
export function GridLines({ grid }: { grid: Grid }) {
  const { width, digits, origins } = grid;
  const bent = grid.mode === ESpecialMode.NineBendDiagonal ? BENT_LINES : [];
  const hair = width / 360;
  return (
    <svg class={css.lines} viewBox={`0 0 ${width} ${width}`} aria-hidden="true">
      <path d={rules(grid, 1, 1)} stroke="var(--rule)" stroke-width={hair} />
      {linesOf(grid).map((line, index) => (
        <polyline
          key={index}
          points={throughCentres(line)}
          transform={`translate(${bent[index]?.shift ?? 0})`}
          stroke={bent[index]?.color ?? 'var(--gold)'}
          stroke-width={hair * 3.4}
          opacity="0.55"
        />
      ))}
      <path d={rules(grid, grid.boxWidth, grid.boxHeight)} stroke="var(--frame)" stroke-width={hair * 2.2} />
      {origins.map((origin) => (
        <rect
          key={origin}
          x={origin}
          y={origin}
          width={digits}
          height={digits}
          stroke="var(--frame)"
          stroke-width={hair * 4}
        />
      ))}
    </svg>
  );
}
