/*
 * Adapts the teaching board and its play control to what the common position editor expects. Taps
 * come out of the board as points, and edits go in through the control, which holds the FEN and
 * the record while the board holds the pieces. After loading, placing or removing, the board is
 * opened again, since the control may have closed it.
 */
import type { Point } from '#engine/stage.ts';
import { type EditedPosition, UIChessHitBoard } from '#halls/books/editor.tsx';
import { TouchType } from '#play/marks/annotator.ts';
import { GameKind } from '#protocol/kinds.ts';
import { color_of_piece, ICColor, Piece } from '#rules/chess/piece.ts';
import { START_PLACEMENT } from '#rules/chess/record.ts';
import { PiecePicture } from '../board/piece-face.tsx';
import { EMPTY_FEN, pieceOf } from '../board/placement.ts';
import { letterOfKey, TeachBoard, UITeachChessBoard } from '../board/teach-board.tsx';
import { FChessPlayControl } from '../record/play-control.ts';
import { CHESS_TRAYS, ManualPiece, manualPieceOf } from './set-manual.tsx';

const STYLE = 'style0';

/**
 * A key that names no piece becomes NO_PIECE, so callers need no null check.
 */
const pieceOfKey = (key: string) => pieceOf(letterOfKey(key)) ?? Piece.NO_PIECE;

class ChessPosition implements EditedPosition {
  readonly kind = GameKind.chess;
  readonly trays = CHESS_TRAYS;
  readonly keepsChoiceAtStart = true;
  onTap: ((point: Point) => void) | undefined;
  private readonly board = new UITeachChessBoard();
  /**
   * Must come after the board field, which its initializer reads.
   */
  private readonly control = new FChessPlayControl(this.board);

  constructor() {
    const { board } = this;
    // A tap only names its square, whoever is to move.
    board.marks.touchType = TouchType.LIVE_MOVE;
    // onTap is looked up at each tap, so a handler that is set or replaced after construction
    // still gets called.
    board.onSelectCallBack = (point) => this.onTap?.(point);
  }

  get flipped(): boolean {
    return this.board.flip;
  }

  set flipped(flip: boolean) {
    this.board.refreshCoordPoints(flip);
  }

  get counts(): ReadonlyMap<string, number> {
    return this.board.getCountCanUsePieces();
  }

  get isEmpty(): boolean {
    return this.board.pieces.length === 0;
  }

  /** An edit adds the other fields to the FEN. */
  get isStart(): boolean {
    return this.control.curStep === 0 && this.control.fen === START_PLACEMENT;
  }

  get chessBook(): string {
    return this.control.getPgnStr();
  }

  load(chessBook: string): void {
    this.control.startData(chessBook);
    this.keepOpen();
  }

  setStart(): void {
    this.control.startFen(START_PLACEMENT);
  }

  clear(): void {
    this.board.marks.clearMarks();
    this.control.startFen(EMPTY_FEN);
  }

  put(point: Point, key: string): void {
    // The key gives both colour and code. For "BN" the code is the index of N in "KQRBNP", 4, plus
    // 7 for Black: 11, BKNIGHT.
    this.control.setManualAddPiece(point, color_of_piece(pieceOfKey(key)), manualPieceOf(key), true);
    this.keepOpen();
  }

  remove(point: Point): boolean {
    // Asked before the removal, so that the result tells whether the square was occupied; an empty
    // square is left alone and gives false.
    const hasPiece = this.control.checkHasPiece(point);
    if (hasPiece) this.control.setManualAddPiece(point, ICColor.COLOR_NONE, ManualPiece.EMPTY, false);
    this.keepOpen();
    return hasPiece;
  }

  drawPiece(key: string) {
    return <PiecePicture piece={pieceOfKey(key)} size={80} style={STYLE} />;
  }

  drawBoard() {
    return <TeachBoard board={this.board} skinStyle={STYLE} showsCheck={false} />;
  }

  /** The control closes the board while Black is to move. */
  private keepOpen(): void {
    this.board.canTouch = true;
  }
}

export class UIChessBoardHit extends UIChessHitBoard {
  protected readonly position = new ChessPosition();
}
