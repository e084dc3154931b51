import type { GameKind } from '../kinds.ts';

export const MAX_BOOK_TITLE = 20;
export const MAX_SUBMITTED_BOOKS = 50;

/** A position in a player's own library. */
export interface ChessBook {
  id: number;
  /** Relayed when the book is submitted as a puzzle. */
  bookId: number;
  title: string;
  /** A record whose FEN tag holds the position. */
  chessBook: string;
  /** Milliseconds. */
  createTime: number;
  /** 0 or absent if it was never changed. */
  updateTime?: number;
}

/** Any other value, or none, is a refusal too. */
export enum ReviewState {
  waiting = 0,
  passed = 1,
  refused = 2,
}

/** A book that its owner has offered as a daily puzzle. */
export interface SubmittedPuzzle extends Pick<ChessBook, 'title' | 'chessBook' | 'createTime'> {
  type: GameKind.cchess | GameKind.chess;
  /** Who moves first: 0 is black. */
  playerColor: number;
  status?: ReviewState;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getChessMyBoard: { list: ChessBook[] };
    getChessIssuePot: { name: string }[];
    getChessIssueRecord: { list: SubmittedPuzzle[] };
  }
}
