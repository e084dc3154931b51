/*
 * Keeps one application per player and game and carries it from review to a verdict. Applying
 * saves the form and opens a review under the same key; the review ends by a decision or in time,
 * and its callback stores the result and writes to the player's inbox. Since the key is shared,
 * the review needs to know nothing else about the application.
 */
import type { GameKind } from '#protocol/kinds.ts';
import { ESystemMessage } from '#protocol/message-kinds.ts';
import { AuditStatus, type CertifiedRole } from '#protocol/replies/certification.ts';
import { Service } from '../context.ts';
import { Inbox } from '../inbox/inbox.ts';
import { refuse } from '../reply.ts';
import { Review } from '../review.ts';

export type CertifiedKind = GameKind.cchess | GameKind.chess;

export interface ApplicationForm {
  authType: CertifiedRole;
  certificatePic: string;
  idCard: string;
  mobile: string;
  name: string;
  rank: string;
}

/**
 * The reason is empty unless the application was refused. The remind field is 0 until the player
 * acknowledges the verdict, then 1.
 */
interface Application extends ApplicationForm {
  playerId: string;
  kind: CertifiedKind;
  createAt: number;
  status: AuditStatus;
  reason: string;
  remind: number;
}

/** Each player's latest application to be certified for a game. */
export class Certifications extends Service {
  private readonly applications = this.db.collection<Application>('certifications');
  private readonly reviews = new Review(this.ctx, 'certifications', (key, reason) => this.conclude(key, reason));

  latest(playerId: string, kind: CertifiedKind): Application | undefined {
    return this.applications.get(`${playerId}:${kind}`);
  }

  /** Empty for a player who is not certified. */
  rankOf(playerId: string, kind: CertifiedKind): string {
    const latest = this.latest(playerId, kind);
    return latest?.status === AuditStatus.passed ? latest.rank : '';
  }

  apply(playerId: string, kind: CertifiedKind, form: ApplicationForm): void {
    // Only a player with no application or a refused one gets past these checks, so a certified
    // rank cannot be overwritten by applying again.
    const status = this.latest(playerId, kind)?.status;
    if (status === AuditStatus.inReview) refuse('您的申请正在审核中');
    if (status === AuditStatus.passed) refuse('您已通过认证');
    const createAt = this.clock.now();
    // Replaces the refused application whole, so its old reason and acknowledgement do not show on
    // the new one.
    this.save({ ...form, playerId, kind, createAt, status: AuditStatus.inReview, reason: '', remind: 0 });
    this.reviews.open(`${playerId}:${kind}`);
  }

  /** A reason refuses the application; without one it passes. */
  review(playerId: string, kind: CertifiedKind, reason = ''): void {
    this.reviews.decide(`${playerId}:${kind}`, reason);
  }

  acknowledge(playerId: string, kind: CertifiedKind): void {
    const latest = this.latest(playerId, kind);
    // An application in review is left alone, or its verdict would arrive already acknowledged.
    if (latest && latest.status !== AuditStatus.inReview) this.save({ ...latest, remind: 1 });
  }

  forget(playerId: string): void {
    this.applications.removeWhere('playerId', playerId);
  }

  private conclude(key: string, reason: string): void {
    const latest = this.applications.get(key);
    // The player may have been forgotten while the review was open; then there is nothing to
    // update and nobody to tell.
    if (!latest) return;
    this.save({ ...latest, status: reason ? AuditStatus.refused : AuditStatus.passed, reason });
    const verdict = reason ? `您的棋手认证未通过：${reason}` : '恭喜，您的棋手认证已通过。';
    // Sent after the save, so the new status is already stored when the message goes out.
    this.ctx.service(Inbox).send(latest.playerId, latest.kind, ESystemMessage.STATE, verdict);
  }

  private save(application: Application): Application {
    return this.applications.put(`${application.playerId}:${application.kind}`, application);
  }
}
