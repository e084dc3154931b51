import type { Id } from '../endpoints/endpoint.ts';
import { GameKind } from '../kinds.ts';

export const DAILY_KINDS = [GameKind.cchess, GameKind.chess, GameKind.gobang, GameKind.checkers] as const;
export type DailyKind = (typeof DAILY_KINDS)[number];

export enum QuestionState {
  untried = 0,
  started = 1,
  over = 2,
}

export enum TryStatus {
  failed = 0,
  solved = 1,
}

/** The id and the date go back as they came. */
export interface QuestionRef {
  questionId: Id;
  useDate: Id;
  showName: string;
}

export interface DayQuestion extends QuestionRef {
  currentStatus?: QuestionState;
  /** The author. */
  name?: string;
}

export interface DailyDay {
  dailyQuestions: readonly (DayQuestion | null)[];
  freeNum: number;
  maxFreeNum: number;
}

export interface DailyAttempt extends QuestionRef {
  /** 0 is black, anything else white or red. */
  playerColor: number;
  chessBook: string;
  /** Gobang only. */
  gobangRule?: number;
  /** Draughts only. */
  stepLimit?: number;
  reachLimit?: number;
}

export interface DailySolution extends DailyAttempt {
  submitAnswer?: string;
}

export interface DailyHistoryRow extends QuestionRef {
  status: TryStatus;
}

export interface DailyChampion {
  /** Of his solution. */
  id: Id;
  playerId: string;
  nickName: string;
  avatar: string;
  /** The head frame has one name in draughts and another in the other games. */
  headBox?: string;
  avatarBox?: string;
  submitAnswer?: string;
  /** Seconds. */
  timeSpent: number;
}

export interface ChampionAward {
  pic: string;
  num: number;
  /** What was won: the puzzle or the day. */
  content: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqDailyDay: DailyDay;
    reqDailyAnswerStart: DailyAttempt;
    reqDailyList: { list?: DailyHistoryRow[] };
    reqDailyChampion: DailyChampion | null;
    reqDailyCheckChampion: ChampionAward;
    reqDailyChampionSolution: DailySolution;
  }
}
