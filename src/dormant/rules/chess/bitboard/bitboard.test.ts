import { beforeAll, expect, test } from 'vitest';
import { DEFAULT_POSITION } from '#rules/chess/constants.ts';
import { FCGame } from '#rules/chess/game.ts';
import { legalMoves, MoveList } from '#rules/chess/moves.ts';
import type { Position } from '#rules/chess/position.ts';
import { repack, testPosition } from '../testing/position.ts';
import { BMask, bishop_attacks_bb, init_bitboards, rook_attacks_bb, sliding_attacks } from './attacks.ts';
import { init_direction_table } from './direction.ts';
import {
  ICMove,
  MoveStack,
  make_castle_move,
  make_ep_move,
  make_move,
  make_promotion_move,
  move_is_castle,
} from './move.ts';
import { move_from_string, safe_move_from_string } from './move-text.ts';
import { all_get_moves } from './offset-moves.ts';
import { BitTable, count_1s, file_bbS, index_to_bitboard, rank_bbS } from './sets.ts';
import { generate_legal_moves } from './staged-moves.ts';

const TANGLE = 'r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1';
const PROMOTIONS = 'r3k2r/Pppp1ppp/1b3nbN/nP6/BBP1P3/q4N2/Pp1P2PP/R2Q1RK1 w kq - 0 1';

beforeAll(() => {
  init_direction_table();
  init_bitboards();
});

test('the multipliers serve every occupancy', { timeout: 60_000 }, () => {
  const wrong: number[] = [];
  for (const [square, mask] of BMask.entries()) {
    for (let i = 0; i < 1 << count_1s(mask); i++) {
      const diagonal = index_to_bitboard(i, mask);
      const straight = index_to_bitboard(i, file_bbS(square)) | index_to_bitboard(i, rank_bbS(square));
      if (bishop_attacks_bb(square, diagonal) !== sliding_attacks(square, diagonal)) wrong.push(square);
      if (rook_attacks_bb(square, straight) !== sliding_attacks(square, straight, [1, -1, 8, -8])) wrong.push(square);
    }
  }
  expect(wrong).toEqual([]);
  expect([...BitTable.subarray(0, 8)]).toEqual([63, 30, 3, 32, 25, 41, 22, 33]);
});

const list = Array.from({ length: 256 }, () => new MoveStack());

/** Remembers its counts, since most positions are reached in several orders. */
function stagedPerft(pos: Position, depth: number, known = new Map<string, number>()): number {
  const key = String.fromCharCode(depth, pos.rights, pos.epSquare, ...pos.cells);
  const counted = known.get(key);
  if (counted !== undefined) return counted;
  const staged = list.slice(0, generate_legal_moves(testPosition(pos), list)).map(({ move }) => move);
  let leaves = staged.length;
  if (depth > 1) {
    const moves = legalMoves(pos);
    expect(staged.sort()).toEqual(moves.map((move) => repack(pos, move)).sort());
    leaves = 0;
    for (const move of moves) {
      pos.make(move);
      leaves += stagedPerft(pos, depth - 1, known);
      pos.undo();
    }
  }
  known.set(key, leaves);
  return leaves;
}

test.each([
  [DEFAULT_POSITION, 5, 4865609],
  [TANGLE, 3, 97862],
  [PROMOTIONS, 3, 9467],
  ['8/2p5/3p4/KP5r/1R3p1k/8/4P1P1/8 w - - 0 1', 4, 43238],
])('leaf count of the staged generator from %s', { timeout: 300_000 }, (fen, depth, leaves) => {
  expect(stagedPerft(new FCGame(fen).position, depth)).toBe(leaves);
});

test.each([TANGLE, PROMOTIONS])('the offset generator agrees with play, castling apart, a move on from %s', (fen) => {
  const pos = new FCGame(fen).position;
  const plain = (moves: number[]) =>
    moves
      .filter((move) => !move_is_castle(move))
      .map((move) => move & 0x7fff)
      .sort();
  for (const move of legalMoves(pos)) {
    pos.make(move);
    const expected = new MoveList(pos)
      .generate(false)
      .toArray()
      .map((each) => repack(pos, each));
    expect(plain(all_get_moves(testPosition(pos)))).toEqual(plain(expected));
    pos.undo();
  }
});

test('coordinate texts', () => {
  const pos = testPosition(new FCGame('7k/4P3/8/3pP3/8/8/8/R3K2R w KQ d6 0 1').position);
  const texts = ['e1g1', 'e1c1', 'e7e8q', 'e5d6', 'e2'];
  const moves = [
    make_castle_move(4, 7),
    make_castle_move(4, 0),
    make_promotion_move(52, 60, 5),
    make_ep_move(36, 43),
    ICMove.MOVE_NONE,
  ];
  expect(texts.map((text) => move_from_string(pos, text))).toEqual(moves);
  expect(texts.map((text) => safe_move_from_string(pos, text))).toEqual(moves);
  expect([move_from_string(pos, 'a1b3'), safe_move_from_string(pos, 'a1b3')]).toEqual([
    make_move(0, 17),
    ICMove.MOVE_NONE,
  ]);
});
