export enum CK_COLOR {
  WHITE = 0,
  BLACK = 1,
  COLOR_NONE = 2,
}

/** @public */
export enum CK_PIECE_TYPE {
  NO_PIECE_TYPE = 0,
  PAWN = 2,
  KING = 4,
}

/** A piece's code is its type OR its colour. */
export enum CK_PIECE {
  EMPTY = 0,
  WP = 2,
  BP = 3,
  WK = 4,
  BK = 5,
  /** Added to a piece that the move being traced has jumped. */
  TAKEN = 16,
  INVALID = 92,
}

/** As the moving side sees them. @public */
export enum CK_DRIECTION {
  FOR_LEFT = 0,
  FOR_RIGHT = 1,
  BACK_RIGHT = 2,
  BACK_LEFT = 3,
}

/** @public */
export enum CheckersResult {
  UNKNOWN = 0,
  WIN = 1,
  DRAW = 2,
  LOSS = 3,
}

/** Search depths in plies. */
export enum CheckersAILevel {
  Level_Simple = 3,
  Level_Middle = 5,
  Level_Super = 7,
}

export type CheckersResultText = '1-0' | '0-1' | '1/2-1/2';

export const ck_type_of_piece = (piece: CK_PIECE): CK_PIECE_TYPE => piece & 6;
export const ck_color_of_piece = (piece: CK_PIECE): CK_COLOR => piece & 1;
export const ck_piece_of_color_and_type = (color: CK_COLOR, type: CK_PIECE_TYPE): CK_PIECE => type | color;

export const DEFAULT_POSITION = 'W:W31-50:B1-20';
export const DEFAULT_POSITION64 = 'W:W21-32:B1-12';

export const BLANK_TAGS = [
  'Event',
  'Site',
  'Round',
  'Date',
  'Site',
  'WhiteRating',
  'White',
  'BlackRating',
  'Black',
  'Result',
];
export const DEFAULT_PDN = [...BLANK_TAGS.map((tag) => `[${tag} ""]`), `[FEN "${DEFAULT_POSITION}"]`].join('\n  ');

export interface PieceOnSquare {
  readonly square: number;
  readonly piece: CK_PIECE;
}

/** A move as it is offered to a player. */
export interface ck_move {
  readonly from: PieceOnSquare;
  readonly to: PieceOnSquare;
  readonly promotion: boolean;
  readonly captured: boolean;
  readonly capturedpieces: readonly PieceOnSquare[];
  /** The landing square after each capture. */
  readonly road: readonly number[];
  /** The move text: "32-28", "28x19x10", or "c3-d4" on the small board. */
  readonly cmd: string;
  /** The record that `do_move` and `undo_move` take. */
  readonly ckmove: Uint8Array;
  /** A capture broken off early, which only an exam offers. */
  readonly isExam: boolean;
}

export interface CheckersQuestion {
  readonly fen: string;
  /** The move texts played since. */
  readonly moves: readonly string[];
  /** A `CheckersAILevel`. */
  readonly depth: number;
  readonly isExam?: boolean;
}
