/*
 * Makes a ladder of the go problems, with no life points and no rewards.
 */
import { GameKind, PassType } from '#protocol/kinds.ts';
import { goChapters } from '../puzzles/go/bank.ts';
import { sgfOf } from '../puzzles/go/position.ts';
import { chapterCode, type Ladder } from './ladder.ts';

/** The third wrong move loses. */
const ERROR_NUMBER = 3;

export const GO: Ladder = {
  kind: GameKind.go,
  passType: PassType.NORMAL,
  hasLife: false,
  chapters: goChapters.map(({ title, levels }, index) => ({
    code: chapterCode(index),
    title,
    size: levels.length,
    level(number) {
      // Numbers start at 1, so level 1 is index 0. A number outside the chapter, 0 included, finds
      // nothing and returns undefined.
      const problem = levels[number - 1];
      if (!problem) return undefined;
      // The problem and its line travel to the client together, as one SGF text.
      const chessBook = sgfOf(problem, problem.line);
      const fields = { chessBook, playerColor: problem.player, startStep: 1, errorNumber: ERROR_NUMBER };
      // The client holds the line and judges: its report has no answer.
      return { title: problem.title, seconds: 0, fields, wins: () => true };
    },
  })),
  reward: () => undefined,
};
