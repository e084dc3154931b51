import { king_of_color, PieceType, pawn_of_color, piece_type_from_char, rook_of_color } from '#rules/chess/piece.ts';
import { walk } from './direction.ts';
import {
  ICMove,
  make_castle_move,
  make_ep_move,
  make_move,
  make_promotion_move,
  move_from,
  move_promotion,
  move_to,
} from './move.ts';
import type { MovegenPosition } from './movegen-position.ts';
import { EFile, make_square, pawn_rank, Rank, square_distance, square_from_string, square_rank } from './square.ts';

function read(text: string) {
  if (!/^[a-h][1-8][a-h][1-8]/.test(text)) return undefined;
  return {
    from: square_from_string(text),
    to: square_from_string(text.slice(2)),
    promotion: piece_type_from_char(text.charAt(4)),
  };
}

/** Packs "e2e4" or "e7e8q" without asking whether it is legal. */
export function move_from_string(pos: MovegenPosition, text: string): number {
  const parts = read(text);
  if (!parts) return ICMove.MOVE_NONE;
  const { from, to, promotion } = parts;
  const us = pos.side_to_move();
  const promotes = promotion >= PieceType.KNIGHT && promotion <= PieceType.QUEEN;
  if (promotes && pos.type_of_piece_on(from) === PieceType.PAWN) return make_promotion_move(from, to, promotion);
  if (pos.piece_on(from) === king_of_color(us)) {
    const leaps = square_distance(from, to) > 1 && pawn_rank(us, from) === Rank.RANK_1;
    const rook = [to, ...(leaps ? walk(from, Math.sign(to - from)) : [])].find(
      (square) => pos.piece_on(square) === rook_of_color(us),
    );
    if (rook !== undefined) return make_castle_move(from, rook);
  }
  return pos.piece_on(from) === pawn_of_color(us) && to === pos.ep_square()
    ? make_ep_move(from, to)
    : make_move(from, to);
}

/** The legal move that the text names, or MOVE_NONE. */
export function safe_move_from_string(pos: MovegenPosition, text: string): number {
  const parts = read(text);
  if (!parts || pos.color_of_piece_on(parts.from) !== pos.side_to_move()) return ICMove.MOVE_NONE;
  const { from, promotion } = parts;
  const castles = pos.type_of_piece_on(from) === PieceType.KING && Math.abs(parts.to - from) === 2;
  const to = castles ? make_square(parts.to > from ? EFile.FILE_H : EFile.FILE_A, square_rank(from)) : parts.to;
  const list = new Array<number>(32).fill(ICMove.MOVE_NONE);
  const count = pos.moves_from(from, list);
  const named = (move: number) =>
    move_from(move) === from && move_to(move) === to && move_promotion(move) === promotion;
  return list.slice(0, count).find(named) ?? ICMove.MOVE_NONE;
}
