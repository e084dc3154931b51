import type { ServerColor } from '#protocol/game.ts';
import type { SolveState } from '#protocol/go-contest.ts';
import type { Problem } from '../../puzzles/go/bank.ts';
import type { OpenCount } from './counting.ts';

/** One player's way through a contest. */
export interface Progress {
  /** The problem that he is on; their number once he is through. */
  index: number;
  /** By problem. */
  states: SolveState[];
  answers: string[];
  /** When his time for the problem, or his rest after failing it, runs out: a point of the game's elapsed time. */
  until: number;
  resting: boolean;
}

export interface Contest {
  problems: Problem[];
  /** By server colour. */
  progress: [Progress, Progress];
}

export interface GoState {
  /** Wire texts. */
  moves: string[];
  /** In a row, since the last count. */
  passes: number;
  doublePasses: number;
  /** Who has asked for a count, once for each time. */
  countAskers?: ServerColor[];
  count?: OpenCount;
  contest?: Contest;
}
