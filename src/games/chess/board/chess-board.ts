/*
 * Keeps the pieces of a chess board in step with a game and turns touches into selections, moves
 * or edits. `showLine` leaves the work to a follower, which calls `startFen`, `onPGNMove` and
 * `onUndoMove` as needed, while `reader` moves along with the pieces so that the next SAN is read
 * in the right position. A touch goes to the edit tool, to a waiting promotion or to the base
 * class, depending on the mode and the selection. Moves leave through `onSelectCallBack`. Squares
 * inside are grid points, column first, but callbacks speak in chess points, row first.
 */
import { Logger } from '#core/log/log.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { observable } from '#engine/observable.ts';
import type { Point } from '#engine/stage.ts';
import { MoveFlash } from '#play/board/flash.tsx';
import { Grid, samePoint } from '#play/board/grid.ts';
import { LineFollower } from '#play/board/line-follower.ts';
import { type BoardMove, PieceBoard } from '#play/board/piece-board.ts';
import type { GameLine } from '#play/model/line.ts';
import { FCGame } from '#rules/chess/game.ts';
import {
  color_of_piece,
  ICColor,
  opposite_color,
  Piece,
  PieceType,
  pawn_of_color,
  type_of_piece,
} from '#rules/chess/piece.ts';
import { startOf } from '#rules/chess/record.ts';
import { type ChessPGNNode, chessReplayNode } from '#rules/chess/replay.ts';
import { type ChessPoint, transPointToSquareByTs, transSquareToChessPoint } from '#rules/chess/squares.ts';
import { TimeLineEnum } from '#ui/anim/timeline.ts';
import { uicenter } from '#ui/uicenter.ts';
import { EMPTY_FEN, letterOf, pieceOf, SIZE, transposed } from './placement.ts';

const CELL = 84;
/** The coordinates are written on the rim. */
const RIM = 32;
/**
 * 32 + 84 / 2 = 74, from the outer edge to the centre of the first square.
 */
const GRID = new Grid(SIZE, SIZE, CELL, RIM + CELL / 2);

/** By piece type. */
const DUMP_CHARS = '一兵马象车后王';

export enum BoardMode {
  edit = 0,
  play = 1,
}

/** As `SelectHandler`; a promotion is reported once its piece has been chosen. */
export type ChessSelectHandler = (
  point: ChessPoint,
  selected: boolean,
  isTarget: boolean,
  previous: ChessPoint | null,
  promotion?: Piece,
) => void;

/**
 * e2 is row 6, column 4 as a chess point, and becomes x 4, y 6 on the grid.
 */
const pointOf = (square: number): Point => transposed(transSquareToChessPoint(square));
const between = (from: number, to: number): BoardMove => ({ from: pointOf(from), to: pointOf(to) });

/** The board of every chess screen. It follows a line with `showLine`, or is driven node by node. */
export class UIChessBoard extends PieceBoard<Piece, ChessPoint> {
  readonly flash = new MoveFlash({ check: { sound: Sounds.tip.chess_check, timeline: TimeLineEnum.chess_general } });
  /** A pawn's move that waits for the choice of its new piece. */
  @observable promotion: (BoardMove<ChessPoint> & { color: ICColor }) | undefined = undefined;
  /**
   * Only narrows the type. A real field here could overwrite the one of the base class.
   */
  declare onSelectCallBack: ChessSelectHandler | undefined;
  /**
   * Set by `startFen` alone in this class; moves do not advance it, so a caller of `checkTurn` has
   * to keep it current.
   */
  curColor = ICColor.WHITE;
  isBlackFirst = false;
  /** The edit tool: a FEN letter places that piece, any other text removes. */
  editPiece = '';
  editPieceCallBack: ((tool: string, replaced: string) => void) | undefined;
  protected ownColor = ICColor.WHITE;
  /** Reads the moves of the followed line. */
  private reader = new FCGame();

  private readonly follower = new LineFollower<ChessPGNNode>({
    setUp: (start) => this.startFen(start),
    // The SAN is read before the move is made, since it has meaning only in the position it starts
    // from. Text that gives no move leaves both the reader and the pieces alone.
    play: (san, slide) => {
      const move = this.reader.move_from_san(san);
      const node = move && chessReplayNode(this.reader.ugly_move(move));
      if (node) this.onPGNMove(node, slide);
      return node;
    },
    // The reader steps back with the pieces, or the next SAN would be read one move too late.
    takeBack: (node) => {
      this.reader.undo_move();
      this.onUndoMove(node);
    },
    markLast: (node) => this.markLast(node),
  });

  constructor(private readonly boardMode = BoardMode.play) {
    super();
  }

  get grid(): Grid {
    return GRID;
  }

  get mineColor(): ICColor {
    return this.ownColor;
  }

  /** The player's side is at the bottom, unless `isFlip` is set. */
  set mineColor(color: ICColor) {
    // `isFlip` is worked out from the colour, so it is read before the change and written after
    // it. A White player's unturned board has `flip` false; changing to Black keeps `isFlip` false
    // and makes `flip` true.
    const { isFlip } = this;
    this.ownColor = color;
    this.isFlip = isFlip;
  }

  /** Turned away from the player's side. `flip` says whether Black is at the bottom. */
  get isFlip(): boolean {
    return this.flip !== (this.ownColor === ICColor.BLACK);
  }

  set isFlip(turned: boolean) {
    this.flip = turned !== (this.ownColor === ICColor.BLACK);
  }

  /** Piece codes by row, then file. */
  get typePoints(): Piece[][] {
    return Array.from({ length: SIZE }, (_, y) =>
      Array.from({ length: SIZE }, (_, x) => this.pieceAt({ x, y })?.kind ?? Piece.NO_PIECE),
    );
  }

  /** The placement alone. */
  get fen(): string {
    // Each empty square is first a "1", and each run then becomes its length: "1111P111" turns
    // into "4P3".
    const rows = this.typePoints.map((row) => row.map((piece) => letterOf(piece) || '1').join(''));
    return rows.join('/').replace(/1+/g, (run) => String(run.length));
  }

  /**
   * Asks for at least one king of each colour, not for exactly one.
   */
  get checkKing(): boolean {
    return [Piece.WK, Piece.BK].every((king) => this.pieces.some(({ kind }) => kind === king));
  }

  /** The board is bare until it is shown a position. */
  resetBoard(): void {
    this.isFlip = false;
    this.startFen(EMPTY_FEN);
  }

  startFen(fen: string): void {
    // The pieces are about to be replaced, so the follower must not go on from the line it showed
    // before.
    this.follower.forget();
    this.removeAll();
    this.hidePromotePanel();
    // The reader starts from the same position as the pieces, ready for the first SAN.
    this.reader = new FCGame(startOf(fen));
    const { position } = this.reader;
    this.curColor = position.side;
    this.isBlackFirst = position.side === ICColor.BLACK;
    for (const point of GRID.points) {
      // The row goes first here, unlike in a grid point.
      const piece = position.at(transPointToSquareByTs(point.y, point.x));
      if (piece) this.put(point, piece);
    }
  }

  showLine(line: GameLine): void {
    this.follower.show(line);
  }

  /**
   * Expects the board to stand just before the move. A node without a move, or one whose starting
   * square is empty, changes nothing.
   */
  onPGNMove(node: ChessPGNNode, slide = false): void {
    const { move, ui } = node;
    const piece = move && this.pieceAt(pointOf(move.from));
    if (!piece) return;
    this.hidePromotePanel();
    // When castling, this is the rook's part; the king goes with the ordinary shift below.
    if (ui?.castleMask) this.shift(between(ui.castleMask.first, ui.castleMask.second), slide);
    // In en passant the captured pawn is not on the target square: after exf6 it still stands on
    // f5, so it has to be taken separately.
    if (ui?.epSquare) this.take(pointOf(ui.epSquare));
    this.shift(between(move.from, move.to), slide);
    // The piece keeps its identity while it moves, so only its kind changes.
    if (move.promoteTo) piece.kind = move.promoteTo;
    this.markLast(node);
  }

  /**
   * Undoes the parts of `onPGNMove`, and so looks for the piece on the square where the move
   * ended.
   */
  onUndoMove({ move, ui }: ChessPGNNode, slide = true): void {
    const piece = move && this.pieceAt(pointOf(move.to));
    if (!piece) return;
    const color = color_of_piece(piece.kind);
    // Also puts back the piece captured on the target square, if there was one.
    this.unshift(between(move.from, move.to), slide, ui?.capturedPiece ?? undefined);
    if (move.promoteTo) piece.kind = pawn_of_color(color);
    // The pawn taken en passant returns to its own square, in the colour opposite to the mover's.
    if (ui?.epSquare) this.put(pointOf(ui.epSquare), pawn_of_color(opposite_color(color)));
    if (ui?.castleMask) this.unshift(between(ui.castleMask.first, ui.castleMask.second), slide);
    this.clearEffect();
  }

  /** A pawn's four promotions have one target. */
  override showCanMoveStep(moves: readonly { readonly second: ChessPoint }[]): void {
    // Keeps the first move to each square: a pawn on a7 with four promotions on a8 shows one
    // target.
    super.showCanMoveStep(moves.filter((a, i) => moves.findIndex((b) => samePoint(a.second, b.second)) === i));
  }

  checkTurn(): void {
    this.canTouch = this.curColor === this.ownColor;
  }

  generalShow(): void {
    this.flash.show('check');
  }

  promoteTo(piece: Piece): void {
    // Read before the panel is hidden, as hiding clears it. A second choice then finds nothing to
    // report.
    const { promotion } = this;
    this.hidePromotePanel();
    // If the board was closed to touches in the meantime, the choice is dropped and the pawn
    // stays.
    if (promotion && this.canTouch) this.onSelectCallBack?.(promotion.to, false, true, promotion.from, piece);
  }

  hidePromotePanel(): void {
    this.promotion = undefined;
  }

  printBoard(): void {
    const rows = this.typePoints.map((row) => row.map((piece) => DUMP_CHARS[type_of_piece(piece)]).join(''));
    Logger.debug(this, rows.join('\n'));
  }

  /**
   * In edit mode nothing is selected, and without a tool the touch does nothing. In play a
   * promotion is looked for first, because the base class would report the move without a piece.
   */
  override onTouch(local: Point): void {
    const point = this.pointAt(local);
    if (this.boardMode === BoardMode.edit) {
      if (point && this.editPiece) this.edit(point, this.editPiece);
    } else if (!(point && this.askPromotion(point))) {
      super.onTouch(local);
    }
  }

  override onDestroy(): void {
    super.onDestroy();
    this.flash.clear();
    this.hidePromotePanel();
  }

  protected override pointAt(local: Point): Point | undefined {
    // Half a square, 42, is the furthest a touch may be from a centre.
    return super.pointAt(local, CELL / 2);
  }

  protected canSelect(piece: Piece): boolean {
    // Goes by the player's colour, not by the side to move; whose turn it is must be settled
    // through `canTouch`.
    return color_of_piece(piece) === this.ownColor;
  }

  protected toGrid(point: ChessPoint): Point {
    return transposed(point);
  }

  protected fromGrid(point: Point): ChessPoint {
    return transposed(point);
  }

  /**
   * True means that the touch has been used up and the move now waits in `promotion`.
   */
  private askPromotion(point: Point): boolean {
    const { selected } = this;
    // Both ends are tested without regard to colour, since a pawn cannot move to its own first
    // rank.
    const isLastRank = point.y === 0 || point.y === SIZE - 1;
    if (!this.canTouch || !selected || type_of_piece(selected.kind) !== PieceType.PAWN || !isLastRank) return false;
    // Only a target already shown counts, so before the targets arrive the touch is handled as any
    // other.
    if (!this.targets.some((target) => samePoint(target, point))) return false;
    this.promotion = { from: transposed(selected.point), to: transposed(point), color: color_of_piece(selected.kind) };
    this.unSelectPiece();
    return true;
  }

  private markLast(node: ChessPGNNode | undefined): void {
    // A node without a move clears the mark.
    this.lastMove = node?.move ? between(node.move.from, node.move.to) : undefined;
  }

  private edit(point: Point, tool: string): void {
    const piece = pieceOf(tool);
    // Row 0 is the eighth rank, the far one for White; row 7 is the far one for Black.
    if ((piece === Piece.WP && point.y === 0) || (piece === Piece.BP && point.y === SIZE - 1)) {
      uicenter.createWaitBox('请勿在对方底线落兵');
      return;
    }
    // A tool that names no piece removes. On an empty square the callback gets '' for what was
    // replaced.
    const replaced = piece ? this.put(point, piece) : this.take(point)?.kind;
    this.editPieceCallBack?.(tool, letterOf(replaced));
  }
}
