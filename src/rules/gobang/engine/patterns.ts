/*
 * Rates a single line through a point by walking outwards both ways, counting stones, blocked ends
 * and the stones beyond at most one gap. Those three numbers pick a score from a flat table. The
 * grid is not changed, and what the point itself holds is never read.
 */
import { along, type Grid, R } from './grid.ts';

export const ONE = 10;
export const TWO = 100;
export const THREE = 1000;
export const FOUR = 100_000;
export const FIVE = 10_000_000;
const BLOCKED_ONE = 1;
const BLOCKED_TWO = 10;
const BLOCKED_THREE = 100;
export const BLOCKED_FOUR = 10_000;

type ByStones = Readonly<Record<number, number>>;

/** By the stones on the smaller side of the gap (0 without one), then by blocked ends, then by stones in all. */
const SHAPES: readonly (readonly ByStones[])[] = [
  [{ 1: ONE, 2: TWO, 3: THREE, 4: FOUR }, { 1: BLOCKED_ONE, 2: BLOCKED_TWO, 3: BLOCKED_THREE, 4: BLOCKED_FOUR }, {}],
  [
    { 2: TWO / 2, 3: THREE, 4: BLOCKED_FOUR, 5: FOUR },
    { 2: BLOCKED_TWO, 3: BLOCKED_THREE, 4: BLOCKED_FOUR, 5: BLOCKED_FOUR },
    {},
  ],
  [
    { 4: BLOCKED_FOUR, 5: BLOCKED_FOUR, 6: FOUR },
    { 4: BLOCKED_FOUR, 5: BLOCKED_FOUR, 6: FOUR },
    { 4: BLOCKED_FOUR, 5: BLOCKED_FOUR, 6: BLOCKED_FOUR },
  ],
  [
    { 6: BLOCKED_FOUR, 7: FOUR },
    { 6: BLOCKED_FOUR, 7: FOUR },
    { 6: BLOCKED_FOUR, 7: BLOCKED_FOUR },
  ],
  [{ 8: FOUR }, { 8: FOUR }, { 8: BLOCKED_FOUR }],
];

/**
 * Eight stones is the most without a five, four on each side of the gap, so counts run from 0 to
 * 8.
 */
const MOST_STONES = 9;
const SHAPE_SCORES = Int32Array.from(
  SHAPES.flat().flatMap((scores) => Array.from({ length: MOST_STONES }, (_, stones) => scores[stones] ?? 0)),
);

/** What one line through the point is worth to the role, as if the role stood there. */
export function lineScore(grid: Grid, point: number, direction: number, role: R): number {
  let stones = 1;
  let blocked = 0;
  let pastGap = 0;
  for (let sense = 1; sense >= -1; sense -= 2) {
    let crossed = false;
    for (let at = along(point, direction, sense); ; at = along(at, direction, sense)) {
      const held = grid.at(at);
      if (held === role) {
        stones++;
        if (crossed) pastGap++;
      } else if (held !== R.empty) {
        blocked++;
        break;
      } else if (pastGap === 0 && grid.at(along(at, direction, sense)) === role) {
        // One gap serves both directions, and the upward walk has first claim on it.
        crossed = true;
      } else {
        break;
      }
    }
  }
  const smallerSide = Math.min(pastGap, stones - pastGap);
  // The larger side alone must reach five: X.XX*XX has 6 stones with 1 on the smaller side, and 6
  // >= 5 + 1.
  return stones >= 5 + smallerSide ? FIVE : (SHAPE_SCORES[(smallerSide * 3 + blocked) * MOST_STONES + stones] ?? 0);
}
