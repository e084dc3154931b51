import { observable } from '#engine/observable.ts';
import { localColor } from '#play/model/colors.ts';
import { continues, isSameLine } from '#play/model/line.ts';
import type { BoardView } from '#play/screen/face.ts';
import type { ck_move } from '#rules/checkers/model.ts';
import { CHECKERS_COLORS, controlOf } from '../line.ts';
import { UICheckersBoard } from './play-board.ts';

/** Keeps a board on a game's line, and turns the taps on it into moves. */
export class MovePicker {
  readonly board = new UICheckersBoard();
  /** The captures among which the player has to choose, because they begin and end on the same squares. */
  @observable routes: readonly ck_move[] = [];
  @observable chosen = 0;
  private view: BoardView | undefined;

  /** `mayPlayAtOnce`: a tap on its piece may play the only move of a position. */
  constructor(private readonly mayPlayAtOnce = () => true) {
    this.board.onSelectCallBack = (square, selected, isTarget, from) => {
      if (selected) this.onPiece(square);
      else if (isTarget && from) this.onTarget(from, square);
    };
  }

  follow(view: BoardView): void {
    const { board, view: before } = this;
    const { line } = view;
    const isShown = !!before && isSameLine(before.line, line);
    this.view = view;
    // The review of a game that has just ended lays it out anew, with its last move marked.
    if (isShown && before.isEnd && !view.isEnd) board.resetBoard();
    board.mineColor = localColor(CHECKERS_COLORS, view.bottom);
    board.canTouch = view.canMove;
    board.showLine(line);
    const stepsBack = before && line.moves.length < before.line.moves.length && continues(before.line, line);
    // Only a player who takes his move back sees the one before it marked; a review that steps back marks none.
    if (view.isEnd || (stepsBack && !view.canMove)) board.clearEffect();
    if (view.canMove && isShown) return;
    board.unSelectPiece();
    this.cancelSelect();
  }

  moreSelect(index: number): void {
    const route = this.routes[index];
    this.cancelSelect();
    if (route) this.play(route);
  }

  cancelSelect(): void {
    if (this.routes.length > 0) this.routes = [];
  }

  clear(): void {
    this.view = undefined;
    this.board.resetBoard();
    this.cancelSelect();
  }

  private get offered(): ck_move[] {
    return this.view ? controlOf(this.view.line).getMoves() : [];
  }

  /** The only move of a position needs no second tap. */
  private onPiece(square: number): void {
    const { offered } = this;
    const own = offered.filter(({ from }) => from.square === square);
    const targets = new Set(own.map(({ to }) => to.square));
    if (own[0] && offered.length === 1 && this.mayPlayAtOnce()) this.play(own[0]);
    else this.board.showCanMoveStep([...targets].map((second) => ({ second })));
  }

  private onTarget(start: number, end: number): void {
    const routes = this.offered.filter(({ from, to }) => from.square === start && to.square === end);
    if (routes.length > 1) {
      this.chosen = 0;
      this.routes = routes;
    } else if (routes[0]) {
      this.play(routes[0]);
    }
  }

  private play({ cmd }: ck_move): void {
    this.view?.play(cmd);
  }
}
