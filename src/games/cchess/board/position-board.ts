/*
 * Keeps a position that can be played through, taken back or edited point by point. `boardMode`
 * decides where a touch goes: to the selection of the base class, or to the edit tool. Moves and
 * their undoing share `eatPool`, a stack of captured pieces, so they must be paired in order. The
 * owner sets `curColor` and calls `checkTurn` to bring `canTouch` into line with it.
 */
import type { Point } from '#engine/stage.ts';
import type { BoardMove } from '#play/board/piece-board.ts';
import {
  CCColor,
  type CChessPIECE,
  type ColumnFirstPoint,
  getColorByCChessPiece,
  getPieceByCChessPiece,
} from '#rules/cchess/model.ts';
import { coordPosToMvpos2 } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CChessBoardBase } from './base.ts';
import { cchessPieceToFenStr, charToPiece } from './placement.ts';

export enum BoardMode {
  edit = 0,
  play = 1,
}

/** The board of every screen that shows a position rather than a live game: reviews, puzzles, the editor. */
export class UICNChessBoard extends CChessBoardBase<ColumnFirstPoint> {
  curColor = CCColor.RED;
  isBlackFirst = false;
  /** Either side's pieces may be moved. */
  dapuMode = false;
  boardMode = BoardMode.play;
  /** The edit tool: a FEN letter places that piece, any other text removes. */
  editPieceChar = '';
  /**
   * While on, a piece may be placed only where `standardCheck` allows it.
   */
  editStandard = true;
  editPieceCallBack: ((tool: string, replaced: string) => void) | undefined;
  private eatPool: CChessPIECE[] = [];

  constructor(timelines: 'cnchess_endgame' | 'cnchess_teach' = 'cnchess_endgame') {
    super(timelines);
  }

  /** Answers the letter of the piece that stood there, or "". */
  addPieceAt(point: ColumnFirstPoint, piece: CChessPIECE): string {
    return cchessPieceToFenStr(this.put(point, piece));
  }

  deletePieceAt(point: ColumnFirstPoint): string {
    return cchessPieceToFenStr(this.take(point)?.kind);
  }

  /** Adds to what is on the board. */
  startFen(fen: string): void {
    this.putAll(fen);
  }

  /**
   * The side to move, the mode and the edit tool are not reset here.
   */
  resetBoard(): void {
    this.flip = false;
    this.eatPool = [];
    this.removeAll();
  }

  setFlip(flip: boolean): void {
    this.flip = flip;
  }

  pieceMove(from: ColumnFirstPoint, to: ColumnFirstPoint, slide = false): void {
    const moved = this.shift({ from, to }, slide);
    if (!moved) return;
    // Compared with `undefined` because 0 is a real identity, that of the first red general.
    if (moved.captured !== undefined) this.eatPool.push(moved.captured);
    this.lastMove = { from, to };
  }

  /** Captures must be taken back in the reverse order of their making. */
  undoMove(from: ColumnFirstPoint, to: ColumnFirstPoint, slide: boolean, captured = false, previous?: BoardMove): void {
    // The captured piece is only looked at here and popped after the move has been taken back, so
    // a failed undo leaves the pool as it was.
    if (!this.unshift({ from, to }, slide, captured ? this.eatPool.at(-1) : undefined)) return;
    if (captured) this.eatPool.pop();
    this.lastMove = previous;
  }

  /**
   * Not kept up to date by itself: call it again after changing `curColor`, `ownColor` or
   * `dapuMode`.
   */
  checkTurn(): void {
    this.canTouch = this.curColor === this.ownColor || this.dapuMode;
  }

  /**
   * Case tells the sides apart, "k" for black and "K" for red, and both must be present.
   */
  checkKing(): boolean {
    const { fen } = this;
    return fen.includes('k') && fen.includes('K');
  }

  standardCheck(letter: string, point: ColumnFirstPoint): boolean {
    const piece = charToPiece(letter);
    // Text that names no piece is a removal, which is allowed anywhere.
    if (piece === undefined) return true;
    return new F_CCPos().checkPosCanAddPiece(
      coordPosToMvpos2(point),
      getColorByCChessPiece(piece),
      getPieceByCChessPiece(piece),
    );
  }

  /** The labels turn with the board. */
  showCoordTag(): void {
    this.hasCoordTags = true;
  }

  hideCoordTag(): void {
    this.hasCoordTags = false;
  }

  override onTouch(local: Point): void {
    const point = this.pointAt(local);
    // In edit mode a touch off the points, or one made with an empty tool, changes nothing.
    if (this.boardMode === BoardMode.play) super.onTouch(local);
    else if (point && this.editPieceChar) this.edit(point, this.editPieceChar);
  }

  protected override canSelect(piece: CChessPIECE): boolean {
    return this.dapuMode || super.canSelect(piece);
  }

  /**
   * Column-first points already match the grid, so both conversions hand back the same object.
   */
  protected toGrid(point: ColumnFirstPoint): Point {
    return point;
  }

  protected fromGrid(point: Point): ColumnFirstPoint {
    return point;
  }

  private edit(point: ColumnFirstPoint, tool: string): void {
    if (this.editStandard && !this.standardCheck(tool, point)) {
      uicenter.createWaitBox('落子位置错误');
      return;
    }
    const piece = charToPiece(tool);
    // Tool "b" gives identity 2 * 16 + 8 = 40 and puts it on the point. If a red pawn stood there,
    // `replaced` is "P"; on an empty point it is "".
    const replaced = piece === undefined ? this.deletePieceAt(point) : this.addPieceAt(point, piece);
    // Reached after a removal or a placement, but not after a refusal.
    this.editPieceCallBack?.(tool, replaced);
  }
}
