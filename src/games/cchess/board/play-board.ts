import { Logger } from '#core/log/log.ts';
import type { Point } from '#engine/stage.ts';
import { LineFollower } from '#play/board/line-follower.ts';
import type { BoardMove } from '#play/board/piece-board.ts';
import type { GameLine } from '#play/model/line.ts';
import { CCColor, CChessPIECE, type RowFirstPoint } from '#rules/cchess/model.ts';
import { START_BOARD, stringWithBarToPointPair } from '#rules/cchess/notation.ts';
import { CChessBoardBase } from './base.ts';

const CLICK_RANGE = 40;

interface MoveInfo {
  from: RowFirstPoint;
  to: RowFirstPoint;
  isEat: boolean;
  eatPiece: CChessPIECE;
}

/** The board on which a game is played. A game's record drives it, or it follows a line with `showLine`. */
export class UICChessBoard extends CChessBoardBase<RowFirstPoint> {
  defaultFen = START_BOARD;
  private readonly follower = new LineFollower<MoveInfo>({
    setUp: (start) => {
      this.defaultFen = start;
      this.resetBoard();
      this.refreshBoard();
    },
    play: (move, slide) => {
      const points = stringWithBarToPointPair(move);
      const info = points && this.getMoveNode(points.first, points.second);
      return info && this.play(info.from, info.to, slide) ? info : undefined;
    },
    takeBack: (info) => this.onUndoMove(info),
    markLast: (info) => this.mark(info),
  });

  constructor() {
    super('cnchess');
  }

  get mineColor(): CCColor {
    return this.ownColor;
  }

  /** The player's side is at the bottom. */
  set mineColor(color: CCColor) {
    this.ownColor = color;
    this.flip = color === CCColor.BLACK;
  }

  /** Leaves the board bare until `refreshBoard`. */
  resetBoard(): void {
    this.follower.forget();
    this.removeAll();
  }

  /** Sets a bare board up from `defaultFen`. */
  refreshBoard(): void {
    if (this.pieces.length === 0) this.putAll(this.defaultFen);
    this.lastMove = undefined;
  }

  showLine(line: GameLine): void {
    this.follower.show(line);
  }

  /** Ask before the move is played. */
  getMoveNode(from: RowFirstPoint, to: RowFirstPoint): MoveInfo {
    const prey = this.pieceAt(this.toGrid(to));
    return { from, to, isEat: prey !== undefined, eatPiece: prey?.kind ?? CChessPIECE.None };
  }

  onMove(from: RowFirstPoint, to: RowFirstPoint): void {
    if (this.play(from, to, true)) this.mark({ from, to });
  }

  onPGNMove(from: RowFirstPoint, to: RowFirstPoint): void {
    this.play(from, to, false);
  }

  onUndoMove({ from, to, isEat, eatPiece }: MoveInfo): void {
    const move = { from: this.toGrid(from), to: this.toGrid(to) };
    if (this.unshift(move, true, isEat ? eatPiece : undefined)) this.lastMove = undefined;
  }

  /** A finger that slips off the edge in mid-tap still counts; a mouse that only glides out does not. */
  onTouchOut(local: Point, pressed: boolean): void {
    if (pressed) this.onTouch(local);
  }

  protected override pointAt(local: Point): Point | undefined {
    return super.pointAt(local, CLICK_RANGE);
  }

  protected toGrid({ x, y }: RowFirstPoint): Point {
    return { x: y, y: x };
  }

  protected fromGrid({ x, y }: Point): RowFirstPoint {
    return { x: y, y: x };
  }

  private mark(move: BoardMove<RowFirstPoint> | undefined): void {
    this.lastMove = move && { from: this.toGrid(move.from), to: this.toGrid(move.to) };
  }

  private play(from: RowFirstPoint, to: RowFirstPoint, slide: boolean): boolean {
    const moved = this.shift({ from: this.toGrid(from), to: this.toGrid(to) }, slide);
    if (!moved) Logger.debug(this, 'frompiece is null , please check error');
    return moved !== undefined;
  }
}
