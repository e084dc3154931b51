export enum AuditStatus {
  refused = -1,
  inReview = 0,
  passed = 1,
}

export enum CertifiedRole {
  coach = 1,
  referee = 2,
  athlete = 3,
}

/** The refusal of an application whose name and identity number do not hold. */
export const IDENTITY_REFUSED = 262;

export interface AuditState {
  status?: AuditStatus;
  reason?: string;
  /** 0 until the player has acknowledged the result. */
  remind?: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getChessAuth: AuditState | null;
    getChessAuthRank: { rank?: string } | null;
  }
}
