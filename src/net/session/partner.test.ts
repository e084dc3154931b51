/*
 * Pins down the two JSON messages that `reportVeKuData` sends for one result, with the clock and
 * the random number held still.
 */
import { expect, it, vi } from 'vitest';
import { FNative } from '#core/native/native.ts';
import { CVeKu } from './partner.ts';

// The random 0 is padded to 00000000, and the time 1234 follows as it is.
it('reports a result with a challenge id of eight digits and the time, however small the random number', () => {
  const send = vi.spyOn(FNative, 'sendVekuMessgae');
  vi.spyOn(Math, 'random').mockReturnValue(0);
  vi.spyOn(Date, 'now').mockReturnValue(1234);
  CVeKu.matchId = 'm';
  CVeKu.reportVeKuData(-1, 'g');
  expect(send).toHaveBeenCalledWith(
    '{"matchId":"m","points":-1,"gameId":"g","killNum":0,"length":0,"liveTime":0}',
    '{"matchType":4,"matchId":"m","points":-1,"uniqueChallengeId":"000000001234"}',
  );
});
