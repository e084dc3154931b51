import type { ExamGame } from '#protocol/exams.ts';
import { LevelStatus, NO_TRIES } from '#protocol/exams.ts';
import type { ExamState } from '#protocol/replies/exams.ts';
import { DAY } from '../calendar.ts';
import type { Context } from '../context.ts';
import { refuse } from '../reply.ts';
import type { Attempt, Mark } from './attempts.ts';
import { Certificates } from './certificates.ts';
import { Examinees } from './examinees.ts';
import { Tries } from './tries.ts';

interface LadderTerms {
  game: ExamGame;
  /** In the order in which they are taken. */
  ranks: readonly number[];
  /** From a pass to the next level's exam. */
  waitDays: number;
  attemptsOf(playerId: string): readonly Attempt<unknown>[];
}

/** Graded levels that are passed one after the other. A try is spent at the end of an attempt, so a hall can resume it. */
export class Ladder {
  constructor(
    private readonly ctx: Context,
    private readonly terms: LadderTerms,
  ) {}

  state(playerId: string): Required<ExamState> {
    const { game, ranks, attemptsOf } = this.terms;
    const attempts = attemptsOf(playerId);
    const count = this.ctx.service(Tries).count(playerId, game);
    const next = this.nextRank(playerId);
    const statusOf = (rank: number): LevelStatus => {
      const last = attempts.findLast((attempt) => attempt.rank === rank)?.result;
      if (last?.passed) return LevelStatus.passed;
      if (rank !== next) return LevelStatus.locked;
      if (!last) return LevelStatus.open;
      return count > 0 ? LevelStatus.retake : LevelStatus.noTries;
    };
    return { count, data: ranks.map((rank) => ({ rank, status: statusOf(rank) })) };
  }

  /** None once every level is passed. */
  nextRank(playerId: string): number | undefined {
    return this.terms.ranks[this.passes(playerId).length];
  }

  /** Refuses a player who may not sit that level now. */
  admit(playerId: string, rank: number): void {
    const { game, waitDays } = this.terms;
    const passes = this.passes(playerId);
    if (passes.some((pass) => pass.rank === rank)) refuse('你已通过考核无需再次考核');
    if (rank !== this.nextRank(playerId)) refuse('请先通过之前级别的考核');
    this.ctx.service(Examinees).get(playerId, game);
    const wait = (passes.at(-1)?.result?.endTime ?? 0) + waitDays * DAY - this.ctx.clock.now();
    if (wait > 0) refuse(`通过考核${waitDays}天后才能参加下一级别的考核，还需等待${Math.ceil(wait / DAY)}天`);
    if (this.ctx.service(Tries).count(playerId, game) <= 0) refuse('当前无考核次数', NO_TRIES);
  }

  settle({ playerId, rank }: Attempt<unknown>, { passed }: Mark): void {
    const { game } = this.terms;
    this.ctx.service(Tries).add(playerId, game, -1);
    if (passed) this.ctx.service(Certificates).award({ playerId, game, rank, level: String(rank) });
  }

  private passes(playerId: string): Attempt<unknown>[] {
    return this.terms.attemptsOf(playerId).filter(({ result }) => result?.passed);
  }
}
