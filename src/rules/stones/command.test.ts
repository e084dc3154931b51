/*
 * Checks the text forms of moves, results and candidate lists for both games.
 */
import { expect, it } from 'vitest';
import * as go from '../go/gtp.ts';
import * as gobang from '../gobang/gtp.ts';
import { NO_POINT, StoneColor } from './model.ts';

// Go letters skip "i" and rows count from the bottom: on 19 lines q16 has x 15 and y 19 - 16 = 3.
// Gobang skips nothing, so "hi" is 7, 8.
it.each([
  ['play white q16', new go.FGTP(19), { x: 15, y: 3 }],
  ['play black d4', new go.FGTP(9), { x: 3, y: 5 }],
  ['play white pass', new go.FGTP(9), NO_POINT],
  ['play white hi', new gobang.FGTP(), { x: 7, y: 8 }],
])('reads and writes %s', (text, command, pt) => {
  expect(command.decode(`${text.toUpperCase()}\n`)?.succeed).toBe(true);
  expect(command.pt).toEqual(pt);
  expect(command.encode()).toBe(text);
});

// The colour is kept although the point fails, and `pt` stays at its initial value.
it('reports an unreadable part and still reads the other', () => {
  const command = new go.FGTP();
  expect(command.decode('play black dx')?.succeed).toBe(false);
  expect(command).toMatchObject({ color: StoneColor.BLACK, pt: NO_POINT });
});

it.each([
  ['= b+r', '黑中盘胜'],
  ['w+3.75', '白胜利3又3/4子'],
  ['B+0.5', '黑胜利1/2子'],
  ['w+2', '白胜利2子'],
  ['0', '平局'],
  ['x+1', 'x+1'],
])('words the result %s', (text, sentence) => expect(go.goResultText(text)).toBe(sentence));

it('reads candidate lists', () => {
  expect(gobang.encodeCandidates(gobang.decodeCandidates('hg,ij'))).toBe('hg,ij');
  expect(gobang.decodeCandidates('-')).toEqual([]);
});
