// A packed move: target in bits 0-5, origin in 6-11, promotion type in 12-14, then one bit each for en passant and
// castling. Castling is written from the king's square to its rook's.
import type { PieceType } from '#rules/chess/piece.ts';
import { type Square, square_is_ok } from './square.ts';

/** @public */
export enum ICMove {
  MOVE_NONE = 0,
  MOVE_NULL = 65,
  MOVE_MAX = 16777215,
}

export class MoveStack {
  move: number = ICMove.MOVE_NONE;
  score = 0;
}

const EN_PASSANT = 1 << 15;
const CASTLING = 1 << 16;

export const move_to = (move: number): Square => move & 63;
export const move_from = (move: number): Square => (move >> 6) & 63;
export const move_promotion = (move: number): PieceType => (move >> 12) & 7;
export const move_is_ep = (move: number) => (move & EN_PASSANT) !== 0;
export const move_is_castle = (move: number) => (move & CASTLING) !== 0;
export const move_is_short_castle = (move: number) => move_is_castle(move) && move_to(move) > move_from(move);
export const move_is_long_castle = (move: number) => move_is_castle(move) && move_to(move) < move_from(move);
/** @public */
export const move_is_ok = (move: number) => square_is_ok(move_from(move)) && square_is_ok(move_to(move));

export const make_move = (from: Square, to: Square) => to | (from << 6);
export const make_promotion_move = (from: Square, to: Square, type: PieceType) => make_move(from, to) | (type << 12);
export const make_castle_move = (king: Square, rook: Square) => make_move(king, rook) | CASTLING;
export const make_ep_move = (from: Square, to: Square) => make_move(from, to) | EN_PASSANT;
