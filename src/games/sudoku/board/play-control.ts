import { wallTime } from '#core/time/timer.ts';
import { countBlanks, gridOf } from '#rules/sudoku/grid.ts';
import { MOVE_TYPE, SudokuColor } from '#rules/sudoku/model.ts';
import {
  CLEAR_ALL,
  digitsAfter,
  type Move,
  readMove,
  readMoves,
  splitMoves,
  undoOf,
  writeMove,
} from '#rules/sudoku/notation.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { BoardProgress, UISudokuBoard } from './board.ts';
import type { UICellItem } from './cell.ts';
import { type MatchRef, moveStore, noteStore } from './match-store.ts';

/** @public */
export { GameResult as SudokuResult } from '#play/model/result.ts';

/** Stands between a game and its board: loads a puzzle, and records, undoes and replays the player's own moves. */
export class FSudokuPlayControl {
  /** The puzzle as the server sent it. */
  fen = '';
  /** What can still be undone. */
  moveList: string[] = [];
  /** The whole history, undoing included: this is what is sent, submitted and replayed. */
  totalMoveList: string[] = [];
  private timestamp: number | undefined;

  /** The player's own digit in every cell, for the stored match. */
  get bMoveList(): number[] {
    return digitsAfter(this.board?.grid ?? gridOf(), this.totalMoveList);
  }

  /** Only an online match gives a `game`, and only then is anything stored. */
  constructor(
    public board: UISudokuBoard | undefined,
    readonly game?: MatchRef,
  ) {}

  initBoard(puzzle: string): void {
    if (!this.board) return;
    this.board.game = this.game;
    this.fen = puzzle;
    this.showPuzzle();
    this.moveList = [];
    this.totalMoveList = [];
  }

  /** The cells to fill. */
  getMaxNum(puzzle: string): number {
    return countBlanks(this.board?.grid ?? gridOf(), puzzle);
  }

  refreshBoard(progress: BoardProgress | undefined): void {
    this.board?.refreshBoard(progress);
  }

  setBoardCanPlay(canPlay: boolean): void {
    if (this.board) this.board.canPlay = canPlay;
  }

  setPlayerColor(color: SudokuColor): void {
    this.board?.setPlayColor(color);
  }

  reverseColor(color: SudokuColor): SudokuColor {
    return color === SudokuColor.BLUE ? SudokuColor.RED : SudokuColor.BLUE;
  }

  showMovedCell(digit: number, x: number, y: number, color: SudokuColor, committed = false): void {
    this.board?.showMovedCell(digit, x, y, color, committed);
  }

  hideCell(x: number, y: number): void {
    this.board?.hideCell(x, y);
  }

  resetOneCell(cell: UICellItem): void {
    this.board?.resetOneCell(cell);
  }

  hideConfirm(): void {
    this.board?.input.hideConfirm();
  }

  checkWinEnd(): boolean {
    return this.board?.checkWinEnd() ?? false;
  }

  /** From now on every entry carries the time since the one before. */
  initMoveTime(): void {
    this.timestamp = wallTime();
  }

  /** Records the digit that a cell shows and commits it. */
  fill({ number, cellPoint }: UICellItem, hint = false): void {
    this.apply(this.addMoveList({ old: 0, digit: number, ...cellPoint }, MOVE_TYPE.NORMAL, hint));
  }

  /** Records the removal of a cell's digit and empties it. */
  erase({ number, cellPoint }: UICellItem): void {
    this.apply(this.addMoveList({ old: number, digit: 0, ...cellPoint }, MOVE_TYPE.CLEAR));
  }

  /** Changes the lists only. */
  addMoveList(head: Omit<Move, 'kind'>, type: MOVE_TYPE, hint = false): Move {
    const move: Move = { ...head, kind: type === MOVE_TYPE.CLEAR ? 'C' : 'N', hint };
    this.moveList.push(this.record(move));
    this.saveLocal();
    return move;
  }

  /** Undoes the last move in the lists and gives the entry that does so, for `showEntry`. */
  cancelMoveList(): string | undefined {
    const last = readMove(this.moveList.pop() ?? '');
    if (!last) {
      uicenter.createWaitBox('无可撤销步数');
      return undefined;
    }
    const entry = this.record(undoOf(last));
    this.saveLocal();
    return entry;
  }

  allClear(): void {
    this.showPuzzle();
    this.board?.saveLocalNote();
    this.moveList = [];
    this.record(CLEAR_ALL);
    this.saveLocal();
  }

  saveLocal(): void {
    moveStore.save(this.game, {
      bMoveList: this.bMoveList.join(),
      moveList: this.moveList.join(),
      totalMoveList: this.totalMoveList.join(),
    });
  }

  loadLocal(): void {
    const { moveList, totalMoveList } = moveStore.load(this.game) ?? {};
    if (typeof moveList !== 'string' || typeof totalMoveList !== 'string') return;
    // Playing the history again would wipe the notes that were made after it.
    const notes = noteStore.load(this.game);
    this.moveList = splitMoves(moveList);
    this.showMoveStr(totalMoveList);
    this.board?.loadLocalNote(notes);
  }

  /** Takes a list as the history and plays it onto the board. */
  showMoveStr(list: string | undefined): void {
    if (!list) return;
    this.totalMoveList = splitMoves(list);
    for (const move of readMoves(this.totalMoveList)) this.apply(move);
  }

  /** Plays one entry onto the board without recording it. */
  showEntry(entry: string): void {
    const move = readMove(entry);
    if (move) this.apply(move);
  }

  clear(): void {
    this.timestamp = undefined;
    if (this.board && this.board.game === this.game) this.board.game = undefined;
    this.board = undefined;
  }

  private apply({ kind, digit, x, y }: Move): void {
    if (kind === 'A') this.showPuzzle();
    else if (kind === 'C') this.hideCell(x, y);
    else this.showMovedCell(digit, x, y, SudokuColor.BLUE, true);
  }

  private showPuzzle(): void {
    this.board?.resetBoard();
    this.board?.startFen(this.fen);
  }

  private record(move: Move): string {
    const now = this.timestamp === undefined ? undefined : wallTime();
    const entry = writeMove({ ...move, millis: (now ?? 0) - (this.timestamp ?? 0) });
    this.timestamp = now;
    this.totalMoveList.push(entry);
    return entry;
  }
}
