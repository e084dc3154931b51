import { Games } from '#server/game/games.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { World } from '../world.ts';

const sums = { rounds: 0, begun: 0, ended: 0, moves: 0 };
const screens = new Set<string>();
const messages = new Set<string>();
/** How often he has agreed to what was over by then, by how it had ended. */
const vain = new Map<string, number>();

/** Counts what a world's player reaches. Call it again after a restart of the server. */
export function countGames(world: World): void {
  const games = world.service(Games);
  games.started.add((table) => {
    if (table.seatOf(world.me.playerId)) sums.begun++;
  });
  games.ended.add(({ game }) => {
    if (game.seats.some(({ playerId }) => playerId === world.me.playerId)) sums.ended++;
  });
  uicenter.events.offAll(sums);
  uicenter.events.on('shown', sums, (name) => screens.add(name));
}

export function countRound({ line: { passed } }: World): void {
  sums.rounds++;
  sums.moves += passed.up.filter((name) => name === 'MOVE').length;
  for (const name of [...passed.up, ...passed.down]) messages.add(name);
}

export const countVain = (end: string) => void vain.set(end, (vain.get(end) ?? 0) + 1);

/** Rounds that find nothing prove something only by what they have done. */
export function describeFigures(): string {
  const { rounds, begun, ended, moves } = sums;
  const games = `${begun} games begun, ${ended} played to an end, ${moves} moves`;
  const ends = [...vain].map(([end, times]) => `; ${end} as he agrees: ${times}`).join('');
  return `${rounds} rounds: ${games}, ${screens.size} screens, ${messages.size} kinds of message${ends}`;
}
