// For tests: a MovegenPosition read off the position that play uses.

import { BITS, EMPTY } from '#rules/chess/constants.ts';
import { legalMoves } from '#rules/chess/moves.ts';
import { flagsOf, fromOf, promotionOf, toOf } from '#rules/chess/packed.ts';
import {
  color_of_piece,
  ICColor,
  king_of_color,
  knight_of_color,
  opposite_color,
  Piece,
  PieceType,
  pawn_of_color,
  piece_of_color_and_type,
  type_of_piece,
} from '#rules/chess/piece.ts';
import { type Position, rightOf, rookHome } from '#rules/chess/position.ts';
import { bishop_attacks_bb, queen_attacks_bb, rook_attacks_bb, step_attacks_bb } from '../bitboard/attacks.ts';
import {
  make_castle_move,
  make_ep_move,
  make_promotion_move,
  move_from,
  move_is_castle,
  move_is_ep,
  move_to,
} from '../bitboard/move.ts';
import type { MovegenPosition } from '../bitboard/movegen-position.ts';
import {
  type Bitboard,
  bit_is_set,
  bitboardOf,
  clear_bit,
  count_1s,
  first_1,
  set_bit,
  squaresOf,
  wrap64,
} from '../bitboard/sets.ts';
import { ALL_SQUARES, relative_square, Square } from '../bitboard/square.ts';

const { PAWN, KNIGHT, BISHOP, ROOK, QUEEN, KING } = PieceType;
const { WHITE, BLACK } = ICColor;

/**
 * Both boards count files upwards from 0 in the low bits, but a cell has 16 to a row and its rows
 * run from the opposite end. Square 28 gives 16 * (7 - 3) + 4 = cell 68, and `squareOf` turns 68
 * back into 8 * (7 - 4) + 4 = 28.
 */
const cellOf = (square: Square) => 16 * (7 - (square >> 3)) + (square & 7);
const squareOf = (cell: number): Square => 8 * (7 - (cell >> 4)) + (cell & 7);

/** The bitboard form of a move of the side to move. */
export function repack(pos: Position, move: number): number {
  const from = squareOf(fromOf(move));
  const flags = flagsOf(move);
  // Castling is tested first because its target is stored differently: the home square of the
  // rook, not the square where the king lands.
  if (flags & (BITS.KSIDE_CASTLE | BITS.QSIDE_CASTLE))
    return make_castle_move(from, squareOf(rookHome(pos.side, flags)));
  const to = squareOf(toOf(move));
  return flags & BITS.EP_CAPTURE ? make_ep_move(from, to) : make_promotion_move(from, to, promotionOf(move));
}

/**
 * The piece sets and `occupied` are worked out once, here, while `piece_on`, the rights, the legal
 * moves and the attack test read `pos` at each call. Playing a move on `pos` would make the two
 * halves disagree, so build a new object after every change.
 */
export function testPosition(pos: Position): MovegenPosition {
  const piece_on = (square: Square) => pos.at(cellOf(square)) || Piece.EMPTY;
  // One set for each piece code from 0 to 16. A typed array silently drops a write past its end,
  // so a higher code would vanish from the sets.
  const sets = new BigUint64Array(17);
  for (const square of ALL_SQUARES) {
    const piece = piece_on(square);
    if (piece !== Piece.EMPTY) sets[piece] = set_bit(sets[piece] ?? 0n, square);
  }
  // Takes the piece types first and the colour later, so that `of(BISHOP, QUEEN)` is itself a
  // method of the result. The sets of all the types named are joined.
  const of =
    (...types: PieceType[]) =>
    (color: ICColor) =>
      types.reduce((set, type) => set | (sets[piece_of_color_and_type(color, type)] ?? 0n), 0n);
  const count = (type: PieceType) => (color: ICColor) => count_1s(of(type)(color));
  // An index past the last piece gives SQ_NONE, which lets a caller walk the list until it meets
  // that value.
  const list = (type: PieceType) => (color: ICColor, i: number) => squaresOf(of(type)(color))[i] ?? Square.SQ_NONE;
  const all = of(PAWN, KNIGHT, BISHOP, ROOK, QUEEN, KING);
  const occupied = all(WHITE) | all(BLACK);
  const king_square = (color: ICColor) => first_1(of(KING)(color));
  // Looks outwards from the king: an enemy pawn attacks it exactly when a pawn of the king's own
  // colour, standing on the king's square, would attack that pawn. `blockers` is a parameter so
  // that `pinned_pieces` can ask again with one piece lifted off.
  const kingAttackers = (color: ICColor, blockers: Bitboard) => {
    const king = king_square(color);
    const them = opposite_color(color);
    return (
      (step_attacks_bb(pawn_of_color(color), king) & of(PAWN)(them)) |
      (step_attacks_bb(knight_of_color(color), king) & of(KNIGHT)(them)) |
      (bishop_attacks_bb(king, blockers) & of(BISHOP, QUEEN)(them)) |
      (rook_attacks_bb(king, blockers) & of(ROOK, QUEEN)(them))
    );
  };
  const right = (wing: number) => (color: ICColor) => (pos.rights & rightOf(color, wing)) !== 0;
  const legal = () => legalMoves(pos).map((move) => repack(pos, move));
  const square_is_attacked = (square: Square, by: ICColor) => pos.attacked(by, cellOf(square));

  return {
    side_to_move: () => pos.side,
    piece_on,
    color_of_piece_on: (square) => color_of_piece(piece_on(square)),
    type_of_piece_on: (square) => type_of_piece(piece_on(square)),
    ep_square: () => (pos.epSquare === EMPTY ? Square.SQ_NONE : squareOf(pos.epSquare)),
    moves_from(square, into) {
      const moves = legal().filter((move) => move_from(move) === square);
      // Overwrites only the front of `into`. With two moves and five old entries, entries 2 to 4
      // stay as they were, so the caller must go by the returned count and not by the length.
      into.splice(0, moves.length, ...moves);
      return moves.length;
    },
    can_castle_kingside: right(BITS.KSIDE_CASTLE),
    can_castle_queenside: right(BITS.QSIDE_CASTLE),
    can_castle: (color) => right(BITS.KSIDE_CASTLE)(color) || right(BITS.QSIDE_CASTLE)(color),
    initial_kr_square: (color) => relative_square(color, Square.SQ_H1),
    initial_qr_square: (color) => relative_square(color, Square.SQ_A1),
    is_check: () => pos.inCheck(),
    checkers: () => kingAttackers(pos.side, occupied),
    sliders: () => of(BISHOP, ROOK, QUEEN)(WHITE) | of(BISHOP, ROOK, QUEEN)(BLACK),
    king_square,
    pieces_of_color: all,
    occupied_squares: () => occupied,
    // `~` on a bigint gives a negative number, as ~0n is -1n, so the result has to be brought back
    // to 64 bits.
    empty_squares: () => wrap64(~occupied),
    pawns: of(PAWN),
    knights: of(KNIGHT),
    bishops: of(BISHOP),
    rooks: of(ROOK),
    queens: of(QUEEN),
    kings: of(KING),
    bishops_and_queens: of(BISHOP, QUEEN),
    rooks_and_queens: of(ROOK, QUEEN),
    knight_count: count(KNIGHT),
    bishop_count: count(BISHOP),
    rook_count: count(ROOK),
    queen_count: count(QUEEN),
    knight_list: list(KNIGHT),
    bishop_list: list(BISHOP),
    rook_list: list(ROOK),
    queen_list: list(QUEEN),
    pawn_attacks: (color, square) => step_attacks_bb(pawn_of_color(color), square),
    white_pawn_attacks: (square) => step_attacks_bb(Piece.WP, square),
    black_pawn_attacks: (square) => step_attacks_bb(Piece.BP, square),
    // Knights and kings step alike for both colours, so WHITE stands for either.
    knight_attacks: (square) => step_attacks_bb(knight_of_color(WHITE), square),
    king_attacks: (square) => step_attacks_bb(king_of_color(WHITE), square),
    bishop_attacks: (square) => bishop_attacks_bb(square, occupied),
    rook_attacks: (square) => rook_attacks_bb(square, occupied),
    queen_attacks: (square) => queen_attacks_bb(square, occupied),
    pinned_pieces(color) {
      const now = kingAttackers(color, occupied);
      // A queen's view from the king stops at the first piece in each direction, and the own
      // pieces among those are the candidates. One is pinned if lifting it changes the set of
      // attackers: with a king on e1, its rook on e2 and an enemy rook on e8, lifting e2 adds e8.
      // Comparing with `now`, not with an empty set, keeps a check already given from marking
      // every candidate.
      const seen = queen_attacks_bb(king_square(color), occupied) & all(color);
      return bitboardOf(squaresOf(seen).filter((square) => kingAttackers(color, clear_bit(occupied, square)) !== now));
    },
    move_is_legal_b(move, pinned) {
      // En passant takes two pawns off the board at once, which the one-piece pin test does not
      // cover, so these moves and those of pinned pieces are looked up in the full legal list.
      if (move_is_ep(move) || bit_is_set(pinned, move_from(move))) return legal().includes(move);
      // Castling is left out because its target is the rook's square. Moves that are not king
      // steps pass as they come, so the argument must already be pseudo-legal.
      const kingSteps = type_of_piece(piece_on(move_from(move))) === KING && !move_is_castle(move);
      return !kingSteps || !square_is_attacked(move_to(move), opposite_color(pos.side));
    },
    square_is_occupied: (square) => piece_on(square) !== Piece.EMPTY,
    square_is_attacked,
  };
}
