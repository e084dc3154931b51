import { ICColor, opposite_color, PieceType } from '#rules/chess/piece.ts';
import { bishop_attacks_bb, rook_attacks_bb, squares_between } from './attacks.ts';
import { ICMove, type MoveStack, make_castle_move, make_ep_move, make_move, make_promotion_move } from './move.ts';
import type { MovegenPosition, Officer } from './movegen-position.ts';
import {
  type Bitboard,
  bit_is_set,
  clear_bit,
  count_1s,
  FileABB,
  FileHBB,
  first_1,
  relative_rank_bb,
  set_mask_bb,
  squaresOf,
  wrap64,
} from './sets.ts';
import { EFile, pawn_rank, Rank, relative_square, Square, square_file } from './square.ts';

const OFFICERS: readonly Officer[] = ['knight', 'bishop', 'rook', 'queen'];
const TO_QUEEN = [PieceType.QUEEN];
const TO_LESSER = [PieceType.ROOK, PieceType.BISHOP, PieceType.KNIGHT];
const TO_ANY = [...TO_QUEEN, ...TO_LESSER];

const shift = (set: Bitboard, step: number) => wrap64(set << BigInt(step));
/** Both ends included. */
const span = (a: Square, b: Square) => squaresOf(squares_between(a, b) | set_mask_bb(a) | set_mask_bb(b));

/** Writes one stage's moves into consecutive entries of a list. */
class Stage {
  count = 0;
  private readonly us: ICColor;
  private readonly them: ICColor;
  private readonly up: number;
  private readonly lastRank: Bitboard;
  private readonly king: Square;

  constructor(
    private readonly pos: MovegenPosition,
    private readonly list: readonly MoveStack[],
    private readonly start: number,
  ) {
    this.us = pos.side_to_move();
    this.them = opposite_color(this.us);
    this.up = this.us === ICColor.WHITE ? 8 : -8;
    this.lastRank = relative_rank_bb(this.us, Rank.RANK_8);
    this.king = pos.king_square(this.us);
  }

  captures(): this {
    const { pos, us, up, lastRank } = this;
    for (const [step, targets] of this.pawnCaptures()) this.addPawnMoves(targets, step, TO_QUEEN);
    this.addPawnMoves(this.pushes(pos.pawns(us)) & lastRank, up, TO_QUEEN);
    for (const from of this.enPassantPawns()) this.add(make_ep_move(from, pos.ep_square()));
    this.addPieceMoves(pos.pieces_of_color(this.them));
    return this;
  }

  noncaptures(): this {
    const { pos, us } = this;
    for (const [step, targets] of this.pawnCaptures()) this.addPawnMoves(targets & this.lastRank, step, TO_LESSER);
    this.addPushes(pos.pawns(us), pos.empty_squares(), TO_LESSER);
    this.addPieceMoves(pos.empty_squares());
    if (!pos.can_castle(us)) return this;
    if (pos.can_castle_kingside(us)) this.addCastling(pos.initial_kr_square(us), Square.SQ_G1, Square.SQ_F1);
    if (pos.can_castle_queenside(us)) {
      const rook = pos.initial_qr_square(us);
      const shieldsKing =
        square_file(rook) === EFile.FILE_B &&
        bit_is_set(pos.rooks_and_queens(this.them), relative_square(us, Square.SQ_A1));
      if (!shieldsKing) this.addCastling(rook, Square.SQ_C1, Square.SQ_D1);
    }
    return this;
  }

  evasions(): this {
    const { pos, us, them, king } = this;
    const withoutKing = clear_bit(pos.occupied_squares(), king);
    for (const to of squaresOf(pos.king_attacks(king) & ~pos.pieces_of_color(us))) {
      const steppers =
        (pos.pawn_attacks(us, to) & pos.pawns(them)) |
        (pos.knight_attacks(to) & pos.knights(them)) |
        (pos.king_attacks(to) & pos.kings(them));
      if (!steppers && !this.slidersOn(to, withoutKing)) this.add(make_move(king, to));
    }
    const checkers = pos.checkers();
    if (count_1s(checkers) !== 1) return this;

    const checker = first_1(checkers);
    const free = pos.pieces_of_color(us) & ~pos.pinned_pieces(us);
    this.addCapturesOf(checker, free);
    if (checkers & pos.sliders()) this.addBlocks(squares_between(checker, king), free);
    if (!(checkers & pos.pawns(them))) return this;
    for (const from of this.enPassantPawns()) {
      const opened = clear_bit(clear_bit(pos.occupied_squares(), from), checker);
      if (bit_is_set(free, from) && !this.slidersOn(king, opened)) this.add(make_ep_move(from, pos.ep_square()));
    }
    return this;
  }

  private addCapturesOf(target: Square, free: Bitboard): void {
    const { pos, us } = this;
    for (const from of squaresOf(pos.pawn_attacks(this.them, target) & pos.pawns(us) & free)) {
      if (pawn_rank(us, target) === Rank.RANK_8) this.addPromotions(from, target, TO_ANY);
      else this.add(make_move(from, target));
    }
    const attackers = [
      pos.knight_attacks(target) & pos.knights(us),
      pos.bishop_attacks(target) & pos.bishops_and_queens(us),
      pos.rook_attacks(target) & pos.rooks_and_queens(us),
    ];
    for (const set of attackers) for (const from of squaresOf(set & free)) this.add(make_move(from, target));
  }

  private addBlocks(line: Bitboard, free: Bitboard): void {
    const { pos, us } = this;
    this.addPushes(pos.pawns(us) & free, line, TO_ANY);
    for (const kind of OFFICERS) {
      for (const from of squaresOf(pos[`${kind}s`](us) & free))
        this.addMoves(from, pos[`${kind}_attacks`](from) & line);
    }
  }

  private slidersOn(square: Square, occupied: Bitboard): Bitboard {
    const { pos, them } = this;
    return (
      (bishop_attacks_bb(square, occupied) & pos.bishops_and_queens(them)) |
      (rook_attacks_bb(square, occupied) & pos.rooks_and_queens(them))
    );
  }

  /** Eastwards, then westwards. */
  private pawnCaptures(): [step: number, targets: Bitboard][] {
    const { pos, up } = this;
    const pawns = pos.pawns(this.us);
    const enemies = pos.pieces_of_color(this.them);
    return [
      [up + 1, shift(pawns, up + 1) & ~FileABB & enemies],
      [up - 1, shift(pawns, up - 1) & ~FileHBB & enemies],
    ];
  }

  private enPassantPawns(): Square[] {
    const { pos } = this;
    const target = pos.ep_square();
    return target === Square.SQ_NONE ? [] : squaresOf(pos.pawn_attacks(this.them, target) & pos.pawns(this.us));
  }

  private pushes(pawns: Bitboard): Bitboard {
    return shift(pawns, this.up) & this.pos.empty_squares();
  }

  private addPushes(pawns: Bitboard, targets: Bitboard, promotions: readonly PieceType[]): void {
    const single = this.pushes(pawns);
    this.addPawnMoves(single & targets, this.up, promotions);
    this.addPawnMoves(this.pushes(single & relative_rank_bb(this.us, Rank.RANK_3)) & targets, 2 * this.up, promotions);
  }

  private addPawnMoves(targets: Bitboard, step: number, promotions: readonly PieceType[]): void {
    for (const to of squaresOf(targets & this.lastRank)) this.addPromotions(to - step, to, promotions);
    for (const to of squaresOf(targets & ~this.lastRank)) this.add(make_move(to - step, to));
  }

  private addPromotions(from: Square, to: Square, types: readonly PieceType[]): void {
    for (const type of types) this.add(make_promotion_move(from, to, type));
  }

  private addPieceMoves(targets: Bitboard): void {
    const { pos, us, king } = this;
    for (const kind of OFFICERS) {
      for (let i = 0; i < pos[`${kind}_count`](us); i++) {
        const from = pos[`${kind}_list`](us, i);
        this.addMoves(from, pos[`${kind}_attacks`](from) & targets);
      }
    }
    this.addMoves(king, pos.king_attacks(king) & targets);
  }

  /** The targets are named as white's. */
  private addCastling(rook: Square, kingTarget: Square, rookTarget: Square): void {
    const { pos, us, king } = this;
    const kingPath = span(king, relative_square(us, kingTarget));
    const blocked = [...kingPath, ...span(rook, relative_square(us, rookTarget))].some(
      (square) => square !== king && square !== rook && pos.square_is_occupied(square),
    );
    if (!blocked && !kingPath.some((square) => pos.square_is_attacked(square, this.them)))
      this.add(make_castle_move(king, rook));
  }

  private addMoves(from: Square, targets: Bitboard): void {
    for (const to of squaresOf(targets)) this.add(make_move(from, to));
  }

  private add(move: number): void {
    const entry = this.list[this.start + this.count++];
    if (!entry) throw new RangeError('The move list is too short');
    entry.move = move;
  }
}

/** Captures and promotions to a queen, for a side that is not in check. Each stage gives the number it wrote. */
export const generate_captures = (pos: MovegenPosition, list: readonly MoveStack[]) =>
  new Stage(pos, list, 0).captures().count;

/** Quiet moves, the other promotions and castling, for a side that is not in check. */
export const generate_noncaptures = (pos: MovegenPosition, list: readonly MoveStack[], start: number) =>
  new Stage(pos, list, start).noncaptures().count;

/** The legal moves of a side in check. */
export const generate_evasions = (pos: MovegenPosition, list: readonly MoveStack[]) =>
  new Stage(pos, list, 0).evasions().count;

export function generate_legal_moves(pos: MovegenPosition, list: readonly MoveStack[]): number {
  if (pos.is_check()) return generate_evasions(pos, list);
  const pinned = pos.pinned_pieces(pos.side_to_move());
  let count = generate_captures(pos, list);
  count += generate_noncaptures(pos, list, count);
  for (let i = 0; i < count; i++) {
    const entry = list[i];
    while (entry && i < count && !pos.move_is_legal_b(entry.move, pinned))
      entry.move = list[--count]?.move ?? ICMove.MOVE_NONE;
  }
  return count;
}

/** Vouches for no move: a caller must find its move among the generated ones. @public */
export const generate_move_if_legal = (_pos: MovegenPosition, _move: number, _pinned: Bitboard): number =>
  ICMove.MOVE_NONE;
