/*
 * Serves the lists of live, past, followed and relayed games. Nearly all the work is in one shared
 * function, which reads the page from the request, seeds sample games, queries the store and turns
 * each game into a row. The routes differ in the query they pass and, for history, in how a row is
 * built.
 */
import { GAME_LIST_PATHS } from '#protocol/endpoints/game.ts';
import { GameState } from '#protocol/game.ts';
import { GameListType } from '#protocol/kinds.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import type { Context } from '../context.ts';
import { Friends } from '../friends/friends.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { publicRecord } from '../players/replies.ts';
import type { Call, Routes } from '../router.ts';
import { type Game, type Outcome, outcomeOf } from './game.ts';
import { PLUGINS, pluginOf } from './plugins.ts';
import { gameRow, modeOf } from './records.ts';
import { seedGames } from './seed.ts';
import { type GameQuery, GameStore } from './store.ts';

const OUTCOME_TEXTS: Record<Outcome, string> = { win: '胜', loss: '负', draw: '和', void: '' };

/** The part of a list that a request asks for: by `older` where it is given, else by page. */
export function pageOf(params: Params) {
  // Twenty rows unless the request says otherwise, and at most a hundred.
  const limit = params.optionalInt('size', { min: 1, max: 100 }) ?? 20;
  // Zero counts as not given, so such a request is paged by number.
  const older = params.optionalInt('older') || undefined;
  // `older` already marks the starting place, so the page is held at 1 to keep the offset at 0. A
  // page of 0 is read as the first.
  const page = older ? 1 : params.optionalInt('page', { min: 0 }) || 1;
  // Page 3 with a size of 20 skips 40 rows.
  return { kind: params.has('type') ? params.kind('type') : undefined, older, limit, offset: (page - 1) * limit };
}

/**
 * Adds each player's public record, colour and result to the plain row. Later spreads win, so a
 * plugin's figures can replace any field set before them.
 */
function historyRow(ctx: Context, game: Game): GameRow {
  const row = gameRow(ctx, game);
  const pp = game.seats.map((seat, index) => ({
    ...row.pp?.[index],
    ...publicRecord(ctx.service(Players).get(seat.playerId)),
    color: seat.color,
    result: game.result && OUTCOME_TEXTS[outcomeOf(game.result, seat)],
    ...pluginOf(game.terms.kind).figures?.(game, seat),
  }));
  return { ...row, pp, mode: modeOf(game) };
}

export function serveLists(routes: Routes, ctx: Context): void {
  // The query is spread last and so overrides the defaults, even with an explicit undefined.
  const list = (params: Params, query: GameQuery, toRow = gameRow) => {
    const page = pageOf(params);
    // Seeding comes before the query, so the first request already finds games; a request with a
    // type seeds that kind alone.
    for (const plugin of PLUGINS) if (!page.kind || plugin.kind === page.kind) seedGames(ctx, plugin);
    const games = ctx.service(GameStore).list({ ...page, secluded: false, ...query });
    // Games with unnamed terms go out with their players blanked.
    return games.map((game) => ({ ...toRow(ctx, game), ...(game.terms.unnamed && { pp: undefined }) }));
  };
  const live = ({ params }: Call) => list(params, { status: GameState.Playing, relayed: false });
  const relayed = ({ params }: Call) => list(params, { relayed: true });
  // With `pid` the history is that player's, otherwise the caller's own.
  const history = ({ params, player }: Call) =>
    list(params, { status: GameState.Ended, playerIds: [params.optionalText('pid') ?? player.playerId] }, historyRow);

  routes.get(GAME_LIST_PATHS[GameListType.all], live);
  routes.get(GAME_LIST_PATHS[GameListType.hot], (call) => live(call).sort((a, b) => b.rn - a.rn));
  routes.get(GAME_LIST_PATHS[GameListType.myHistory], history);
  routes.get(GAME_LIST_PATHS[GameListType.myChessKifu], history);
  // The undefined `secluded` lifts the default filter, so players also find their own secluded
  // games here.
  routes.get(GAME_LIST_PATHS[GameListType.myActive], ({ params, player }) =>
    list(params, { status: GameState.Playing, playerIds: [player.playerId], secluded: undefined }),
  );
  routes.get(GAME_LIST_PATHS[GameListType.followed], ({ params, player }) =>
    list(params, { playerIds: ctx.service(Friends).of(player.playerId) }),
  );
  routes.get(GAME_LIST_PATHS[GameListType.liveAll], relayed);
  routes.get(GAME_LIST_PATHS[GameListType.liveRecommend], relayed);
  routes.get('api/elecBoard/list', relayed);

  // Matches any part of a nickname, and sets no status, so running and ended games both qualify.
  routes.get('api/game/nickName', ({ params }) => {
    const text = params.text('nickName');
    const players = ctx.service(Players).all();
    const playerIds = players.filter(({ nickName }) => nickName.includes(text)).map(({ playerId }) => playerId);
    return list(params, { playerIds });
  });
}
