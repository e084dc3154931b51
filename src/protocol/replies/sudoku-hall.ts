import type { DsportsmanInfo } from '../athletes.ts';

/** The `state` of an adult; any other is a young player's. */
export const ADULT = 0;
export const YOUNG = 1;

export const UNLOCKED = 1;

export interface TeachVideo {
  id: number;
  title: string;
  detail: string;
  coverUrl: string;
  videoUrl: string;
  /** 0 or less is free. */
  price: number;
  /** The currency of the price. */
  buyType: number;
  /** 0 while locked. */
  status: number;
}

/** What a sudoku player card adds to the profile. */
export interface SudokuFigures {
  /** The certified level. */
  number?: string | number;
  /** The athlete grade, 0 to 12. */
  sudokuSportsmanLevel?: number;
  moWinGame?: number;
  moWinRate?: string;
  ordinaryWinGame?: number;
  deskWinGame?: number;
  matchWinGame?: number;
  modeWinGame?: number;
}

export const COMPETITION_AD = 1;

export interface GameAd {
  /** The picture. */
  url: string;
  type: number;
  /** A competition's code, or else the address of a page. */
  code: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    /** JSON text of `{ state }`, or of null while the age is unknown. */
    getIsAdult: string | undefined;
    /** How many games the pair at a desk has played in a row. */
    getFindNumber: { number: number } | undefined;
    getGameAd: readonly GameAd[] | null;
    getSuDokuTeach: readonly TeachVideo[] | null;
    getBBSPrivilege: number;
    findAthleteAuth: DsportsmanInfo | undefined;
  }
}
