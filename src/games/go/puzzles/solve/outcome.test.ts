/*
 * Checks five result strings for a player of colour 1 against a rival of colour 0. In a draw
 * `winName` is the rival's, and a player missing from `rp` has 0 right answers.
 */
import { expect, it } from 'vitest';
import { GameResult } from '#play/model/result.ts';
import { Seats } from '#play/online/seats.ts';
import { contestOutcome } from './outcome.ts';

it.each([
  ['1', GameResult.WIN, '青山'],
  ['0+R', GameResult.WIN, '青山'],
  ['0', GameResult.LOSS, '听雨'],
  ['1+R', GameResult.LOSS, '听雨'],
  ['-1', GameResult.DRAW, '听雨'],
])('reads the result %s', (rs, result, winName) => {
  const seats = new Seats();
  seats.setPlayers({
    pp: [
      { id: 'rival', nn: '听雨', c: 0 },
      { id: 'me', nn: '青山', c: 1 },
    ],
  });
  expect(contestOutcome({ rs, rp: '{"me":[2,4,2]}' }, seats, 3)).toMatchObject({
    result,
    resultPlayerInfo: { winName, mineCorret: 2, otherCorret: 0 },
  });
});
