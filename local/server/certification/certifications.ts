import type { GameKind } from '#protocol/kinds.ts';
import { ESystemMessage } from '#protocol/message-kinds.ts';
import { AuditStatus, type CertifiedRole } from '#protocol/replies/certification.ts';
import { type Context, Service } from '../context.ts';
import { Inbox } from '../inbox/inbox.ts';
import { refuse } from '../reply.ts';

export type CertifiedKind = GameKind.cchess | GameKind.chess;

export interface ApplicationForm {
  authType: CertifiedRole;
  certificatePic: string;
  idCard: string;
  mobile: string;
  name: string;
  rank: string;
}

interface Application extends ApplicationForm {
  playerId: string;
  kind: CertifiedKind;
  createAt: number;
  status: AuditStatus;
  reason: string;
  remind: number;
}

/** Nobody staffs this server, so an application that is not reviewed within this time passes. */
export const REVIEW_MS = 5 * 60_000;

/** Each player's latest application to be certified for a game. */
export class Certifications extends Service {
  private readonly applications = this.db.collection<Application>('certifications');

  constructor(ctx: Context) {
    super(ctx);
    for (const application of this.applications.where('status', AuditStatus.inReview)) this.passInTime(application);
  }

  latest(playerId: string, kind: CertifiedKind): Application | undefined {
    return this.applications.get(`${playerId}:${kind}`);
  }

  /** Empty for a player who is not certified. */
  rankOf(playerId: string, kind: CertifiedKind): string {
    const latest = this.latest(playerId, kind);
    return latest?.status === AuditStatus.passed ? latest.rank : '';
  }

  apply(playerId: string, kind: CertifiedKind, form: ApplicationForm): void {
    const status = this.latest(playerId, kind)?.status;
    if (status === AuditStatus.inReview) refuse('您的申请正在审核中');
    if (status === AuditStatus.passed) refuse('您已通过认证');
    const createAt = this.clock.now();
    this.passInTime(
      this.save({ ...form, playerId, kind, createAt, status: AuditStatus.inReview, reason: '', remind: 0 }),
    );
  }

  /** A reason refuses the application; without one it passes. */
  review(playerId: string, kind: CertifiedKind, reason = ''): void {
    const latest = this.latest(playerId, kind);
    if (latest?.status !== AuditStatus.inReview) refuse('没有待审核的申请');
    this.save({ ...latest, status: reason ? AuditStatus.refused : AuditStatus.passed, reason });
    const verdict = reason ? `您的棋手认证未通过：${reason}` : '恭喜，您的棋手认证已通过。';
    this.ctx.service(Inbox).send(playerId, kind, ESystemMessage.STATE, verdict);
  }

  acknowledge(playerId: string, kind: CertifiedKind): void {
    const latest = this.latest(playerId, kind);
    if (latest && latest.status !== AuditStatus.inReview) this.save({ ...latest, remind: 1 });
  }

  forget(playerId: string): void {
    this.applications.removeWhere('playerId', playerId);
  }

  private passInTime({ playerId, kind, createAt }: Application): void {
    this.clock.after(Math.max(0, createAt + REVIEW_MS - this.clock.now()), () => {
      const latest = this.latest(playerId, kind);
      if (latest?.createAt === createAt && latest.status === AuditStatus.inReview) this.review(playerId, kind);
    });
  }

  private save(application: Application): Application {
    return this.applications.put(`${application.playerId}:${application.kind}`, application);
  }
}
