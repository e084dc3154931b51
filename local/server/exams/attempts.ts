import { GameRespCode } from '#protocol/codes.ts';
import { ADOPTED, EXAM_MARKED, EXAM_RUNNING, type ExamProgress, type ExamResult } from '#protocol/exams.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ExamRow, RunningExam } from '#protocol/replies/exams.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import type { Cancel } from '../clock.ts';
import { type Context, Service } from '../context.ts';
import type { Collection } from '../db.ts';
import { Unfinished } from '../game/unfinished.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';

export interface Mark {
  score: number;
  passed: boolean;
}

export interface Attempt<Paper> {
  recordId: number;
  playerId: string;
  rank: number;
  createTime: number;
  /** By the exam's own clock: see `timeIn`. */
  deadline: number;
  /** Milliseconds of it so far, as last stored. An attempt of an older server has none. */
  elapsed?: number;
  /** The questions and the answers so far, in the game's own terms. */
  paper: Paper;
  result?: Mark & { endTime: number };
}

/**
 * Every attempt at one kind of exam. A game adds the paper and its marking. Timers do not outlive a restart, so an
 * overdue attempt is also marked whenever it is read, and resuming sets the timer anew. Until it is read no time passes.
 */
export abstract class Attempts<Paper> extends Service {
  private readonly attempts: Collection<Attempt<Paper>>;
  private readonly alarms = new Map<number, Cancel>();
  /** For each running attempt that has been read: the clock's `awake` at which `elapsed` would have been 0. */
  private readonly origins = new Map<number, number>();

  constructor(
    ctx: Context,
    readonly kind: GameKind,
  ) {
    super(ctx);
    this.attempts = this.db.collection(`exam_attempts_${kind}`);
    const named = (ids: Iterable<number>) => [...ids].flatMap((recordId) => this.attempts.get(recordId) ?? []);
    ctx.onClose(() => {
      if (!this.db.hasFailed) for (const attempt of named(this.origins.keys())) this.save(attempt);
    });
    // A timetable may have ended it. Else a page on this machine may have kept its connection, and has counted the sleep:
    // it asks for the time at a login.
    this.clock.onLeap(() => {
      for (const { playerId } of named(this.alarms.keys())) if (this.running(playerId)) ctx.service(Hub).drop(playerId);
    });
  }

  /** Refuses a player who may not sit the exam. */
  protected abstract issue(request: SocketRequest): Pick<Attempt<Paper>, 'rank' | 'deadline' | 'paper'>;
  protected abstract mark(attempt: Attempt<Paper>): Mark;
  /** What the game adds to the answer to a begin or a reconnection. */
  protected abstract progress(attempt: Attempt<Paper>): Partial<ExamProgress>;
  /** Runs once, in the transaction that stores the result. */
  protected abstract onMarked(attempt: Attempt<Paper>, mark: Mark): void;

  /** Oldest first. */
  of(playerId: string): Attempt<Paper>[] {
    const attempts = this.attempts.where('playerId', playerId);
    for (const attempt of attempts) if (!attempt.result && this.timeLeft(attempt) === 0) this.finish(attempt);
    return attempts;
  }

  running(playerId: string): Attempt<Paper> | undefined {
    return this.of(playerId).find(({ result }) => !result);
  }

  /** A begin while this kind of exam runs resumes it. */
  begin(request: SocketRequest): ExamProgress {
    const { playerId } = request;
    if (!this.running(playerId)) {
      const createTime = this.clock.now();
      this.db.transaction(() =>
        this.attempts.add((recordId) => ({ recordId, playerId, createTime, ...this.issue(request) })),
      );
    }
    return this.resume(playerId);
  }

  resume(playerId: string): ExamProgress {
    const attempt = this.running(playerId) ?? this.refuseIdle(playerId);
    this.save(attempt);
    return { recordId: attempt.recordId, examineTime: this.timeLeft(attempt), ...this.progress(attempt) };
  }

  /** The running attempt that a request names as its group. */
  named({ playerId, groupId }: SocketRequest): Attempt<Paper> {
    const attempt = this.running(playerId);
    return attempt && String(attempt.recordId) === groupId ? attempt : this.refuseIdle(playerId);
  }

  /** Stores a changed paper or deadline. */
  save(attempt: Attempt<Paper>): void {
    const { recordId, playerId, createTime } = attempt;
    attempt.elapsed = this.timeIn(attempt) - createTime;
    this.attempts.put(recordId, attempt);
    this.setAlarm(recordId, this.timeLeft(attempt), () => this.of(playerId));
  }

  /** Marks the paper. The player hears of it after `pause`, which leaves time to see the last move. */
  finish(attempt: Attempt<Paper>, pause = 0): ExamResult {
    const { recordId, playerId, createTime, deadline } = attempt;
    const mark = this.mark(attempt);
    const time = this.timeIn(attempt);
    const overdue = Math.max(0, time - deadline);
    attempt.elapsed = time - overdue - createTime;
    attempt.result = { ...mark, endTime: this.clock.now() - overdue };
    this.origins.delete(recordId);
    this.db.transaction(() => this.onMarked(this.attempts.put(recordId, attempt), mark));
    const body = resultOf(attempt, mark);
    const end = { op: GameOp.EXAM_END, kind: this.kind, groupId: String(recordId), body };
    this.setAlarm(recordId, pause, () => this.ctx.service(Hub).push(playerId, end));
    return body;
  }

  timeLeft(attempt: Attempt<Paper>): number {
    return Math.max(0, attempt.deadline - this.timeIn(attempt));
  }

  /** The exam's own clock stands still while the machine sleeps or the server is down, and stops at the end. */
  protected timeIn({ recordId, createTime, elapsed, result }: Attempt<Paper>): number {
    if (result) return createTime + (elapsed ?? result.endTime - createTime);
    const awake = this.clock.awake();
    const origin = this.origins.get(recordId) ?? awake - (elapsed ?? this.clock.now() - createTime);
    this.origins.set(recordId, origin);
    return createTime + awake - origin;
  }

  runningState(playerId: string): RunningExam {
    const attempt = this.running(playerId);
    return attempt ? { state: EXAM_RUNNING, examineTime: this.timeLeft(attempt) } : { state: 0 };
  }

  endInfo(playerId: string, recordId: number): ReplyOf<'reqExamEndInfo'> {
    const attempt = this.of(playerId).find((each) => each.recordId === recordId) ?? refuse('考核记录不存在');
    const { result } = attempt;
    return { ...resultOf(attempt, result ?? { score: 0, passed: false }), state: result ? EXAM_MARKED : EXAM_RUNNING };
  }

  /** The marked attempts, newest first. */
  rows(playerId: string): ExamRow[] {
    const attempts = this.of(playerId);
    const rows = attempts.flatMap((attempt, index) => {
      const { createTime, rank, result } = attempt;
      if (!result) return [];
      const examineType = Number(attempts.slice(0, index).some((earlier) => earlier.rank === rank));
      return { ...resultOf(attempt, result), createTime, timeSpent: this.timeIn(attempt) - createTime, examineType };
    });
    return rows.reverse();
  }

  /** What the lobby offers to go back to. */
  unfinished(playerId: string): UnfinishedGame | undefined {
    const attempt = this.running(playerId);
    return attempt && { type: this.kind, rank: attempt.rank };
  }

  forget(playerId: string): void {
    this.attempts.removeWhere('playerId', playerId);
  }

  private setAlarm(recordId: number, delay: number, task: () => unknown): void {
    this.alarms.get(recordId)?.();
    const ring = () => {
      this.alarms.delete(recordId);
      task();
    };
    this.alarms.set(recordId, this.clock.after(delay, ring));
  }

  private refuseIdle(playerId: string): never {
    if (this.of(playerId).length === 0) refuse('没有正在进行的考核');
    refuse('考核已经结束', GameRespCode.EXAM_OVER);
  }
}

function resultOf({ rank }: Attempt<unknown>, { score, passed }: Mark): ExamResult {
  return { rank, score, adopt: passed ? ADOPTED : 0 };
}

type AnyAttempts = Pick<Attempts<unknown>, 'begin' | 'resume' | 'unfinished' | 'endInfo' | 'forget'>;

/** The kinds of exam that this server holds. */
export class ExamKinds extends Service {
  private readonly stores = new Map<number, () => AnyAttempts>();

  /** Answers the begin, the reconnection, the end info and the lobby's question for one kind. */
  add(kind: GameKind, store: () => AnyAttempts): void {
    const { ctx } = this;
    const hub = ctx.service(Hub);
    this.stores.set(kind, store);
    hub.handle(GameOp.EXAM_BEGIN, (request) => request.reply(store().begin(request)), [kind]);
    hub.handle(GameOp.EXAM_RECONNECTION, (request) => request.reply(store().resume(request.playerId)), [kind]);
    ctx.service(Unfinished).addSoloSource((playerId) => store().unfinished(playerId));
    ctx.service(Players).deleted.add((playerId) => store().forget(playerId));
  }

  get(kind: number): AnyAttempts {
    return this.stores.get(kind)?.() ?? refuse('考核记录不存在');
  }
}
