import type { ServerColor } from './game.ts';

/** Where one player stands with one problem of a contest. */
export enum SolveState {
  Ahead = 0,
  Current = 1,
  Right = 2,
  Wrong = 3,
  Failed = 4,
}

/** A wrong or late answer earns a rest, which `Failed` ends. */
export enum SolveNoticeType {
  Right = 0,
  Wrong = 1,
  TimedOut = 3,
  Failed = 4,
}

/** SOLVE_TIME_OUT push. `ci` is the problem that the player is on now, -1 for none. */
export interface SolveNotice {
  playerId: string;
  type: SolveNoticeType;
  data?: { ci?: number };
}

export interface SolveGameSub {
  sgf: string;
  title?: string;
  status?: Record<string, SolveState>;
  /** The side to play. */
  color: ServerColor;
  /** Each player's answer so far, as SGF nodes. */
  opt?: Record<string, string>;
}

/** A problem-solving contest: the number of problems, the problems, and the one each player is on. */
export interface SolveGameInfo {
  qn: number;
  subject: SolveGameSub[];
  ci: Record<string, number>;
}
