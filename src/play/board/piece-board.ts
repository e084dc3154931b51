import { observable } from '#engine/observable.ts';
import type { Point } from '#engine/stage.ts';
import { type Grid, samePoint } from './grid.ts';
import { UIPieceBase } from './piece.ts';

export interface BoardMove<P = Point> {
  readonly from: P;
  readonly to: P;
}

/** `selected`: this tap picked a piece up. `isTarget`: it hit a target of the piece on `previous`. */
export type SelectHandler<P> = (point: P, selected: boolean, isTarget: boolean, previous: P | null) => void;

/**
 * A board whose pieces move: what stands where, the selection, its targets and the last move. It knows no rules.
 * Its state is in grid points; `P` is the kind of point in which the game talks to it.
 */
export abstract class PieceBoard<Kind, P = Point> {
  @observable pieces: readonly UIPieceBase<Kind>[] = [];
  @observable selected: UIPieceBase<Kind> | undefined;
  @observable targets: readonly Point[] = [];
  @observable lastMove: BoardMove | undefined;
  /** Seen from the far side. */
  @observable flip = false;
  @observable canTouch = false;
  onSelectCallBack: SelectHandler<P> | undefined;
  onMoveAnimOverCallBack: (() => void) | undefined;

  abstract get grid(): Grid;
  protected abstract toGrid(point: P): Point;
  protected abstract fromGrid(point: Point): P;
  protected abstract canSelect(kind: Kind): boolean;

  get selectPos(): P | null {
    return this.selected ? this.fromGrid(this.selected.point) : null;
  }

  /** Maps a grid point to where it is shown, and back. */
  coord(point: Point): Point {
    return this.flip ? this.grid.turned(point) : point;
  }

  /** Where a grid point is drawn. */
  locate(point: Point): Point {
    return this.grid.coordToLocal(this.coord(point));
  }

  pieceAt(point: Point): UIPieceBase<Kind> | undefined {
    return this.pieces.find((piece) => samePoint(piece.point, point));
  }

  checkPieceIsAnim(): boolean {
    return this.pieces.some((piece) => piece.isAnim);
  }

  showCanMoveStep(moves: readonly { readonly second: P }[]): void {
    this.targets = moves.map(({ second }) => this.toGrid(second));
  }

  hideCanMoveStep(): void {
    this.targets = [];
  }

  unSelectPiece(): void {
    this.selected = undefined;
    this.hideCanMoveStep();
  }

  clearEffect(): void {
    this.lastMove = undefined;
    this.unSelectPiece();
  }

  /** A tap at a position in drawing units. */
  onTouch(local: Point): void {
    if (!this.canTouch) return;
    const point = this.pointAt(local);
    if (!point) {
      this.unSelectPiece();
      return;
    }
    const previous = this.selectPos;
    const isTarget = previous !== null && this.targets.some((target) => samePoint(target, point));
    const piece = isTarget ? undefined : this.pieceAt(point);
    if (piece !== this.selected) this.unSelectPiece();
    if (piece && this.canSelect(piece.kind)) this.selected = piece;
    this.onSelectCallBack?.(this.fromGrid(point), this.selected !== undefined, isTarget, previous);
  }

  /** Whoever drags another piece means that one: the selected one must not go where his finger lifts. */
  aim(landed: Point, lifted: Point): Point {
    const isSlide = Math.hypot(lifted.x - landed.x, lifted.y - landed.y) > this.grid.cell / 2;
    const point = this.selected && isSlide && this.pointAt(landed);
    const piece = point && this.pieceAt(point);
    return piece && piece !== this.selected && this.canSelect(piece.kind) ? landed : lifted;
  }

  /** Ends whatever still moves; the screen calls it when it closes. */
  onDestroy(): void {
    this.settle();
  }

  protected pointAt(local: Point, range?: number): Point | undefined {
    const shown = this.grid.nearest(local, range);
    return shown && this.coord(shown);
  }

  protected settle(): void {
    for (const piece of this.pieces) piece.forceOverAnim();
  }

  protected removeAll(): void {
    this.settle();
    this.pieces = [];
    this.clearEffect();
  }

  /** Answers what stood there before. */
  protected put(point: Point, kind: Kind): Kind | undefined {
    const replaced = this.take(point);
    this.pieces = [...this.pieces, new UIPieceBase(kind, point)];
    return replaced?.kind;
  }

  protected take(point: Point): UIPieceBase<Kind> | undefined {
    const piece = this.pieceAt(point);
    if (!piece) return undefined;
    piece.forceOverAnim();
    if (piece === this.selected) this.unSelectPiece();
    this.pieces = this.pieces.filter((other) => other !== piece);
    return piece;
  }

  /** Moves a piece, capturing what stands in its way. Nothing when there is no piece to move. */
  protected shift({ from, to }: BoardMove, slide: boolean): { captured?: Kind } | undefined {
    this.unSelectPiece();
    const piece = this.pieceAt(from);
    if (!piece || !this.grid.contains(to) || samePoint(from, to)) return undefined;
    const prey = this.take(to);
    if (slide) piece.slideTo(to, () => this.onMoveAnimOverCallBack?.(), prey);
    else piece.place(to);
    return { captured: prey?.kind };
  }

  /** The reverse of `shift`. */
  protected unshift({ from, to }: BoardMove, slide: boolean, captured?: Kind): boolean {
    if (!this.shift({ from: to, to: from }, slide)) return false;
    if (captured !== undefined) this.put(to, captured);
    return true;
  }
}
