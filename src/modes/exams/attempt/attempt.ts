import { SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { EXAM_MARKED, type ExamProgress, type ExamResult } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp, type MessageOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { bodyAs } from './reply-check.ts';

/** The play screen, as its attempt sees it. */
export interface AttemptBoard {
  initUIFromData(): void;
  showEnd(result: ExamResult): void;
  close(): void;
}

interface Hearing {
  /** False for a message that belongs to something else. */
  isOwn?: (message: DGameResp) => boolean;
  onRefused?: (message: DGameResp) => void;
}

/** An exam's kind is its game's kind followed by two digits. */
const gameOfExam = (kind: GameKind) => Math.floor(kind / 100);

/** One attempt at an exam, for one showing of its play screen. The server holds the paper, the time and the verdict. */
export abstract class ExamAttempt<Question, Board extends AttemptBoard> extends Owner {
  /** None until the server has answered the begin or the reconnection. */
  @observable examData: ExamProgress | undefined = undefined;
  /** The question on show. */
  @observable data: Question | undefined = undefined;
  @observable result: ExamResult | undefined = undefined;
  readonly countdown = new Countdown(this, wallTime);

  constructor(
    protected readonly board: Board,
    readonly examType: GameKind,
  ) {
    super();
    this.hear<ExamProgress>(GameOp.EXAM_BEGIN, (body) => this.onExamStart(this.takeProgress(body)), {
      onRefused: (message) => this.onStartRefused(message),
    });
    this.hear<ExamProgress>(GameOp.EXAM_RECONNECTION, (body) => this.onExamReconnection(this.takeProgress(body)), {
      onRefused: () => board.close(),
    });
    this.hear<Question>(GameOp.EXAM_QUESTION, (question) => this.onExamQuestion(question));
    for (const op of [GameOp.EXAM_SUBMIT, GameOp.EXAM_END] as const) {
      this.hear<ExamResult>(op, (result) => this.onExamEndInfo(result));
    }
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.onSocketLogined());
    this.listen(stageBus, UI_EVENT.UI_BACK_GROUND, () => this.result || this.onForeground());
  }

  abstract reqStartExamine(rank: number): void;
  /** Tells the player of a reply that is not good. */
  protected abstract checkCode(message: DGameResp): boolean;
  protected abstract onExamStart(progress: ExamProgress): void;
  protected abstract onExamReconnection(progress: ExamProgress): void;
  /** The app is back from the background, and there is no result yet. */
  protected abstract onForeground(): void;

  reqExamReconnection(): void {
    if (!this.result) CSocket.reqReconnect(this.examType);
  }

  onDisable(): void {
    this.release();
    uicenter.lock(false);
  }

  /** The screen has no exit of its own. */
  protected onStartRefused(_message: DGameResp): void {
    this.board.close();
  }

  protected onSocketLogined(): void {
    this.reqExamReconnection();
  }

  protected onExamQuestion(question: Question): void {
    this.data = question;
    this.board.initUIFromData();
  }

  /** Every message of this attempt lifts the lock, whatever its code. After the result none counts. */
  protected hear<Body>(op: MessageOp, use: (body: Body, message: DGameResp) => void, hearing: Hearing = {}): void {
    const kinds = [this.examType, gameOfExam(this.examType), GameKind.unknown];
    this.listen(CSocket, FConst.gameEvent.get(op), (message, kind) => {
      if (!kinds.includes(kind) || hearing.isOwn?.(message) === false) return;
      uicenter.lock(false);
      if (this.result) return;
      if (!this.checkCode(message)) return hearing.onRefused?.(message);
      const body = bodyAs<Body>(op, message);
      if (body) use(body, message);
    });
  }

  /**
   * The end that the server announced while the app was away may have been missed. The player has not asked for this,
   * so he hears only what the server has to say.
   */
  protected async askEndIfOverdue(): Promise<void> {
    if (!this.examData || !this.countdown.isOver) return;
    const reply = await this.own(LHttpAPI.reqExamEndInfo(this.examData.recordId, this.examType));
    if (!reply.ok) {
      const err = reply.reply?.err;
      if (err && typeof err === 'string') tellFailure(reply, err);
    } else if (reply.data?.state === EXAM_MARKED) this.onExamEndInfo(reply.data);
  }

  private takeProgress(progress: ExamProgress): ExamProgress {
    this.examData = progress;
    this.countdown.start(Math.floor(progress.examineTime / 1000));
    return progress;
  }

  private onExamEndInfo(result: ExamResult): void {
    if (this.result) return;
    this.countdown.stopTimer();
    this.result = result;
    this.board.showEnd(result);
  }
}
