/*
 * Pins down the position class and the notation helpers with fixed numbers, short played lines and
 * random input. `play` sends moves in text form through `tryMove` and hands back the same
 * position, so a test can go on from where an earlier line stopped. The random tests reach one
 * answer in two ways, such as the generated moves against the single-move rule, or a running hash
 * against one rebuilt from written text.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { seededRandom } from '../opponent.ts';
import { BOARD_SQUARES, MOVE, PIECE_PAWN } from './geometry.ts';
import {
  coordMv2EngineMv,
  coordMv2EngineMv2,
  coordPosToMvpos,
  iccs2Move,
  move2Iccs,
  pgnPoint2CChessPoint,
  START_BOARD,
  START_FEN,
  stringWithBarToPointPair,
} from './notation.ts';
import { F_CCPos } from './position.ts';
import { perft } from './testing/perft.ts';

function play(pos: F_CCPos, line: string): F_CCPos {
  for (const text of line.split(' ')) expect(pos.tryMove(iccs2Move(text)), text).toBe(true);
  return pos;
}

test('leaf counts from the start', { timeout: 120_000 }, () => {
  expect([1, 2, 3, 4].map((depth) => perft(new F_CCPos(START_FEN), depth))).toEqual([44, 1920, 79666, 3290240]);
});

test('the start position has the known sums, key and captures', () => {
  const pos = new F_CCPos(START_FEN);
  const values: number[] = [];
  pos.generateMoves(values);
  expect([pos.vlWhite, pos.vlBlack, pos.evaluate(), pos.zobristLock >>> 1, values]).toEqual([
    888,
    888,
    3,
    43199338,
    [26, 26],
  ]);
  expect(new F_CCPos(`${START_BOARD.replace('NB', 'HE')} r`).toFen()).toBe(START_FEN);
});

test('points, squares and texts agree, and off-board points name nothing', () => {
  expect(move2Iccs(42922)).toBe('H2-E2');
  expect(coordMv2EngineMv({ x: 7, y: 7 }, { x: 7, y: 4 })).toBe(42922);
  // The first helper takes x as the row from the top and y as the file; this one takes them the
  // other way round.
  expect(coordMv2EngineMv2({ x: 7, y: 7 }, { x: 4, y: 7 })).toBe(42922);
  for (const text of ['Z5', 'A', '']) expect(pgnPoint2CChessPoint(text)).toEqual({ x: -1, y: -1 });
  const pair = { first: { x: 9, y: 0 }, second: { x: 0, y: 8 } };
  expect(['A0-I9', 'A0I9', 'a0-I9', 'A0'].map(stringWithBarToPointPair)).toEqual([pair, pair, undefined, undefined]);
  expect([coordPosToMvpos({ x: 10, y: 2 }), coordPosToMvpos({ x: 2, y: 9 })]).toEqual([-1, -1]);
});

test('legalMove accepts exactly the generated moves all through a random game', () => {
  const random = seededRandom(1);
  const pos = new F_CCPos(START_FEN);
  const every = BOARD_SQUARES.flatMap((src) => BOARD_SQUARES.map((dst) => MOVE(src, dst)));
  for (let ply = 0; ply < 120 && !pos.isMate(); ply++) {
    expect(every.filter((mv) => pos.legalMove(mv)).sort()).toEqual(pos.generateMoves().sort());
    expect(new F_CCPos(pos.toFen()).zobristLock).toBe(pos.zobristLock);
    const moves = pos.playableMoves();
    pos.makeMove(moves[Math.floor(random() * moves.length)] ?? 0);
  }
});

test('a king may not step out to face the other', () => {
  const pos = new F_CCPos('4k4/9/9/9/9/9/9/9/9/3K5 w');
  // The step obeys the king's own rule, so it is `makeMove` that plays it, finds the kings facing
  // and takes it back.
  expect(pos.tryMove(iccs2Move('D0-E0'))).toBe(false);
  expect(pos.toFen()).toBe('4k4/9/9/9/9/9/9/9/9/3K5 w');
});

test('a quiet repetition draws and a perpetual check loses', () => {
  const shuffle = 'A0-A1 A9-A8 A1-A0 A8-A9';
  const quiet = play(new F_CCPos(START_FEN), shuffle);
  expect([quiet.repStatus(1), quiet.repStatus(3), quiet.repValue(1)]).toEqual([1, 0, -20]);
  // Twelve moves in all: the start stood on the board after 0, 4 and 8 moves, which makes three
  // earlier occurrences.
  expect(play(quiet, `${shuffle} ${shuffle}`).repStatus(3)).toBe(1);

  const chase = play(new F_CCPos('4k4/9/9/9/9/9/9/9/9/3K4R w'), 'I0-I9 E9-E8 I9-I8 E8-E9 I8-I9');
  // Black is to move and every red move gave check: 1 for the repetition plus 4 for the opponent's
  // perpetual.
  expect([chase.repStatus(1), chase.repValue(5)]).toEqual([5, 9895]);
  // The array is filled from left to right, so `repValue` already sees the sixth move, at distance
  // 6.
  expect([play(chase, 'E9-E8').repStatus(1), chase.repValue(3)]).toEqual([3, -9894]);
});

test('the editor puts pawns only where they can get to', () => {
  const allowed = (text: string) =>
    new F_CCPos().checkPosCanAddPiece(coordPosToMvpos(pgnPoint2CChessPoint(text)), 0, PIECE_PAWN);
  // C3 is on a pawn's own file and B5 is across the river; B3 is on a file where no pawn starts,
  // and C1 is behind the starting row.
  expect(['C3', 'B5', 'B3', 'C1'].map(allowed)).toEqual([true, true, false, false]);
});

test('any text reads as a position that survives writing', () => {
  fc.assert(
    fc.property(
      fc.string({ unit: fc.constantFrom(...'kKrRcCnNbBaApPx1390/ ß'), maxLength: 90, size: 'max' }),
      (text) => {
        const pos = new F_CCPos(text);
        // Must not throw even without kings, and must put back each move it tries, or the key
        // compared next would differ.
        pos.isMate();
        expect(new F_CCPos(pos.toFen()).zobristKey).toBe(pos.zobristKey);
      },
    ),
  );
});
