/*
 * Types a partner's earnings: the totals, the single payments and refunds, the withdrawals and the
 * reward tiers. The merge into `Replies` binds these shapes to their requests; the month and day
 * sums may be null, while the partner record may not.
 */
import type { GameKind } from '../kinds.ts';

export enum ApplicationStatus {
  inReview = 0,
  approved = 1,
  rejected = 2,
}

/** A partner record's `status` while withdrawals are barred. */
export const FROZEN = 1;

export interface PartnerRecord {
  totalRevenue: number;
  withdrawable: number;
  level: number | string;
  /**
   * Not an `ApplicationStatus`: 1 is `FROZEN` here but `approved` there.
   */
  status?: number;
}

export enum IncomeType {
  purchase = 0,
  /**
   * The number is written out because 1 is skipped; automatic numbering would give 1.
   */
  refund = 2,
}

export interface IncomeEntry {
  type: IncomeType;
  payTime: number;
  refundTime?: number | null;
  payPlayerMobile: string;
  chessType: GameKind;
  /** 1 a month, 2 a quarter, 4 half a year, 8 a year. */
  cardType: number;
}

export enum WithdrawalStatus {
  applied = 0,
  credited = 1,
  refused = 2,
}

export interface WithdrawalMessage {
  createTime: number;
  withdrawAmount: number;
  status: WithdrawalStatus;
  des?: string;
}

export interface RewardTier {
  level: number;
  startNum: number;
  endNum: number;
  /** The reward in percent. */
  unitAmount: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getPromotionInfo: PartnerRecord;
    getPromotionMonthIncome: number | null;
    getPromotionDayIncome: number | null;
    getPromotionPoster: { pic?: string };
    getPromotionProportion: RewardTier[] | null;
    getPromotionDetail: { list?: IncomeEntry[] };
    reqPromotionWithdrawMessage: { total: number; list?: WithdrawalMessage[] };
  }
}
