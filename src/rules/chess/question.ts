import type { PrettyMove } from './constants.ts';

/** What the computer is asked. It plays the side to move. */
export interface ChessQuestion {
  /** Where the game began. */
  readonly fen: string;
  /** Every move since, in SAN, so that repetitions are seen. */
  readonly moves: readonly string[];
  readonly depth: number;
  /** The computer's running evaluation: 0 at first, then that of its last answer. */
  readonly globalSum: number;
}

export interface ChessAnswer {
  /** Null without a legal move. */
  readonly move: PrettyMove | null;
  readonly globalSum: number;
  /** Nodes searched. */
  readonly positionCount: number;
}

/** How many half-moves the computer looks ahead at a `ChessLevel`. */
export const searchDepth = (level: number) => level + 1;
