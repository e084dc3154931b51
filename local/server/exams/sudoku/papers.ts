/*
 * Sets the content of a paper from a ladder step and a seed, and holds the names, time limits and
 * pass mark that go with a step. Steps count from 0 to 14, three to a belt, and index the grid
 * table, the belt names and the hardness alike. A change in the number of steps must therefore
 * reach all of them.
 */
import { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { seededRandom } from '#rules/opponent.ts';
import { generatePuzzle, gradeAt } from '#rules/sudoku/generator.ts';
import { type Grid, gridOf, variantGrid } from '#rules/sudoku/grid.ts';

export interface Question {
  gong: EGong;
  specialMode: ESpecialMode;
  questionName: string;
  subject: string;
  /** The latest report: the grid in the form of `subject`, and the moves that led to it. */
  book?: string;
  operation?: string;
}

/**
 * Must equal the length of the rows in `GRIDS_BY_STEP`, from which the real number of questions
 * comes.
 */
export const QUESTIONS_IN_PAPER = 3;
export const NEEDED_TO_PASS = 2;

const FOUR = gridOf(EGong.Four);
const SIX = gridOf(EGong.Six);
const NINE = gridOf(EGong.Nine);
const { SixDiagonal, SixNoChance, SixApposition, NineDiagonal, NineNoHorse } = ESpecialMode;
const { NineBendDiagonal, NineNoContinue, NineConjoined } = ESpecialMode;

/** By step of the ladder, which mock, graded and level exams share. */
const GRIDS_BY_STEP: readonly (readonly Grid[])[] = [
  [FOUR, FOUR, SIX],
  [FOUR, SIX, SIX],
  [SIX, SIX, SIX],
  [SIX, SIX, NINE],
  [SIX, variantGrid(SixDiagonal), NINE],
  [variantGrid(SixDiagonal), variantGrid(SixNoChance), NINE],
  [variantGrid(SixApposition), NINE, NINE],
  [variantGrid(SixNoChance), NINE, variantGrid(NineDiagonal)],
  [NINE, NINE, variantGrid(NineDiagonal)],
  [NINE, variantGrid(NineDiagonal), variantGrid(NineNoHorse)],
  [NINE, variantGrid(NineNoHorse), variantGrid(NineBendDiagonal)],
  [NINE, variantGrid(NineBendDiagonal), variantGrid(NineNoContinue)],
  [NINE, variantGrid(NineDiagonal), variantGrid(NineConjoined)],
  [variantGrid(NineNoHorse), variantGrid(NineNoContinue), variantGrid(NineConjoined)],
  [variantGrid(NineBendDiagonal), variantGrid(NineNoContinue), variantGrid(NineConjoined)],
];

/** The top step is as hard as a puzzle gets without a guess. */
const TOP_HARDNESS = 0.8;
const AMATEUR_STEPS = 9;
const NUMERALS = '一二三四五六七八九';
/**
 * A gong without an entry gets the general name for variants in `questionsAt`.
 */
const QUESTION_NAMES: Partial<Record<EGong, string>> = {
  [EGong.Four]: '四宫数独',
  [EGong.Six]: '六宫数独',
  [EGong.Nine]: '九宫数独',
};

/**
 * Steps 0 to 2 get 15 minutes, steps 3 to 5 get 25, and steps 12 to 14 get 55.
 */
export const minutesAt = (step: number) => 15 + 10 * Math.floor(step / 3);

/**
 * Step 4 is the second grade of the second belt, 黄二段, and as a dan it is 业余五段. Step 9 starts the
 * count again as 专业一段.
 */
export const beltName = (step: number) => `${'粉黄蓝红彩'[Math.floor(step / 3)]}${NUMERALS[step % 3]}段`;
export const danName = (step: number) => `${step < AMATEUR_STEPS ? '业余' : '专业'}${NUMERALS[step % AMATEUR_STEPS]}段`;

/** The same seed gives the same questions. */
export function questionsAt(step: number, seed: number): Question[] {
  // The questions draw in turn from this one stream, so changing a grid in a row can change the
  // puzzles after it too.
  const random = seededRandom(seed);
  // Hardness grows evenly: 0 at step 0, 0.4 at step 7 and 0.8 at step 14.
  const grade = gradeAt((TOP_HARDNESS * step) / (GRIDS_BY_STEP.length - 1));
  return (GRIDS_BY_STEP[step] ?? []).map((grid) => ({
    gong: grid.gong,
    specialMode: grid.mode,
    questionName: QUESTION_NAMES[grid.gong] ?? '变型数独',
    subject: generatePuzzle(grid, grade, random).puzzle,
  }));
}
