import { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { range } from '../range.ts';

/** Column and row, from 0 at the top left. */
export interface Point {
  readonly x: number;
  readonly y: number;
}

/** A cell is known by its index, row × `width` + column. */
export interface Grid {
  readonly gong: EGong;
  readonly mode: ESpecialMode;
  readonly width: number;
  /** The highest digit, which is also the side of one sudoku. */
  readonly digits: number;
  readonly boxWidth: number;
  readonly boxHeight: number;
  /** Where each sudoku begins along the main diagonal; only the conjoined grid has two. */
  readonly origins: readonly number[];
}

export const NO_CELL = '*';

const FOUR = { width: 4, digits: 4, boxWidth: 2, boxHeight: 2, origins: [0] };
const SIX = { width: 6, digits: 6, boxWidth: 3, boxHeight: 2, origins: [0] };
const NINE = { width: 9, digits: 9, boxWidth: 3, boxHeight: 3, origins: [0] };

const PLAIN_NINE: Grid = { ...NINE, gong: EGong.Nine, mode: ESpecialMode.Normal };
const variant = (mode: ESpecialMode, shape: typeof NINE): Grid => ({ ...shape, gong: EGong.Special, mode });

export const GRIDS: readonly Grid[] = [
  { ...FOUR, gong: EGong.Four, mode: ESpecialMode.Normal },
  { ...SIX, gong: EGong.Six, mode: ESpecialMode.Normal },
  PLAIN_NINE,
  variant(ESpecialMode.SixDiagonal, SIX),
  variant(ESpecialMode.SixNoChance, SIX),
  variant(ESpecialMode.SixApposition, SIX),
  variant(ESpecialMode.NineNoHorse, NINE),
  variant(ESpecialMode.NineNoContinue, NINE),
  variant(ESpecialMode.NineConjoined, { ...NINE, width: 12, origins: [0, 3] }),
  variant(ESpecialMode.NineDiagonal, NINE),
  variant(ESpecialMode.NineBendDiagonal, NINE),
];

/** The variant counts only for `Special`. Whatever is unknown is the plain 9x9. */
export function gridOf(gong = EGong.Nine, mode = ESpecialMode.Normal): Grid {
  return GRIDS.find((grid) => grid.gong === gong && (gong !== EGong.Special || grid.mode === mode)) ?? PLAIN_NINE;
}

export const variantGrid = (mode = ESpecialMode.Normal): Grid => gridOf(EGong.Special, mode);

export const indexAt = ({ width }: Grid, { x, y }: Point): number => y * width + x;

export const pointAt = ({ width }: Grid, index: number): Point => ({ x: index % width, y: Math.floor(index / width) });

/** How many of the grid's sudokus hold the point: none outside the grid, two where they overlap. */
export function sudokusAt({ origins, digits }: Grid, { x, y }: Point): number {
  return origins.filter((origin) => Math.min(x, y) >= origin && Math.max(x, y) < origin + digits).length;
}

export function cellsOf(grid: Grid): number[] {
  return range(grid.width ** 2).filter((index) => sudokusAt(grid, pointAt(grid, index)) > 0);
}

/** Whether two points lie in one row, column or box. */
export function inRange({ boxWidth, boxHeight }: Grid, a: Point, b: Point): boolean {
  const band = ({ y }: Point) => Math.floor(y / boxHeight);
  const stack = ({ x }: Point) => Math.floor(x / boxWidth);
  return a.x === b.x || a.y === b.y || (band(a) === band(b) && stack(a) === stack(b));
}

/** All rows, then all columns, then all boxes, each box column by column. */
export function housesOf(grid: Grid): number[][] {
  const { digits, boxWidth, boxHeight, origins } = grid;
  const across = digits / boxWidth;
  const kinds: ((house: number, place: number) => Point)[] = [
    (house, place) => ({ x: place, y: house }),
    (house, place) => ({ x: house, y: place }),
    (house, place) => ({
      x: (house % across) * boxWidth + Math.floor(place / boxHeight),
      y: Math.floor(house / across) * boxHeight + (place % boxHeight),
    }),
  ];
  return kinds.flatMap((pointOf) =>
    origins.flatMap((origin) =>
      range(digits).map((house) =>
        range(digits).map((place) => indexAt(grid, pointOf(house, place)) + origin * (grid.width + 1)),
      ),
    ),
  );
}

/** The cell of each character of a server's text, which gives one whole sudoku after the other. */
function wireCells(grid: Grid): number[] {
  return housesOf(grid)
    .slice(0, grid.origins.length * grid.digits)
    .flat();
}

/** One character a cell, with `NO_CELL` in the cut-off corners. Takes a server's text or one that is laid out already. */
export function layOut(grid: Grid, text: string): string {
  const wire = wireCells(grid);
  const laidOut = text.length === grid.width ** 2;
  return range(grid.width ** 2)
    .map((index) => {
      const place = wire.indexOf(index);
      return place < 0 ? NO_CELL : (text[laidOut ? index : place] ?? '0');
    })
    .join('');
}

/** The digit of every cell, 0 where there is none. Takes either form of text. */
export function digitsOf(grid: Grid, text: string): number[] {
  return Array.from(layOut(grid, text), (character) => Number(character) || 0);
}

/** The server's text: 162 characters for the conjoined grid, one a cell for the others. */
export function wireText(grid: Grid, digits: readonly number[]): string {
  return wireCells(grid)
    .map((index) => digits[index] ?? 0)
    .join('');
}

/** The cells left to fill. One that two sudokus share counts once. */
export function countBlanks(grid: Grid, puzzle: string): number {
  return layOut(grid, puzzle).split('0').length - 1;
}
