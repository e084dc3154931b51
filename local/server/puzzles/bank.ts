import type { ServerColor } from '#protocol/game.ts';

/** What a level record or a daily record says of its puzzle, under the names of the wire. */
export interface PuzzleFields {
  readonly chessBook: string;
  readonly playerColor: ServerColor;
  /** Gobang only. */
  readonly gobangRule?: number;
  /** Draughts only. */
  readonly stepLimit?: number;
  readonly reachLimit?: number;
}

export interface Puzzle {
  readonly title: string;
  readonly fields: PuzzleFields;
  /** The intended win with the computer’s replies, written as a client writes its answer. */
  readonly solution: string;
  /** The player's own moves in the solution. */
  readonly moves: number;
  /** The player's own moves in an answer that wins from this puzzle's position; none for any other text. */
  judge(answer: string): number | undefined;
}

export interface Chapter {
  readonly title: string;
  /** From easy to hard. */
  readonly levels: readonly Puzzle[];
}

export interface PuzzleBank {
  readonly chapters: readonly Chapter[];
  /** An easy, a middle and a hard one for each day in turn. None of them is a level too. */
  readonly daily: readonly Puzzle[];
}

/** Some games have other rules for a level than for a daily puzzle. */
export type PuzzleMode = 'level' | 'daily';
