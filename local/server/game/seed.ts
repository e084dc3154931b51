/*
 * Begins a plug-in's sample games under a seed key of its kind and plays their moves at once. Each
 * sample's own setup overrides the usual terms, and the table that `Games` returns is then driven
 * move by move.
 */
import { otherColor } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import type { Context } from '../context.ts';
import { Games } from './games.ts';
import { usualTerms } from './join-rules.ts';
import type { GamePlugin, SampleGame } from './plugin.ts';
import { housePair, playMoves, relayTerms } from './relays.ts';
import type { Table } from './table.ts';

const SPACING = 17 * 60_000;
const SECONDS_A_MOVE = 4;

/** Plays a plug-in's sample games, once. Call it when they are first looked for, which keeps a start quick. */
export function seedGames(ctx: Context, plugin: GamePlugin): void {
  const games = ctx.service(Games);
  ctx.db.seed(`games:${plugin.kind}`, () => {
    for (const [index, { moves, resigned, relayed, unnamed, setup }] of (plugin.samples ?? []).entries()) {
      const usual = relayed ? relayTerms(plugin) : { ...usualTerms(plugin, GameGt.FAST), rated: false };
      const terms = { ...usual, unnamed, setup: { ...usual.setup, ...setup } };
      // The first sample begins 17 minutes ago, the second 34, so no two samples of a plug-in
      // share a creation time, which the games table keeps unique.
      const createdAt = ctx.clock.now() - (index + 1) * SPACING;
      const table = games.begin(games.open(terms, housePair(ctx, plugin.kind, 2 * index), { createdAt }));
      playSample(table, { moves, resigned });
    }
  });
}

export function playSample(table: Table, { moves, resigned }: SampleGame): void {
  for (const move of moves) {
    table.game.elapsed += SECONDS_A_MOVE * 1000;
    playMoves(table, [move]);
  }
  // Whoever is to move counts as the one resigning; rules without turns give undefined and leave
  // the game running.
  const loser = table.rules.turn();
  if (resigned && table.isPlaying && loser !== undefined) table.finish({ winner: otherColor(loser), cause: 'resign' });
}
