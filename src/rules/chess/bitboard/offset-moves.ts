// Lists moves piece by piece from fixed offsets. It needs no tables and tests no king's safety.
// Every capture that is no promotion carries the en-passant bit.
import {
  color_of_piece,
  ICColor,
  opposite_color,
  Piece,
  PieceType,
  pawn_of_color,
  rook_of_color,
  type_of_piece,
} from '../piece.ts';
import { make_castle_move, make_ep_move, make_move, make_promotion_move, move_to } from './move.ts';
import type { SquarePosition } from './movegen-position.ts';
import {
  ALL_SQUARES,
  file_distanceS,
  file_is_ok,
  make_square,
  pawn_rank,
  Rank,
  rank_is_ok,
  relative_square,
  Square,
  square_distance,
  square_file,
  square_rank,
} from './square.ts';

/** Added to the file and to the rank. */
export type Offset = readonly [x: number, y: number];

const forward = (color: ICColor) => (color === ICColor.WHITE ? 1 : -1);
/**
 * Each direction is stretched to all seven distances, nearest first, so [-1, 1] becomes [-1, 1],
 * [-2, 2] and on to [-7, 7]. Blocking is not considered here; get_generate_moves tests every
 * distance by itself.
 */
const slides = (directions: readonly Offset[]) =>
  directions.flatMap(([x, y]) => [1, 2, 3, 4, 5, 6, 7].map((n): Offset => [x * n, y * n]));

export const PAWN_off = (color: ICColor, unmoved: boolean) =>
  (unmoved ? [1, 2] : [1]).map((n): Offset => [0, n * forward(color)]);
export const PAWN_off_eat = (color: ICColor) => [-1, 1].map((x): Offset => [x, forward(color)]);
export const KNIGHT_off = (): Offset[] => [
  [-2, 1],
  [-1, 2],
  [1, 2],
  [2, 1],
  [2, -1],
  [1, -2],
  [-1, -2],
  [-2, -1],
];
export const BISHOP_off = () =>
  slides([
    [-1, 1],
    [1, 1],
    [1, -1],
    [-1, -1],
  ]);
export const ROOK_off = () =>
  slides([
    [-1, 0],
    [1, 0],
    [0, 1],
    [0, -1],
  ]);
export const QUEEN_off = () => [...BISHOP_off(), ...ROOK_off()];
export const KING_off = (): Offset[] => [
  [0, 1],
  [1, 1],
  [1, 0],
  [1, -1],
  [0, -1],
  [-1, -1],
  [-1, 0],
  [-1, 1],
];

/**
 * File and rank are tested apart, before a square is made from them, so a step over the edge is
 * dropped and cannot turn into some other square.
 */
function targets(from: Square, offsets: readonly Offset[]): Square[] {
  return offsets.flatMap(([x, y]) => {
    const file = square_file(from) + x;
    const rank = square_rank(from) + y;
    return file_is_ok(file) && rank_is_ok(rank) ? [make_square(file, rank)] : [];
  });
}

/** Whether a piece stands strictly between two squares of one line. */
export function has_piece(pos: SquarePosition, from: Square, to: Square): boolean {
  // On a shared line the difference divided by the distance is one constant step, and neighbouring
  // squares end the loop at once. A knight's jump follows no such line, which is why knights must
  // skip this test through `jumping`.
  const step = (to - from) / square_distance(from, to);
  for (let square = from + step; square !== to; square += step) if (pos.piece_on(square) !== Piece.EMPTY) return true;
  return false;
}

const isEnemy = (pos: SquarePosition, square: Square) =>
  color_of_piece(pos.piece_on(square)) === opposite_color(pos.side_to_move());

/**
 * Own pieces fall through both tests and yield nothing. With a rook on a1 and an own piece on a4,
 * a2 and a3 are kept, a4 is dropped as neither enemy nor empty, and a5 to a8 are dropped because
 * a4 lies between.
 */
export function get_generate_moves(
  pos: SquarePosition,
  from: Square,
  offsets: readonly Offset[],
  jumping = false,
): number[] {
  return targets(from, offsets).flatMap((to) => {
    if (!jumping && has_piece(pos, from, to)) return [];
    if (isEnemy(pos, to)) return [make_ep_move(from, to)];
    return pos.piece_on(to) === Piece.EMPTY ? [make_move(from, to)] : [];
  });
}

/**
 * Ranks are seen from the side to move. For a white pawn on e5 and an en-passant square d6, the
 * victim is looked up on d5: the file of the target and the rank of the capturer. A square set
 * without an enemy pawn there gives no move.
 */
export function get_ep_pawn(pos: SquarePosition, from: Square): number | undefined {
  const us = pos.side_to_move();
  const to = pos.ep_square();
  if (to === Square.SQ_NONE || pawn_rank(us, from) !== Rank.RANK_5 || pawn_rank(us, to) !== Rank.RANK_6)
    return undefined;
  const victim = pos.piece_on(make_square(square_file(to), square_rank(from)));
  return file_distanceS(from, to) === 1 && victim === pawn_of_color(opposite_color(us))
    ? make_ep_move(from, to)
    : undefined;
}

export function get_pawn_moves(pos: SquarePosition, from: Square): number[] {
  const us = pos.side_to_move();
  const rank = pawn_rank(us, from);
  // A pawn cannot capture straight ahead, so the target itself must be empty; has_piece matters
  // for the double step, which must not leap over the square between.
  const pushes = targets(from, PAWN_off(us, rank === Rank.RANK_2)).filter(
    (to) => pos.piece_on(to) === Piece.EMPTY && !has_piece(pos, from, to),
  );
  const captures = targets(from, PAWN_off_eat(us)).filter((to) => isEnemy(pos, to));
  const moves = [...pushes.map((to) => make_move(from, to)), ...captures.map((to) => make_ep_move(from, to))];
  const enPassant = get_ep_pawn(pos, from);
  if (enPassant !== undefined) moves.push(enPassant);
  // From the seventh rank every push or capture is rebuilt as four promotions, so one push and one
  // capture give eight moves. En passant never gets this far, as it needs the fifth rank.
  if (rank !== Rank.RANK_7) return moves;
  const types = [PieceType.ROOK, PieceType.BISHOP, PieceType.KNIGHT, PieceType.QUEEN];
  return moves.flatMap((move) => types.map((type) => make_promotion_move(from, move_to(move), type)));
}

/**
 * A castling move is written as the king going to its own rook's corner. A right alone is not
 * enough: the rook must still stand there and all squares between must be empty, b1 included on
 * White's queenside. The caller vouches that `from` holds the king.
 */
export function get_king_rook_trans(pos: SquarePosition, from: Square): number[] {
  const us = pos.side_to_move();
  if (from !== relative_square(us, Square.SQ_E1)) return [];
  return [
    ...(pos.can_castle_kingside(us) ? [Square.SQ_H1] : []),
    ...(pos.can_castle_queenside(us) ? [Square.SQ_A1] : []),
  ]
    .map((corner) => relative_square(us, corner))
    .filter((rook) => pos.piece_on(rook) === rook_of_color(us) && !has_piece(pos, from, rook))
    .map((rook) => make_castle_move(from, rook));
}

type Generator = (pos: SquarePosition, from: Square) => number[];

export const get_knight_moves: Generator = (pos, from) => get_generate_moves(pos, from, KNIGHT_off(), true);
export const get_bishop_moves: Generator = (pos, from) => get_generate_moves(pos, from, BISHOP_off());
export const get_rook_moves: Generator = (pos, from) => get_generate_moves(pos, from, ROOK_off());
export const get_queen_moves: Generator = (pos, from) => get_generate_moves(pos, from, QUEEN_off());
export const get_king_moves: Generator = (pos, from) => [
  ...get_generate_moves(pos, from, KING_off()),
  ...get_king_rook_trans(pos, from),
];

/**
 * Indexed by PieceType, so the order must follow its numbers; the first slot has no generator.
 */
const BY_TYPE = [
  undefined,
  get_pawn_moves,
  get_knight_moves,
  get_bishop_moves,
  get_rook_moves,
  get_queen_moves,
  get_king_moves,
];

export const get_moves: Generator = (pos, from) => {
  const piece = pos.piece_on(from);
  // The generators take the side to move as the owner of the piece, so a square without a piece of
  // that side must be turned away here.
  return color_of_piece(piece) === pos.side_to_move() ? (BY_TYPE[type_of_piece(piece)]?.(pos, from) ?? []) : [];
};

export const all_get_moves = (pos: SquarePosition) => ALL_SQUARES.flatMap((from) => get_moves(pos, from));
