/*
 * Tests the computer player through its entry point, and its opening book and hash table directly.
 * `think` supplies its own clock and seeded random numbers, so a run repeats exactly and does not
 * depend on the speed of the machine.
 */
import { expect, test, vi } from 'vitest';
import { seededRandom } from '../opponent.ts';
import { FCCBook } from './book.ts';
import { Bound, HashTable, NO_SCORE } from './hash-table.ts';
import { iccs2Move, move2Iccs, START_FEN } from './notation.ts';
import { cchessOpponent } from './opponent.ts';
import { F_CCPos } from './position.ts';

/** Each reading of the clock takes a millisecond, so `millis` counts iterations. */
function think(fen: string, moves: readonly number[], millis: number, seed = 1): number {
  // The search reads the clock at the start and after each iteration, and stops once the
  // difference exceeds `millis`; a limit of 3 thus allows up to four iterations.
  let time = 0;
  return cchessOpponent({ fen, moves, millis }, { random: seededRandom(seed), now: () => time++ });
}

test('the book draws by weight, also for the mirror image', () => {
  const pos = new F_CCPos(START_FEN);
  // The random number steps through the middle of `total` equal slots. When `total` is the sum of
  // the weights, each unit of weight is hit once, so the count is the move's own weight.
  const share = (text: string, total: number) =>
    Array.from({ length: total }, (_, i) => FCCBook.bookMove(pos, () => (i + 0.5) / total)).filter(
      (mv) => mv === iccs2Move(text),
    ).length;
  expect([share('H2-E2', 5036), share('B0-A2', 5036)]).toEqual([1473, 18]);
  pos.makeMove(iccs2Move('C3-C4'));
  expect(share('H9-G7', 288)).toBe(50);
  expect(FCCBook.BOOK.filter(([key]) => key === 104747455)).toHaveLength(7);

  const random = vi.fn();
  expect(FCCBook.bookMove(new F_CCPos('4k4/9/9/9/9/9/9/9/9/3K4R w'), random)).toBe(0);
  expect(random).not.toHaveBeenCalled();
});

test.each([
  ['the only move', '4k4/R8/9/9/9/9/9/9/9/1R1K5 b', ['E9-F9']],
  ['a mate in one', '3k5/9/9/9/9/9/9/9/9/R3K4 w', ['A0-D0', 'A0-A8']],
])('a decided or forced position ends the search however long it may think: %s', (_, fen, moves) => {
  expect(moves).toContain(move2Iccs(think(fen, [], Number.POSITIVE_INFINITY)));
});

test('a mated side has no move', () => {
  expect(think('3k5/9/9/9/9/9/9/9/9/3RK4 b', [], 5)).toBe(0);
});

test('it does not go on with a perpetual check', () => {
  const fen = '4k4/9/9/9/9/9/rr7/9/9/5K2R w';
  const moves = 'I0-I9 E9-E8 I9-I8 E8-E9'.split(' ').map(iccs2Move);
  // I8-I9 would bring back the position after the first move with red checking all along, which
  // loses for red.
  expect(move2Iccs(think(fen, moves, 3))).not.toBe('I8-I9');
});

test('a stored mate keeps its length at another distance, and a repetition score is not reused', () => {
  const pos = new F_CCPos(START_FEN);
  const table = new HashTable(pos, 4);
  pos.distance = 2;
  table.recordHash(Bound.Exact, 9995, 1, 42922);
  pos.distance = 4;
  // Mate scores count from the root, so two moves further down 9995 becomes 9993. Stored at depth
  // 1, it still answers a request for depth 9.
  expect(table.probeHash(0, 1, 9)).toBe(9993);
  table.recordHash(Bound.Exact, 9890, 1, 42922);
  // The stored depth would do, but the score depends on the path taken; the move can still be
  // used.
  expect([table.probeHash(0, 1, 1), table.hashMove()]).toEqual([NO_SCORE, 42922]);
});

test.each([1, 2])('it beats a random mover with legal moves only (seed %i)', { timeout: 60_000 }, (seed) => {
  const random = seededRandom(seed);
  const pos = new F_CCPos(START_FEN);
  // Seed 1 gives the computer black, seed 2 red.
  const computer = seed % 2;
  while (!pos.isMate() && pos.distance < 200) {
    const moves = pos.playableMoves();
    const mv =
      pos.sdPlayer === computer
        ? think(START_FEN, pos.mvList.slice(1), 2, seed)
        : moves[Math.floor(random() * moves.length)];
    expect(pos.tryMove(mv ?? 0)).toBe(true);
  }
  expect([pos.isMate(), pos.sdPlayer]).toEqual([true, 1 - computer]);
});
