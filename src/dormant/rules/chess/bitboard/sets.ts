import { type ICColor, opposite_color } from '#rules/chess/piece.ts';
import {
  ALL_SQUARES,
  type EFile,
  make_square,
  pawn_rank,
  type Rank,
  type Square,
  square_color,
  square_file,
  square_rank,
} from './square.ts';

/** 64 bits; bit n stands for square n. */
export type Bitboard = bigint;

export const EmptyBoardBB: Bitboard = 0n;

export const wrap64 = (value: bigint): Bitboard => BigInt.asUintN(64, value);
export const bitboardOf = (squares: readonly Square[]): Bitboard =>
  squares.reduce((set, square) => set | (1n << BigInt(square)), EmptyBoardBB);

const where = (test: (square: Square) => boolean) => bitboardOf(ALL_SQUARES.filter(test));
const byLine = (test: (square: Square, line: number) => boolean) =>
  Array.from({ length: 8 }, (_, line) => where((square) => test(square, line)));
const byColor = <T>(make: (color: ICColor) => T): readonly T[] => [make(0), make(1)];

export const BlackSquaresBB = where((square) => square_color(square) === 0);
export const WhiteSquaresBB = where((square) => square_color(square) === 1);
/** @public */
export const SquaresByColorBB = [BlackSquaresBB, WhiteSquaresBB] as const;
export const FileBB = byLine((square, file) => square_file(square) === file);
export const RankBB = byLine((square, rank) => square_rank(square) === rank);
export const [
  FileABB = 0n,
  FileBBB = 0n,
  FileCBB = 0n,
  FileDBB = 0n,
  FileEBB = 0n,
  FileFBB = 0n,
  FileGBB = 0n,
  FileHBB = 0n,
] = FileBB;
export const [
  Rank1BB = 0n,
  Rank2BB = 0n,
  Rank3BB = 0n,
  Rank4BB = 0n,
  Rank5BB = 0n,
  Rank6BB = 0n,
  Rank7BB = 0n,
  Rank8BB = 0n,
] = RankBB;
export const NeighboringFilesBB = byLine((square, file) => Math.abs(square_file(square) - file) === 1);
export const ThisAndNeighboringFilesBB = byLine((square, file) => Math.abs(square_file(square) - file) <= 1);
export const RelativeRankBB = byColor((color) => byLine((square, rank) => pawn_rank(color, square) === rank));
export const InFrontBB = byColor((color) =>
  byLine((square, rank) => pawn_rank(color, square) > pawn_rank(color, make_square(0, rank))),
);

export const rank_bb = (rank: Rank) => RankBB[rank] ?? 0n;
export const rank_bbS = (square: Square) => rank_bb(square_rank(square));
export const file_bb = (file: EFile) => FileBB[file] ?? 0n;
export const file_bbS = (square: Square) => file_bb(square_file(square));
export const neighboring_files_bb = (file: EFile) => NeighboringFilesBB[file] ?? 0n;
export const neighboring_files_bbS = (square: Square) => neighboring_files_bb(square_file(square));
export const this_and_neighboring_files_bb = (file: EFile) => ThisAndNeighboringFilesBB[file] ?? 0n;
export const this_and_neighboring_files_bbS = (square: Square) => this_and_neighboring_files_bb(square_file(square));
export const relative_rank_bb = (color: ICColor, rank: Rank) => RelativeRankBB[color]?.[rank] ?? 0n;
export const in_front_bb = (color: ICColor, rank: Rank) => InFrontBB[color]?.[rank] ?? 0n;
export const in_front_bbS = (color: ICColor, square: Square) => in_front_bb(color, square_rank(square));

export const SetMaskBB = ALL_SQUARES.map((square) => bitboardOf([square]));
export const ClearMaskBB = SetMaskBB.map((bit) => wrap64(~bit));
export const PassedPawnMask = byColor((color) =>
  ALL_SQUARES.map((square) => in_front_bbS(color, square) & this_and_neighboring_files_bbS(square)),
);
export const OutpostMask = byColor((color) =>
  ALL_SQUARES.map((square) => in_front_bbS(color, square) & neighboring_files_bbS(square)),
);

export const set_mask_bb = (square: Square) => SetMaskBB[square] ?? 0n;
export const clear_mask_bb = (square: Square) => ClearMaskBB[square] ?? 0n;
export const bit_is_set = (set: Bitboard, square: Square) => set & set_mask_bb(square);
export const set_bit = (set: Bitboard, square: Square) => set | set_mask_bb(square);
export const clear_bit = (set: Bitboard, square: Square) => set & clear_mask_bb(square);

/** @public */
export const passed_pawn_mask = (color: ICColor, square: Square) => PassedPawnMask[color]?.[square] ?? 0n;
/** @public */
export const outpost_mask = (color: ICColor, square: Square) => OutpostMask[color]?.[square] ?? 0n;
/** @public @alias */
export const isolated_pawn_mask = neighboring_files_bbS;
export const squares_in_front_of = (color: ICColor, square: Square) => in_front_bbS(color, square) & file_bbS(square);
/** @public */
export const squares_behind = (color: ICColor, square: Square) => squares_in_front_of(opposite_color(color), square);

/** Folds the bits up to the lowest set one into 32, and hashes those into six. */
function scanKey(set: Bitboard): number {
  const low = wrap64(set ^ (set - 1n));
  return Math.imul(Number((low ^ (low >> 32n)) & 0xffffffffn), 0x783a9b23) >>> 26;
}

export const BitTable = new Uint8Array(64);
for (const square of ALL_SQUARES) BitTable[scanKey(set_mask_bb(square))] = square;

/** The lowest square of a set; 63 for the empty one. */
export const first_1 = (set: Bitboard): Square => BitTable[scanKey(set)] ?? 63;
/** @public */
export const pop_1st_bit = (set: Bitboard): [square: Square, rest: Bitboard] => [first_1(set), set & (set - 1n)];

/** Lowest first. */
export function squaresOf(set: Bitboard): Square[] {
  const squares: Square[] = [];
  for (let rest = set; rest; rest &= rest - 1n) squares.push(first_1(rest));
  return squares;
}

export const count_1s = (set: Bitboard) => squaresOf(set).length;
/** @public @alias */
export const count_1s_max_15 = count_1s;

/** The subset that holds the k-th lowest square of the mask when bit k of the index is set. */
export const index_to_bitboard = (index: number, mask: Bitboard) =>
  bitboardOf(squaresOf(mask).filter((_, k) => index & (1 << k)));

/** @public */
export function print_bitboard(set: Bitboard, log: (line: string) => void): void {
  const rule = '+---+---+---+---+---+---+---+---+';
  for (let rank = 7; rank >= 0; rank--) {
    log(rule);
    log(`|${FileBB.map((file) => (set & file & rank_bb(rank) ? ' X ' : '   ')).join('|')}|`);
  }
  log(rule);
}
