import { audio } from '#core/sound/audio.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { observable } from '#engine/observable.ts';
import { CELL_TYPE, CONFIRM_TYPE, OPT_TYPE, type SudokuColor, TOUCH_TYPE } from '#rules/sudoku/model.ts';
import { inkOf, type UICellItem } from './cell.ts';

/** What the input needs of its board. */
interface Board {
  readonly canPlay: boolean;
  readonly isPK: boolean;
  readonly playerColor: SudokuColor | undefined;
  saveLocalNote(): void;
}

/** Turns touches and keys into notes, candidates and reports. Recording or sending a move is the screen's job. */
export class BoardInput {
  /** A digit was typed and is drawn already; the screen commits it or takes it back. */
  qucikClickPosCall: ((cell: UICellItem) => void) | undefined;
  /** The player removed the digit that the cell still shows. */
  clearCall: ((cell: UICellItem) => void) | undefined;
  /** The hint tool chose a cell, or dropped its choice. */
  tipClickCall: ((cell: UICellItem | undefined) => void) | undefined;

  optType = OPT_TYPE.NUMBER_FIRST;
  /** Whatever is touched first, while nothing is selected, chooses the order. */
  isAuto = true;
  @observable confirmType = CONFIRM_TYPE.NOT_NEED;
  @observable selectCell: UICellItem | undefined = undefined;
  @observable selectNumber: number | undefined = undefined;
  /** A digit that waits for the confirm key. The cell does not hold it yet. */
  @observable pending: { readonly cell: UICellItem; readonly digit: number } | undefined = undefined;
  @observable private tool = TOUCH_TYPE.UNKNOW;

  constructor(private readonly board: Board) {}

  get confirmCell(): UICellItem | undefined {
    return this.pending?.cell;
  }

  get touchType(): TOUCH_TYPE {
    return this.tool;
  }

  set touchType(tool: TOUCH_TYPE) {
    if (tool === this.tool) return;
    this.tool = tool;
    this.hideConfirm();
    if (this.isCellFirst || tool === TOUCH_TYPE.FILL_CLEAR) this.selectNumber = undefined;
    if (!this.isCellFirst || tool === TOUCH_TYPE.FILL_TIP) this.selectCell = undefined;
  }

  /** A tool key. In cell-first order the clear key acts at once instead of becoming the tool. */
  selectTool(tool: TOUCH_TYPE): void {
    if (!this.board.canPlay) return;
    if (tool !== TOUCH_TYPE.FILL_CLEAR || !this.isCellFirst) this.touchType = tool;
    else if (this.pending) this.hideConfirm();
    else if (this.selectCell) this.onTouchClearCell(this.selectCell);
  }

  /** Drops every selection; the tool stays. */
  reset(): void {
    this.selectCell = undefined;
    this.selectNumber = undefined;
    this.hideConfirm();
  }

  onTouch(cell: UICellItem): void {
    if (!this.board.canPlay || cell.cellType === CELL_TYPE.NO) return;
    this.begin(OPT_TYPE.CELL_FIRST);
    if (this.tool === TOUCH_TYPE.FILL_CLEAR) this.onTouchClearCell(cell);
    else if (this.tool === TOUCH_TYPE.FILL_TIP) this.chooseForHint(cell);
    else if (!this.isWriting) return;
    else if (this.isCellFirst) this.chooseCell(cell);
    else if (this.selectNumber) this.write(cell, this.selectNumber);
  }

  /** A number key. */
  selectOptIndex(digit: number): void {
    if (!this.board.canPlay) return;
    this.begin(OPT_TYPE.NUMBER_FIRST);
    if (!this.isWriting) return;
    if (this.isCellFirst) {
      if (this.selectCell) this.write(this.selectCell, digit);
    } else if (!this.selectCell) {
      this.selectNumber = digit === this.selectNumber ? undefined : digit;
    }
  }

  /** Removes a cell's digit and notes. A cell with candidates is left as it is. */
  onTouchClearCell(cell: UICellItem): void {
    if (cell.isUsed && cell.number !== 0) {
      this.clearCall?.(cell);
      cell.hideUI();
    }
    if (!cell.isEmpty) return;
    cell.clearNote();
    this.board.saveLocalNote();
  }

  /** The confirm key. */
  confirm(): void {
    const { pending } = this;
    this.hideConfirm();
    if (pending && this.board.canPlay) this.report(pending.cell, pending.digit);
  }

  hideConfirm(): void {
    this.pending = undefined;
  }

  private get isCellFirst(): boolean {
    return this.optType === OPT_TYPE.CELL_FIRST;
  }

  private get isWriting(): boolean {
    return this.tool === TOUCH_TYPE.FILL_NUMBER || this.tool === TOUCH_TYPE.FILL_RECORD;
  }

  private begin(order: OPT_TYPE): void {
    this.hideConfirm();
    if (this.isAuto && !this.selectCell && !this.selectNumber) this.optType = order;
  }

  /** A second touch drops the selection, and clears the cell with it. Duel rules allow that only to the notes tool. */
  private chooseCell(cell: UICellItem): void {
    const again = cell === this.selectCell;
    const mayClear = !this.board.isPK || this.tool === TOUCH_TYPE.FILL_RECORD;
    if (again && cell.isUsed && mayClear) this.clearCall?.(cell);
    this.selectCell = again ? undefined : cell;
  }

  private chooseForHint(cell: UICellItem): void {
    if (!cell.isEmpty) return;
    this.selectCell = cell === this.selectCell ? undefined : cell;
    this.tipClickCall?.(this.selectCell);
  }

  private write(cell: UICellItem, digit: number): void {
    if (this.tool === TOUCH_TYPE.FILL_RECORD) this.toggleNote(cell, digit);
    else if (cell.isEmpty) this.type(cell, digit);
    else if (!cell.isUsed || this.board.isPK) return;
    else if (cell.number === digit) this.clearCall?.(cell);
    else if (cell.cacheStr.includes(String(digit))) this.type(cell, digit);
    else cell.addCandidate(digit);
  }

  private toggleNote(cell: UICellItem, digit: number): void {
    if (!cell.isEmpty) return;
    cell.setNote(digit);
    this.board.saveLocalNote();
  }

  private type(cell: UICellItem, digit: number): void {
    if (this.confirmType === CONFIRM_TYPE.NEED) this.pending = { cell, digit };
    else this.report(cell, digit);
  }

  private report(cell: UICellItem, digit: number): void {
    cell.setNum(digit, inkOf(this.board.playerColor));
    audio.playPiece(Sounds.piece.sudoku_move);
    this.qucikClickPosCall?.(cell);
  }
}
