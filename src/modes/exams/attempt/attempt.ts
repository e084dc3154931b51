import { stageBus, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { isMissing, tellFailure } from '#net/http/failure.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { EXAM_MARKED, type ExamProgress, type ExamResult } from '#protocol/exams.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import { type AttemptBoard, ServerAttempt } from './server-attempt.ts';

const ASK_AGAIN_MS = 2000;

export type ExamAttemptBoard = AttemptBoard<ExamResult>;

/** One attempt at an exam. */
export abstract class ExamAttempt<Question, Board extends ExamAttemptBoard> extends ServerAttempt<
  Question,
  ExamResult,
  Board
> {
  /** None until the server has answered the begin or the reconnection. */
  @observable examData: ExamProgress | undefined = undefined;
  /** The level that he has asked to begin, until there is an answer. */
  private asked: number | undefined;

  constructor(board: Board, examType: GameKind) {
    super(board, examType);
    this.hear<ExamProgress>(GameOp.EXAM_BEGIN, (body) => this.onExamStart(this.takeProgress(body)), {
      onRefused: (message) => {
        this.asked = undefined;
        this.onStartRefused(message);
      },
    });
    this.hear<ExamProgress>(GameOp.EXAM_RECONNECTION, (body) => this.onExamReconnection(this.takeProgress(body)), {
      onRefused: () => this.leave(),
    });
    this.listen(stageBus, UI_EVENT.UI_BACK_GROUND, () => this.result || this.onForeground());
  }

  protected abstract sendBegin(rank: number): void;
  protected abstract onExamStart(progress: ExamProgress): void;
  protected abstract onExamReconnection(progress: ExamProgress): void;
  /** The app is back from the background, and there is no result yet. */
  protected abstract onForeground(): void;

  reqStartExamine(rank: number): void {
    this.asked = rank;
    this.sendBegin(rank);
  }

  reqExamReconnection(): void {
    if (!this.result) CSocket.reqReconnect(this.examType);
  }

  /** The screen has no exit of its own. */
  protected onStartRefused(_message: DGameResp): void {
    this.board.close();
  }

  /**
   * The end that the server announced while the app was away may have been missed. The player has not asked for this,
   * so he hears only what the server has to say.
   */
  protected async askEndIfOverdue(): Promise<void> {
    if (!this.countdown.isOver) return;
    const reply = await this.askEnd();
    const err = !reply?.ok && reply?.reply?.err;
    if (err && typeof err === 'string') tellFailure(reply, err);
  }

  /** An exam that cannot be resumed, or that is over, may have ended unheard: its result is then still to be shown. */
  protected override isSettled(op: MessageOp, { code }: DGameResp): Promise<boolean> | undefined {
    if (op === GameOp.EXAM_RECONNECTION && !this.examData && this.asked !== undefined) {
      // There is none to resume, so the server has not heard that it was to begin.
      this.reqStartExamine(this.asked);
      return Promise.resolve(true);
    }
    const mayHaveEnded = op === GameOp.EXAM_RECONNECTION || code === GameRespCode.EXAM_OVER;
    return this.examData && mayHaveEnded ? this.isMarked() : undefined;
  }

  /** Asks until there is an answer. */
  private async isMarked(): Promise<boolean> {
    const reply = await this.askEnd();
    if (reply && isMissing(reply)) {
      await this.delay(ASK_AGAIN_MS);
      return this.isMarked();
    }
    return this.result !== undefined;
  }

  private async askEnd() {
    if (!this.examData) return undefined;
    const reply = await this.own(LHttpAPI.reqExamEndInfo(this.examData.recordId, this.examType));
    if (reply.ok && reply.data?.state === EXAM_MARKED) this.onExamEnd(reply.data);
    return reply;
  }

  private takeProgress(progress: ExamProgress): ExamProgress {
    this.examData = progress;
    this.countdown.start(Math.floor(progress.examineTime / 1000));
    return progress;
  }
}
