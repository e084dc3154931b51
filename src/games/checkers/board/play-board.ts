import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import type { Point } from '#engine/stage.ts';
import { Grid } from '#play/board/grid.ts';
import { LineFollower } from '#play/board/line-follower.ts';
import { UIPieceBase } from '#play/board/piece.ts';
import { PieceBoard } from '#play/board/piece-board.ts';
import type { GameLine } from '#play/model/line.ts';
import { BOARD64, BOARD100, type Geometry, LOCAL_TO_SERVER_POS64 } from '#rules/checkers/geometry.ts';
import { CK_COLOR, type CK_PIECE, ck_color_of_piece, type ck_move } from '#rules/checkers/model.ts';
import { FCheckersPlayControl, type RecordStart } from '#rules/checkers/play-control.ts';
import { range } from '#rules/range.ts';
import { CAnimationMgr } from '#ui/anim/queue.ts';
import { startOf } from '../line.ts';

const CELL = 80;
const LARGE = new Grid(BOARD100.size, BOARD100.size, CELL, 58);
/** Its rim holds the coordinates. */
const SMALL = new Grid(BOARD64.size, BOARD64.size, CELL, 74);

/** One jump of a multiple capture: the slide, and a rest. */
export const LEG_MS = 300;

/** A draughts board of either size. It follows a line, and speaks in square numbers: a light square is 0. */
export class UICheckersBoard extends PieceBoard<CK_PIECE, number> {
  @observable is64 = false;
  /** An exam gives no hints: targets take taps, but are not marked. */
  @observable hidesTargets = false;
  /** Pieces that have been jumped; they fade where they stood. */
  @observable fallen: readonly UIPieceBase<CK_PIECE>[] = [];
  private ownColor = CK_COLOR.WHITE;
  private isTurned = false;
  private control = new FCheckersPlayControl();
  private readonly follower = new LineFollower<ck_move>({
    setUp: (start) => this.setUp(startOf({ start })),
    play: (text, slide) => this.play(text, slide),
    takeBack: () => {
      this.control.undoMove();
      this.refreshBoard();
    },
    markLast: (move) => {
      this.lastMove = move && { from: this.toGrid(move.from.square), to: this.toGrid(move.to.square) };
    },
  });
  /** The legs of the move being shown. The queue is the board's own: an exam waits in the shared one for that move. */
  private readonly legs = new CAnimationMgr();
  private readonly motion = new Owner();
  private isMoving = false;

  get grid(): Grid {
    return this.is64 ? SMALL : LARGE;
  }

  get geometry(): Geometry {
    return this.is64 ? BOARD64 : BOARD100;
  }

  get mineColor(): CK_COLOR {
    return this.ownColor;
  }

  /** The player's side is at the bottom, unless `isFlip` is set. */
  set mineColor(color: CK_COLOR) {
    this.ownColor = color;
    this.flip = color !== (this.isTurned ? CK_COLOR.BLACK : CK_COLOR.WHITE);
  }

  get isFlip(): boolean {
    return this.isTurned;
  }

  set isFlip(turned: boolean) {
    this.isTurned = turned;
    this.mineColor = this.ownColor;
  }

  getPieceNum(color: CK_COLOR): number {
    return this.pieces.filter(({ kind }) => ck_color_of_piece(kind) === color).length;
  }

  /** As move texts name it; empty for a light square. */
  nameOf(point: Point): string {
    const square = this.fromGrid(point);
    return (this.is64 ? LOCAL_TO_SERVER_POS64.get(square) : square && String(square)) || '';
  }

  /** One more move is shown leg by leg; any other change is drawn at once. */
  showLine(line: GameLine): void {
    this.follower.show(line);
  }

  /** Leaves the board bare. */
  resetBoard(): void {
    this.isFlip = false;
    this.follower.forget();
    this.stopMotion();
    this.removeAll();
  }

  /** A quick player need not wait for the other's capture to be shown. */
  override onTouch(local: Point): void {
    if (this.canTouch) this.finishMove();
    super.onTouch(local);
  }

  toGrid(square: number): Point {
    const { row, column } = this.geometry.placeOf(square);
    return { x: column, y: row };
  }

  protected fromGrid({ x, y }: Point): number {
    return this.geometry.grid[y]?.[x] ?? 0;
  }

  /** A tap on the rim is no tap on a square. */
  protected override pointAt(local: Point): Point | undefined {
    return super.pointAt(local, CELL / 2);
  }

  protected canSelect(piece: CK_PIECE): boolean {
    return ck_color_of_piece(piece) === this.ownColor;
  }

  private setUp(start: RecordStart): void {
    this.control = new FCheckersPlayControl(start);
    this.is64 = start.is64;
    this.hidesTargets = start.isExam;
    this.lastMove = undefined;
    this.refreshBoard();
  }

  private play(text: string, slide: boolean): ck_move | undefined {
    this.finishMove();
    const move = this.control.addMove(text);
    const piece = move && slide && this.pieceAt(this.toGrid(move.from.square));
    if (piece) {
      this.unSelectPiece();
      this.isMoving = true;
      for (const leg of range(move.road.length || 1)) this.legs.addAnimation(() => this.playLeg(piece, move, leg));
    } else {
      this.refreshBoard();
    }
    return move;
  }

  private finishMove(): void {
    if (this.isMoving) this.refreshBoard();
  }

  private stopMotion(): void {
    this.legs.endAnimations();
    this.motion.release();
    this.settle();
    this.isMoving = false;
    this.fallen = [];
  }

  private refreshBoard(): void {
    this.stopMotion();
    this.unSelectPiece();
    this.pieces = this.control.game.getPieces().map(({ square, piece }) => new UIPieceBase(piece, this.toGrid(square)));
  }

  private playLeg(piece: UIPieceBase<CK_PIECE>, move: ck_move, leg: number): void {
    const { capturedpieces, road, to } = move;
    const jumped = capturedpieces[leg];
    const prey = jumped && this.take(this.toGrid(jumped.square));
    const isLast = leg + 1 >= road.length;
    if (prey) this.fallen = [...this.fallen, prey];
    piece.slideTo(this.toGrid(road[leg] ?? to.square), () => isLast && this.land(piece, move));
    if (!isLast) this.motion.after(LEG_MS, () => this.legs.animationOver());
  }

  private land(piece: UIPieceBase<CK_PIECE>, move: ck_move): void {
    piece.kind = move.to.piece;
    this.isMoving = false;
    this.legs.animationOver();
    this.onMoveAnimOverCallBack?.();
  }
}
