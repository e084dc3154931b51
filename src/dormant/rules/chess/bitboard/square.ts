import { ICColor } from '#rules/chess/piece.ts';

export enum Square {
  SQ_A1,
  SQ_B1,
  SQ_C1,
  SQ_D1,
  SQ_E1,
  SQ_F1,
  SQ_G1,
  SQ_H1,
  SQ_A2,
  SQ_B2,
  SQ_C2,
  SQ_D2,
  SQ_E2,
  SQ_F2,
  SQ_G2,
  SQ_H2,
  SQ_A3,
  SQ_B3,
  SQ_C3,
  SQ_D3,
  SQ_E3,
  SQ_F3,
  SQ_G3,
  SQ_H3,
  SQ_A4,
  SQ_B4,
  SQ_C4,
  SQ_D4,
  SQ_E4,
  SQ_F4,
  SQ_G4,
  SQ_H4,
  SQ_A5,
  SQ_B5,
  SQ_C5,
  SQ_D5,
  SQ_E5,
  SQ_F5,
  SQ_G5,
  SQ_H5,
  SQ_A6,
  SQ_B6,
  SQ_C6,
  SQ_D6,
  SQ_E6,
  SQ_F6,
  SQ_G6,
  SQ_H6,
  SQ_A7,
  SQ_B7,
  SQ_C7,
  SQ_D7,
  SQ_E7,
  SQ_F7,
  SQ_G7,
  SQ_H7,
  SQ_A8,
  SQ_B8,
  SQ_C8,
  SQ_D8,
  SQ_E8,
  SQ_F8,
  SQ_G8,
  SQ_H8,
  SQ_NONE,
}

export enum EFile {
  FILE_A,
  FILE_B,
  FILE_C,
  FILE_D,
  FILE_E,
  FILE_F,
  FILE_G,
  FILE_H,
  FILE_NONE,
}

export enum Rank {
  RANK_1,
  RANK_2,
  RANK_3,
  RANK_4,
  RANK_5,
  RANK_6,
  RANK_7,
  RANK_8,
  RANK_NONE,
}

/** North is towards rank 8, east towards file h. @public */
export enum SquareDelta {
  DELTA_SSW = -17,
  DELTA_SS = -16,
  DELTA_SSE = -15,
  DELTA_SWW = -10,
  DELTA_SW = -9,
  DELTA_S = -8,
  DELTA_SE = -7,
  DELTA_SEE = -6,
  DELTA_W = -1,
  DELTA_ZERO = 0,
  DELTA_E = 1,
  DELTA_NWW = 6,
  DELTA_NW = 7,
  DELTA_N = 8,
  DELTA_NE = 9,
  DELTA_NEE = 10,
  DELTA_NNW = 15,
  DELTA_NN = 16,
  DELTA_NNE = 17,
}

export const FlipMask = 56;
export const FlopMask = 7;

export const ALL_SQUARES: readonly Square[] = Array.from({ length: 64 }, (_, square) => square);

export const make_square = (file: EFile, rank: Rank): Square => file + 8 * rank;
export const square_file = (square: Square): EFile => square & 7;
export const square_rank = (square: Square): Rank => square >> 3;
export const flip_square = (square: Square): Square => square ^ FlipMask;
/** @public */
export const flop_square = (square: Square): Square => square ^ FlopMask;
export const relative_square = (color: ICColor, square: Square) =>
  color === ICColor.WHITE ? square : flip_square(square);
/** The rank as that side sees it. */
export const pawn_rank = (color: ICColor, square: Square) => square_rank(relative_square(color, square));
/** 0 for a dark square, 1 for a light one. */
export const square_color = (square: Square) => (square_file(square) + square_rank(square)) & 1;

export const file_distance = (a: EFile, b: EFile) => Math.abs(a - b);
export const rank_distance = (a: Rank, b: Rank) => Math.abs(a - b);
export const file_distanceS = (a: Square, b: Square) => file_distance(square_file(a), square_file(b));
export const rank_distanceS = (a: Square, b: Square) => rank_distance(square_rank(a), square_rank(b));
export const square_distance = (a: Square, b: Square) => Math.max(file_distanceS(a, b), rank_distanceS(a, b));

export const file_from_char = (char: string): EFile => char.charCodeAt(0) - 97;
export const file_to_char = (file: EFile) => String.fromCharCode(97 + file);
export const rank_from_char = (char: string): Rank => char.charCodeAt(0) - 49;
export const rank_to_char = (rank: Rank) => String(rank + 1);
/** Does not test the characters. */
export const square_from_string = (text: string) => make_square(file_from_char(text), rank_from_char(text.charAt(1)));
/** @public */
export const square_to_string = (square: Square) =>
  file_to_char(square_file(square)) + rank_to_char(square_rank(square));

export const file_is_ok = (file: EFile) => file >= EFile.FILE_A && file <= EFile.FILE_H;
export const rank_is_ok = (rank: Rank) => rank >= Rank.RANK_1 && rank <= Rank.RANK_8;
export const square_is_ok = (square: Square) => rank_is_ok(square_rank(square));
