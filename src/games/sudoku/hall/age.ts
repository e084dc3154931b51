/*
 * Asks the server for a player's age group and reduces the answer to one of two values or
 * undefined.
 */
import type { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { parseJsonObject } from '#protocol/envelope.ts';
import { ADULT, YOUNG } from '#protocol/replies/sudoku-hall.ts';

export type AgeGroup = typeof ADULT | typeof YOUNG;

/** Nothing when the server does not know, or cannot be asked. */
export async function askAgeGroup(owner: Owner, playerId: string): Promise<AgeGroup | undefined> {
  const reply = await owner.own(LHttpAPI.getIsAdult(playerId));
  const age = reply.ok && reply.data && parseJsonObject(reply.data);
  if (!age) return undefined;
  // Any state other than ADULT counts as YOUNG, a missing one included.
  return age.state === ADULT ? ADULT : YOUNG;
}
