export enum PointStatus {
  open = 0,
  cleared = 1,
  locked = 2,
  coming = 3,
}

export enum LevelRewardType {
  gold = 0,
  hintBags = 1,
  diamonds = 4,
}

/** In gold, for a life point and for a hint bag alike. */
export const LEVEL_ITEM_PRICE = 500;

/** A chapter. */
export interface DEndgameType {
  bigPointCode: string;
  pointStatus: PointStatus;
  /** The code of the level that the player stands on. */
  currentPoint: string;
  totalCount: number;
  /** How many players have cleared it. */
  stopCount: number;
}

export interface DEndgameLevelPointInfo {
  /** The level's number. */
  smallPointCode: string;
  /** 1 while a reward waits on the level. */
  statusReward?: number;
  rewardType?: LevelRewardType;
  rewardCount?: number;
}

export interface DEndgamePlayerInfo {
  avatar: string;
  nickName: string;
  playerId: string;
  /** A level's code. */
  currentPoint: string;
}

/** A page of a chapter's levels, or all of them. */
export interface DEndgameLevel {
  /** A bare number. Without it every level is open. */
  currentPoint?: number | string | null;
  smallPoints: readonly DEndgameLevelPointInfo[];
  playerList?: readonly DEndgamePlayerInfo[];
  /** Not sent: the client notes the page that it asked for. */
  page?: number;
}

/** One level, as it is handed out to be played. */
export interface DEndgameGame {
  bigPointCode: string;
  bigPointTitle: string;
  smallPointCode: string;
  smallPointTitle: string;
  chessBook: string;
  /** Seconds. */
  countDown: number;
  /** The hint bags that the player holds. */
  tips: number;
  /** 0 is black. */
  playerColor: number;
  /** Draughts. */
  stepLimit?: number;
  reachLimit?: number;
  gobangRule?: number;
  errorNumber?: number;
  startStep?: number;
  /** Sudoku's answer, enciphered. */
  helpBook?: string;
}

export interface DEndgameRankItem {
  /** 0 is the first place. */
  rank: number;
  avatar: string;
  nickName: string;
  /** The levels passed; only in a chapter's ranking. */
  level?: number;
  /** Milliseconds. */
  time: number;
}

export interface DEndgameRank {
  rankList: readonly DEndgameRankItem[];
  /** From 1. */
  myPlace?: number | string | null;
}

export interface DEndgameCheckPointPassPoint {
  /** The number of the level that the player now stands on. */
  nextPoint?: string;
  /** Seconds. */
  passTime?: number;
  /** From 1. */
  rank?: number;
  rewardType?: LevelRewardType | null;
  reward?: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqCheckPointList: readonly DEndgameType[];
    reqCheckPointSamllList: DEndgameLevel;
    reqCheckPointInfo: DEndgameGame;
    /** The code of the level that is still running. */
    reqRushGameInfo: string | null;
    reqCheckPointUseHelp: null;
    /** `remaining` is -1 when the share has earned nothing. */
    reqCheckPointAddTips: { remaining: number; tips: number };
    /** The player's gold after the purchase. */
    reqCheckPointBuyHp: number;
    reqEndGameHealth: { currentHealth: number };
    reqCheckPointBigRankInfo: DEndgameRank;
    reqCheckPointSmallRankInfo: DEndgameRank;
    reqCheckPointPassPoint: DEndgameCheckPointPassPoint | null;
  }
}
