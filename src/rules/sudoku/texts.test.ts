/*
 * Checks that board texts and move entries survive being written and read back, mainly on the
 * conjoined grid, whose columns and rows go up to 11. The four-wide grid serves where a move list
 * or a conflict has to be followed by eye.
 */
import { expect, test } from 'vitest';
import { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { range } from '../range.ts';
import { findError } from './conflicts.ts';
import { cellsOf, countBlanks, digitsOf, gridOf, layOut, pointAt, variantGrid, wireText } from './grid.ts';
import { digitsAfter, readCommand, readMoves, undoOf, writeMove } from './notation.ts';

const conjoined = variantGrid(ESpecialMode.NineConjoined);

// Both sudokus bring 81 digits and they share 36 cells, so 162 zeros count as 162 - 36 = 126
// blanks. The second one starts at column 3, so in row 3 only the `345` of its `222222345` shows
// past the first.
test('the conjoined text is laid out from two sudokus, the shared cells from the first', () => {
  const rows = layOut(conjoined, '1'.repeat(81) + '222222345'.repeat(9)).match(/.{12}/g);
  expect([rows?.[2], rows?.[3], rows?.[9]]).toEqual(['111111111***', '111111111345', '***222222345']);
  const wire = wireText(
    conjoined,
    range(144).map((index) => index % 10),
  );
  expect(wireText(conjoined, digitsOf(conjoined, layOut(conjoined, wire)))).toBe(wire);
  expect(countBlanks(conjoined, '0'.repeat(162))).toBe(126);
});

test('entries read back as written, in every cell of the conjoined grid', () => {
  const cells = cellsOf(conjoined).map((index) =>
    writeMove({ old: 0, digit: 9, kind: 'N', ...pointAt(conjoined, index) }),
  );
  const entries = ['0512N', '5012CT1830', '0734NT5200H', '0000A', '091011N', ...cells];
  expect(readMoves([...entries, '', '0512X']).map(writeMove)).toEqual(entries);
  // Undoing swaps the old and new digit and drops time and hint. Where the swap leaves 0 to write,
  // the kind becomes `C`.
  expect(readMoves(['0512NT9H', '5012C', '3512N']).map(undoOf).map(writeMove)).toEqual(['5012C', '0512N', '5312N']);
  expect(['9ab', '51', '5123'].map(readCommand)).toEqual([{ digit: 9, x: 10, y: 11 }, undefined, undefined]);
  // `0000A` wipes the 1, `3020C` takes back the 3, and `0490N` is ignored because column 9 is off
  // this grid.
  expect(digitsAfter(gridOf(EGong.Four), ['0100N', '0000A', '0210N', '0320N', '3020C', '0490N']).join('')).toBe(
    '02'.padEnd(16, '0'),
  );
});

test.each([
  ['a row before a column', '0440 2000 2000 0000', [1, 2]],
  ['the smallest digit of a row', '3311 0000 0000 0000', [2, 3]],
  ['a box, column by column', '0000 0000 0200 2000', [12, 9]],
  ['nothing among blanks', '1200 0000 0000 0012', []],
])('the first conflict: %s', (_, answer, cells) => {
  // Cells are numbered row by row: in the box case 12 is row 3, column 0, and comes before 9,
  // which is row 2, column 1.
  expect(findError(gridOf(EGong.Four), answer.replaceAll(' ', ''))).toEqual(cells);
});
