import type { Id } from '../endpoints/endpoint.ts';

/** A day has at most one puzzle of each. */
export const DAILY_DIFFICULTIES = [1, 2, 3, 4, 5] as const;
export type DailyDifficulty = (typeof DAILY_DIFFICULTIES)[number];

export interface DSudokuDailyQuestion {
  id: Id;
  questionNo: Id;
  questionName: string;
  difficulty: number;
  /** 81 digits, 0 for an empty cell. */
  subject: string;
  /** The solution, sealed for `DeploymentSecrets.privateKey`. */
  answer: string;
  /** The feathers for solving it at the first attempt. */
  awardNum: number;
  /** 1 once solved. */
  answerStatus?: number;
  /** The moves that solved it. */
  answerSequence?: string;
  /** 0 when a new attempt no longer counts for the ranking or the feathers. */
  first?: number;
  /** Its day, as "2024-03-09". */
  useTime: string;
}

/** Both texts are empty for a grid that is not the solution. */
export interface DdailyQuestionAnswer {
  submitAnswer: string;
  questionNo: Id;
  answerSequence: string;
}

export interface DailyVerdict {
  answerCorrect: boolean;
  awardNum?: number;
  /** Seconds. */
  timeSpent?: number;
  rank?: number;
}

export interface DDailyHistoryItem {
  useTime: string;
  questionNum?: number;
  userCompleteNum: number;
}

export interface DailyHistory {
  /** Days without puzzles may be missing. */
  historyData?: readonly DDailyHistoryItem[];
  currentDay?: string;
  /** The first and the last month with puzzles: "2024-03", or a day in it. */
  earliest?: string;
  latest?: string;
}

export interface DSudokuDailyRankItem {
  /** From 1. */
  place: number;
  avatar: string;
  nickName: string;
  answerNum: number;
  /** Seconds. */
  timeSpent: number;
}

export interface PlumeRecord {
  count: number;
  createTime: number;
  /** A `DMallSignType`. */
  type: number;
  productName?: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getDailyTest: readonly DSudokuDailyQuestion[] | null;
    getStartDailyTest: null;
    submitDailyTest: DailyVerdict | null;
    getDailyTestHistory: DailyHistory;
    getMyPlumeRecord: { list: readonly PlumeRecord[] };
    getDailyTestRank: { pageInfo: { list: readonly DSudokuDailyRankItem[] }; place?: { place: number } };
  }
}
