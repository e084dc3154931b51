/*
 * Keeps certificates that players upload until they are accepted or refused. `submit` stores an
 * audit and opens a review for the player; `decide` goes to that review, whose callback `settle`
 * writes the verdict onto the waiting audit. The two subclasses share all of this and differ in
 * the name of their collection and review.
 */
import { AuditStatus, type ERankType } from '#protocol/sudoku-exams.ts';
import { type Context, Service } from '../../context.ts';
import type { Collection } from '../../db.ts';
import type { Params } from '../../params.ts';
import { Pictures } from '../../pictures/pictures.ts';
import { refuse } from '../../reply.ts';
import { Review } from '../../review.ts';

interface Claim {
  rank: number;
  area?: ERankType;
}

export interface Audit extends Claim {
  auditId: number;
  playerId: string;
  name: string;
  idCard: string;
  pic: string;
  createTime: number;
  status: AuditStatus;
  remarks?: string;
  /** Its result has been shown to the player. */
  isRead: boolean;
}

export const isUnread = ({ status, isRead }: Audit) => status !== AuditStatus.waiting && !isRead;

/** Certificates from elsewhere, uploaded for the staff to look at. A player has one waiting at a time. */
abstract class Audits extends Service {
  private readonly audits: Collection<Audit>;
  private readonly review: Review;

  constructor(ctx: Context, name: string) {
    super(ctx);
    this.audits = this.db.collection(name);
    // Reviews go by player and not by audit, which is enough while a player has one audit waiting.
    this.review = new Review(ctx, name, (playerId, reason) => this.settle(playerId, reason));
  }

  /** Oldest first. */
  of(playerId: string): Audit[] {
    return this.audits.where('playerId', playerId);
  }

  submit(playerId: string, claim: Claim, params: Params): void {
    // Read before the transaction, so a missing picture is refused while the earlier audit still
    // waits.
    const form = {
      name: params.text('name', 20),
      idCard: params.text('idCard', 30),
      pic: this.ctx.service(Pictures).stored(params.optionalText('pic') ?? refuse('请上传证书')),
    };
    const fresh = { createTime: this.clock.now(), status: AuditStatus.waiting, isRead: false };
    this.db.transaction(() => {
      // Has to come before the add: with no earlier audit waiting, `settle` would otherwise find
      // the new one and refuse it. The old one is marked as read, since the player caused this
      // result.
      this.settle(playerId, '已重新上传，本次审核撤销', true);
      this.audits.add((auditId) => ({ auditId, playerId, ...claim, ...form, ...fresh }));
      this.review.open(playerId);
    });
  }

  decide(playerId: string, reason?: string): void {
    this.review.decide(playerId, reason);
  }

  markRead(audit: Audit): void {
    // A waiting audit is left alone, so its later verdict still counts as unread.
    if (isUnread(audit)) this.audits.put(audit.auditId, { ...audit, isRead: true });
  }

  forget(playerId: string): void {
    this.review.withdraw(playerId);
    this.audits.removeWhere('playerId', playerId);
  }

  /**
   * Empty remarks mean a pass and any text is the reason for a refusal. Without a waiting audit
   * nothing changes.
   */
  private settle(playerId: string, remarks: string, isRead = false): void {
    const audit = this.of(playerId).find(({ status }) => status === AuditStatus.waiting);
    const status = remarks ? AuditStatus.refused : AuditStatus.passed;
    if (audit) this.audits.put(audit.auditId, { ...audit, status, remarks, isRead });
  }
}

/** A passed one opens a rank's mock exams. */
export class PermitAudits extends Audits {
  constructor(ctx: Context) {
    super(ctx, 'sudoku_permit_audits');
  }
}

/** A passed one gives the player a level rank. */
export class RankAudits extends Audits {
  constructor(ctx: Context) {
    super(ctx, 'sudoku_rank_audits');
  }
}
