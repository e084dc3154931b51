/*
 * Checks the computer opponent through its answers: the mate it finds, the running sum it hands
 * back, and the legality of its moves against a random player.
 */
import { expect, test } from 'vitest';
import { seededRandom } from '../opponent.ts';
import { DEFAULT_POSITION, FCColor } from './constants.ts';
import { FCGame } from './game.ts';
import { chessOpponent } from './opponent.ts';

/**
 * The seed follows the number of moves and the clock stands still, so the same line gets the same
 * answer.
 */
const think = (fen: string, moves: readonly string[] = [], globalSum = 0) =>
  chessOpponent({ fen, moves, depth: 2, globalSum }, { random: seededRandom(moves.length), now: () => 0 });

test('it mates in one, and has no move once mated', () => {
  expect(think(DEFAULT_POSITION, ['f3', 'e5', 'g4']).move?.san).toBe('Qh4#');
  expect(think(DEFAULT_POSITION, ['f3', 'e5', 'g4', 'Qh4#'], 7)).toMatchObject({ move: null, globalSum: 7 });
});

test('the running sum gains the victim, its square and the step', () => {
  const { move, globalSum } = think('7k/7p/8/3q4/4P3/8/8/K7 w - - 0 1', [], 10);
  // 943 in all: the 10 passed in, 924 for the queen taken on d5 and 9 for the pawn's step.
  expect([move?.san, globalSum]).toEqual(['exd5', 10 + (929 - 5) + (15 - 6)]);
});

test('it answers a random mover with legal moves only', { timeout: 60_000 }, () => {
  const random = seededRandom(5);
  const game = new FCGame();
  const line: string[] = [];
  while (!game.game_over() && line.length < 120) {
    const moves = game.moves();
    const san =
      game.turn === FCColor.BLACK
        ? think(DEFAULT_POSITION, line).move?.san
        : moves[Math.floor(random() * moves.length)];
    expect(game.move(san ?? '')).not.toBeNull();
    line.push(san ?? '');
  }
});
