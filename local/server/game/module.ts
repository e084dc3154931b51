/*
 * Assembles the game part of the server: it loads the plugins, lets each feature register its
 * handlers, then adds a few routes of its own. Those routes report the join rules, a game's rule
 * and a player's unfinished game. The control routes switch background behaviour or play moves for
 * a player.
 */
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';
import { PeriodicChecks } from './checks.ts';
import { serveCompetitionGames } from './competition-games.ts';
import { serveFavourites } from './favourites.ts';
import { Games } from './games.ts';
import { House } from './house.ts';
import { joinRuleOf } from './join-rules.ts';
import { serveJudge } from './judge.ts';
import { serveLists } from './lists.ts';
import { serveNewcomers } from './newcomers.ts';
import { servePlay } from './play.ts';
import { loadPlugins, PLUGINS, pluginOf } from './plugins.ts';
import { serveQueues } from './queues.ts';
import { playMoves, serveRelays } from './relays.ts';
import { serveRooms } from './rooms.ts';
import { GameStore } from './store.ts';
import { sudokuGameRoutes } from './sudoku/routes.ts';
import { Unfinished } from './unfinished.ts';
import { serveVisits } from './visits.ts';

// Awaited at the top level, so importers wait until the plugins have loaded and gameModule can
// rely on PLUGINS.
await loadPlugins();

export default function gameModule(routes: Routes, ctx: Context): void {
  const games = ctx.service(Games);

  // These four are given the context alone, while the next group also adds routes.
  for (const serve of [serveQueues, serveRooms, servePlay, serveVisits]) serve(ctx);
  for (const serve of [serveCompetitionGames, serveJudge, serveRelays, serveLists, serveFavourites, serveNewcomers]) {
    serve(routes, ctx);
  }
  for (const plugin of PLUGINS) plugin.install?.(routes, ctx);

  routes.get('api/game/join_rule', (): JoinRule[] => {
    // Lists one rule id per seat of each running game, so two games of two seats under one rule
    // make its `gameNumber` 4.
    const seats = games
      .all()
      .flatMap(({ isPlaying, game }) => (isPlaying ? game.seats.map(() => game.terms.ruleId) : []));
    const rules = PLUGINS.flatMap((plugin) => plugin.joinRules);
    return rules.map((rule) => ({ ...rule, gameNumber: seats.filter((ruleId) => ruleId === rule.id).length }));
  });

  routes.get('api/game/getRule', ({ params }) => {
    const { kind, gt, ruleId } = ctx.service(GameStore).get(params.text('gameId')).terms;
    // Terms without a rule get an empty reply; going on would end in a refusal, since no rule
    // matches.
    if (ruleId === undefined) return {};
    const { qn, bot, tf } = joinRuleOf(pluginOf(kind), ruleId);
    // The inner rule is sent as JSON text inside the reply, and fields that the rule lacks drop
    // out of it.
    return { ruleId, rule: { rule: JSON.stringify({ gt, qn, bot, tf }) } };
  });

  routes.get('api/game/getGaming', ({ player }): UnfinishedGame => ctx.service(Unfinished).of(player.playerId) ?? {});

  routes.control('game/house', (params) => {
    // House reads this flag when a wait runs out, so switching it off also stops waits already
    // under way.
    ctx.service(House).joins = params.flag('joins');
  });
  routes.control('game/checks', (params) => {
    ctx.service(PeriodicChecks).bringNews = params.flag('bringNews');
  });
  routes.control('game/moves', (params) => {
    const table = games.playing(params.text('playerId'));
    // The moves need a running table, so a player in no game is an error here.
    if (!table) throw new Error('The player is in no game');
    playMoves(table, params.list('moves'));
  });
  sudokuGameRoutes(routes, ctx);
}
