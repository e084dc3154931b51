/*
 * Scores chess positions in two ways: a full count of material from one side's view, and a running
 * sum that is adjusted by what a single move changes. The running sum is positive when it favours
 * the computer, whoever moved. It expects the position after the move, together with the move and
 * the side that made it, so the caller has to carry the sum from one move to the next.
 */
import { capturedOf, fromOf, pieceOf, promotionOf, toOf } from './packed.ts';
import { color_of_piece, ICColor, opposite_color, PieceType, type_of_piece } from './piece.ts';
import type { Position } from './position.ts';
import { CX, CY } from './squares.ts';

// What a square is worth to a white piece, from rank 8 down; black reads the rows in reverse.
const PAWN = [
  [100, 100, 100, 100, 105, 100, 100, 100],
  [78, 83, 86, 73, 102, 82, 85, 90],
  [7, 29, 21, 44, 40, 31, 44, 7],
  [-17, 16, -2, 15, 14, 0, 15, -13],
  [-26, 3, 10, 9, 6, 1, 0, -23],
  [-22, 9, 5, -11, -10, -2, 3, -19],
  [-31, 8, -7, -37, -36, -14, 3, -31],
  [0, 0, 0, 0, 0, 0, 0, 0],
];
const KNIGHT = [
  [-66, -53, -75, -75, -10, -55, -58, -70],
  [-3, -6, 100, -36, 4, 62, -4, -14],
  [10, 67, 1, 74, 73, 27, 62, -2],
  [24, 24, 45, 37, 33, 41, 25, 17],
  [-1, 5, 31, 21, 22, 35, 2, 0],
  [-18, 10, 13, 22, 18, 15, 11, -14],
  [-23, -15, 2, 0, 2, 0, -23, -20],
  [-74, -23, -26, -24, -19, -35, -22, -69],
];
const BISHOP = [
  [-59, -78, -82, -76, -23, -107, -37, -50],
  [-11, 20, 35, -42, -39, 31, 2, -22],
  [-9, 39, -32, 41, 52, -10, 28, -14],
  [25, 17, 20, 34, 26, 25, 15, 10],
  [13, 10, 17, 23, 17, 16, 0, 7],
  [14, 25, 24, 15, 8, 25, 20, 15],
  [19, 20, 11, 6, 7, 6, 20, 16],
  [-7, 2, -15, -12, -14, -15, -10, -10],
];
const ROOK = [
  [35, 29, 33, 4, 37, 33, 56, 50],
  [55, 29, 56, 67, 55, 62, 34, 60],
  [19, 35, 28, 33, 45, 27, 25, 15],
  [0, 5, 16, 13, 18, -4, -9, -6],
  [-28, -35, -16, -21, -13, -29, -46, -30],
  [-42, -28, -42, -25, -25, -35, -26, -46],
  [-53, -38, -31, -26, -29, -43, -44, -53],
  [-30, -24, -18, 5, -2, -18, -31, -32],
];
const QUEEN = [
  [6, 1, -8, -104, 69, 24, 88, 26],
  [14, 32, 60, -10, 20, 76, 57, 24],
  [-2, 43, 32, 60, 72, 63, 43, 2],
  [1, -16, 22, 17, 25, 20, -13, -6],
  [-14, -15, -2, -5, -1, -10, -20, -22],
  [-30, -6, -13, -11, -16, -11, -16, -27],
  [-36, -18, 0, -19, -15, -15, -21, -38],
  [-39, -30, -31, -13, -31, -36, -34, -42],
];
const KING = [
  [4, 54, 47, -99, -99, 60, 83, -62],
  [-32, 10, 55, 56, 56, 55, 10, 3],
  [-62, 12, -57, 44, -67, 28, 37, -31],
  [-55, 50, 11, -4, -19, 13, 0, -49],
  [-55, -43, -52, -28, -51, -47, -8, -50],
  [-47, -42, -43, -79, -64, -32, -29, -32],
  [-4, 3, -14, -50, -57, -18, 13, 4],
  [17, 30, -3, -14, 6, -1, 40, 18],
];
const END_GAME_KING = [
  [-50, -40, -30, -20, -20, -30, -40, -50],
  [-30, -20, -10, 0, 0, -10, -20, -30],
  [-30, -10, 20, 30, 30, 20, -10, -30],
  [-30, -10, 30, 40, 40, 30, -10, -30],
  [-30, -10, 30, 40, 40, 30, -10, -30],
  [-30, -10, 20, 30, 30, 20, -10, -30],
  [-30, -30, 0, 0, 0, 0, -30, -30],
  [-50, -30, -30, -30, -30, -30, -30, -50],
];

/** By PieceType, with the end-game king last. */
const TABLES = [[], PAWN, KNIGHT, BISHOP, ROOK, QUEEN, KING, END_GAME_KING];
const END_GAME_KING_TABLE = 7;
/**
 * By PieceType; the 0 in front lets empty cells count for nothing.
 */
const weights = [0, 100, 280, 320, 479, 929, 60000];

/**
 * Far above the king's 60000, so mate outweighs ordinary gains. It replaces the sum and is not
 * added to it.
 */
const MATE_SCORE = 1e10;
const CHECK_BONUS = 50;
/** So far behind, the king comes out to fight. */
const END_GAME_SUM = -1500;

/**
 * Only the rows are mirrored for black, not the files: a white pawn on e2 and a black one on e7
 * both read row 6, column 4, which is -36. A table or square that is not there counts 0.
 */
function squareValue(table: number, side: ICColor, cell: number): number {
  return TABLES[table]?.[side === ICColor.WHITE ? CY(cell) : 7 - CY(cell)]?.[CX(cell)] ?? 0;
}

const worth = (type: PieceType, side: ICColor, cell: number) => (weights[type] ?? 0) + squareValue(type, side, cell);

/** By how much a side's pieces outweigh the other's. */
export function materialLead(pos: Position, side: ICColor): number {
  const signed = (piece: number) => (weights[type_of_piece(piece)] ?? 0) * (color_of_piece(piece) === side ? 1 : -1);
  return pos.cells.reduce((lead, piece) => lead + signed(piece), 0);
}

/** The computer's running sum after a move by `mover`. `stuck` says that the side to move in `pos` has no move. */
export function evaluateBoard(
  pos: Position,
  stuck: boolean,
  move: number,
  mover: ICColor,
  sum: number,
  computer: ICColor,
): number {
  const ours = mover === computer;
  const sign = ours ? 1 : -1;
  // The move is already made, so this asks whether the mover's opponent stands in check.
  const check = pos.inCheck();
  if (stuck && check) return sign * MATE_SCORE;
  // A draw drops the running sum altogether, so it beats playing on for a side that is behind and
  // costs a side that is ahead.
  if (stuck || pos.drawnByRule()) return 0;

  const from = fromOf(move);
  const to = toOf(move);
  const piece = pieceOf(move);
  let gain = check ? CHECK_BONUS : 0;
  // The check bonus counts before the comparison: with a sum of -1480, an opponent's king move
  // that gives check makes -1530 and picks the end-game table. Both squares of the move are then
  // read from that same table.
  const table = piece === PieceType.KING && sum + sign * gain < END_GAME_SUM ? END_GAME_KING_TABLE : piece;
  // Whoever captures, the victim is valued by the tables of the computer's opponent.
  if (capturedOf(move)) gain += worth(capturedOf(move), opposite_color(computer), to);
  // A promotion trades the pawn's whole worth for a queen's. For White's e7-e8 that is 929 + 69
  // less 100 + 102, a gain of 796. Other moves change only the square value: e2-e4 gains 6 - (-36)
  // = 42.
  if (promotionOf(move)) gain += worth(PieceType.QUEEN, mover, to) - worth(piece, mover, from);
  else gain += squareValue(table, mover, to) - squareValue(table, mover, from);
  return sum + sign * gain;
}
