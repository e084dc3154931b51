/*
 * Generates puzzles for each grid at four difficulties and checks them against a second solver
 * that has its own statement of the rules. That solver works on the laid-out text, one character a
 * cell, and stops once it has two solutions, which is enough to show that a puzzle is not unique.
 * Random sources are seeded, so a failure can be repeated.
 */
import { expect, test } from 'vitest';
import { ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { seededRandom } from '../opponent.ts';
import { range } from '../range.ts';
import { isSolution } from './conflicts.ts';
import { Difficulty, generatePuzzle, SPARE_NON_CONSECUTIVE } from './generator.ts';
import { countBlanks, GRIDS, type Grid, gridOf, layOut, type Point, variantGrid } from './grid.ts';

/**
 * Each entry is a column digit followed by a row digit. The first line runs from the top left to
 * the centre and then up to the top right.
 */
const BENT_LINES = [
  '00 11 22 33 44 53 62 71 80',
  '08 17 26 35 44 55 66 77 88',
  '00 11 22 33 44 35 26 17 08',
  '80 71 62 53 44 55 66 77 88',
];

/** The rules once more, written apart from those that the generator uses. */
function mustDiffer({ mode, width, boxWidth, boxHeight }: Grid, a: Point, b: Point): boolean {
  const [dx, dy] = [Math.abs(a.x - b.x), Math.abs(a.y - b.y)];
  const both = (holds: (point: Point) => boolean) => holds(a) && holds(b);
  const sameBox =
    Math.floor(a.x / boxWidth) === Math.floor(b.x / boxWidth) &&
    Math.floor(a.y / boxHeight) === Math.floor(b.y / boxHeight);
  const plain = dx === 0 || dy === 0 || sameBox;
  switch (mode) {
    case ESpecialMode.SixDiagonal:
    case ESpecialMode.NineDiagonal:
      return plain || both(({ x, y }) => x === y) || both(({ x, y }) => x + y === width - 1);
    case ESpecialMode.SixNoChance:
      // A product of 1 means one step both ways, so diagonal neighbours differ.
      return plain || dx * dy === 1;
    case ESpecialMode.NineNoHorse:
      // A product of 2 means one step one way and two the other, a knight's move.
      return plain || dx * dy === 2;
    case ESpecialMode.SixApposition:
      // Boxes are 3 wide and 2 high, so these are cells at the same place in their boxes.
      return plain || (dx % 3 === 0 && dy % 2 === 0);
    case ESpecialMode.NineBendDiagonal:
      return plain || BENT_LINES.some((line) => both(({ x, y }) => line.includes(`${x}${y}`)));
    case ESpecialMode.NineConjoined:
      // A shared row isn't enough here: (0, 3) and (11, 3) lie in different sudokus and may hold
      // the same digit.
      return plain && (both(({ x, y }) => x < 9 && y < 9) || both(({ x, y }) => x > 2 && y > 2));
    default:
      return plain;
  }
}

/** Every solution, by plain backtracking. */
function solve(grid: Grid, puzzle: string): string[] {
  const cells = Array.from(puzzle, (text, index) => ({
    text,
    x: index % grid.width,
    y: Math.floor(index / grid.width),
  }));
  type Cell = (typeof cells)[number];
  // The lists hold the cell objects themselves, so a digit that `fill` writes is seen at once by
  // its rivals.
  const rivals = new Map(cells.map((a) => [a, cells.filter((b) => a !== b && mustDiffer(grid, a, b))]));
  const options = (cell: Cell) => {
    const barred = new Set<number>();
    for (const { text, x, y } of rivals.get(cell) ?? []) {
      const digit = Number(text);
      // Blanks add 0 and cut-off corners NaN, neither of which bars a real digit.
      barred.add(digit);
      const beside = Math.abs(x - cell.x) + Math.abs(y - cell.y) === 1;
      if (digit && beside && grid.mode === ESpecialMode.NineNoContinue) barred.add(digit - 1).add(digit + 1);
    }
    return range(grid.digits + 1).filter((digit) => digit > 0 && !barred.has(digit));
  };
  // Givens that already clash leave no solution, and `fill` would not notice, since it looks only
  // at blanks.
  if (cells.some((cell) => Number(cell.text) > 0 && !options(cell).includes(Number(cell.text)))) return [];
  const found: string[] = [];
  const fill = () => {
    let best: { cell: Cell; digits: number[] } | undefined;
    for (const cell of cells.filter(({ text }) => text === '0')) {
      const digits = options(cell);
      // The blank with the fewest options is filled first, which keeps the search small. None
      // beats a cell with one or no option, so the scan may stop there.
      if (!best || digits.length < best.digits.length) best = { cell, digits };
      if (digits.length < 2) break;
    }
    if (!best) return void found.push(cells.map(({ text }) => text).join(''));
    for (const digit of best.digits) {
      best.cell.text = String(digit);
      if (found.length < 2) fill();
    }
    // Blanked again before going back, or the last digit tried would go on barring others.
    best.cell.text = '0';
  };
  fill();
  return found;
}

test.each(GRIDS)(
  'size $gong, variant $mode: one solution each, and more blanks the harder it is',
  (grid) => {
    const blanks = [Difficulty.Easy, Difficulty.Medium, Difficulty.Hard, Difficulty.Expert].map((difficulty) => {
      const { puzzle, solution } = generatePuzzle(grid, difficulty, seededRandom(difficulty + 1));
      // The conjoined text gives two whole sudokus, 2 × 81 characters, with the shared cells
      // written twice.
      expect(puzzle).toHaveLength(grid.width === 12 ? 162 : grid.width ** 2);
      expect(solve(grid, layOut(grid, puzzle))).toEqual([layOut(grid, solution)]);
      expect(isSolution(grid, puzzle, solution)).toBe(true);
      // The puzzle keeps its own givens but has blanks, so it is no full answer.
      expect(isSolution(grid, puzzle, puzzle)).toBe(false);
      return countBlanks(grid, puzzle);
    });
    // The set drops repeats and the sort puts the counts in order, so equality holds only if each
    // is strictly larger than the one before.
    expect(blanks).toEqual([...new Set(blanks)].sort((a, b) => a - b));
  },
  60_000,
);

test('the spare non-consecutive grids are sound', () => {
  const grid = variantGrid(ESpecialMode.NineNoContinue);
  for (const spare of SPARE_NON_CONSECUTIVE) expect(solve(grid, spare)).toEqual([spare]);
});

test('a seed fixes the puzzle', () => {
  const from = (seed: number) => generatePuzzle(gridOf(), Difficulty.Hard, seededRandom(seed));
  expect(from(7)).toEqual(from(7));
  expect(from(7)).not.toEqual(from(8));
});

test('an answer must keep the givens and the rule of its variant', () => {
  const [plain, other] = [1, 2].map((seed) => generatePuzzle(gridOf(), Difficulty.Easy, seededRandom(seed)));
  // The other solution is a correct grid in itself; only the givens rule it out.
  expect(isSolution(gridOf(), plain?.puzzle ?? '', other?.solution ?? '')).toBe(false);
  const variants = GRIDS.filter(({ mode, width }) => mode && width === 9);
  // An empty puzzle has no givens, and a plain solution already satisfies rows, columns and boxes,
  // so only the variant's extra rule can refuse it.
  expect(variants.filter((grid) => isSolution(grid, '', plain?.solution ?? ''))).toEqual([]);
});
