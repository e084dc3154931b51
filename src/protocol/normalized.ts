/** The fields that name a player, in every answer and message. */
const PLAYER_IDS = new Set([
  ...['playerId', 'uid', 'crb', 'playerIdLeft', 'playerIdRight'],
  ...['givePlayerId', 'receivePlayerId', 'sendPlayerid', 'receiveFriendsid'],
]);

/**
 * JSON from a server, in the one form that the reply types name. A server may write an absent field as null: it is left
 * out, so that defaults take its place, but lists keep theirs. And it may write a player's id as a number.
 */
export function normalized(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(normalized);
  if (typeof value !== 'object' || value === null) return value;
  const present = Object.entries(value).filter(([, each]) => each !== null);
  return Object.fromEntries(
    present.map(([key, each]) => [
      key,
      typeof each === 'number' && PLAYER_IDS.has(key) ? String(each) : normalized(each),
    ]),
  );
}
