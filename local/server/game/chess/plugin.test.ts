/*
 * Plays chess between two paired players on a test server, checking endings, refusals and the
 * record; the sample games are checked against the rules alone.
 */
import { expect, it } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { playThrough } from '#rules/chess/record.ts';
import { pairUp, playInTurn } from '../../testing/games.ts';
import { testServer } from '../../testing/server.ts';
import { SAMPLES } from './samples.ts';

// Moves, result and part of the reason. In the second row the knights go out and back twice, so
// the starting position stands after 0, 4 and 8 plies.
it.each([
  ['f3 e5 g4 Qh4#', '0-1', '将杀'],
  ['Nf3 Nf6 Ng1 Ng8 Nf3 Nf6 Ng1 Ng8', '1/2-1/2', '三次重复局面'],
  ['e3 a5 Qh5 Ra6 Qxa5 h5 h4 Rah6 Qxc7 f6 Qxd7+ Kf7 Qxb7 Qd3 Qxb8 Qh7 Qxc8 Kg6 Qe6', '1/2-1/2', '逼和'],
])('ends %s as %s', async (moves, rs, reason) => {
  const { first, second } = await pairUp(await testServer(), GameKind.chess);
  await playInTurn(first, second, moves.split(' '));
  expect((await first.next(GameOp.GAME_END)).json).toMatchObject({ rs, rr: expect.stringContaining(reason) });
});

it('refuses what the rules do, and keeps a record that only grows', async () => {
  const { first, second, record } = await pairUp(await testServer(), GameKind.chess);
  await playInTurn(first, second, ['e4', 'f5', 'Qh5+']);
  // Black is in check: `a6` ignores it, and castling is not allowed out of it.
  for (const cmd of ['a6', 'O-O', 'nonsense']) {
    expect(await second.ask(GameOp.MOVE, { cmd })).toMatchObject({ msg: '非法走棋' });
  }
  // The refused commands must leave no trace here.
  expect((await first.watch(first.gameId)).b).toBe(`${record.b}\n1. e4 f5\n2. Qh5+`);
});

it('has sample games of legal moves', () => {
  for (const { moves } of SAMPLES) expect(playThrough(moves).pgnMoveHistory()).toEqual(moves);
});
