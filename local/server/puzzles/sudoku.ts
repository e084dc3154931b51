import { isSolution } from '#rules/sudoku/conflicts.ts';
import { digitsOf, gridOf } from '#rules/sudoku/grid.ts';
import { digitsAfter, splitMoves } from '#rules/sudoku/notation.ts';

/** Whether a move list, played on a classic puzzle, ends in its solution. Digits that were overwritten do not matter. */
export function movesSolve(puzzle: string, moves: string): boolean {
  const grid = gridOf();
  const played = digitsAfter(grid, splitMoves(moves));
  const board = digitsOf(grid, puzzle).map((given, cell) => played[cell] || given);
  return isSolution(grid, puzzle, board.join(''));
}
