/*
 * Makes the sudoku pictures that illustrate forum posts. `makeFigure` generates a puzzle from a
 * fixed recipe and lets the recipe's `mark` choose the cell a lesson is about; `drawFigure` turns
 * the result into an SVG text. Cells are plain indexes into `digits`, where 0 means empty.
 */
import { EGong } from '#protocol/sudoku-kinds.ts';
import { seededRandom } from '#rules/opponent.ts';
import { range } from '#rules/range.ts';
import { Difficulty, generatePuzzle } from '#rules/sudoku/generator.ts';
import { digitsOf, type Grid, gridOf, housesOf, inRange, pointAt } from '#rules/sudoku/grid.ts';

/** A real puzzle, with the cells that a post speaks of. */
export interface Figure {
  grid: Grid;
  digits: readonly number[];
  /** The cell that can be filled next. */
  target?: number;
  /** The cells that say why. */
  shaded?: readonly number[];
}

const peersOf = (grid: Grid, cell: number) =>
  range(grid.width ** 2).filter((other) => inRange(grid, pointAt(grid, cell), pointAt(grid, other)));

function candidatesOf({ grid, digits }: Figure, cell: number): number[] {
  // A filled cell has no candidates, so the searches for singles pass over it. For an empty one
  // the zeros among its peers do no harm, as the digits tried start at 1.
  if (digits[cell]) return [];
  const seen = peersOf(grid, cell).map((peer) => digits[peer]);
  return range(grid.digits)
    .map((index) => index + 1)
    .filter((digit) => !seen.includes(digit));
}

/** A cell that sees every digit but one. */
function markNakedSingle(figure: Figure): Figure {
  const target = figure.digits.findIndex((_, cell) => candidatesOf(figure, cell).length === 1);
  // Without a naked single the figure comes back unmarked, not as an error; the forum's tests
  // check that each lesson has its target.
  return target < 0 ? figure : { ...figure, target, shaded: peersOf(figure.grid, target) };
}

/** The only place of some digit in its box, although that cell has other candidates too. */
function markHiddenSingle(figure: Figure): Figure {
  // Relies on `housesOf` listing the boxes last: on a nine grid they are the final nine houses.
  for (const box of housesOf(figure.grid).slice(-figure.grid.digits)) {
    const placesOf = (digit: number) => box.filter((cell) => candidatesOf(figure, cell).includes(digit));
    const target = box.find((cell) => {
      const candidates = candidatesOf(figure, cell);
      // Asking for more than one candidate leaves out naked singles, which would spoil the lesson.
      // A cell open to 2 and 5 qualifies when no other cell of the box can take the 5.
      return candidates.length > 1 && candidates.some((digit) => placesOf(digit).length === 1);
    });
    if (target !== undefined) return { ...figure, target, shaded: box };
  }
  return figure;
}

const unmarked = (figure: Figure) => figure;

/**
 * The fixed seeds make a kind give the same puzzle each time. A new seed may yield a puzzle
 * without the wanted single, so a change here needs the tests to be run.
 */
const RECIPES = {
  hiddenSingle: { gong: EGong.Nine, difficulty: Difficulty.Easy, seed: 11, mark: markHiddenSingle },
  nakedSingle: { gong: EGong.Nine, difficulty: Difficulty.Easy, seed: 12, mark: markNakedSingle },
  four: { gong: EGong.Four, difficulty: Difficulty.Easy, seed: 13, mark: unmarked },
  six: { gong: EGong.Six, difficulty: Difficulty.Easy, seed: 14, mark: unmarked },
  expert: { gong: EGong.Nine, difficulty: Difficulty.Expert, seed: 15, mark: unmarked },
};

export type FigureKind = keyof typeof RECIPES;

export function makeFigure(kind: FigureKind): Figure {
  const { gong, difficulty, seed, mark } = RECIPES[kind];
  const grid = gridOf(gong);
  return mark({ grid, digits: digitsOf(grid, generatePuzzle(grid, difficulty, seededRandom(seed)).puzzle) });
}

/**
 * Divides evenly by each width in use: cells are 126, 84 or 56 units wide for four, six and nine.
 */
const SIDE = 504;

export function drawFigure({ grid, digits, target, shaded = [] }: Figure): string {
  const size = SIDE / grid.width;
  const cells = digits.map((digit, cell) => {
    const { x, y } = pointAt(grid, cell);
    // The target is tested before the shading because a shaded box contains its own target, which
    // would otherwise lose its colour.
    const fill = cell === target ? '#f0c965' : shaded.includes(cell) ? '#d5e8e2' : '#fffdf8';
    const text = cell === target ? '?' : digit || '';
    return `<rect x="${x * size}" y="${y * size}" width="${size}" height="${size}" fill="${fill}" stroke="#c9bfa8"/>
      <text x="${(x + 0.5) * size}" y="${(y + 0.71) * size}">${text}</text>`;
  });
  // One line more than there are boxes, to close the far edge: three boxes across a nine grid give
  // lines at 0, 168, 336 and 504.
  const uprights = range(grid.width / grid.boxWidth + 1).map((box) => `M${box * grid.boxWidth * size} 0v${SIDE}`);
  const levels = range(grid.width / grid.boxHeight + 1).map((box) => `M0 ${box * grid.boxHeight * size}h${SIDE}`);
  // The offsets centre the board: 93 + 504 + 93 is 690 and 28 + 504 + 28 is 560. The box lines
  // come last so that they cover the thin cell borders.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="690" height="560" viewBox="-93 -28 690 560">
    <rect x="-93" y="-28" width="690" height="560" fill="#f6f0e3"/>
    <g font-family="sans-serif" font-size="${size * 0.6}" text-anchor="middle" fill="#22302f">${cells.join('')}</g>
    <path d="${[...uprights, ...levels].join('')}" stroke="#17585a" stroke-width="4" stroke-linecap="square"/>
  </svg>`;
}
