/*
 * Lets control routes run a game between two house players as if it were relayed from a real
 * board. `start` opens and begins the game, `push` plays moves and passes on commentary and clock
 * readings, and `end` finishes it. The game is an ordinary table in `Games`, found again by the id
 * that `start` returns, so moves go through the same `table.play` and rules as those of any game.
 */
import { type EleBook, ServerColor } from '#protocol/game.ts';
import { GameGt, type PlayableKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Context } from '../context.ts';
import { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import type { Terms } from './game.ts';
import { Games, type Sitter } from './games.ts';
import { usualTerms } from './join-rules.ts';
import type { GamePlugin } from './plugin.ts';
import { pluginOf } from './plugins.ts';
import type { Table } from './table.ts';

/**
 * The overrides follow the spread, so they hold whatever the usual terms say. With `rated` false,
 * `settle` moves no rating.
 */
export function relayTerms(plugin: GamePlugin, title = '枰澜名手邀请赛'): Terms {
  return { ...usualTerms(plugin, GameGt.UNKNOW), title, rated: false, relayed: true };
}

/** Two house players of about one strength; each `index` gives another pair. */
export function housePair(ctx: Context, kind: PlayableKind, index: number): Sitter[] {
  // Sorted from the strongest down, so that neighbours in the list are close in strength. The
  // remainder wraps round: in a house of ten, index 6 gives the same pair as index 1, since 12 and
  // 2 leave the same remainder. An empty house gives an empty id.
  const house = ctx
    .service(Players)
    .house()
    .sort((a, b) => b.ratings[kind].position - a.ratings[kind].position);
  return [ServerColor.White, ServerColor.Black].map((color) => ({
    playerId: house[(2 * index + color) % house.length]?.playerId ?? '',
    color,
  }));
}

/** Plays each move for whichever side is to move. */
export function playMoves(table: Table, moves: readonly string[]): void {
  // The side to move is asked for afresh before each move. If one is refused, the loop stops and
  // does not take back those before it.
  for (const cmd of moves) table.play(table.seatOfColor(table.rules.turn()) ?? refuse('现在不能走棋'), cmd);
}

function readSegments(params: Params): EleBook[] {
  // `flat` lets a single segment and a list of them pass alike.
  const segments = [params.raw('segments')].flat().map((segment) => new Params(segment));
  return segments.map((segment) => ({ book: segment.optionalText('book') ?? '', step: segment.int('step') }));
}

/** There is no electronic board here, so these controls stand in for one. */
export function serveRelays(routes: Routes, ctx: Context): void {
  const games = ctx.service(Games);

  routes.control('game/relay/start', (params) => {
    const terms = relayTerms(pluginOf(params.kind('kind')), params.optionalText('title'));
    return { gameId: games.begin(games.open(terms, housePair(ctx, terms.kind, 0))).id };
  });

  routes.control('game/relay/push', (params) => {
    const table = games.get(params.text('gameId'));
    const { terms } = table.game;
    // Moves come before the segments, so that the record broadcast below is drawn up after them.
    playMoves(table, params.list('moves'));
    if (params.has('segments')) {
      table.change(() => {
        // Replaces the earlier books but keeps whatever else is in `extra`.
        terms.extra = { ...terms.extra, chessBooks: readSegments(params) };
      });
      table.broadcast(GameOp.LIVE, table.record());
    }
    // The readings go out just as they came in and leave the table's own clock alone.
    if (params.has('clocks')) table.broadcast(GameOp.LIVE_TIME, params.raw('clocks'));
  });

  routes.control('game/relay/end', (params) => {
    // Without a winner the game ends as a draw, because the cause is `rules` and not `void`.
    const winner = params.has('winner') ? params.oneOf('winner', [ServerColor.Black, ServerColor.White]) : undefined;
    games.get(params.text('gameId')).finish({ winner, cause: 'rules' });
  });
}
