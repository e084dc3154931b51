/*
 * Tests reading SGF text into linked moves and writing them back. Reading yields the last move of
 * the main line, and the tests walk from there through `pre`, `next` and `branchNext`, mostly
 * comparing whole lines as text.
 */
import fc from 'fast-check';
import { describe, expect, it } from 'vitest';
import { getCfg, save, saveEndGame } from '../gobang/record.ts';
import { getCurMove, getFirstMove, movesFrom } from '../stones/line.ts';
import type { StoneMove } from '../stones/model.ts';
import { FSgf } from './reader.ts';
import { getTokens } from './tokens.ts';
import { moveToSgf, SGF_HEADER } from './writer.ts';

const read = (text: string) => new FSgf(text).analysisGame();
const line = (move: StoneMove | undefined) => moveToSgf(getFirstMove(move));

describe('reading', () => {
  it('takes the first branch as the main line and hangs the others on their fork', () => {
    const last = read('(;SZ[19];B[pd](;W[dp](;B[pp];W[dd])(;B[dd];W[pp]))(;W[aa]))');
    // Two moves before the last is W[dp], where the second variation leaves the main line.
    const fork = getCurMove(last, -2);
    expect(line(last)).toBe(';B[pd];W[dp];B[pp];W[dd]');
    const end = fork?.branchNext?.[0]?.next;
    expect(end?.index).toBe(4);
    expect(end?.parent).toBe(fork);
    expect(line(end)).toBe(';B[pd];W[dp];B[dd];W[pp]');
    expect(line(fork?.pre?.branchNext?.[0])).toBe(';B[pd];W[aa]');
  });

  it('hangs alternatives to the first move on it', () => {
    // No move comes before these alternatives, so they hang on the main line's own first move,
    // B[bb].
    const first = getFirstMove(read('(;AB[aa](;B[bb];W[cc])(;B[dd];W[ee])(;B[ff]))'));
    expect(first?.branchNext?.map(line)).toEqual([';B[dd];W[ee]', ';B[ff]']);
    expect(first?.branchNext?.[0]?.init?.pt).toEqual({ x: 0, y: 0 });
  });

  it('makes stones of AB and AW values only', () => {
    // With no moves played, the result is a holder with index 0 whose `init` starts the chain of
    // set-up stones. The values of PB, HT and C also have two letters but must not become stones.
    const holder = read('(;AB[cc][gg]PB[Li]AW[ee]HT[hg]C[ok])');
    expect(holder?.index).toBe(0);
    expect(moveToSgf(holder?.init)).toBe(';B[cc];B[gg];W[ee]');
    expect(movesFrom(holder?.init).map(({ index }) => index)).toEqual([1, 2, 3]);
  });

  it('gives gobang its settings', () => {
    // BH stands in the node of the first move and not in the root, so it is not a setting and
    // stays undefined.
    const record = new FSgf('(;SZ[9]KM[7.5]RL[1]HT[hg,ij]CH[false]AB[aa][bb];B[hh]BH[2])');
    expect(getCfg(record)).toMatchObject({ ab: '[aa][bb]', aw: '[]', rl: 1, ht: 'hg,ij', ch: false, bh: undefined });
  });

  it('places tokens and goes on after an unclosed value', () => {
    // The escaped bracket does not close the value, which therefore runs on to the second line.
    // The lone "[" is one invalid token, and reading resumes right after it.
    const tokens = getTokens('C[a\\]\nb] [B').map(({ type, row, col }) => `${type} ${row}:${col}`);
    expect(tokens).toEqual(['prop_ident 0:0', 'c_value_type 0:1', 'invalid 1:3', 'prop_ident 1:4']);
  });

  it('survives any text', () => {
    const unit = fc.constantFrom('(', ')', ';', 'B', 'W', 'AB', '[aa]', '[', ']', '\\', '中');
    fc.assert(fc.property(fc.string({ unit, maxLength: 60, size: 'max' }), (text) => void line(read(text))));
    // A long run of unclosed brackets must neither throw nor produce a move.
    expect(read('['.repeat(100_000))).toBeUndefined();
  });
});

describe('writing', () => {
  it('ends a gobang record at the end of its line, without passes', () => {
    const puzzle = new FSgf('(;AB[aa];B[ee];W[];B[cc];W[dd])');
    // The last move is W[dd], so this is B[cc], the third with the pass counted. Saving from it
    // still writes W[dd], because the whole line is saved.
    const third = puzzle.analysisGame()?.pre;
    expect(saveEndGame(puzzle, third)).toBe(`${SGF_HEADER}AB[aa]AW[];B[ee];B[cc];W[dd])`);
  });

  it('keeps a nickname from adding moves', () => {
    // Unescaped, the first bracket would end the value and make B[aa] a move, and the final
    // backslash would swallow the closing bracket.
    const PB = 'x];B[aa]C[\\';
    const record = new FSgf(save(read('(;B[ee])'), { PB }));
    expect(record.getCfgAny('PB')).toBe(PB);
    expect(line(record.analysisGame())).toBe(';B[ee]');
  });
});
