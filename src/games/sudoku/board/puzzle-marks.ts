import type { UISudokuBoard } from './board.ts';
import type { PencilMark } from './cell.ts';

/** By puzzle: its notes and candidates, from when it last left the board. */
export class PuzzleMarks {
  private readonly marks = new Map<string, PencilMark[]>();
  private shown: string | undefined;

  constructor(private readonly board: UISudokuBoard) {}

  /** Before a puzzle is laid out: the marks of the one before it are still there. */
  turnTo(puzzle: string): void {
    if (this.shown) this.marks.set(this.shown, this.board.getPencilMarks());
    this.shown = puzzle;
  }

  /** Once the puzzle and its digits are on the board. */
  show(): void {
    this.board.showPencilMarks(this.marks.get(this.shown ?? '') ?? []);
  }
}
