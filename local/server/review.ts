import type { Context } from './context.ts';
import type { Collection } from './db.ts';
import { refuse } from './reply.ts';

export const REVIEW_MS = 5 * 60_000;

interface Case {
  key: string;
  due: number;
}

/**
 * Whatever waits for the staff: an application, a parcel, a payout. Nobody staffs this server, so a case that no test
 * control has decided passes by itself. Waiting cases outlive a restart.
 */
export class Review {
  private readonly cases: Collection<Case>;

  /** `onVerdict` runs once for a case, in a transaction. A `reason` means that it is refused. */
  constructor(
    private readonly ctx: Context,
    name: string,
    private readonly onVerdict: (key: string, reason: string) => void,
    private readonly waitMs = REVIEW_MS,
  ) {
    this.cases = ctx.db.collection(`review_${name}`);
    for (const waiting of this.cases.all()) this.passInTime(waiting);
  }

  open(key: string): void {
    this.passInTime(this.cases.put(key, { key, due: this.ctx.clock.now() + this.waitMs }));
  }

  decide(key: string, reason = ''): void {
    this.ctx.db.transaction(() => {
      if (!this.cases.remove(key)) refuse('没有待审核的申请');
      this.onVerdict(key, reason);
    });
  }

  withdraw(key: string): void {
    this.cases.remove(key);
  }

  private passInTime({ key, due }: Case): void {
    const { clock } = this.ctx;
    clock.at(due, () => this.cases.get(key)?.due === due && this.decide(key));
  }
}
