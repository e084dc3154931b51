import type { CaptureCodes } from '../go-capture.ts';

export interface EatChapter {
  bigCode: string;
  /** 1 is open. */
  open: number;
  stopPoint: number;
  pointCount: number;
  currentPoint?: number;
}

export interface EatLevel extends CaptureCodes {
  open: number;
}

export interface EatScoreRow {
  title: string;
  captureNum: number;
  /** Seconds. */
  passTime: number;
  score: number;
}

export enum SolveTab {
  right = 0,
  wrong = 1,
}

/** A problem of a player's library. */
export interface SolveRow {
  id: number | string;
  title: string;
  /** SGF. */
  subject: string;
  /** 0 is black. */
  color: number;
  updateTime: number;
}

export enum SolveEnd {
  goesOn = 0,
  solved = 1,
  failed = 2,
}

export interface SolveVerdict {
  /** "1" when the move is accepted. */
  success: string;
  /** The problem's reply, as one SGF node. */
  next?: string;
  end?: SolveEnd | string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqGoCaptureBigPointList: readonly EatChapter[];
    reqGoCapturePointList: { list: readonly EatLevel[] };
    reqGoCaptureScore: number;
    reqGoCaptureScoreList: { list: readonly EatScoreRow[] };
    reqGoCaptureHealth: { currentHealth: number; maxHealth: number };
    reqSolveLib: readonly SolveRow[];
    reqDoSolve: SolveVerdict;
    reqIsAlreadyLookAnswer: { used?: boolean | number };
    /** The whole answer is `sgf`, or else `subject` followed by `answer`. */
    reqSolveAnswer: { solve?: { sgf?: string; subject?: string; answer?: string } };
  }
}
