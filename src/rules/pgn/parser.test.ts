/*
 * Tests the parser through whole records: which words become moves, how tags survive odd quotes
 * and line ends, and which error each malformed text raises.
 */
import { expect, test } from 'vitest';
import { FPgnParser, readPgnRecord, TOKEN_TYPE } from './parser.ts';

// A bracket inside a comment opens no variation, and "Nf3" is left out because it follows the
// result. In the second row the "*" ends the reading although it stands inside a variation, so
// "d4" is no move.
test.each([
  ['1. e4!? {a (note} e5 $14 (1... c5 2. c3) 2. 0-0 1-0 Nf3', ['e4', 'e5', '0-0']],
  ['e4 ; aside\n%escaped\ne5 (d5 *) d4', ['e4', 'e5']],
  ['\te4\te5 {never closed', ['e4', 'e5']],
  ['', []],
])('the main line of %j', (text, moves) => {
  expect(readPgnRecord(text).moves).toEqual(moves);
});

test('a record with CR LF line ends keeps all its tags and gains no moves', () => {
  expect(readPgnRecord('[Event "a "b" c"]\r\n[FEN "4k4/9\r\n w"]\r\n1. C3-C4\r\nB7-E7\r\n')).toEqual({
    tags: [
      ['Event', 'a "b" c'],
      ['FEN', '4k4/9\r\n w'],
    ],
    fen: '4k4/9 w',
    moves: ['C3-C4', 'B7-E7'],
  });
});

test('glyphs become their numbers', () => {
  const { allTokens } = new FPgnParser().setPgn('! ? !! ?? !? ?! $145').readPgn();
  expect(allTokens).toEqual(['1', '2', '3', '4', '5', '6', '145'].map((str) => ({ type: TOKEN_TYPE.NAG, str })));
});

// The last row is one character over the limit of 255.
test.each([
  ['e4 ; open', 'Unterminated comment'],
  ['[A "open', 'Unterminated string: open'],
  ['[12 "x"]', 'Invalid pgn header'],
  ['[A b]', 'Invalid pgn header'],
  ['$1450', 'NAG 145 too long'],
  ['$x', 'NAG Invalid:'],
  ['炮', 'Unknown token'],
  ['a'.repeat(256), 'too long'],
])('malformed text %# is refused', (text, message) => {
  expect(() => readPgnRecord(text)).toThrow(message);
});
