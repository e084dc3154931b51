// The board lies in the middle of a 16 by 16 mailbox, so steps and slides need no bounds tests.

export const FILE_LEFT = 3;
export const FILE_RIGHT = 11;
export const RANK_TOP = 3;
export const RANK_BOTTOM = 12;

export const PIECE_KING = 0;
export const PIECE_ADVISOR = 1;
export const PIECE_BISHOP = 2;
export const PIECE_KNIGHT = 3;
export const PIECE_ROOK = 4;
export const PIECE_CANNON = 5;
export const PIECE_PAWN = 6;

/** Piece codes by type: a side tag plus the type. @public */
export const redPiece: readonly number[] = [8, 9, 10, 11, 12, 13, 14];
/** @public */
export const blackPiece: readonly number[] = [16, 17, 18, 19, 20, 21, 22];

export const RANK_Y = (sq: number) => sq >> 4;
export const FILE_X = (sq: number) => sq & 15;
export const COORD_XY = (file: number, rank: number) => file + (rank << 4);
export const SQUARE_FLIP = (sq: number) => 254 - sq;
export const FILE_FLIP = (file: number) => 14 - file;
/** @public */
export const RANK_FLIP = (rank: number) => 15 - rank;
export const MIRROR_SQUARE = (sq: number) => COORD_XY(FILE_FLIP(FILE_X(sq)), RANK_Y(sq));
export const SQUARE_FORWARD = (sq: number, side: number) => sq - 16 + (side << 5);
export const HOME_HALF = (sq: number, side: number) => (sq & 128) !== side << 7;
export const AWAY_HALF = (sq: number, side: number) => (sq & 128) === side << 7;
export const SAME_HALF = (a: number, b: number) => ((a ^ b) & 128) === 0;
export const SAME_RANK = (a: number, b: number) => ((a ^ b) & 240) === 0;
export const SAME_FILE = (a: number, b: number) => ((a ^ b) & 15) === 0;
export const SIDE_TAG = (side: number) => 8 + (side << 3);
export const OPP_SIDE_TAG = (side: number) => 16 - (side << 3);

export const SRC = (mv: number) => mv & 255;
export const DST = (mv: number) => mv >> 8;
export const MOVE = (src: number, dst: number) => src + (dst << 8);
export const MIRROR_MOVE = (mv: number) => MOVE(MIRROR_SQUARE(SRC(mv)), MIRROR_SQUARE(DST(mv)));

function squaresOf(files: readonly number[], ranks: readonly number[]): number[] {
  return ranks.flatMap((rank) => files.map((file) => COORD_XY(file, rank)));
}

function boardTable(squares: readonly number[], value: (sq: number) => number = () => 1): Uint8Array {
  const table = new Uint8Array(256);
  for (const sq of squares) table[sq] = value(sq);
  return table;
}

/** The 90 squares, from black's back rank down. */
export const BOARD_SQUARES: readonly number[] = squaresOf(
  [3, 4, 5, 6, 7, 8, 9, 10, 11],
  [3, 4, 5, 6, 7, 8, 9, 10, 11, 12],
);

const IN_BOARD_ = boardTable(BOARD_SQUARES);
const IN_FORT_ = boardTable(squaresOf([6, 7, 8], [3, 4, 5, 10, 11, 12]));
export const IN_FORT_ADVISOR = boardTable([...squaresOf([6, 8], [3, 5, 10, 12]), ...squaresOf([7], [4, 11])]);
export const IN_FORT_BISHOP = boardTable([...squaresOf([5, 9], [3, 7, 8, 12]), ...squaresOf([3, 7, 11], [5, 10])]);
/** Where a pawn can stand in its own half, marked with the code of the pawn that could capture it there. */
export const IN_PAWN_SELF = boardTable(squaresOf([3, 5, 7, 9, 11], [6, 7, 8, 9]), (sq) => (sq < 128 ? 14 : 22));
export const LEFT_TOP_BOARD = boardTable(BOARD_SQUARES, (sq) => 10 * (FILE_X(sq) - 2) + RANK_Y(sq) - 3);
/** @public */
export const RIGHT_BOTTOM_BOARD = boardTable(BOARD_SQUARES, (sq) => LEFT_TOP_BOARD[SQUARE_FLIP(sq)] ?? 0);

export const IN_BOARD = (sq: number) => IN_BOARD_[sq] === 1;
export const IN_FORT = (sq: number) => IN_FORT_[sq] === 1;

export const KING_DELTA = [-16, -1, 1, 16] as const;
export const ADVISOR_DELTA = [-17, -15, 15, 17] as const;
/** The two jumps over the leg at the same index of KING_DELTA. */
export const KNIGHT_DELTA = [
  [-33, -31],
  [-18, 14],
  [-14, 18],
  [31, 33],
] as const;
/** The two squares from which a knight attacks over the leg at the same index of ADVISOR_DELTA. */
export const KNIGHT_CHECK_DELTA = [
  [-33, -18],
  [-31, -14],
  [14, 31],
  [18, 33],
] as const;

const LEGAL_SPAN = new Uint8Array(512);
const KNIGHT_PIN_ = new Int8Array(512);
KING_DELTA.forEach((step, i) => {
  LEGAL_SPAN[256 + step] = 1;
  for (const jump of KNIGHT_DELTA[i] ?? []) KNIGHT_PIN_[256 + jump] = step;
});
for (const step of ADVISOR_DELTA) {
  LEGAL_SPAN[256 + step] = 2;
  LEGAL_SPAN[256 + 2 * step] = 3;
}

export const KING_SPAN = (src: number, dst: number) => LEGAL_SPAN[dst - src + 256] === 1;
export const ADVISOR_SPAN = (src: number, dst: number) => LEGAL_SPAN[dst - src + 256] === 2;
export const BISHOP_SPAN = (src: number, dst: number) => LEGAL_SPAN[dst - src + 256] === 3;
export const BISHOP_PIN = (src: number, dst: number) => (src + dst) >> 1;
/** The knight's leg, or `src` itself when `dst` is no knight's move away. */
export const KNIGHT_PIN = (src: number, dst: number) => src + (KNIGHT_PIN_[dst - src + 256] ?? 0);
