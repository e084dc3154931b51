import { ALL_SQUARES, type Square, square_distance, square_is_ok } from './square.ts';

export enum SignedDirection {
  SIGNED_DIR_E,
  SIGNED_DIR_W,
  SIGNED_DIR_N,
  SIGNED_DIR_S,
  SIGNED_DIR_NE,
  SIGNED_DIR_SW,
  SIGNED_DIR_NW,
  SIGNED_DIR_SE,
  SIGNED_DIR_NONE,
}

/** A line without its sense: half the signed direction. */
export enum Direction {
  DIR_E,
  DIR_N,
  DIR_NE,
  DIR_NW,
  DIR_NONE,
}

/** By signed direction. */
export const STEPS: readonly number[] = [1, -1, 8, -8, 9, -9, 7, -7];

/** Indexed by 64 × from + to. */
export const SignedDirectionTable = new Uint8Array(64 * 64);
export const DirectionTable = new Uint8Array(64 * 64);

/** The squares from a square (excluded) to the edge, nearest first. */
export function walk(from: Square, step: number): Square[] {
  const squares: Square[] = [];
  for (let at = from + step; square_is_ok(at) && square_distance(at, at - step) === 1; at += step) squares.push(at);
  return squares;
}

export function init_direction_table(): void {
  SignedDirectionTable.fill(SignedDirection.SIGNED_DIR_NONE);
  DirectionTable.fill(Direction.DIR_NONE);
  for (const from of ALL_SQUARES) {
    for (const [direction, step] of STEPS.entries()) {
      for (const to of walk(from, step)) {
        SignedDirectionTable[64 * from + to] = direction;
        DirectionTable[64 * from + to] = direction >> 1;
      }
    }
  }
}

/** @public */
export const direction_between_squares = (from: Square, to: Square): Direction =>
  DirectionTable[64 * from + to] ?? Direction.DIR_NONE;
export const signed_direction_between_squares = (from: Square, to: Square): SignedDirection =>
  SignedDirectionTable[64 * from + to] ?? SignedDirection.SIGNED_DIR_NONE;
