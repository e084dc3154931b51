/*
 * Supplies the shared position editor with a Chinese chess position. The board shows the pieces
 * and takes the taps, while the play control, built on that board, holds the record and its FEN.
 * Each edit takes one path: change the position, set up its FEN, then load the PGN made from it,
 * which redraws the board.
 */
import { batch } from '@preact/signals';
import type { Point } from '#engine/stage.ts';
import { type EditedPosition, UIChessHitBoard } from '#halls/books/editor.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { CCColor, CChessPIECE, getColorByCChessPiece, getPieceByCChessPiece, PIECE } from '#rules/cchess/model.ts';
import { START_BOARD } from '#rules/cchess/notation.ts';
import { DEL_PIECE } from '#rules/cchess/position.ts';
import { PiecePicture } from '../board/piece-face.tsx';
import { charToPiece, EMPTY_BOARD } from '../board/placement.ts';
import { letterOfKey, pieceKeys, TeachBoard, UITeachCnChessBoard } from '../board/teach-board.tsx';
import { FCChessPlayControl } from '../record/play-control.ts';

/**
 * "rp" becomes the letter "P" and "bp" becomes "p", as capitals stand for red in a FEN; a letter
 * without a piece gives None.
 */
const pieceOfKey = (key: string) => charToPiece(letterOfKey(key)) ?? CChessPIECE.None;

class CChessPosition implements EditedPosition {
  readonly kind = GameKind.cchess;
  readonly trays = { top: pieceKeys('b'), bottom: pieceKeys('r') };
  readonly keepsChoiceAtStart = false;
  onTap: ((point: Point) => void) | undefined;
  private readonly board = new UITeachCnChessBoard();
  private readonly control = new FCChessPlayControl(this.board);

  constructor() {
    this.board.hideCoordTag();
    // A tap means an edit here, not the start of a move, so the board's selection is dropped
    // before the tap is passed on.
    this.board.onSelectCallBack = (point) => {
      this.board.unSelectPiece();
      this.onTap?.(point);
    };
  }

  get flipped(): boolean {
    return this.board.flip;
  }

  set flipped(flip: boolean) {
    // The control and the board each keep their own flip, so both must be set or they disagree.
    this.control.flip = flip;
    this.board.setFlip(flip);
  }

  get counts(): ReadonlyMap<string, number> {
    return this.board.getCountCanUsePieces();
  }

  get isEmpty(): boolean {
    return this.board.pieces.length === 0;
  }

  /** An edit adds the side to move to the FEN. */
  get isStart(): boolean {
    return this.control.curStep === 0 && this.control.fen === START_BOARD;
  }

  get chessBook(): string {
    return this.control.getPgnStr();
  }

  load(chessBook: string): void {
    // Batched so that readers of the signals see the new record and the redrawn board as one
    // change.
    batch(() => {
      this.control.startData(chessBook);
      this.control.renderBoard();
    });
    this.board.canTouch = true;
  }

  setStart(): void {
    this.show(START_BOARD);
  }

  clear(): void {
    // Clearing also removes the marks, which setting up an empty position would not ask for.
    this.board.clearBoard();
    this.show(`${EMPTY_BOARD} w`);
  }

  put(point: Point, key: string): void {
    const piece = pieceOfKey(key);
    this.control.setManualAddPiece(point, getColorByCChessPiece(piece), getPieceByCChessPiece(piece));
    this.show(this.control.toFen());
  }

  remove(point: Point): boolean {
    // False tells the caller that the point was empty and nothing has changed.
    if (!this.control.checkHasPiece(point)) return false;
    this.control.setManualAddPiece(point, CCColor.EMPTY, PIECE.EMPTY, DEL_PIECE);
    this.show(this.control.toFen());
    return true;
  }

  drawPiece(key: string) {
    return <PiecePicture piece={pieceOfKey(key)} size={84} style="style0" />;
  }

  drawBoard() {
    return <TeachBoard board={this.board} showsCheck={false} />;
  }

  private show(fen: string): void {
    this.control.setUp(fen);
    this.load(this.chessBook);
  }
}

export class UICchessBoardHit extends UIChessHitBoard {
  protected readonly position = new CChessPosition();
}
