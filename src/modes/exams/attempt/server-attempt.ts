import { EXAM_EVENT, SOCKET_EVENT, stageBus } from '#core/events.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { hear } from '#net/socket/hear.ts';
import { Said } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';

/** The play screen, as its attempt sees it. */
export interface AttemptBoard<Result> {
  /** Shows the attempt's question. */
  initUIFromData(): void;
  /** Brings the screens below up to date with an attempt that has ended. */
  refreshHall(): void;
  showEnd(result: Result): void;
  close(): void;
}

interface Hearing {
  /** False for a message that belongs to something else. */
  isOwn?: (message: DGameResp) => boolean;
  onRefused?: (message: DGameResp) => void;
}

/** An exam's kind is its game's kind followed by two digits. */
const gameOfExam = (kind: GameKind) => Math.floor(kind / 100);

/**
 * Something that a player tries alone over the exam operations, for one showing of its play screen. The server holds the
 * questions, the time and the verdict. After the result no message counts, until another question is asked for.
 */
export abstract class ServerAttempt<Question, Result, Board extends AttemptBoard<Result>> extends Owner {
  /** The question on show. */
  @observable data: Question | undefined = undefined;
  @observable result: Result | undefined = undefined;
  readonly countdown = new Countdown(this, wallTime);
  protected readonly submission = new Said(this);

  constructor(
    protected readonly board: Board,
    readonly examType: GameKind,
  ) {
    super();
    this.hear<Question>(GameOp.EXAM_QUESTION, (question) => this.onExamQuestion(question), {
      onRefused: () => this.onQuestionRefused?.(),
    });
    for (const op of [GameOp.EXAM_SUBMIT, GameOp.EXAM_END] as const) {
      this.hear<Result>(op, (result) => this.onExamEnd(result));
    }
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.result || this.onSocketLogined());
  }

  abstract reqExamReconnection(): void;
  /** Tells the player of a reply that is not good. */
  protected abstract checkCode(message: DGameResp): boolean;
  protected onQuestionRefused?(): void;
  /** Another question has been asked for since: such a message is about the last one. */
  protected isOvertaken?(op: MessageOp): boolean;
  /** Asked first of all after a refusal: with true nothing more comes of it. */
  protected isSettled?(op: MessageOp, message: DGameResp): Promise<boolean> | undefined;

  /** He has ended it himself, and the verdict has yet to come. */
  get isHandingIn(): boolean {
    return this.submission.isOpen && !this.result;
  }

  onDisable(): void {
    this.release();
    uicenter.lock(false);
  }

  /** The player goes before he has heard of a beginning. The server may know of one. */
  abandon(): void {
    this.board.close();
    stageBus.event(EXAM_EVENT.EXAM_LEFT);
  }

  /** For an attempt that has ended without a result to show. */
  protected leave(): void {
    this.board.refreshHall();
    this.board.close();
  }

  protected handIn(send: () => string): void {
    this.submission.say(GameOp.EXAM_SUBMIT, send);
  }

  protected onSocketLogined(): void {
    this.reqExamReconnection();
  }

  protected onExamQuestion(question: Question): void {
    this.data = question;
    this.board.initUIFromData();
  }

  protected onExamEnd(result: Result): void {
    if (this.result) return;
    this.countdown.stopTimer();
    this.result = result;
    this.board.refreshHall();
    this.board.showEnd(result);
  }

  /**
   * Every message of this attempt lifts the lock, whatever its code, as its end may come in place of an answer. One
   * operation has another body in each game, so the listener names the type that its server promises.
   */
  protected hear<Body>(op: MessageOp, use: (body: Body, message: DGameResp) => void, hearing: Hearing = {}): void {
    const kinds = [this.examType, gameOfExam(this.examType), GameKind.unknown];
    const judge = (body: Body | undefined, message: DGameResp) => {
      if (this.result) return;
      if (!this.checkCode(message)) hearing.onRefused?.(message);
      else if (body) use(body, message);
    };
    hear<MessageOp, Body>(this, op, (body, message, kind) => {
      if (!kinds.includes(kind) || hearing.isOwn?.(message) === false || this.isOvertaken?.(op)) return;
      uicenter.lock(false);
      const settled = message.code !== GameRespCode.SUCCESS && !this.result && this.isSettled?.(op, message);
      if (settled) void settled.then((isSettled) => isSettled || judge(body, message));
      else judge(body, message);
    });
  }
}
