/**
 * Codes colours, piece types and coloured pieces as small integers, so that shifts and masks
 * convert between them. A piece is its colour shifted left by three plus its type: a black queen
 * is 8 + 5 = 13, and 13 >> 3 and 13 & 7 give the parts back. Letters are found by position in one
 * string, which must keep the order of the types.
 */
export enum ICColor {
  WHITE = 0,
  BLACK = 1,
  COLOR_NONE = 2,
}

export enum PieceType {
  NO_PIECE_TYPE = 0,
  PAWN = 1,
  KNIGHT = 2,
  BISHOP = 3,
  ROOK = 4,
  QUEEN = 5,
  KING = 6,
}

/** 8 × colour + type. */
export enum Piece {
  /**
   * Its colour bits read as WHITE, so test for NO_PIECE before asking for a colour.
   */
  NO_PIECE = 0,
  WP = 1,
  WN = 2,
  WB = 3,
  WR = 4,
  WQ = 5,
  WK = 6,
  BP = 9,
  BN = 10,
  BB = 11,
  BR = 12,
  BQ = 13,
  BK = 14,
  EMPTY = 16,
  /**
   * The low bits of 17 read as PAWN; only the colour, COLOR_NONE, sets it apart.
   */
  OUTSIDE = 17,
}

const TYPE_LETTERS = ' pnbrqk';

export const opposite_color = (color: ICColor): ICColor => color ^ 1;
export const color_is_ok = (color: ICColor) => color === ICColor.WHITE || color === ICColor.BLACK;

export const color_of_piece = (piece: Piece): ICColor => piece >> 3;
export const type_of_piece = (piece: Piece): PieceType => piece & 7;
export const piece_of_color_and_type = (color: ICColor, type: PieceType): Piece => (color << 3) | type;
export const pawn_of_color = (color: ICColor) => piece_of_color_and_type(color, PieceType.PAWN);
export const knight_of_color = (color: ICColor) => piece_of_color_and_type(color, PieceType.KNIGHT);
/** @public */
export const bishop_of_color = (color: ICColor) => piece_of_color_and_type(color, PieceType.BISHOP);
export const rook_of_color = (color: ICColor) => piece_of_color_and_type(color, PieceType.ROOK);
/** @public */
export const queen_of_color = (color: ICColor) => piece_of_color_and_type(color, PieceType.QUEEN);
export const king_of_color = (color: ICColor) => piece_of_color_and_type(color, PieceType.KING);

export function piece_type_to_char(type: PieceType, upper = false): string {
  const letter = TYPE_LETTERS.charAt(type);
  return upper ? letter.toUpperCase() : letter;
}

/**
 * An unknown character is found at -1, which the maximum turns into NO_PIECE_TYPE.
 */
export const piece_type_from_char = (char: string): PieceType => Math.max(TYPE_LETTERS.indexOf(char.toLowerCase()), 0);
export const piece_type_is_ok = (type: PieceType) => type >= PieceType.PAWN && type <= PieceType.KING;
/** @public */
export const piece_is_ok = (piece: Piece) =>
  piece_type_is_ok(type_of_piece(piece)) && color_is_ok(color_of_piece(piece));
