import { switches } from '#core/storage/switches.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import type { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { range } from '#rules/range.ts';
import { findError } from '#rules/sudoku/conflicts.ts';
import {
  digitsOf,
  type Grid,
  gridOf,
  indexAt,
  inRange,
  layOut,
  NO_CELL,
  pointAt,
  sudokusAt,
  variantGrid,
} from '#rules/sudoku/grid.ts';
import {
  AUTO_ORDER,
  CELL_COLOR,
  CELL_TYPE,
  CONFIRM_TYPE,
  OPT_TYPE,
  SUDOKU_NUM_COLOR,
  type SudokuColor,
  TOUCH_TYPE,
} from '#rules/sudoku/model.ts';
import { inkOf, NO_NOTES, type PencilMark, UICellItem } from './cell.ts';
import { BoardInput } from './input.ts';
import { type MatchRef, noteStore } from './match-store.ts';

/** Each side's digit in every cell that it has filled, "0" elsewhere. */
export interface BoardProgress {
  bmoveList?: string;
  wmoveList?: string;
}

const cellsFor = (grid: Grid) => range(grid.width ** 2).map((index) => new UICellItem(index, pointAt(grid, index)));

/** What a sudoku board holds. `BoardView` draws it; `input` turns touches and keys into reports to its screen. */
export class UISudokuBoard {
  @observable grid = gridOf();
  @observable cellArray: readonly UICellItem[] = cellsFor(gridOf());
  /** The puzzle as laid out, one character a cell. */
  fen = '';
  /** Set only in an online match: its notes are stored. */
  game: MatchRef | undefined;

  @observable canPlay = true;
  /** Duel rules: only empty cells take a digit, and the fill tool removes none. */
  isPK = false;
  /** A speed competition gives no help: no range, no tidying of notes. */
  isUnaided = false;
  /** False where every digit counts at once, whatever the player's setting. */
  asksConfirm = true;
  @observable playerColor: SudokuColor | undefined = undefined;
  @observable isLight = false;
  @observable private errors: readonly number[] = [];
  readonly input = new BoardInput(this);

  initBoard(gong: EGong): void {
    this.build(gridOf(gong));
  }

  initSpecialBoard(mode: ESpecialMode): void {
    this.build(variantGrid(mode));
  }

  /** Readies the board for a puzzle: empty, with the fill tool and the player's settings, and not playable yet. */
  initGameBoard(gong?: EGong, mode?: ESpecialMode): void {
    this.build(gridOf(gong, mode));
    this.canPlay = false;
    this.setConfig();
    this.input.touchType = TOUCH_TYPE.FILL_NUMBER;
  }

  resetBoard(): void {
    for (const cell of this.cellArray) {
      cell.hideUI();
      cell.clearNote();
    }
    this.fen = '';
    this.resumeCell();
    this.input.reset();
  }

  startFen(puzzle: string): void {
    this.fen = layOut(this.grid, puzzle);
    for (const cell of this.cellArray) {
      const character = this.fen[cell.index];
      cell.hideUI();
      if (character === NO_CELL) cell.cellType = CELL_TYPE.NO;
      else if (character !== '0') {
        cell.setNum(Number(character), SUDOKU_NUM_COLOR.BLACK);
        cell.cellType = CELL_TYPE.INIT;
      }
    }
  }

  setPlayColor(color: SudokuColor): void {
    this.playerColor = color;
  }

  setConfig(): void {
    const { optType, isLight, isNeed } = switches.sudoku;
    this.input.isAuto = optType === AUTO_ORDER;
    this.input.optType = optType === OPT_TYPE.CELL_FIRST ? OPT_TYPE.CELL_FIRST : OPT_TYPE.NUMBER_FIRST;
    const waits = this.asksConfirm && isNeed === CONFIRM_TYPE.NEED;
    this.input.confirmType = waits ? CONFIRM_TYPE.NEED : CONFIRM_TYPE.NOT_NEED;
    this.isLight = isLight !== 0;
  }

  /** Applies the player's input settings now and at every change, for as long as the owner lasts. */
  followSettings(owner: Owner): void {
    const settings = switches.sudoku;
    owner.watch(
      () => [settings.optType, settings.isLight, settings.isNeed],
      () => {
        this.input.reset();
        this.setConfig();
      },
    );
  }

  cellAt(x: number, y: number): UICellItem | undefined {
    return sudokusAt(this.grid, { x, y }) > 0 ? this.cellArray[indexAt(this.grid, { x, y })] : undefined;
  }

  /** One digit a cell, givens included. */
  getBoardNum(): string {
    return this.cellArray.map((cell) => cell.number).join('');
  }

  checkWinEnd(): boolean {
    return this.cellArray.every((cell) => cell.number !== 0 || cell.cellType === CELL_TYPE.NO);
  }

  refreshBoard(progress: BoardProgress | undefined): void {
    if (!progress || !this.fen) return;
    this.paint(progress.bmoveList, SUDOKU_NUM_COLOR.BLUE);
    this.paint(progress.wmoveList, SUDOKU_NUM_COLOR.RED);
    if (this.canPlay) this.loadLocalNote();
  }

  /** Puts a whole answer in place of the player's digits. */
  cancelOptResume(answer: string): void {
    for (const cell of this.cellArray) if (cell.isOpen) cell.hideUI();
    this.paint(answer, SUDOKU_NUM_COLOR.BLUE);
    this.resumeCell();
  }

  /** A digit that is about to be taken away again is shown uncommitted, which leaves the notes around it alone. */
  showMovedCell(digit: number, x: number, y: number, color: SudokuColor, committed = false): void {
    const cell = this.cellAt(x, y);
    if (!cell?.isOpen) return;
    cell.fill(digit, inkOf(color));
    cell.clearNote();
    if (this.input.confirmCell === cell) this.input.hideConfirm();
    if (!committed) return;
    this.checkNoteRange(cell, digit);
    this.saveLocalNote();
  }

  hideCell(x: number, y: number): void {
    const cell = this.cellAt(x, y);
    if (!cell?.isOpen) return;
    cell.clearNote();
    cell.hideUI();
  }

  /** Takes a typed digit back, and leaves the notes under it. */
  resetOneCell(cell: UICellItem): void {
    cell.hideUI();
  }

  checkNoteRange(cell: UICellItem, digit: number): void {
    if (this.isUnaided) return;
    for (const other of this.cellArray) {
      if (other !== cell && inRange(this.grid, cell.cellPoint, other.cellPoint)) other.setNote(digit, false);
    }
  }

  showError(answer: string): void {
    this.errors = findError(this.grid, answer);
  }

  /** Takes the error marks away. */
  resumeCell(): void {
    this.errors = [];
  }

  backgroundOf(cell: UICellItem): CELL_COLOR {
    const { selectCell, selectNumber } = this.input;
    if (this.errors.includes(cell.index)) return CELL_COLOR.ERROR;
    if (this.isLight && cell.number > 0 && cell.number === (selectNumber ?? selectCell?.number))
      return CELL_COLOR.EQUAL;
    if (cell === selectCell) return CELL_COLOR.SELECT;
    const showsRange = selectCell && !this.grid.mode && !this.isUnaided;
    return showsRange && inRange(this.grid, cell.cellPoint, selectCell.cellPoint)
      ? CELL_COLOR.RANGE
      : CELL_COLOR.NORMAL;
  }

  saveLocalNote(): void {
    noteStore.save(this.game, Object.fromEntries(this.cellArray.map((cell) => [cell.index, cell.noteArray])));
  }

  loadLocalNote(record = noteStore.load(this.game)): void {
    if (!record) return;
    for (const cell of this.cellArray) {
      const flags = record[cell.index];
      if (cell.number !== 0) cell.clearNote();
      else if (Array.isArray(flags)) cell.noteArray = NO_NOTES.map((_, place) => Number(flags[place] === 1));
    }
    this.saveLocalNote();
  }

  getPencilMarks(): PencilMark[] {
    return this.cellArray.map(({ noteArray, cacheStr }) => ({ noteArray, cacheStr }));
  }

  showPencilMarks(marks: readonly PencilMark[]): void {
    for (const cell of this.cellArray) {
      const mark = marks[cell.index];
      if (!mark || !cell.isOpen) continue;
      if (mark.cacheStr) {
        // An exam's saved answer holds no digit for such a cell.
        cell.fill(0, inkOf(this.playerColor));
        cell.cacheStr = mark.cacheStr;
      } else if (cell.isEmpty) cell.noteArray = mark.noteArray;
    }
  }

  private build(grid: Grid): void {
    if (grid !== this.grid) {
      this.grid = grid;
      this.cellArray = cellsFor(grid);
    }
    this.resetBoard();
  }

  private paint(text: string | undefined, color: SUDOKU_NUM_COLOR): void {
    const digits = digitsOf(this.grid, text ?? '');
    for (const cell of this.cellArray) {
      const digit = digits[cell.index];
      if (digit && cell.isOpen) cell.fill(digit, color);
    }
  }
}
