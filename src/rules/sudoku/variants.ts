import { ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { range } from '../range.ts';
import { cellsOf, type Grid, housesOf, indexAt, type Point, pointAt, sudokusAt } from './grid.ts';

/** What each variant adds to the rule of rows, columns and boxes, in the players' words. */
export const VARIANT_RULES: Record<ESpecialMode, string> = {
  [ESpecialMode.Normal]: '每行、每列、每宫内的数字均不重复。',
  [ESpecialMode.SixDiagonal]: '两条对角线上的数字也是1至6，不能重复。',
  [ESpecialMode.SixNoChance]: '斜向相邻的两格不能填相同的数字。',
  [ESpecialMode.SixApposition]: '各宫中位置相同（底色相同）的六格，数字也不能重复。',
  [ESpecialMode.NineNoHorse]: '成马步（“日”字对角）的两格不能填相同的数字。',
  [ESpecialMode.NineNoContinue]: '上下或左右相邻的两格，数字之差不能为1。',
  [ESpecialMode.NineConjoined]: '左上、右下两个九宫数独共用中间四宫，各自满足数独规则。',
  [ESpecialMode.NineDiagonal]: '两条对角线上的数字也是1至9，不能重复。',
  [ESpecialMode.NineBendDiagonal]: '四条在中心拐弯的对角线各经过九格，每条线上的数字也不能重复。',
};

type Step = readonly [dx: number, dy: number];

const bothWays = (steps: readonly Step[]): Step[] =>
  steps.flatMap(([dx, dy]): Step[] => [
    [dx, dy],
    [-dx, -dy],
  ]);
const SIDES = bothWays([
  [1, 0],
  [0, 1],
]);

/** Cells this far apart may not hold the same digit. */
const FORBIDDEN_STEPS: Partial<Record<ESpecialMode, Step[]>> = {
  [ESpecialMode.SixNoChance]: bothWays([
    [1, 1],
    [1, -1],
  ]),
  [ESpecialMode.NineNoHorse]: bothWays([
    [1, 2],
    [2, 1],
    [1, -2],
    [2, -1],
  ]),
};

/** The lines drawn across the board, each from end to end. Every one holds each digit once. */
export function linesOf({ mode, width }: Grid): Point[][] {
  const last = width - 1;
  const line = (pointOf: (step: number) => Point) => range(width).map(pointOf);
  if (mode === ESpecialMode.SixDiagonal || mode === ESpecialMode.NineDiagonal) {
    return [line((step) => ({ x: step, y: step })), line((step) => ({ x: step, y: last - step }))];
  }
  if (mode !== ESpecialMode.NineBendDiagonal) return [];
  // In from a corner to the centre, and out to the next corner.
  const depth = (step: number) => Math.min(step, last - step);
  return [
    line((step) => ({ x: step, y: depth(step) })),
    line((step) => ({ x: last - depth(step), y: step })),
    line((step) => ({ x: step, y: last - depth(step) })),
    line((step) => ({ x: depth(step), y: step })),
  ];
}

/** A cell's place inside its box, in reading order. */
export function placeInBox({ boxWidth, boxHeight }: Grid, { x, y }: Point): number {
  return (y % boxHeight) * boxWidth + (x % boxWidth);
}

export interface Constraints {
  readonly cells: readonly number[];
  /** Each holds every digit once. */
  readonly groups: readonly (readonly number[])[];
  /** By cell: those that may not hold its digit. */
  readonly peers: readonly (readonly number[])[];
  /** By cell: those that may not hold the digit above or below its own. */
  readonly neighbours: readonly (readonly number[])[];
}

function buildConstraints(grid: Grid): Constraints {
  const cells = cellsOf(grid);
  const groups = [...housesOf(grid), ...linesOf(grid).map((line) => line.map((point) => indexAt(grid, point)))];
  if (grid.mode === ESpecialMode.SixApposition) {
    const atPlace = (place: number) => cells.filter((cell) => placeInBox(grid, pointAt(grid, cell)) === place);
    groups.push(...range(grid.digits).map(atPlace));
  }
  const reached = (cell: number, steps: readonly Step[] = []) => {
    const { x, y } = pointAt(grid, cell);
    return steps
      .map(([dx, dy]) => ({ x: x + dx, y: y + dy }))
      .filter((point) => sudokusAt(grid, point) > 0)
      .map((point) => indexAt(grid, point));
  };
  const peersOf = (cell: number) => {
    const grouped = groups.filter((group) => group.includes(cell)).flat();
    return [...new Set([...grouped, ...reached(cell, FORBIDDEN_STEPS[grid.mode])])].filter((peer) => peer !== cell);
  };
  const all = range(grid.width ** 2);
  const neighbours = all.map((cell) => (grid.mode === ESpecialMode.NineNoContinue ? reached(cell, SIDES) : []));
  return { cells, groups, peers: all.map(peersOf), neighbours };
}

const built = new WeakMap<Grid, Constraints>();

export function constraintsOf(grid: Grid): Constraints {
  const constraints = built.get(grid) ?? buildConstraints(grid);
  built.set(grid, constraints);
  return constraints;
}
