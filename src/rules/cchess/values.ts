import { COORD_XY, FILE_FLIP, FILE_LEFT, RANK_TOP } from './geometry.ts';

export const MATE_VALUE = 10000;
/** Losing by perpetual check. */
export const BAN_VALUE = MATE_VALUE - 100;
/** Beyond this a score means a decided game. */
export const WIN_VALUE = MATE_VALUE - 200;
export const NULL_SAFE_MARGIN = 400;
export const NULL_OKAY_MARGIN = 200;
export const DRAW_VALUE = 20;
/** The bonus of having the move. */
export const ADVANCED_VALUE = 3;

const MVV_VALUE = [50, 10, 10, 30, 40, 30, 20, 0];

/** Orders captures: the most valuable victim first, by the least valuable attacker. */
export const MVV_LVA = (piece: number, attacker: number) => (MVV_VALUE[piece & 7] ?? 0) - attacker;

/** Each row runs from the edge to the centre file and is mirrored; the first row is black's back rank. */
function symmetric(rows: readonly (readonly number[])[]): Uint8Array {
  const table = new Uint8Array(256);
  rows.forEach((row, y) => {
    row.forEach((value, x) => {
      table[COORD_XY(FILE_LEFT + x, RANK_TOP + y)] = value;
      table[COORD_XY(FILE_FLIP(FILE_LEFT + x), RANK_TOP + y)] = value;
    });
  });
  return table;
}

const KING_AND_PAWN = symmetric([
  [9, 9, 9, 11, 13],
  [19, 24, 34, 42, 44],
  [19, 24, 32, 37, 37],
  [19, 23, 27, 29, 30],
  [14, 18, 20, 27, 29],
  [7, 0, 13, 0, 16],
  [7, 0, 7, 0, 15],
  [0, 0, 0, 1, 1],
  [0, 0, 0, 2, 2],
  [0, 0, 0, 11, 15],
]);
const ADVISOR_AND_BISHOP = symmetric([
  [],
  [],
  [],
  [],
  [],
  [0, 0, 20, 0, 0],
  [],
  [18, 0, 0, 20, 23],
  [0, 0, 0, 0, 23],
  [0, 0, 20, 20, 0],
]);
const KNIGHT = symmetric([
  [87, 89, 92, 94, 88],
  [89, 97, 105, 98, 92],
  [91, 99, 101, 104, 98],
  [93, 108, 100, 107, 100],
  [91, 99, 101, 102, 103],
  [90, 96, 100, 101, 102],
  [89, 95, 96, 96, 97],
  [88, 92, 95, 94, 93],
  [85, 90, 92, 93, 78],
  [83, 85, 88, 86, 84],
]);
const ROOK = symmetric([
  [205, 207, 206, 212, 215],
  [206, 212, 209, 216, 233],
  [205, 209, 208, 213, 217],
  [207, 212, 212, 215, 217],
  [207, 210, 210, 213, 214],
  [206, 211, 211, 213, 214],
  [203, 208, 205, 211, 213],
  [199, 207, 205, 210, 211],
  [198, 207, 205, 211, 202],
  [194, 206, 204, 212, 200],
]);
const CANNON = symmetric([
  [100, 100, 96, 91, 90],
  [99, 98, 95, 91, 89],
  [97, 98, 95, 92, 93],
  [97, 98, 98, 97, 101],
  [96, 97, 96, 97, 100],
  [95, 97, 98, 97, 100],
  [95, 96, 96, 97, 98],
  [97, 96, 100, 99, 101],
  [95, 96, 97, 98, 98],
  [95, 96, 97, 98, 98],
]);

/** The whole worth of a red piece by type and square; black reads the square rotated. */
export const PIECE_VALUE: readonly Uint8Array[] = [
  KING_AND_PAWN,
  ADVISOR_AND_BISHOP,
  ADVISOR_AND_BISHOP,
  KNIGHT,
  ROOK,
  CANNON,
  KING_AND_PAWN,
];
