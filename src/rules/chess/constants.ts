import { PieceType } from './piece.ts';

/** The colour letters of FEN and of move records. Boards and players use the numeric ICColor. */
export enum FCColor {
  WHITE = 'w',
  BLACK = 'b',
}

export const swap_color = (color: FCColor) => (color === FCColor.WHITE ? FCColor.BLACK : FCColor.WHITE);

/** @public */
export const PAWN = 'p';
/** @public */
export const KNIGHT = 'n';
/** @public */
export const BISHOP = 'b';
/** @public */
export const ROOK = 'r';
/** @public */
export const QUEEN = 'q';
/** @public */
export const KING = 'k';
export const SYMBOLS = 'pnbrqkPNBRQK';

/** No square. */
export const EMPTY = -1;

export const DEFAULT_POSITION = 'rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq - 0 1';
/** @public */
export const POSSIBLE_RESULTS: readonly string[] = ['1-0', '0-1', '1/2-1/2', '*'];

/** Move flags. PROMOTION comes on top of NORMAL or CAPTURE. */
export const BITS = {
  NORMAL: 1,
  CAPTURE: 2,
  BIG_PAWN: 4,
  EP_CAPTURE: 8,
  PROMOTION: 16,
  KSIDE_CASTLE: 32,
  QSIDE_CASTLE: 64,
} as const;
/** @public */
export const FLAGS = {
  NORMAL: 'n',
  CAPTURE: 'c',
  BIG_PAWN: 'b',
  EP_CAPTURE: 'e',
  PROMOTION: 'p',
  KSIDE_CASTLE: 'k',
  QSIDE_CASTLE: 'q',
} as const;

/** Rows of the ranks that the rules single out. */
export const RANK_8 = 0;
export const RANK_7 = 1;
export const RANK_2 = 6;
export const RANK_1 = 7;

const DIAGONALS = [-17, -15, 17, 15];
const AROUND = [-17, -16, -15, 1, 17, 16, 15, -1];

/** By PieceType, in the order in which moves are listed. */
export const PIECE_OFFSETS: readonly (readonly number[])[] = [
  [],
  [],
  [-18, -33, -31, -14, 18, 33, 31, 14],
  DIAGONALS,
  [-16, 1, 16, -1],
  AROUND,
  AROUND,
];

/** A piece's bit in ATTACKS. */
export const attackBit = (type: PieceType) => 1 << (type - PieceType.PAWN);

// Both by attacker − target + 119.
/** The pieces that reach the target on an empty board; a pawn counts in both senses. */
export const ATTACKS = new Uint8Array(239);
/** The step from the one towards the other, 0 when they share no line. */
export const RAYS = new Int8Array(239);
for (const [type, steps] of [[], DIAGONALS, ...PIECE_OFFSETS.slice(PieceType.KNIGHT)].entries()) {
  const slides = type >= PieceType.BISHOP && type <= PieceType.QUEEN;
  for (const step of steps) {
    for (let distance = 1; distance <= (slides ? 7 : 1); distance++) {
      const index = 119 - step * distance;
      ATTACKS[index] = (ATTACKS[index] ?? 0) | attackBit(type);
      if (slides) RAYS[index] = step;
    }
  }
}

export interface PieceRecord {
  /** A lower-case letter. */
  readonly type: string;
  readonly color: FCColor;
}

interface MoveRecord<Square> {
  readonly color: FCColor;
  readonly from: Square;
  readonly to: Square;
  readonly flags: number;
  readonly piece: string;
  /** A piece letter, or empty. */
  readonly promotion: string;
  readonly captured: string;
}

/** A move between cell indices. */
export type RawMove = MoveRecord<number>;

/** A move between square names. */
export interface PrettyMove extends MoveRecord<string> {
  readonly san: string;
}
