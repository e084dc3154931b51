import { ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { type Random, shuffled } from '../opponent.ts';
import { range } from '../range.ts';
import { cellsOf, type Grid, wireText } from './grid.ts';
import { search } from './solver.ts';

export enum Difficulty {
  Easy = 0,
  Medium = 1,
  Hard = 2,
  Expert = 3,
}

/** Both texts are in the server's form. */
export interface Puzzle {
  readonly puzzle: string;
  readonly solution: string;
}

/** The share of the cells to blank, and the guesses a solver may need. Without guesses, single digits lead all the way. */
export interface Grade {
  readonly blanks: number;
  readonly guesses: number;
}

const GRADES: Record<Difficulty, Grade> = {
  [Difficulty.Easy]: { blanks: 0.44, guesses: 0 },
  [Difficulty.Medium]: { blanks: 0.55, guesses: 0 },
  [Difficulty.Hard]: { blanks: 0.64, guesses: 0 },
  [Difficulty.Expert]: { blanks: 0.75, guesses: 8 },
};

/** For any number of steps: from 0, gentler than `Easy`, to 1, as hard as `Expert`. Up to 0.8 no guess is needed. */
export function gradeAt(hardness: number): Grade {
  return { blanks: 0.37 + 0.35 * hardness, guesses: Math.max(0, Math.round(40 * (hardness - 0.8))) };
}

/** An unlucky start can take very long to refute, so a search that drags on begins again. */
const GUESSES_PER_START = 300;

/** Non-consecutive grids are so rare that a search can stay unlucky for long. After this many starts a spare serves. */
const STARTS_BEFORE_SPARE = 8;
export const SPARE_NON_CONSECUTIVE = [
  '639752814814936257257184693481527369963841725725369481572693148396418572148275936',
  '927418536584736192361952847639184275275369418418527963753841629196275384842693751',
  '397246851815793624642518379264185793739462518581937246158379462973624185426851937',
  '861952473397416258524738691146285937973641582258379146682593714415827369739164825',
];

/** Turning a grid round, or counting its digits from the other end, keeps it non-consecutive. */
function spareGrid(random: Random): number[] {
  const digits = Array.from(SPARE_NON_CONSECUTIVE[Math.floor(random() * SPARE_NON_CONSECUTIVE.length)] ?? '', Number);
  if (random() < 0.5) digits.reverse();
  return random() < 0.5 ? digits.map((digit) => 10 - digit) : digits;
}

function fullGrid(grid: Grid, random: Random): number[] {
  const empty = range(grid.width ** 2).fill(0);
  for (let start = 0; ; start++) {
    if (start === STARTS_BEFORE_SPARE && grid.mode === ESpecialMode.NineNoContinue) return spareGrid(random);
    const [solution] = search(grid, empty, { solutions: 1, guesses: GUESSES_PER_START, random }).solutions;
    if (solution) return solution;
  }
}

/** A puzzle with exactly one solution. The same random source gives the same puzzle. */
export function generatePuzzle(grid: Grid, difficulty: Difficulty | Grade, random: Random): Puzzle {
  const { blanks, guesses } = typeof difficulty === 'object' ? difficulty : GRADES[difficulty];
  const solution = fullGrid(grid, random);
  const givens = [...solution];
  const cells = cellsOf(grid);
  let wanted = Math.round(cells.length * blanks);
  for (const cell of shuffled(cells, random)) {
    givens[cell] = 0;
    const { solutions, gaveUp } = search(grid, givens, { solutions: 2, guesses });
    if (gaveUp || solutions.length > 1) givens[cell] = solution[cell] ?? 0;
    else if (--wanted === 0) break;
  }
  return { puzzle: wireText(grid, givens), solution: wireText(grid, solution) };
}
