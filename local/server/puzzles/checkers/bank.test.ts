/*
 * Checks the draughts puzzles against the opponent that really plays them, and the judge against
 * small positions. Levels and daily puzzles go through the same helpers with their mode, because
 * captures and limits differ between the two.
 */
import { expect, test } from 'vitest';
import { ServerColor } from '#protocol/game.ts';
import type { PuzzleMode } from '../bank.ts';
import { readRow } from '../table.ts';
import { expectSolvable, levelRows } from '../testing/tables.ts';
import { checkersBank } from './bank.ts';
import { gameOf, judgeCheckers, taskOf } from './judge.ts';
import { isComputersLine } from './proof.ts';
import table from './table.json';

test('every puzzle is won by its own line', () => expectSolvable(checkersBank));

test('the real opponent answers as the lines say; the player opens a level and white a daily puzzle', () => {
  for (const row of levelRows(table)) {
    expect(isComputersLine(taskOf(row, 'level'), row.line), row.start).toBe(true);
    // The first letter of a start names the side to move.
    expect(row.start[0]).toBe(row.player === ServerColor.White ? 'W' : 'B');
  }
  for (const row of table.daily.map(readRow)) {
    expect(isComputersLine(taskOf(row, 'daily'), row.line), row.start).toBe(true);
    // White opens a daily puzzle whatever the player's colour, so with black he first sees a move
    // of the computer.
    expect(row.start[0]).toBe('W');
  }
});

test('the first level offers two routes to one square', () => {
  const [row] = levelRows(table);
  const ends = row
    ? gameOf(taskOf(row, 'level'))
        .getCKMoves()
        .map(({ from, to }) => `${from.square} ${to.square}`)
    : [];
  // Fewer distinct pairs than moves means that two captures share both ends. An empty table fails
  // too, as 0 is not less than 0.
  expect(new Set(ends).size).toBeLessThan(ends.length);
});

/**
 * From 32 white can take 27 and then 17 in one move, landing on 21 and 12.
 */
const DOUBLE = 'W:W32,50:B1,17,27';

test.each<[string, PuzzleMode, string, number[], string, number | undefined]>([
  ['the target', 'daily', DOUBLE, [1, 2], '32x21x12', 1],
  ['too few pieces', 'level', DOUBLE, [1, 2], '32x21', undefined],
  ['a capture broken off in a level', 'level', DOUBLE, [1, 1], '32x21', 1],
  ['a capture broken off in a daily puzzle', 'daily', DOUBLE, [1, 1], '32x21', undefined],
  ['one move over the limit in a daily puzzle', 'daily', 'W:W37,50:B1,22', [1, 1], '37-32 22-27 32x21', 2],
  ['one move over the limit in a level', 'level', 'W:W37,50:B1,22', [1, 1], '37-32 22-27 32x21', undefined],
  ['a computer without a move', 'level', 'W:W32:B27', [3, 5], '32x21', 1],
  ['a move that cannot be played', 'level', DOUBLE, [3, 2], '50-40 32x21x12', undefined],
])('the judge counts only a win: %s', (_, mode, start, terms, moves, count) => {
  const task = taskOf({ start, terms, player: ServerColor.White, line: [] }, mode);
  expect(judgeCheckers(task, moves.split(' '))).toBe(count);
});
