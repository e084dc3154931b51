// Scores within 15 % of each other count as equal. The relation is neither symmetric nor transitive.

import type { GobangPoint } from '../model.ts';
import { pointEqual } from '../model.ts';
import { FIVE, FOUR, ONE, THREE, TWO } from './patterns.ts';

const FACTOR = 1.15;

export function equal(a: number, reference: number): boolean {
  const b = reference || 0.01;
  return b >= 0 ? a >= b / FACTOR && a <= b * FACTOR : a >= b * FACTOR && a <= b / FACTOR;
}

const greatThan = (a: number, b: number) => a >= (b >= 0 ? (b + 0.1) * FACTOR : (b + 0.1) / FACTOR);
const littleThan = (a: number, b: number) => a <= (b >= 0 ? (b - 0.1) / FACTOR : (b - 0.1) * FACTOR);

export const greatOrEqualThan = (a: number, b: number): boolean => equal(a, b) || greatThan(a, b);
export const littleOrEqualThan = (a: number, b: number): boolean => equal(a, b) || littleThan(a, b);

const LEVELS = [
  [5, 0],
  [50, ONE],
  [500, TWO],
  [1500, THREE],
  [50_000, 2 * THREE],
  [5_000_000, FOUR],
] as const;

/** Snaps a score to the pattern that it stands for. @public */
export function round(score: number): number {
  const level = LEVELS.find(([most]) => Math.abs(score) <= most)?.[1] ?? FIVE;
  return level && Math.sign(score) * level;
}

export const containPoint = (points: readonly GobangPoint[], point: GobangPoint): boolean =>
  points.some((other) => pointEqual(other, point));
