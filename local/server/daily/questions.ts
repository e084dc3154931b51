import { GameKind } from '#protocol/kinds.ts';
import type { DailyAttempt, DailyKind, QuestionRef } from '#protocol/replies/daily.ts';
import { dayText } from '../calendar.ts';
import type { Puzzle, PuzzleBank } from '../puzzles/bank.ts';
import { cchessBank } from '../puzzles/cchess/bank.ts';
import { checkersBank } from '../puzzles/checkers/bank.ts';
import { chessBank } from '../puzzles/chess/bank.ts';
import { gobangBank } from '../puzzles/gobang/bank.ts';
import { refuse } from '../reply.ts';

const BANKS: Record<DailyKind, PuzzleBank> = {
  [GameKind.cchess]: cchessBank,
  [GameKind.chess]: chessBank,
  [GameKind.gobang]: gobangBank,
  [GameKind.checkers]: checkersBank,
};

const PER_DAY = 3;

/** A bank's puzzle, as it is set on one day. */
export interface Question {
  /** Counts the questions of all days, so it names both the day and the puzzle. */
  readonly id: number;
  readonly kind: DailyKind;
  readonly day: number;
  readonly puzzle: Puzzle;
}

export function questionOf(kind: DailyKind, id: number): Question {
  const { daily } = BANKS[kind];
  return { id, kind, day: Math.floor(id / PER_DAY), puzzle: daily[id % daily.length] ?? refuse('题目不存在') };
}

/**
 * Whether a hall may still show that day's questions: it may have been open since before midnight. The bank comes round
 * again, so an older question would give away one that is still to be set.
 */
export const isRecent = (day: number, today: number): boolean => day === today || day === today - 1;

export const easiestOf = (kind: DailyKind, day: number): Question => questionOf(kind, day * PER_DAY);

/** From easy to hard. */
export const questionsOf = (kind: DailyKind, day: number): Question[] =>
  Array.from({ length: PER_DAY }, (_, grade) => questionOf(kind, day * PER_DAY + grade));

/** Of what is kept about a player and a question. */
export const keyOf = (playerId: string, { kind, id }: Question): string => `${playerId}:${kind}:${id}`;

export function refOf({ id, day, puzzle }: Question): QuestionRef {
  return { questionId: id, useDate: dayText(day), showName: puzzle.title };
}

export const attemptOf = (question: Question): DailyAttempt => ({ ...refOf(question), ...question.puzzle.fields });
