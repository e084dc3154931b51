/*
 * Compares converted records with the expected coordinate lines, then feeds random half-moves to
 * the converter. An empty expectation stands for a refused record.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { START_BOARD } from '#rules/cchess/notation.ts';
import { ChineseMoveReader } from './chinese-notation.ts';

/**
 * Pieces stand doubled on their files here: pawns of both sides, red's rooks and red's advisors,
 * so a file alone does not tell which one moves.
 */
const STACKED = '[FEN "4k4/9/2P3P2/2P3P2/R8/R8/p8/p8/3A5/3AK4 w "]';

test.each([
  ['1. 炮二平五 马８进７\n2. 相七进九 {注}', '1. H2-E2 H9-G7\n2. C0-A2'],
  [`${STACKED}1. 后车平八 前卒平２`, '1. A4-B4 A2-B2\n'],
  [`${STACKED}1. 三兵进一 后卒平２`, '1. C7-C8 A3-B3\n'],
  [`${STACKED}1. 后七平八 将５进１`, '1. C6-B6 E9-E8\n'],
  [`${STACKED}1. 仕六进五`, '1. D0-E1'],
  [`[FEN "${START_BOARD} b "]1. .... 炮８平５\n2. 兵七进一`, '1. H7-E7\n2. C3-C4'],
  ['1. 炮三平五', ''],
  ['1. 车一退一', ''],
  ['炮二平五', ''],
])('traditional notation %j', (text, lines) => {
  const reader = new ChineseMoveReader();
  expect(reader.cnPgnStrToPgn(text) === '').toBe(lines === '');
  expect(reader.getCnEuMove()).toBe(lines);
});

test('the converter never throws', () => {
  // Four characters make up one half-move, so these texts get past the entry pattern and reach the
  // move code.
  const half = fc.string({ unit: fc.constantFrom(...'前后中车马相兵一二五９进退平x'), minLength: 4, maxLength: 4 });
  fc.assert(
    fc.property(half, half, (a, b) => typeof new ChineseMoveReader().cnPgnStrToPgn(`1. ${a} ${b}`) === 'string'),
  );
});
