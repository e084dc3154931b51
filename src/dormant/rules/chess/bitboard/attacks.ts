/*
 * Builds the tables that tell which squares a chess piece attacks, and looks them up. Sets of
 * squares are 64-bit BigInts with a1 as bit 0. `sliding_attacks` walks the board step by step and
 * is the slow source of truth; the init functions store its results under an index computed from
 * the blockers, so that a lookup takes one multiplication or shift instead of a walk. Until
 * `init_bitboards` has run, the lookups give empty sets. The index functions serve both filling
 * and reading, so a change to one applies to both sides.
 */
import { ICColor, Piece, PieceType, piece_of_color_and_type } from '#rules/chess/piece.ts';
import { type SignedDirection, STEPS, signed_direction_between_squares, walk } from './direction.ts';
import { BMult, FILE_MULTIPLIER } from './multipliers.ts';
import {
  type Bitboard,
  bit_is_set,
  bitboardOf,
  count_1s,
  FileABB,
  FileHBB,
  file_bbS,
  index_to_bitboard,
  Rank1BB,
  Rank8BB,
  rank_bbS,
  set_bit,
  wrap64,
} from './sets.ts';
import { ALL_SQUARES, file_distanceS, type Square, square_file, square_is_ok, square_rank } from './square.ts';

const ALONG_RANK = [1, -1];
const ALONG_FILE = [8, -8];
const DIAGONAL = [9, 7, -7, -9];
const EDGES = FileABB | FileHBB | Rank1BB | Rank8BB;
/**
 * The end squares are left out because a piece standing there cannot shorten the reach along the
 * file.
 */
const A2_TO_A7 = 0x1010101010100n;

/** The squares a slider reaches along these steps, the first blocker of each included. */
export function sliding_attacks(square: Square, blockers: Bitboard, steps: readonly number[] = DIAGONAL): Bitboard {
  let reached = 0n;
  for (const step of steps) {
    for (const to of walk(square, step)) {
      // The square is added before the test, so a blocker counts as attacked whatever its colour.
      reached = set_bit(reached, to);
      if (bit_is_set(blockers, to)) break;
    }
  }
  return reached;
}

/**
 * The squares whose occupation can change a bishop's reach. Edge squares end a ray anyway: from a1
 * the mask is b2 to g7, six squares.
 */
export const BMask = ALL_SQUARES.map((square) => sliding_attacks(square, 0n) & ~EDGES);
/**
 * Leaves as many top bits of the product as the mask has squares; for a1 that is a shift of 64 - 6
 * = 58.
 */
export const BShift = BMask.map((mask) => 64 - count_1s(mask));

// Empty until init_bitboards. A table of two indices is flat, with the last index running fastest.
export const RayBB = new BigUint64Array(64 * 8);
export const StepAttackBB = new BigUint64Array(16 * 64);
export const BetweenBB = new BigUint64Array(64 * 64);
export const RankAttacks = new BigUint64Array(8 * 64);
export const FileAttacks = new BigUint64Array(8 * 64);
export const BAttackIndex = new Uint16Array(64);
/**
 * The size is the sum over all squares of 2 to the number of mask squares: 64 entries for a
 * corner, 512 for a central square.
 */
export const BAttacks = new BigUint64Array(5248);
export const BishopPseudoAttacks = new BigUint64Array(64);
export const RookPseudoAttacks = new BigUint64Array(64);
export const QueenPseudoAttacks = new BigUint64Array(64);

/**
 * The multiplication gathers the six squares into the top six bits, giving an index from 0 to 63.
 * BigInts do not overflow, so `wrap64` has to cut the product to 64 bits before the shift.
 */
const fileHash = (occupied: Bitboard) => Number(wrap64((occupied & A2_TO_A7) * FILE_MULTIPLIER) >> 58n);

function bishopIndex(square: Square, occupied: Bitboard): number {
  const product = wrap64((occupied & (BMask[square] ?? 0n)) * (BMult[square] ?? 0n));
  // Each square owns a stretch of the shared table, which starts at its `BAttackIndex`.
  return (BAttackIndex[square] ?? 0) + Number(product >> BigInt(BShift[square] ?? 0));
}

/** @public */
export const ray_bb = (square: Square, direction: SignedDirection) => RayBB[8 * square + direction] ?? 0n;
export const step_attacks_bb = (piece: Piece, square: Square) => StepAttackBB[64 * piece + square] ?? 0n;
export const squares_between = (from: Square, to: Square) => BetweenBB[64 * from + to] ?? 0n;

export function rank_attacks_bb(square: Square, occupied: Bitboard): Bitboard {
  // Takes files b to g of the rank as six bits. For a rook on rank 4 the shift is 25, so a blocker
  // on c4, square 26, gives pattern 2.
  const pattern = Number((occupied >> BigInt(8 * square_rank(square) + 1)) & 63n);
  // The entry holds the answer on all eight ranks, and the mask keeps the rank of the square.
  return (RankAttacks[64 * square_file(square) + pattern] ?? 0n) & rank_bbS(square);
}

export function file_attacks_bb(square: Square, occupied: Bitboard): Bitboard {
  // The shift brings the square's file onto file a; the hash then ignores the other files.
  const hash = fileHash(occupied >> BigInt(square_file(square)));
  return (FileAttacks[64 * square_rank(square) + hash] ?? 0n) & file_bbS(square);
}

export const rook_attacks_bb = (square: Square, occupied: Bitboard) =>
  rank_attacks_bb(square, occupied) | file_attacks_bb(square, occupied);
export const bishop_attacks_bb = (square: Square, occupied: Bitboard) => BAttacks[bishopIndex(square, occupied)] ?? 0n;
export const queen_attacks_bb = (square: Square, occupied: Bitboard) =>
  rook_attacks_bb(square, occupied) | bishop_attacks_bb(square, occupied);

/** Call after init_direction_table. */
export function init_bitboards(): void {
  // The sliding tables must be filled before the pseudo attacks, which are read from them.
  init_ray_bitboards();
  init_attacks();
  init_between_bitboards();
  init_file_and_rank_attacks();
  init_sliding_attacks();
  init_pseudo_attacks();
}

function init_ray_bitboards(): void {
  for (const square of ALL_SQUARES) {
    for (const [direction, step] of STEPS.entries()) RayBB[8 * square + direction] = bitboardOf(walk(square, step));
  }
}

function init_attacks(): void {
  const fill = (piece: Piece, steps: readonly number[]) => {
    for (const from of ALL_SQUARES) {
      // A step over the board's side lands on a distant file and is dropped: h1 + 9 is a3, seven
      // files away. A knight moves at most two files.
      const targets = steps.map((step) => from + step).filter((to) => square_is_ok(to) && file_distanceS(from, to) < 3);
      StepAttackBB[64 * piece + from] = bitboardOf(targets);
    }
  };
  // Pawns have their capturing steps here, not their advances.
  fill(Piece.WP, [7, 9]);
  fill(Piece.BP, [-7, -9]);
  for (const color of [ICColor.WHITE, ICColor.BLACK]) {
    fill(piece_of_color_and_type(color, PieceType.KNIGHT), [17, 15, 10, 6, -6, -10, -15, -17]);
    // Sliders get just the first square in each direction; their full reach comes from the blocker
    // lookups.
    fill(piece_of_color_and_type(color, PieceType.BISHOP), DIAGONAL);
    fill(piece_of_color_and_type(color, PieceType.ROOK), [...ALONG_RANK, ...ALONG_FILE]);
    fill(piece_of_color_and_type(color, PieceType.QUEEN), STEPS);
    fill(piece_of_color_and_type(color, PieceType.KING), STEPS);
  }
}

function init_between_bitboards(): void {
  for (const from of ALL_SQUARES) {
    for (const to of ALL_SQUARES) {
      const step = STEPS[signed_direction_between_squares(from, to)];
      // Squares that share no line have no step, and the set between them stays empty.
      const line = step === undefined ? [] : walk(from, step);
      // Cuts the walk just before the target. From a1 to d1 it runs b1, c1, d1, and the slice
      // keeps b1 and c1.
      BetweenBB[64 * from + to] = bitboardOf(line.slice(0, line.indexOf(to)));
    }
  }
}

/** Worked out on rank 1 and file a; the multiplication copies the result across the board. */
function init_file_and_rank_attacks(): void {
  for (let pattern = 0; pattern < 64; pattern++) {
    const onFile = index_to_bitboard(pattern, A2_TO_A7);
    for (let place = 0; place < 8; place++) {
      // The pattern moves up one bit to lie on b1 to g1. Multiplying by file a repeats the eight
      // bits of rank 1 on each rank.
      RankAttacks[64 * place + pattern] = sliding_attacks(place, BigInt(pattern << 1), ALONG_RANK) * FileABB;
      // Stored under the hash rather than the pattern, because `file_attacks_bb` knows just the
      // hash. Multiplying by rank 1 spreads each square of file a across its rank.
      FileAttacks[64 * place + fileHash(onFile)] = sliding_attacks(8 * place, onFile, ALONG_FILE) * Rank1BB;
    }
  }
}

function init_sliding_attacks(): void {
  let offset = 0;
  for (const [square, mask] of BMask.entries()) {
    // Must be set before the inner loop, since `bishopIndex` adds it to each index.
    BAttackIndex[square] = offset;
    const size = 1 << count_1s(mask);
    for (let i = 0; i < size; i++) {
      // Counting i through all values below `size` covers each set of blockers within the mask
      // once.
      const blockers = index_to_bitboard(i, mask);
      BAttacks[bishopIndex(square, blockers)] = sliding_attacks(square, blockers);
    }
    offset += size;
  }
}

function init_pseudo_attacks(): void {
  for (const square of ALL_SQUARES) {
    // An empty board gives the widest reach a piece can have from the square.
    BishopPseudoAttacks[square] = bishop_attacks_bb(square, 0n);
    RookPseudoAttacks[square] = rook_attacks_bb(square, 0n);
    QueenPseudoAttacks[square] = queen_attacks_bb(square, 0n);
  }
}
