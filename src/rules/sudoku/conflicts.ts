import { digitsOf, type Grid, housesOf } from './grid.ts';
import { constraintsOf } from './variants.ts';

/** The first two cells that repeat a digit in a row, a column or a box. The variants' own rules are not looked at. */
export function findError(grid: Grid, answer: string): number[] {
  const digits = digitsOf(grid, answer);
  for (const house of housesOf(grid)) {
    for (let digit = 1; digit <= grid.digits; digit++) {
      const holders = house.filter((cell) => digits[cell] === digit);
      if (holders.length > 1) return holders.slice(0, 2);
    }
  }
  return [];
}

/** Whether the answer is full, keeps the givens and breaks no rule of its variant. Takes either form of text. */
export function isSolution(grid: Grid, puzzle: string, answer: string): boolean {
  const { cells, peers, neighbours } = constraintsOf(grid);
  const givens = digitsOf(grid, puzzle);
  const digits = digitsOf(grid, answer);
  return cells.every((cell) => {
    const digit = digits[cell] ?? 0;
    if (digit < 1 || digit > grid.digits || (givens[cell] || digit) !== digit) return false;
    const repeated = peers[cell]?.some((peer) => digits[peer] === digit);
    return !repeated && !neighbours[cell]?.some((neighbour) => digits[neighbour] === digit + 1);
  });
}
