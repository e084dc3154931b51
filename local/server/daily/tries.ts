import {
  type DailyAttempt,
  type DailyDay,
  type DailyHistoryRow,
  type DailyKind,
  QuestionState,
  TryStatus,
} from '#protocol/replies/daily.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { dayOf } from '../calendar.ts';
import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Champions } from './champions.ts';
import { attemptOf, isRecent, keyOf, type Question, questionOf, questionsOf, refOf } from './questions.ts';

const FREE_TRIES = 3;
const TRY_PRICE = 500;

/** A player's tries in one game. */
interface Allowance {
  playerId: string;
  /** The day on which `free` was counted. */
  day: number;
  free: number;
  bought: number;
}

/** How a player stands with a question that he has started. */
interface Progress {
  playerId: string;
  kind: DailyKind;
  questionId: number;
  /** The first time: he has known the puzzle since. */
  startedAt: number;
  /** The latest time. */
  triedAt?: number;
  isRunning: boolean;
  /** None before the first submission. Once solved, it stays so. */
  status?: TryStatus;
}

/** The daily puzzles of all games: hands tries out and takes their answers. */
export class DailyTries extends Service {
  private readonly allowances = this.db.collection<Allowance>('daily_allowances');
  private readonly progress = this.db.collection<Progress>('daily_progress');
  private readonly players = this.ctx.service(Players);

  /** One that the day's list offers, or his history. */
  question(playerId: string, kind: DailyKind, id: number): Question {
    const question = questionOf(kind, id);
    const isListed = isRecent(question.day, this.today) || this.progress.get(keyOf(playerId, question));
    return isListed ? question : refuse('题目不存在');
  }

  day(playerId: string, kind: DailyKind): DailyDay {
    const house = this.players.house();
    const dailyQuestions = questionsOf(kind, this.today).map((question) => ({
      ...refOf(question),
      currentStatus: this.stateOf(playerId, question),
      name: question.id % 2 ? house[question.id % house.length]?.nickName : '',
    }));
    return { dailyQuestions, freeNum: this.allowance(playerId, kind).free, maxFreeNum: FREE_TRIES };
  }

  /** Refuses when a start would have to be paid for. */
  check(playerId: string, question: Question): void {
    this.afterStart(playerId, question);
  }

  buy(playerId: string, kind: DailyKind): void {
    const allowance = this.allowance(playerId, kind);
    this.db.transaction(() => {
      this.players.debit(playerId, 'goldCoin', TRY_PRICE, { type: DMallSignType.DAILY_PRACTICE, chessType: kind });
      this.allowances.put(`${playerId}:${kind}`, { ...allowance, bought: allowance.bought + 1 });
    });
  }

  start(playerId: string, question: Question): DailyAttempt {
    const { kind, id: questionId } = question;
    const key = keyOf(playerId, question);
    const before = this.progress.get(key);
    const now = this.clock.now();
    const startedAt = before?.startedAt ?? now;
    const triedAt = before?.isRunning ? before.triedAt : now;
    this.db.transaction(() => {
      this.allowances.put(`${playerId}:${kind}`, this.afterStart(playerId, question));
      this.progress.put(key, { ...before, playerId, kind, questionId, startedAt, triedAt, isRunning: true });
    });
    return attemptOf(question);
  }

  submit(playerId: string, question: Question, claim: TryStatus, answer: string): void {
    const key = keyOf(playerId, question);
    const progress = this.progress.get(key);
    if (!progress?.isRunning) refuse('该题目尚未开始');
    const moves = claim === TryStatus.solved ? (question.puzzle.judge(answer) ?? refuse('答案不正确')) : undefined;
    const wasSolved = progress.status === TryStatus.solved;
    const seconds = Math.max(1, Math.round((this.clock.now() - progress.startedAt) / 1000));
    this.db.transaction(() => {
      this.progress.put(key, { ...progress, isRunning: false, status: wasSolved ? TryStatus.solved : claim });
      if (moves === undefined || wasSolved) return;
      this.ctx.service(Champions).enter(question, { playerId, answer, moves, seconds });
    });
  }

  /** The latest try first. */
  history(playerId: string, kind: DailyKind, status: TryStatus): DailyHistoryRow[] {
    return this.progress
      .where('playerId', playerId)
      .filter((progress) => progress.kind === kind && progress.status === status)
      .sort((a, b) => (b.triedAt ?? b.startedAt) - (a.triedAt ?? a.startedAt))
      .map(({ questionId }) => ({ ...refOf(questionOf(kind, questionId)), status }));
  }

  forget(playerId: string): void {
    this.allowances.removeWhere('playerId', playerId);
    this.progress.removeWhere('playerId', playerId);
  }

  private get today(): number {
    return dayOf(this.clock.now());
  }

  private stateOf(playerId: string, question: Question): QuestionState {
    const progress = this.progress.get(keyOf(playerId, question));
    if (!progress) return QuestionState.untried;
    return progress.status === TryStatus.solved ? QuestionState.over : QuestionState.started;
  }

  private allowance(playerId: string, kind: DailyKind): Allowance {
    const kept = this.allowances.get(`${playerId}:${kind}`);
    return kept?.day === this.today ? kept : { playerId, day: this.today, free: FREE_TRIES, bought: kept?.bought ?? 0 };
  }

  /**
   * What a start would leave: a solved question is free, and so is a try that has no end yet, as its start may have been
   * lost on the way. The day's free tries go before bought ones.
   */
  private afterStart(playerId: string, question: Question): Allowance {
    const allowance = this.allowance(playerId, question.kind);
    const { free, bought } = allowance;
    const progress = this.progress.get(keyOf(playerId, question));
    if (progress?.isRunning || progress?.status === TryStatus.solved) return allowance;
    if (free > 0) return { ...allowance, free: free - 1 };
    return bought > 0 ? { ...allowance, bought: bought - 1 } : refuse('今日免费次数已用完');
  }
}
