/*
 * Checks that the standings count only a player's first QUEUE_GAMES pairings, so extra games give
 * a house player no lead.
 */
import { expect, test } from 'vitest';
import { standingsOf } from './standings.ts';

test('in a queue, whoever has won all his games is ahead of a house player who was called to more', () => {
  const field = ['house', 'me', 'a', 'b', 'c', 'd'].map((playerId) => ({ code: '', playerId, signedAt: 0, group: 1 }));
  const won = (id: number, ...playerIds: string[]) => {
    return { id, code: '', round: 1, group: 1, table: id, startAt: 0, playerIds, house: false, points: [2, 0] };
  };
  // Pairings 1 to 3 give `house` 0 + 2 + 2 = 4; its wins in 4 and 5 are cut off, or it would have
  // 8 against 6 for `me`.
  const pairings = [
    ...[won(1, 'a', 'house'), won(2, 'house', 'b'), won(3, 'house', 'c'), won(4, 'house', 'd'), won(5, 'house', 'd')],
    ...[won(6, 'me', 'b'), won(7, 'me', 'c'), won(8, 'me', 'a')],
  ].map((pairing) => ({ ...pairing, arrived: [], gameIds: [] }));
  const [first, second] = standingsOf(field, pairings);
  expect([first, second]).toMatchObject([
    { entry: { playerId: 'me' }, points: 6 },
    { entry: { playerId: 'house' }, points: 4, played: 3 },
  ]);
});
