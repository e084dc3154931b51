import type { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { cellsOf, digitsOf, gridOf, pointAt } from '#rules/sudoku/grid.ts';
import { writeCommand } from '#rules/sudoku/notation.ts';
import { search } from '#rules/sudoku/solver.ts';

/** Solves a puzzle: the right and a wrong entry for each blank, and the whole board without and with a mistake. */
export function answerKey(puzzle = '', gong?: EGong, mode?: ESpecialMode) {
  const grid = gridOf(gong, mode);
  const givens = digitsOf(grid, puzzle);
  const [solution = []] = search(grid, givens, { solutions: 1, guesses: 1000 }).solutions;
  const mistaken = solution.map((digit) => (digit % grid.digits) + 1);
  const blanks = cellsOf(grid).filter((cell) => !givens[cell]);
  const entries = (digits: number[]) =>
    blanks.map((cell) => writeCommand({ digit: digits[cell] ?? 0, ...pointAt(grid, cell) }));
  return {
    right: entries(solution),
    wrong: entries(mistaken),
    answer: solution.join(''),
    wrongAnswer: solution.map((digit, cell) => (cell === blanks[0] ? mistaken[cell] : digit)).join(''),
  };
}
