import { observable } from '#engine/observable.ts';
import type { Point } from '#rules/sudoku/grid.ts';
import { CELL_TYPE, SUDOKU_NUM_COLOR, SudokuColor } from '#rules/sudoku/model.ts';

export const NO_NOTES: readonly number[] = [0, 0, 0, 0, 0, 0, 0, 0, 0];

export function inkOf(color: SudokuColor | undefined): SUDOKU_NUM_COLOR {
  return color === SudokuColor.BLUE ? SUDOKU_NUM_COLOR.BLUE : SUDOKU_NUM_COLOR.RED;
}

/** What a cell shows that no move list holds. */
export type PencilMark = Pick<UICellItem, 'noteArray' | 'cacheStr'>;

export class UICellItem {
  /** The digit shown, 0 for none. */
  @observable number = 0;
  @observable color = SUDOKU_NUM_COLOR.BLACK;
  @observable cellType = CELL_TYPE.EMPTY;
  /** The digits that a filled cell wavers between. It shows no digit meanwhile, and counts as empty. */
  @observable cacheStr = '';
  /** Note d is set when entry d − 1 is 1. */
  @observable noteArray = NO_NOTES;

  constructor(
    readonly index: number,
    readonly cellPoint: Point,
  ) {}

  get isEmpty(): boolean {
    return this.cellType === CELL_TYPE.EMPTY;
  }

  get isUsed(): boolean {
    return this.cellType === CELL_TYPE.USED;
  }

  /** Neither a given nor a cut-off corner. */
  get isOpen(): boolean {
    return this.isEmpty || this.isUsed;
  }

  setNum(digit: number, color: SUDOKU_NUM_COLOR): void {
    this.number = digit;
    this.color = color;
    this.cacheStr = '';
  }

  /** A player's digit that stands. */
  fill(digit: number, color: SUDOKU_NUM_COLOR): void {
    this.setNum(digit, color);
    this.cellType = CELL_TYPE.USED;
  }

  addCandidate(digit: number): void {
    this.cacheStr = `${this.cacheStr || this.number}${digit}`;
    this.number = 0;
  }

  /** Toggles the note unless told otherwise. */
  setNote(digit: number, on = !this.noteArray[digit - 1]): void {
    if (on !== Boolean(this.noteArray[digit - 1])) {
      this.noteArray = this.noteArray.map((flag, place) => (place === digit - 1 ? Number(on) : flag));
    }
  }

  clearNote(): void {
    this.noteArray = NO_NOTES;
  }

  /** Empties the cell, which uncovers its notes. */
  hideUI(): void {
    this.setNum(0, SUDOKU_NUM_COLOR.BLACK);
    this.cellType = CELL_TYPE.EMPTY;
  }
}
