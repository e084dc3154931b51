import { type GameSetup, ServerColor } from '#protocol/game.ts';
import { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import { range } from '#rules/range.ts';
import { Difficulty, generatePuzzle, type Puzzle } from '#rules/sudoku/generator.ts';
import { type Grid, gridOf, variantGrid } from '#rules/sudoku/grid.ts';
import { pick } from '../chance.ts';
import type { Game, Terms } from '../game.ts';

export const BLUE = ServerColor.Black;
export const RED = ServerColor.White;

const USUAL_SCORE = 10;
/** By the puzzle levels 1 to 6 of the join rules. */
const { Easy, Medium, Hard, Expert } = Difficulty;
const DIFFICULTIES = [Easy, Easy, Medium, Medium, Hard, Expert];

/** What one side has written on a puzzle. */
export interface Sheet {
  /** By cell; 0 where he has nothing, and on the givens. */
  digits: number[];
  operation: string;
}

export interface Problem extends Puzzle {
  gong: EGong;
  mode: ESpecialMode;
  /** What solving it earns in a speed match. */
  score: number;
  sheets: Record<ServerColor, Sheet>;
}

export interface SudokuState {
  problems: Problem[];
  /** The problem last written on. */
  current: number;
  /** Duels only. */
  scores: Record<ServerColor, number>;
}

const numbersIn = (text = '') => (text.match(/\d+/g) ?? []).map(Number);

function gridsOf({ md, gongs, specialModes, specialMode }: GameSetup): Grid[] {
  if (md === MatchMode.Speed) return [gridOf()];
  if (md !== MatchMode.MoreSpeed) return [variantGrid(specialMode)];
  const modes = numbersIn(specialModes);
  return numbersIn(gongs ?? `${EGong.Nine}`).map((gong, index) => gridOf(gong, modes[index] ?? ESpecialMode.Normal));
}

/** A speed match repeats the puzzles of `previous`, so that everybody in a round has the same. */
export function initialState({ setup }: Terms, previous?: Game<SudokuState>): SudokuState {
  const difficulty = DIFFICULTIES[(pick(numbersIn(setup.le)) ?? 1) - 1] ?? Easy;
  const scores = numbersIn(setup.scores);
  const problems = gridsOf(setup).map((grid, index): Problem => {
    const repeated = setup.md ? previous?.state.problems[index] : undefined;
    const { puzzle, solution } = repeated ?? generatePuzzle(grid, difficulty, Math.random);
    const blank = (): Sheet => ({ digits: range(grid.width ** 2).fill(0), operation: '' });
    const sheets = { [BLUE]: blank(), [RED]: blank() };
    return { puzzle, solution, gong: grid.gong, mode: grid.mode, score: scores[index] ?? USUAL_SCORE, sheets };
  });
  return { problems, current: 0, scores: { [BLUE]: 0, [RED]: 0 } };
}
