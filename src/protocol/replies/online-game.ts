import type { GameGt, GameKind } from '../kinds.ts';

/** The player's unfinished game or exam; empty when there is none. */
export interface UnfinishedGame {
  type?: GameKind;
  gt?: GameGt;
  gameId?: string;
  title?: string;
  /** Seconds. */
  gameTime?: number;
  competitionCode?: string;
  /** 1 for a sudoku speed competition. */
  mode?: number;
  /** JSON text of a desk of the seat tables. */
  deskInfo?: string;
  /** Club games. */
  roomId?: number | string;
  tableSerial?: number;
  /** Exams. */
  rank?: number;
  area?: number;
  examId?: number | string;
  bigCode?: string;
  smallCode?: string;
}

/** The `code` inside the answer to a rank check. */
export enum RankCheckCode {
  placed = 1,
  unplaced = 1064,
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getGaming: UnfinishedGame | undefined;
    checkRank: { code?: number; msg?: string } | undefined;
    getGameNotice: { content?: string; noticeType?: number } | undefined;
    reqGameExt: { favorite?: boolean } | undefined;
    /** `rule.rule` is JSON text with the start type `gt`, and a contest's `qn`, stake `bot` and ticket `tf`. */
    getJoinRuleId: { ruleId?: number | string; rule?: { rule?: string } } | undefined;
  }
}
