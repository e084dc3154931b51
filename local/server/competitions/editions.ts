import { DAY, HOUR } from '../calendar.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { BETWEEN_ROUNDS, FIRST_ROUND_AFTER, FORMATS, type Plan } from './plan.ts';
import { planOf } from './plans.ts';

export interface Period {
  startAt: number;
  endAt: number;
}

/** One holding of a competition. */
export interface Edition {
  code: string;
  key: string;
  number: number;
  createdAt: number;
  /** `open` waits for its first entrant, `waiting` for the next round. */
  phase: 'open' | 'waiting' | 'playing' | 'ended';
  /** When the next round begins, or the running one can no longer be entered. */
  dueAt: number;
  /** The rounds that have begun. A running one has the end that is expected. */
  rounds: Period[];
}

export const titleOf = ({ key, number }: Edition) => planOf(key).title + (number > 1 ? `（第${number}届）` : '');

export const takesEntries = ({ phase, rounds }: Edition) => phase !== 'ended' && rounds.length === 0;

export class Editions extends Service {
  private readonly editions = this.db.collection<Edition>('competition_editions');

  find(code: string | undefined): Edition | undefined {
    return this.editions.get(code ?? '');
  }

  get(code: string): Edition {
    return this.find(code) ?? refuse('赛事不存在');
  }

  running(): Edition[] {
    return [...this.editions.where('phase', 'waiting'), ...this.editions.where('phase', 'playing')];
  }

  /** The edition that the lists show. When one has ended the next opens, unless the plan is of the past. */
  current(plan: Plan): Edition {
    const last = this.editions.where('key', plan.key).at(-1);
    if (last && (last.phase !== 'ended' || plan.daysAgo)) return last;
    const number = (last?.number ?? 0) + 1;
    const fresh = { code: `${plan.key}-${number}`, key: plan.key, number, dueAt: 0 };
    if (!plan.daysAgo) return this.save({ ...fresh, createdAt: this.clock.now(), phase: 'open', rounds: [] });
    const startAt = Math.floor(this.clock.now() / HOUR) * HOUR - plan.daysAgo * DAY;
    const { rounds: length, lasts } = FORMATS[plan.format];
    const rounds = Array.from({ length }, (_, day) => ({
      startAt: startAt + day * DAY,
      endAt: startAt + day * DAY + lasts,
    }));
    return this.save({ ...fresh, createdAt: startAt - 7 * DAY, phase: 'ended', rounds });
  }

  /** The latest with a round that has begun. */
  lastPlayed({ key }: Plan): Edition | undefined {
    return this.editions.where('key', key).findLast(({ rounds }) => rounds.length > 0);
  }

  save(edition: Edition): Edition {
    return this.editions.put(edition.code, edition);
  }

  /** All its rounds: those still to come as they would fall if it went on from now. */
  schedule({ key, phase, dueAt, rounds }: Edition): Period[] {
    const { rounds: count, lasts } = FORMATS[planOf(key).format];
    const periods = [...rounds];
    let startAt = phase === 'waiting' ? dueAt : this.clock.now() + FIRST_ROUND_AFTER;
    if (phase === 'playing') startAt = (rounds.at(-1)?.endAt ?? 0) + BETWEEN_ROUNDS;
    for (; periods.length < count; startAt += lasts + BETWEEN_ROUNDS) periods.push({ startAt, endAt: startAt + lasts });
    return periods;
  }

  period(edition: Edition): Period {
    const rounds = this.schedule(edition);
    return { startAt: rounds[0]?.startAt ?? 0, endAt: rounds.at(-1)?.endAt ?? 0 };
  }
}
