export interface DNewYearRankItem {
  playerId: string;
  /** None for a player who is not ranked. */
  rank?: number | null;
  avatar: string;
  nickName: string;
  winCount: number;
  /** From 0 to 1. */
  winRate: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqNewYearInfo: { showRank: boolean; url?: string; hasPrize: boolean };
    reqNewYearBonus: { bonus: number | string };
    reqNewYearRank: { list?: DNewYearRankItem[] };
  }
}
