import { batch } from '@preact/signals';
import { Logger } from '#core/log.ts';
import type { Point } from '#engine/stage.ts';
import { continues, type GameLine } from '#play/model/line.ts';
import { CCColor, CChessPIECE, type RowFirstPoint } from '#rules/cchess/model.ts';
import { iccs2Points, START_BOARD } from '#rules/cchess/notation.ts';
import type { MoveInfo, PgnBoard } from '#rules/cchess/pgn-tree.ts';
import { CChessBoardBase } from './base.ts';

const CLICK_RANGE = 40;

/** The board on which a game is played. A game's record drives it, or it follows a line with `showLine`. */
export class UICChessBoard extends CChessBoardBase<RowFirstPoint> implements PgnBoard {
  defaultFen = START_BOARD;
  private line: GameLine | undefined;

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
    this.line = undefined;
    this.removeAll();
  }

  /** Sets a bare board up from `defaultFen`. */
  refreshBoard(): void {
    if (this.pieces.length === 0) this.putAll(this.defaultFen);
    this.lastMove = undefined;
  }

  /** Slides a piece when the line is one move longer or shorter than the shown one; anything else is redrawn at once. */
  showLine(line: GameLine): void {
    const undone = this.line?.moves.length === line.moves.length + 1 && continues(this.line, line);
    const back = undone ? iccs2Points(this.line?.moves.at(-1) ?? '') : undefined;
    const shown = this.line && continues(line, this.line) ? this.line : undefined;
    const known = shown?.moves.length ?? 0;
    const slide = shown !== undefined && line.moves.length === known + 1;
    batch(() => {
      if (!shown) {
        this.defaultFen = line.start;
        this.resetBoard();
        this.refreshBoard();
      }
      for (const move of line.moves.slice(known)) {
        const points = iccs2Points(move);
        if (points) this.playMarked(points.first, points.second, slide);
      }
      if (back) this.slideHome(back.first, back.second);
    });
    this.line = line;
  }

  /** Ask before the move is played. */
  getMoveNode(from: RowFirstPoint, to: RowFirstPoint): MoveInfo {
    const prey = this.pieceAt(this.toGrid(to));
    return { from, to, isEat: prey !== undefined, eatPiece: prey?.kind ?? CChessPIECE.None };
  }

  onMove(from: RowFirstPoint, to: RowFirstPoint): void {
    this.playMarked(from, to, true);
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

  /** The piece already stands on `home`; only its picture comes back from where it was. */
  private slideHome(home: RowFirstPoint, from: RowFirstPoint): void {
    const piece = this.pieceAt(this.toGrid(home));
    piece?.place(this.toGrid(from));
    piece?.slideTo(this.toGrid(home), () => this.onMoveAnimOverCallBack?.());
  }

  private playMarked(from: RowFirstPoint, to: RowFirstPoint, slide: boolean): void {
    if (this.play(from, to, slide)) this.lastMove = { from: this.toGrid(from), to: this.toGrid(to) };
  }

  private play(from: RowFirstPoint, to: RowFirstPoint, slide: boolean): boolean {
    const moved = this.shift({ from: this.toGrid(from), to: this.toGrid(to) }, slide);
    if (!moved) Logger.debug(this, 'frompiece is null , please check error');
    return moved !== undefined;
  }
}
