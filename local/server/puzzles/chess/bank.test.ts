/*
 * Holds the chess table to proof and the judge to hand-made answers. Each row's line is replayed
 * to the player's turns before the last, and there a mate search must agree with the line's
 * length. The judge's cases share one small position and need nothing from the table.
 */
import { expect, test } from 'vitest';
import { ServerColor } from '#protocol/game.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { playThrough } from '#rules/chess/record.ts';
import { allRows, expectSolvable } from '../testing/tables.ts';
import { chessBank } from './bank.ts';
import { type ChessTask, judgeChess } from './judge.ts';
import { chessMates } from './proof.ts';
import table from './table.json';

test('every puzzle is won by its own line', () => expectSolvable(chessBank));

test('every mate is forced, and no other move than the line’s mates as fast', () => {
  for (const { start, line, player, terms } of allRows(table)) {
    const [isBasicEnding] = terms;
    // Begins with the player's first move: ply 0 in a line of five, ply 1 in a line of four, which
    // the other side opens. The mating move is left out, so it may have equals.
    for (let ply = (line.length + 1) % 2; ply < line.length - 1; ply += 2) {
      const game = playThrough(line.slice(0, ply), start);
      expect(game.turn, start).toBe(player === ServerColor.White ? 'w' : 'b');
      // The player's moves still due, this one included: 3 at ply 0 of a line of five, then 2 at
      // ply 2.
      const length = (line.length - ply + 1) / 2;
      // The quiet first moves of the long mates take too long here; the script has tried them.
      const keys = chessMates(game.fen()).keys(length, length > 2 && !isBasicEnding ? 'checks' : 'all');
      // A basic ending may have several keys, but having none still fails.
      expect(isBasicEnding ? Math.min(keys.length, 1) : keys.length, start).toBe(1);
    }
  }
});

/**
 * Qg7 mates at once and Qg6 is stalemate, while after Qg2 the king can only go to h7.
 */
const FREE: ChessTask = {
  fen: '7k/8/5K2/8/8/8/8/6Q1 w - - 0 1',
  player: ICColor.WHITE,
  line: [],
  stalemateWins: false,
};
const LINED = { ...FREE, line: ['Qg2', 'Kh7', 'Qg7#'] };

test.each([
  ['a mate, however it is spelt', FREE, 'Qg2 Kh7 Qg7', 2],
  ['a mate off the line', LINED, 'Qg7#', 1],
  ['a move off the line before the mate', LINED, 'Qg3 Kh7 Qg7#', undefined],
  ['a stalemate in a level', { ...FREE, stalemateWins: true }, 'Qg6', 1],
  ['a stalemate in a daily puzzle', FREE, 'Qg6', undefined],
  ['the computer’s mate', { ...FREE, player: ICColor.BLACK }, 'Qg7#', undefined],
  ['a defence that is not legal', FREE, 'Qg2 Kg8 Qg7#', undefined],
  ['an unfinished game', FREE, 'Qg2 Kh7', undefined],
])('the judge counts only a win: %s', (_, task, moves, count) => {
  expect(judgeChess(task, moves.split(' '))).toBe(count);
});
