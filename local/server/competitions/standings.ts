import type { Outcome } from '../game/game.ts';
import type { Entry } from './entries.ts';
import type { Pairing } from './pairings.ts';
import { QUEUE_GAMES } from './plan.ts';

export const POINTS: Record<Outcome, number> = { win: 2, draw: 1, void: 1, loss: 0 };

export interface Standing {
  entry: Entry;
  place: number;
  points: number;
  /** The points of his opponents together. */
  opponents: number;
  played: number;
  /** Pairings in which he scored, and more than his opponent. */
  wins: number;
  absences: number;
  seconds: number;
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

/** By points, then opponents' points, then absences, then solving time, then entry number. Banned players come last. */
export function standingsOf(field: readonly Entry[], pairings: readonly Pairing[]): Standing[] {
  // A house player is called to more games than a person may play in a queue.
  const tablesOf = (playerId: string) =>
    pairings
      .filter(({ playerIds }) => playerIds.includes(playerId))
      .slice(0, QUEUE_GAMES)
      .filter(({ points }) => points);
  const scoreAt = ({ points, playerIds }: Pairing, playerId: string) => points?.[playerIds.indexOf(playerId)] ?? 0;
  const total = (playerId: string) => sum(tablesOf(playerId).map((pairing) => scoreAt(pairing, playerId)));
  const rows = field.map((entry) => {
    const { playerId } = entry;
    const tables = tablesOf(playerId);
    return {
      entry,
      points: total(playerId),
      opponents: sum(tables.flatMap(({ playerIds }) => playerIds.filter((other) => other !== playerId)).map(total)),
      played: tables.length,
      wins: tables.filter((pairing) => 2 * scoreAt(pairing, playerId) > sum(pairing.points ?? [])).length,
      absences: tables.filter(({ unplayed }) => unplayed === 'absent').length,
      seconds: sum(tables.map(({ seconds = 0 }) => seconds)),
    };
  });
  rows.sort(
    (a, b) =>
      Number(!!a.entry.banned) - Number(!!b.entry.banned) ||
      b.points - a.points ||
      b.opponents - a.opponents ||
      a.absences - b.absences ||
      a.seconds - b.seconds,
  );
  return rows.map((row, index) => ({ ...row, place: index + 1 }));
}

function pairOff(order: readonly string[], haveMet: (a: string, b: string) => boolean): string[][] | undefined {
  const [first, ...rest] = order;
  if (first === undefined) return [];
  for (const rival of rest.filter((other) => !haveMet(first, other))) {
    const others = pairOff(
      rest.filter((other) => other !== rival),
      haveMet,
    );
    if (others) return [[first, rival], ...others];
  }
  return undefined;
}

/**
 * Neighbours in the standings meet, but never twice, and who has moved first less often does so now. In an odd field
 * the last who has had no bye gets one.
 */
export function swissPairs(field: readonly Entry[], before: readonly Pairing[]): string[][] {
  const order = standingsOf(field, before).map(({ entry }) => entry.playerId);
  const hadBye = (playerId: string) =>
    before.some(({ unplayed, playerIds }) => unplayed === 'bye' && playerIds[0] === playerId);
  const bye = order.length % 2 ? order.findLast((playerId) => !hadBye(playerId)) : undefined;
  const haveMet = (a: string, b: string) =>
    before.some(({ playerIds }) => playerIds.includes(a) && playerIds.includes(b));
  const firstMoves = (playerId: string) => before.filter(({ playerIds }) => playerIds[0] === playerId).length;
  const pairs = pairOff(
    order.filter((playerId) => playerId !== bye),
    haveMet,
  );
  if (!pairs) throw new Error('The field is too small for another round');
  return [...pairs.map((pair) => pair.sort((a, b) => firstMoves(a) - firstMoves(b))), ...(bye ? [[bye]] : [])];
}
