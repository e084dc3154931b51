/*
 * Checks the row filter and the win rate text of the ranking on small literal inputs.
 */
import { expect, it } from 'vitest';
import { listedRows, winRateText } from './rank-rows.ts';

const row = (playerId: string, rank: number | null = 1) => ({ playerId, rank });

it('lists the player twice at most, others once, and nobody without a rank', () => {
  // Of eight rows four stay: the second a, the second c and the third me are repeats, and b has no
  // rank.
  const rows = [row('me'), row('a'), row('a'), row('me'), row('b', null), row('c'), row('c'), row('me')];
  expect(listedRows(rows, 'me')).toEqual([row('me'), row('a'), row('me'), row('c')]);
});

it('writes a win rate without trailing zeros', () => {
  expect([0.125, 0.5, 0.1234, 0, 1].map(winRateText)).toEqual(['12.5%', '50%', '12.34%', '0%', '100%']);
});
