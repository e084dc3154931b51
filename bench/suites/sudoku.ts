/*
 * Generates 100 expert puzzles for each grid and yields the slowest time, held to 100 ms. The
 * seeds are 0 to 99 or the like from range, so every run meets the same puzzles.
 */
import { seededRandom } from '#rules/opponent.ts';
import { range } from '#rules/range.ts';
import { Difficulty, generatePuzzle } from '#rules/sudoku/generator.ts';
import { GRIDS } from '#rules/sudoku/grid.ts';
import { type Figure, timed } from '../frame.ts';

const PUZZLES = 100;

export function* figures(): Iterable<Figure> {
  for (const grid of GRIDS) {
    const times = range(PUZZLES).map(
      (seed) => timed(() => generatePuzzle(grid, Difficulty.Expert, seededRandom(seed))).ms,
    );
    const what = `slowest of ${PUZZLES} puzzles, width ${grid.width}, variant ${grid.mode}`;
    yield { what, value: Math.max(...times), unit: 'ms', budget: 100 };
  }
}
