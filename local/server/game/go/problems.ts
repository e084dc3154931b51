import { randomInt } from 'node:crypto';
import { GameKind } from '#protocol/kinds.ts';
import { LADDERS } from '../../players/levels.ts';
import type { Player } from '../../players/player.ts';
import { contestProblems, type Problem } from '../../puzzles/go/bank.ts';

/** Of every problem in the bank. */
export const PROBLEM_SIZE = 11;

/** From 0 for the lowest rank to 1 for the highest. */
function strengthOf({ ratings }: Player): number {
  const above = LADDERS[GameKind.go].ability.slice(1);
  return above.filter(({ from }) => from <= ratings[GameKind.go].ability).length / above.length;
}

/** From easy to hard, one out of each stretch of half the bank. The players' mean rank says where that half lies. */
export function drawProblems(count: number, players: readonly Player[]): Problem[] {
  const rising = contestProblems.toSorted((a, b) => a.line.length - b.line.length);
  const strength = players.reduce((mean, player) => mean + strengthOf(player) / players.length, 0);
  const stretch = Math.floor(rising.length / 2 / count);
  const first = Math.round(strength * (rising.length - count * stretch));
  return Array.from({ length: count }, (_, index) => rising[first + index * stretch + randomInt(stretch)] ?? []).flat();
}
