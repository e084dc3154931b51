export const MAX_BOOK_TITLE = 20;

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
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getChessMyBoard: { list: ChessBook[] };
  }
}
