import { clamp } from '#core/util/clamp.ts';
import { observable } from '#engine/observable.ts';
import type { Cursor } from '#play/screen/review-bar.tsx';
import { digitsAfter } from '#rules/sudoku/notation.ts';
import type { UISudokuBoard } from './board.ts';

/** Steps a board through a recorded move list. `ReviewBar` gives it its keys and slider. */
export class ReviewStepper implements Cursor {
  /** How many records are applied. */
  @observable curStep = 0;
  @observable private records: readonly string[] = [];

  constructor(private readonly board: UISudokuBoard) {}

  get maxStep(): number {
    return this.records.length;
  }

  /** Opens on the final position. The board must have the puzzle's grid. An empty text is one step, an empty list none. */
  setReviewData(puzzle: string, list: string | readonly string[] = ''): void {
    this.board.canPlay = false;
    this.board.resetBoard();
    this.board.startFen(puzzle);
    this.records = typeof list === 'string' ? list.split(',') : list;
    this.transStep(this.maxStep);
  }

  /** A step past either end is not refused; it just stays there. */
  checkStep(): undefined {
    return undefined;
  }

  transStep(step: number): void {
    this.curStep = clamp(step, 0, this.maxStep);
    this.board.cancelOptResume(digitsAfter(this.board.grid, this.records.slice(0, this.curStep)).join(''));
  }
}
