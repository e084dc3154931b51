export enum MarkType {
  MOVE = 0,
  CHECKMARK = 1,
  FORK = 2,
  NUMBER = 3,
  LETTER = 4,
  SQUARE = 5,
  TRIANGLE = 6,
  ROUND = 7,
  ERASER = 8,
  BACK_MOVE = 9,
  ERROR_PIECE = 10,
  ARROW = 11,
  CHESS_DELETE = 12,
}

/** The teacher's tools. Triangle and square are numbered the other way round than in `MarkType`. */
export enum EOptionType {
  CHECKMARK = 1,
  FORK = 2,
  NUMBER = 3,
  LETTER = 4,
  TRIANGLE = 5,
  SQUARE = 6,
  WHITE_BOARD = 7,
  DELETE = 8,
  BLACK_WHITE = 9,
  WHITE_BLACK = 10,
  BLACK = 11,
  WHITE = 12,
  CHESS_MOVE = 13,
  ARROW = 14,
  MAX = 15,
}

/** The tools that place stones, as `EOptionType` numbers them. @public */
export enum EmoveType {
  BLACK_WHITE = 9,
  WHITE_BLACK = 10,
  BLACK = 11,
  WHITE = 12,
}

/** A mark on a shown point: it keeps its spot of the screen when the board is turned. */
export interface TeachTag {
  readonly x: number;
  readonly y: number;
  readonly type: MarkType;
  /** The letter or number. */
  readonly markName: string | null;
  /** An error piece is white unless this is set. */
  readonly black?: boolean;
}

/** In drawing units. */
export interface Arrow {
  readonly fromX: number;
  readonly fromY: number;
  readonly x: number;
  readonly y: number;
}

export interface MarkProp {
  readonly markName: string | null;
  readonly type: MarkType;
  /** The point or the arrow as JSON text. */
  readonly cmd: string;
  readonly step: number;
  /** Its place among the marks of its step, from 1. */
  readonly count: number;
}
