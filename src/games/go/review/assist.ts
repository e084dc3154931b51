import { observable } from '#engine/observable.ts';
import { GoColor, type GoMove } from '#rules/go/model.ts';
import { moveAfter, movesUpTo } from '#rules/stones/line.ts';
import { NO_POINT, otherColor } from '#rules/stones/model.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UIGoBoard } from '../board/go-board.ts';

export enum TryColorMode {
  Alternate = 0,
  Black = 1,
  White = 2,
}

/** Before the first move only the set-up stones remain, carried by a move of number 0. */
function moveAt(last: GoMove | undefined, step: number): GoMove | undefined {
  const found = movesUpTo(last).find(({ index }) => index === step);
  return found ?? (last?.init && { ...moveAfter(undefined, NO_POINT, GoColor.EMPTY), init: last.init, index: 0 });
}

/** Walks a prepared record on a board, and lets the player try stones of his own from any of its moves. */
export class FGoAssist {
  @observable gameMove: GoMove | undefined = undefined;
  /** Answering true keeps a tapped stone off the board. */
  checkCall: ((x: number, y: number, color: GoColor) => boolean) | undefined;
  /** After a tried stone is placed. */
  tapCall: (() => void) | undefined;
  @observable private recordMove: GoMove | undefined = undefined;
  @observable private trial: { last?: GoMove; shown?: GoMove } | undefined = undefined;
  colorMode = TryColorMode.Alternate;
  private startColor = GoColor.BLACK;
  private nextColor: GoColor | undefined;
  private board: UIGoBoard | undefined;
  private changed: (() => void) | undefined;
  private giveTapsBack: (() => void) | undefined;

  /** `changed` is told after every single move; the board is redrawn before. */
  init(last: GoMove | undefined, startColor: GoColor, board: UIGoBoard, changed?: () => void): void {
    this.giveTapsBack?.();
    this.gameMove = last;
    this.recordMove = last;
    this.trial = undefined;
    this.startColor = startColor;
    this.board = board;
    this.changed = changed;
    board.awaitPlay();
    board.drawFromMove(last);
  }

  get boardMove(): GoMove | undefined {
    return this.trial ? this.trial.shown : this.recordMove;
  }

  get currentStep(): number {
    return this.boardMove?.index ?? 0;
  }

  get maxStep(): number {
    return this.lastMove?.index ?? 0;
  }

  get tryMode(): boolean {
    return this.trial !== undefined;
  }

  set tryMode(on: boolean) {
    if (on) {
      this.try(this.recordMove);
    } else {
      this.giveTapsBack?.();
      this.trial = undefined;
      this.onBoardMoveChanged();
    }
  }

  get tryColor(): GoColor {
    if (this.colorMode === TryColorMode.Black) return GoColor.BLACK;
    if (this.colorMode === TryColorMode.White) return GoColor.WHITE;
    return otherColor(this.boardMove?.color ?? GoColor.EMPTY) || this.startColor;
  }

  /** For the next tried stone only. A colour that is already waiting stays. */
  setNextColor(color: GoColor): void {
    this.nextColor ??= color;
  }

  goto(step: number): void {
    if (step < 0 || this.maxStep === 0 || step === this.currentStep) return;
    if (step >= this.maxStep && !this.trial) {
      this.showStep(this.maxStep);
      return;
    }
    const target = Math.min(step, this.maxStep);
    const direction = Math.sign(target - this.currentStep);
    for (let at = this.currentStep; at !== target; at += direction) this.showStep(at + direction);
  }

  try(from: GoMove | undefined): void {
    this.giveTapsBack = this.board?.takeTaps((x, y) => this.clickPos(x, y));
    this.trial = { last: from, shown: from };
    this.onBoardMoveChanged();
  }

  /** Drops the tried stones, and tries anew from the record's move of that number. */
  updateTryMove(step: number): void {
    if (step < (this.gameMove?.index ?? 0)) this.try(moveAt(this.gameMove, step));
  }

  clickPos(x: number, y: number): void {
    const play = { pt: { x, y }, color: this.nextColor ?? this.tryColor };
    if (!this.trial) return;
    if (!this.board?.canMove(play)) {
      uicenter.createWaitBox('当前位置无法下棋');
      return;
    }
    if (this.checkCall?.(x, y, play.color)) return;
    this.nextColor = undefined;
    this.try(moveAfter(this.boardMove, play.pt, play.color));
    this.tapCall?.();
  }

  private get lastMove(): GoMove | undefined {
    return this.trial ? this.trial.last : this.gameMove;
  }

  private showStep(step: number): void {
    const shown = moveAt(this.lastMove, step);
    if (this.trial) this.trial = { ...this.trial, shown };
    else this.recordMove = shown;
    this.onBoardMoveChanged();
  }

  private onBoardMoveChanged(): void {
    this.board?.drawFromMove(this.boardMove);
    this.changed?.();
  }
}
