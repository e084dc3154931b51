// What go and gobang have in common: stones on points, and moves linked into lines.

export enum StoneColor {
  EMPTY = 0,
  WHITE = 1,
  BLACK = 2,
}

/** @public */
export enum StoneMoveType {
  ACTUAL = 1,
  HANDICAP = 2,
  PASS = 3,
}

/** The kind of a step in a recorded local game. @public */
export enum StoneAction {
  START = 0,
  PLAY = 1,
  END = 2,
}

export enum StoneResult {
  peace = 'peace',
  win = 'win',
  lose = 'lose',
  Invalid = 'Invalid',
}

/** Column from the left and row from the top, both from 0. */
export interface StonePoint {
  readonly x: number;
  readonly y: number;
}

/** A pass, or no point at all. */
export const NO_POINT: StonePoint = { x: -1, y: -1 };

export interface StoneMove {
  pre?: StoneMove;
  /** Follows the line last walked back from: see `getFirstMove`. */
  next?: StoneMove;
  /** The record's first set-up stone. Set-up stones form a chain of their own. */
  init?: StoneMove;
  /** The move on which this move's variation hangs; none on the main line. */
  parent?: StoneMove;
  /** The first moves of the variations that hang on this move. */
  branchNext?: StoneMove[];
  pt: StonePoint;
  color: StoneColor;
  type: StoneMoveType;
  index: number;
}

/** Every point of a position, row by row from the top. */
export interface BoardPoints {
  readonly points: readonly { readonly pt: StonePoint; readonly color: StoneColor }[];
}

export function otherColor(color: StoneColor): StoneColor {
  return signToColor(-colorToSign(color));
}

export function colorToSign(color: StoneColor): number {
  if (color === StoneColor.BLACK) return 1;
  return color === StoneColor.WHITE ? -1 : 0;
}

export function signToColor(sign: number | undefined): StoneColor {
  if (sign === 1) return StoneColor.BLACK;
  return sign === -1 ? StoneColor.WHITE : StoneColor.EMPTY;
}
