/** The fields that name a player or a game, in every answer and message. */
const ID_FIELDS = new Set([
  ...['playerId', 'uid', 'crb', 'playerIdLeft', 'playerIdRight', 'gameId'],
  ...['givePlayerId', 'receivePlayerId', 'sendPlayerid', 'receiveFriendsid'],
]);

/**
 * JSON from a server, in the one form that the reply types name. A server may write an absent field as null: it is left
 * out, so that defaults take its place, but lists keep theirs. And it may write an id of a player or a game as a number.
 * In a game's record, which is known by its players `pp`, both are just `id`.
 */
export function normalized(value: unknown, isPlayer = false): unknown {
  if (Array.isArray(value)) return value.map((each) => normalized(each, isPlayer));
  if (typeof value !== 'object' || value === null) return value;
  const hasTextId = isPlayer || 'pp' in value;
  const read = (key: string, field: unknown) =>
    typeof field === 'number' && (ID_FIELDS.has(key) || (hasTextId && key === 'id'))
      ? String(field)
      : normalized(field, key === 'pp');
  const present = Object.entries(value).filter(([, field]) => field !== null);
  return Object.fromEntries(present.map(([key, field]) => [key, read(key, field)]));
}
