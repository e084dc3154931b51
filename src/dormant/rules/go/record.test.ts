/*
 * Reads one small record both ways: its settings out of the text, and a line of moves back into
 * text.
 */
import { expect, test } from 'vitest';
import { FSgf } from '#rules/sgf/reader.ts';
import { SGF_HEADER } from '#rules/sgf/writer.ts';
import { getCfg, save } from './record.ts';

const record = new FSgf('(;SZ[9]KM[7.5]AB[aa][bb];B[ee]HA[2];W[];B[cc];W[dd])');

test('settings are read from the head of the record alone', () => {
  expect(getCfg(record)).toMatchObject({ boardsize: 9, komi: 7.5, handicap: undefined, ab: '[aa][bb]', aw: '[]' });
});

test('a record ends at the move, without passes', () => {
  // The record ends with W[dd], so `pre` is B[cc], and the pass W[] before it is dropped.
  const third = record.analysisGame()?.pre;
  expect(save(third, { SZ: 9, KM: 7.5 })).toBe(`${SGF_HEADER}SZ[9]KM[7.5];B[ee];B[cc])`);
});
