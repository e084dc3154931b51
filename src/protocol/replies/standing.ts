import type { PlayerRecord } from './player.ts';
import type { SudokuFigures } from './sudoku-hall.ts';

/** The `gameType` of a ranking request. */
export enum RankType {
  points = 0,
  ability = 1,
}

export const RANKING_LENGTH = 100;

export interface RankedPlayer {
  avatar?: string;
  nickName?: string;
  /** The level text. */
  rank?: string;
  totalScore?: number;
}

export interface RankingPage {
  /** The player's own place, from 1; 0 or absent without one. */
  place?: number;
  /** The player's own row, which carries the place too. */
  mrank?: RankedPlayer & { place: number };
  /** The share of players that the player is ahead of, with its percent sign. */
  placePercent?: string | number;
  top100?: readonly RankedPlayer[];
}

/** All games, rated games and competition games. */
export type GameClass = 'total' | 'test' | 'competition';

export type WinFigures = { [Key in `${GameClass}WinGame`]?: number } & { [Key in `${GameClass}WinRate`]?: string };

/** Go: the recent rated games (`type` 1 is a win), and the results that change the rank. */
export interface GoForm {
  rankWinlostTimesLogList?: readonly { type: number }[];
  winCount?: number;
  lostCount?: number;
  rankUpdownConfig?: { round?: number } & { [Key in `${'up' | 'down'}${'One' | 'Two'}Rank`]?: string };
}

export interface PlayerProfile extends PlayerRecord, WinFigures, GoForm, SudokuFigures {
  avatarBox?: string;
  friend?: boolean;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    rank_API: RankingPage | null;
    personalDetailMessage_API: PlayerProfile;
  }
}
