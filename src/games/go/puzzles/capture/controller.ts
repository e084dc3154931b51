import { checkCode } from '#modes/exams/attempt/reply-check.ts';
import { type AttemptBoard, ServerAttempt } from '#modes/exams/attempt/server-attempt.ts';
import { CSocket } from '#net/socket/socket.ts';
import { seekOwnGame } from '#play/online/own-game.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { CaptureCodes, DCEatEnd, DCEatMove, DCEatQuestion, DCEatReconnection } from '#protocol/go-capture.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIEatPassHall } from './pages.tsx';

export interface EatBoard extends AttemptBoard<DCEatEnd> {
  movePieceFromCmd(cmd: string): void;
  showAnwerUI(): void;
}

/** Capture go, level after level. The server makes every move, and says when the game is over. */
export class CEatGo extends ServerAttempt<DCEatQuestion, DCEatEnd, EatBoard> {
  /** The level that was asked for, until it is answered. */
  private wanted: Partial<CaptureCodes> | undefined;
  /** The level on the board was to be tried again, and the server has refused: nothing runs. */
  private isRefused = false;

  constructor(board: EatBoard) {
    super(board, GameKind.eat);
    this.hear<DCEatReconnection>(GameOp.EXAM_RECONNECTION, ({ bigCode, smallCode }) => {
      if (!this.submission.repeat()) this.reqQuestion(bigCode, smallCode);
    });
    this.hear<DCEatMove>(GameOp.EXAM_MOVE, (move) => this.onExamMove(move), { onRefused: () => board.showAnwerUI() });
  }

  get isRunning(): boolean {
    return !!this.data && !this.result && !this.isRefused;
  }

  reqQuestion(bigCode: string | undefined, smallCode: string | undefined): void {
    this.result = undefined;
    this.isRefused = false;
    this.submission.forget();
    this.wanted = { bigCode, smallCode };
    uicenter.lock(true);
    CSocket.reqQuestion(this.wanted, this.examType);
  }

  reqExamReconnection(): void {
    uicenter.lock(true);
    CSocket.reqExamReconnection({}, this.examType);
  }

  /** False when nothing went out. */
  reqExamMove(bigCode: string, smallCode: string, cmd: string): boolean {
    return CSocket.reqExamMove({ bigCode, smallCode, cmd }, this.examType) !== '';
  }

  reqExamSubmit(): void {
    this.handIn(() => CSocket.reExamSubmit({}, this.examType));
  }

  override onDisable(): void {
    super.onDisable();
    this.data = undefined;
  }

  protected checkCode(message: DGameResp): boolean {
    return checkCode(message, () => this.leave(), '游戏已经结束');
  }

  /** The loss of a life may have gone unheard with the end. */
  protected override leave(): void {
    super.leave();
    void UIEatPassHall.reqHpData();
  }

  /** A level that was asked for without a connection has not begun, so there is nothing to resume. */
  protected override onSocketLogined(): void {
    if (this.wanted) void this.askAgain();
    else super.onSocketLogined();
  }

  /** Beneath a game that has begun meanwhile, the level would only cost a life. */
  private async askAgain(): Promise<void> {
    if (await seekOwnGame(this)) this.leave();
    else if (this.wanted) this.reqQuestion(this.wanted.bigCode, this.wanted.smallCode);
  }

  protected override onExamQuestion(question: DCEatQuestion): void {
    this.wanted = undefined;
    this.countdown.start(Math.floor(question.examineTime / 1000));
    super.onExamQuestion(question);
  }

  protected override onQuestionRefused(): void {
    this.wanted = undefined;
    this.isRefused = true;
  }

  /** The last level's end or refused hand-in may come late. */
  protected override isOvertaken(op: MessageOp): boolean {
    return !!this.wanted && op !== GameOp.EXAM_QUESTION;
  }

  private onExamMove({ cmd, captureNum, aiCaptureNum, surplusNum, aiSurplusNum }: DCEatMove): void {
    this.data &&= { ...this.data, captureNum, aiCaptureNum, surplusNum, aiSurplusNum };
    this.board.movePieceFromCmd(cmd);
  }
}
