/*
 * Moves house players' games forward without waiting for real time. `playOpening` replays the
 * moves of a sample, and `playOut` puts the table to sleep and brings it to a result, by `solve`
 * where the setup has `md` and by chance elsewhere.
 */
import { otherColor } from '#protocol/game.ts';
import { between, pick } from '../game/chance.ts';
import { playMoves } from '../game/relays.ts';
import type { Table } from '../game/table.ts';
import type { Plan } from './plan.ts';

// A table of house players sleeps unless it is watched, so their games are played for them.

const MS_A_MOVE = 4000;
const DRAW_CHANCE = 0.15;
/** Of giving up, at each cell. */
const GIVE_UP_CHANCE = 0.003;

export function playOpening(table: Table, { samples }: Plan): void {
  const usual = (table.plugin.samples ?? []).filter(({ setup }) => !setup).map(({ moves }) => moves);
  for (const move of pick(samples ?? usual) ?? []) {
    table.game.elapsed += MS_A_MOVE;
    playMoves(table, [move]);
  }
}

function solve(table: Table): void {
  const { game, rules } = table;
  const [seat] = game.seats;
  while (seat && table.isPlaying) {
    game.elapsed += Math.round(between(4000, 12_000));
    const action = rules.think(seat);
    // `tm` is in seconds and `elapsed` in milliseconds. Without `tm` the limit is 0, so the first
    // pass ends the game on time.
    if (game.elapsed >= (game.terms.setup.tm ?? 0) * 1000) table.finish({ cause: 'time' });
    else if (typeof action !== 'function' || Math.random() < GIVE_UP_CHANCE) table.finish({ cause: 'resign' });
    else action();
  }
}

export function playOut(table: Table): void {
  if (!table.isPlaying) return;
  table.sleep();
  // The side to move is the one that resigns; with no side to move the game ends as agreed.
  const loser = table.rules.turn();
  if (table.game.terms.setup.md) solve(table);
  else if (loser === undefined || Math.random() < DRAW_CHANCE) table.finish({ cause: 'agreed' });
  else table.finish({ winner: otherColor(loser), cause: 'resign' });
}
