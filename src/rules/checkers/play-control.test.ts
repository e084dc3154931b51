/*
 * Texts are read into games and the moves that were kept are compared with what is expected.
 * Written records are read again, so reader and writer check each other. Generated text then
 * probes the reader with broken tags, brackets and line ends.
 */
import fc from 'fast-check';
import { expect, it } from 'vitest';
import { DEFAULT_PDN } from './model.ts';
import { FCheckersPlayControl } from './play-control.ts';

/**
 * Works detached from its class, because the method names the class and does not use `this`.
 */
const read = FCheckersPlayControl.startData;

it('writes a record that it reads back, on either board', () => {
  const large = read(`${DEFAULT_PDN}↵1. 32-28\n19-23 2. 28x19\t14x23`);
  expect(large.getPgnStr()).toMatch(
    /^\[Event "Checkers"\]\n.*\[FEN "W:W31-50:B1-20"\] 1\. 32-28 19-23 2\. 28x19 14x23$/s,
  );
  // The written record does not say which board it is for, so reading it needs `is64` again.
  const small = new FCheckersPlayControl({ is64: true }, ['c3-d4', 'f6-e5', 'd4xf6']);
  expect(read(small.getPgnStr(), { is64: true }).moves).toEqual(['c3-d4', 'f6-e5', 'd4xf6']);
});

it.each([
  ['black', '19-23 32-28', 'B'],
  ['white, whose move the record begins with', '32-28 19-23', 'W'],
])('plays a FEN that names black from %s', (_, moves, side) => {
  const control = read(`[FEN "B:W31-50:B1-20"] 1. ${moves}`);
  expect([control.start.fen[0], control.moves.join(' ')]).toEqual([side, moves]);
});

it('refuses a move that is not on offer, unless there is only one', () => {
  const control = read('1. 32-28');
  expect(control.addMove('28-22')).toBeUndefined();
  control.addMove('19-23');
  // The capture 28x19 is now the only move on offer, so even this text plays it.
  control.addMove('28-19');
  expect(control.moves).toEqual(['32-28', '19-23', '28x19']);
});

// In the last two cases 41 blocks the man on 46 and 37 stops the jump. Only the played one is
// judged, since a start position without moves is not.
it.each([
  ['[FEN "W:W12:B8"] 1. 12x3', '1-0'],
  ['[FEN "B:W46:B36,37"] 1. 36-41', '0-1'],
  ['[FEN "W:W46:B37,41"]', undefined],
])('judges %s as %s', (text, result) => expect(read(text).checkover()).toBe(result));

it('refuses any text with a plain error, or reads a game that survives writing', () => {
  const pieces = ['[FEN "', 'B:WK1:B9', '"]', ' 1. ', '32-28 ', '19-23 ', ...'{}();%$*\r\n中'];
  const text = fc.string({ unit: fc.constantFrom(...pieces), maxLength: 20, size: 'max' });
  fc.assert(
    fc.property(text, (record) => {
      let control: FCheckersPlayControl;
      try {
        control = read(record);
      } catch (error) {
        // A `TypeError` is also an `Error`, so the name tells a deliberate refusal from a crash.
        return error instanceof Error && error.name === 'Error';
      }
      return read(control.getPgnStr()).game.fkvalue() === control.game.fkvalue();
    }),
  );
});
