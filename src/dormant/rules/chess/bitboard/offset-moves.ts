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
} from '#rules/chess/piece.ts';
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
  square_file,
  square_rank,
} from './square.ts';

/** Added to the file and to the rank. */
export type Offset = readonly [x: number, y: number];

const forward = (color: ICColor) => (color === ICColor.WHITE ? 1 : -1);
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

/** How many files castling moves each piece. @public */
export const KING_ROOK_off = { long: { rook: 3, king: -2 }, short: { rook: -2, king: 2 } } as const;

export const Square2xy = (square: Square) => ({ x: square_file(square), y: square_rank(square) });
export const Xy2Square = make_square;

type RankOf = (x: number) => number;

/** Visits the files from `first` to just before `end`. True when the visitor stopped it by answering true. */
export function for_each_xy_on_line_break(
  first: number,
  end: number,
  rankOf: RankOf,
  visit: (x: number, y: number) => boolean,
): boolean {
  for (let x = first; x < end; x++) if (visit(x, rankOf(x))) return true;
  return false;
}

/** @public */
export function for_each_xy_on_line(
  first: number,
  end: number,
  rankOf: RankOf,
  visit: (x: number, y: number) => void,
): void {
  for (let x = first; x < end; x++) visit(x, rankOf(x));
}

function targets(from: Square, offsets: readonly Offset[]): Square[] {
  const { x, y } = Square2xy(from);
  return offsets.flatMap(([dx, dy]) => (file_is_ok(x + dx) && rank_is_ok(y + dy) ? [Xy2Square(x + dx, y + dy)] : []));
}

/** Whether a piece stands on a file strictly between two squares, on the rank given for that file. */
export function has_piece(pos: SquarePosition, a: Square, b: Square, rankOf: RankOf): boolean {
  const files = [square_file(a), square_file(b)];
  const occupied = (x: number, y: number) => pos.piece_on(Xy2Square(x, y)) !== Piece.EMPTY;
  return for_each_xy_on_line_break(Math.min(...files) + 1, Math.max(...files), rankOf, occupied);
}

/** Whether a piece stands strictly between two squares of one line. */
function isBlocked(pos: SquarePosition, from: Square, to: Square): boolean {
  const { x, y } = Square2xy(from);
  if (square_file(to) !== x) {
    const slope = (square_rank(to) - y) / (square_file(to) - x);
    return has_piece(pos, from, to, (file) => y + slope * (file - x));
  }
  const step = 8 * Math.sign(to - from);
  for (let square = from + step; square !== to; square += step) if (pos.piece_on(square) !== Piece.EMPTY) return true;
  return false;
}

const isEnemy = (pos: SquarePosition, square: Square) =>
  color_of_piece(pos.piece_on(square)) === opposite_color(pos.side_to_move());

export function get_generate_moves(
  pos: SquarePosition,
  from: Square,
  offsets: readonly Offset[],
  jumping = false,
): number[] {
  return targets(from, offsets).flatMap((to) => {
    if (!jumping && isBlocked(pos, from, to)) return [];
    if (isEnemy(pos, to)) return [make_ep_move(from, to)];
    return pos.piece_on(to) === Piece.EMPTY ? [make_move(from, to)] : [];
  });
}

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
  const pushes = targets(from, PAWN_off(us, rank === Rank.RANK_2)).filter(
    (to) => pos.piece_on(to) === Piece.EMPTY && !isBlocked(pos, from, to),
  );
  const captures = targets(from, PAWN_off_eat(us)).filter((to) => isEnemy(pos, to));
  const moves = [...pushes.map((to) => make_move(from, to)), ...captures.map((to) => make_ep_move(from, to))];
  const enPassant = get_ep_pawn(pos, from);
  if (enPassant !== undefined) moves.push(enPassant);
  if (rank !== Rank.RANK_7) return moves;
  const types = [PieceType.ROOK, PieceType.BISHOP, PieceType.KNIGHT, PieceType.QUEEN];
  return moves.flatMap((move) => types.map((type) => make_promotion_move(from, move_to(move), type)));
}

export function get_king_rook_trans(pos: SquarePosition, from: Square): number[] {
  const us = pos.side_to_move();
  if (from !== relative_square(us, Square.SQ_E1)) return [];
  return [
    ...(pos.can_castle_kingside(us) ? [Square.SQ_H1] : []),
    ...(pos.can_castle_queenside(us) ? [Square.SQ_A1] : []),
  ]
    .map((corner) => relative_square(us, corner))
    .filter((rook) => pos.piece_on(rook) === rook_of_color(us) && !isBlocked(pos, from, rook))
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
  return color_of_piece(piece) === pos.side_to_move() ? (BY_TYPE[type_of_piece(piece)]?.(pos, from) ?? []) : [];
};

export const all_get_moves = (pos: SquarePosition) => ALL_SQUARES.flatMap((from) => get_moves(pos, from));
