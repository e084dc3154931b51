import type { SeatFigures } from '#protocol/replies/game-lists.ts';
import type { Game, Result, Seat, Verdict } from '../game.ts';
import { Paper } from './paper.ts';
import { BLUE, type SudokuState } from './state.ts';

const FAILURES: Partial<Record<Verdict['cause'], string>> = { resign: 'abandon', time: 'timeout' };

function speedOutcome({ winner, cause }: Result): string {
  return winner === BLUE ? 'complete' : (FAILURES[cause] ?? 'fail');
}

/** What the lists say of one player's game. */
export function figures({ state, result, terms, elapsed }: Game<SudokuState>, { color }: Seat): SeatFigures {
  // While a game runs, the count would tell its player which digits are right.
  if (!result) return {};
  return {
    score: Number(result.end.sc?.split(',')[color] ?? 0),
    correctCount: state.problems.reduce((sum, problem) => sum + new Paper(problem).countRight(color), 0),
    ...(terms.setup.md && { rt: speedOutcome(result), playTime: Math.round(elapsed / 1000) }),
  };
}
