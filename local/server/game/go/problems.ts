import { randomInt } from 'node:crypto';
import { contestProblems, type Problem } from '../../puzzles/go/bank.ts';

/** Of every problem in the bank. */
export const PROBLEM_SIZE = 11;

/** From easy to hard: one out of each stretch of the bank. */
export function drawProblems(count: number): Problem[] {
  const rising = contestProblems.toSorted((a, b) => a.line.length - b.line.length);
  const stretch = Math.floor(rising.length / count);
  return Array.from({ length: count }, (_, index) => rising[index * stretch + randomInt(stretch)] ?? []).flat();
}
