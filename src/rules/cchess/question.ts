import type { CChessLevel } from './model.ts';

/** What the computer is asked. It answers with a move, or 0 when it has none. */
export interface CChessQuestion {
  /** Where the game began. */
  readonly fen: string;
  /** Every move since, so that repetitions are seen. */
  readonly moves: readonly number[];
  readonly millis: number;
}

export const thinkingMillis = (level: CChessLevel) => 100 * level + 1000 * (level - 1);
