/*
 * Keeps partner applications and withdrawals in two collections and derives income, level and
 * balance from them at each request. Approval stamps `approvedAt`, from which the sales are
 * generated, so no income is stored. A withdrawal is checked against the derived record, saved as
 * applied and put under review; settling it either refuses it, which frees the amount, or credits
 * the wallet. Texts given by a review decide the outcome: an empty one approves, any other is the
 * reason for refusal.
 */
import { toCents, toYuan } from '#protocol/money.ts';
import type { PromotionStatus } from '#protocol/replies/lobby.ts';
import {
  ApplicationStatus,
  FROZEN,
  type PartnerRecord,
  type WithdrawalMessage,
  WithdrawalStatus,
} from '#protocol/replies/partners.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { Review } from '../review.ts';
import { Wallets } from '../wallet/wallets.ts';
import { inventedSales, type Sale, tierOf } from './sales.ts';

type Applicant = Record<'name' | 'mobile' | 'certificate', string>;

interface Partner extends Applicant, PromotionStatus {
  /**
   * Set on approval. Its presence, not the status, decides whether the partner has sales.
   */
  approvedAt?: number;
  frozen?: boolean;
}

interface Withdrawal extends WithdrawalMessage {
  id: number;
  playerId: string;
}

/** Applications, each partner's income, and its withdrawals into the wallet. */
export class Partners extends Service {
  private readonly partners = this.db.collection<Partner>('partners');
  private readonly withdrawals = this.db.collection<Withdrawal>('partner_withdrawals');
  /**
   * The review is keyed by player id, since a player has one application record at a time.
   */
  readonly admission = new Review(this.ctx, 'partners', (playerId, des) =>
    this.change(
      playerId,
      des
        ? { status: ApplicationStatus.rejected, des }
        : { status: ApplicationStatus.approved, approvedAt: this.clock.now() },
    ),
  );
  /**
   * Keyed by withdrawal id, because one partner can have several requests waiting at once.
   */
  private readonly payout = new Review(this.ctx, 'partner_withdrawals', (id, des) => this.settle(id, des));

  statusOf(playerId: string): PromotionStatus | null {
    const partner = this.partners.get(playerId);
    return partner ? { status: partner.status, des: partner.des } : null;
  }

  /**
   * A rejected applicant may try again. The new record replaces the old one whole, so the earlier
   * reason for rejection disappears with it.
   */
  apply(playerId: string, applicant: Applicant): void {
    const status = this.statusOf(playerId)?.status;
    if (status === ApplicationStatus.inReview) refuse('您的申请正在审核中');
    if (status === ApplicationStatus.approved) refuse('您已经是合伙人');
    // Record and review are created together: without its review an application would stay in
    // review and block every later attempt.
    this.db.transaction(() => {
      this.partners.put(playerId, { ...applicant, status: ApplicationStatus.inReview });
      this.admission.open(playerId);
    });
  }

  /** Newest first; none for whoever is no partner. */
  salesOf(playerId: string): Sale[] {
    const approvedAt = this.partners.get(playerId)?.approvedAt;
    return approvedAt === undefined ? [] : inventedSales(approvedAt);
  }

  /** In yuan, from the sales paid at or after `since`. */
  income(playerId: string, since = 0): number {
    const sales = this.salesOf(playerId).filter(({ entry }) => entry.payTime >= since);
    return toYuan(sales.reduce((sum, { cents }) => sum + cents, 0));
  }

  record(playerId: string): PartnerRecord {
    const totalRevenue = this.income(playerId);
    // Waiting requests count as taken along with credited ones, so the same income can't be
    // requested twice.
    const taken = this.messagesOf(playerId).filter(({ status }) => status !== WithdrawalStatus.refused);
    // Subtracts in whole cents to keep fractions of a yuan from drifting. With 500 yuan earned,
    // 200 credited and 100 refused, 300 is left.
    const left = taken.reduce((cents, { withdrawAmount }) => cents - toCents(withdrawAmount), toCents(totalRevenue));
    // Refunded cards earn no cents and don't count towards the level. With no sales the result is
    // still level 1.
    const { level } = tierOf(this.salesOf(playerId).filter(({ cents }) => cents > 0).length);
    return {
      totalRevenue,
      withdrawable: toYuan(left),
      level,
      status: this.partners.get(playerId)?.frozen ? FROZEN : 0,
    };
  }

  withdraw(playerId: string, withdrawAmount: number): void {
    const { withdrawable, status } = this.record(playerId);
    if (status === FROZEN) refuse('提现已冻结，请联系客服');
    // An amount finer than a cent changes on the way through cents and back, so 0.001 is refused
    // along with zero and negative amounts.
    if (withdrawAmount <= 0 || toYuan(toCents(withdrawAmount)) !== withdrawAmount) refuse('提现金额不正确');
    if (withdrawAmount > withdrawable) refuse('超出可提现金额');
    const request = { playerId, withdrawAmount, createTime: this.clock.now(), status: WithdrawalStatus.applied };
    // The collection assigns the id, which then names the review. One transaction covers both, so
    // no request is stored without a review to settle it.
    this.db.transaction(() => this.payout.open(String(this.withdrawals.add((id) => ({ id, ...request })).id)));
  }

  /** Newest first. */
  messagesOf(playerId: string): WithdrawalMessage[] {
    const own = this.withdrawals.where('playerId', playerId).reverse();
    return own.map(({ createTime, withdrawAmount, status, des }) => ({ createTime, withdrawAmount, status, des }));
  }

  /** Decides the oldest withdrawal that waits. */
  decideWithdrawal(playerId: string, reason?: string): void {
    // The collection yields older requests first, so the first match is the oldest; `messagesOf`
    // reverses the same order.
    const waiting = this.withdrawals
      .where('playerId', playerId)
      .find(({ status }) => status === WithdrawalStatus.applied);
    this.payout.decide(String(waiting?.id), reason);
  }

  /**
   * Merges the fields into the stored record and does nothing for a player without one, so a
   * control command can't create a partner.
   */
  change(playerId: string, fields: Partial<Partner>): void {
    const partner = this.partners.get(playerId);
    if (partner) this.partners.put(playerId, { ...partner, ...fields });
  }

  forget(playerId: string): void {
    this.partners.remove(playerId);
    this.withdrawals.removeWhere('playerId', playerId);
  }

  /**
   * Ends a review of either outcome. The withdrawal may be gone by then, as `forget` removes it
   * with its player; in that case nothing is credited.
   */
  private settle(id: string, des: string): void {
    const withdrawal = this.withdrawals.get(id);
    if (!withdrawal) return;
    this.withdrawals.put(id, {
      ...withdrawal,
      des,
      status: des ? WithdrawalStatus.refused : WithdrawalStatus.credited,
    });
    if (!des) this.ctx.service(Wallets).credit(withdrawal.playerId, withdrawal.withdrawAmount);
  }
}
