/*
 * Translates between the text that clients send, cell indexes, and the digits kept for each side
 * of a problem. Grid, solution and blanks are worked out once, in the constructor, while the
 * sheets are read and written in the problem itself, so a write changes the game's state directly.
 */
import type { ServerColor } from '#protocol/game.ts';
import { cellsOf, digitsOf, type Grid, gridOf, indexAt, pointAt, sudokusAt, wireText } from '#rules/sudoku/grid.ts';
import { readCommand, writeCommand } from '#rules/sudoku/notation.ts';
import { refuse } from '../../reply.ts';
import type { Problem } from './state.ts';

/** A digit in a cell; 0 empties it. */
export interface Entry {
  cell: number;
  digit: number;
}

/** Reads and marks the sheets of one problem. */
export class Paper {
  readonly grid: Grid;
  /** The cells without a given. */
  readonly blanks: readonly number[];
  private readonly solution: readonly number[];

  constructor(readonly problem: Problem) {
    this.grid = gridOf(problem.gong, problem.mode);
    this.solution = digitsOf(this.grid, problem.solution);
    const givens = digitsOf(this.grid, problem.puzzle);
    // A zero in the puzzle marks a blank; cell 0 is an ordinary cell, so test the digit and not
    // the index.
    this.blanks = cellsOf(this.grid).filter((cell) => !givens[cell]);
  }

  read(cmd: string): Entry {
    const placement = readCommand(cmd);
    // The digit must exist on this grid and the place must lie in one of its sudokus before it can
    // be turned into an index.
    if (!placement || placement.digit > this.grid.digits || !sudokusAt(this.grid, placement)) refuse('无效的填数');
    const cell = indexAt(this.grid, placement);
    return this.blanks.includes(cell) ? { cell, digit: placement.digit } : refuse('该格已有数字');
  }

  command({ cell, digit }: Entry): string {
    return writeCommand({ digit, ...pointAt(this.grid, cell) });
  }

  /** The entries that would turn a side's sheet into this board. */
  changes(color: ServerColor, answer: string): Entry[] {
    // One character stands for each cell, so a grid of width 9 needs exactly 81.
    if (!/^\d+$/.test(answer) || answer.length !== this.grid.width ** 2) refuse('答案格式不正确');
    const entries = this.blanks.map((cell) => ({ cell, digit: Number(answer[cell]) }));
    // Only blanks are compared, so altered givens are ignored. A 0 where the sheet has 5 yields an
    // entry that empties the cell.
    return entries.filter(({ cell, digit }) => digit !== this.problem.sheets[color].digits[cell]);
  }

  write(color: ServerColor, { cell, digit }: Entry): void {
    this.problem.sheets[color].digits[cell] = digit;
  }

  rightEntry(cell: number): Entry {
    return { cell, digit: this.solution[cell] ?? 0 };
  }

  /** The cells that none of these sides has filled. */
  openCells(...colors: ServerColor[]): number[] {
    // With two colours a cell must be empty on both sheets; with one, the other side's digits
    // don't matter.
    return this.blanks.filter((cell) => colors.every((color) => !this.problem.sheets[color].digits[cell]));
  }

  countRight(color: ServerColor): number {
    return this.blanks.filter((cell) => this.problem.sheets[color].digits[cell] === this.solution[cell]).length;
  }

  isSolved(color: ServerColor): boolean {
    return this.countRight(color) === this.blanks.length;
  }

  text(color: ServerColor): string {
    return wireText(this.grid, this.problem.sheets[color].digits);
  }
}
