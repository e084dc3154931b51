export const NUMBER_RANK_LENGTH = 50;
export const UNRANKED = -1;

export interface DMyRankInfo {
  rank: number;
  gameTotal: number;
}

export interface DRankInfo {
  /** Counted from 1. */
  rank: number;
  avatar?: string;
  nickName?: string;
  /** Games played. */
  total?: number;
  score?: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getMyRankInfo: DMyRankInfo | null;
    getRank: { list?: DRankInfo[] } | null;
    /** The picture's address; empty for a player who has earned none. */
    gobangCertificate: string | null;
  }
}
