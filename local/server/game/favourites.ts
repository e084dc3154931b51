/*
 * Keeps the games that each player has collected, and serves the requests to add, remove, look up
 * and list them. An entry holds little more than ids and a time; names, ranks and results are
 * looked up when the list is read, so they are as they stand then. Each new entry gets a later
 * time than the player's last one, and both the newest-first order and the paging depend on that.
 */
import { GameState, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { FavouriteRow } from '#protocol/replies/game-lists.ts';
import { type Context, Service } from '../context.ts';
import type { Params } from '../params.ts';
import { levelOf } from '../players/levels.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import type { Game } from './game.ts';
import { pageOf } from './lists.ts';
import { pluginOf } from './plugins.ts';
import { modeOf, tagOf } from './records.ts';
import { scaleOf } from './results.ts';
import { GameStore } from './store.ts';

interface Favourite {
  id: number;
  playerId: string;
  gameId: string;
  /**
   * Copied from the game's terms, so the list can be filtered without loading games.
   */
  kind: number;
  /**
   * Milliseconds, rising strictly within one player's entries.
   */
  at: number;
}

/** The games that each player has collected. */
export class Favourites extends Service {
  private readonly store = this.ctx.service(GameStore);
  private readonly favourites = this.db.collection<Favourite>('game_favourites');

  has(playerId: string, gameId: string): boolean {
    return !!this.find(playerId, gameId);
  }

  add(playerId: string, gameId: string): void {
    const { terms, status } = this.store.get(gameId);
    // A running game may be collected, but not one that still waits to begin.
    if (status === GameState.Waiting) refuse('对局尚未开始');
    // Adding a game twice changes nothing: the entry keeps its time and its place in the list.
    if (this.has(playerId, gameId)) return;
    // The list is paged by this time, so no two may share one.
    const at = Math.max(this.clock.now(), (this.of(playerId).at(-1)?.at ?? 0) + 1);
    // If the last entry has 5000 and the clock still reads 5000, this one gets 5001.
    this.favourites.add((id) => ({ id, playerId, gameId, kind: terms.kind, at }));
  }

  remove(playerId: string, gameId: string): void {
    // Removing a game that was not collected does nothing.
    const favourite = this.find(playerId, gameId);
    if (favourite) this.favourites.remove(favourite.id);
  }

  /** Newest first. */
  list(playerId: string, params: Params): FavouriteRow[] {
    const { kind, older = Number.POSITIVE_INFINITY, limit, offset } = pageOf(params);
    // `filter` makes a new array, so `reverse` leaves the collection's own answer alone. The
    // offset is applied last and so counts only entries that match. Without `kind` all kinds are
    // listed, and without `older` the list starts at the newest.
    return this.of(playerId)
      .filter((favourite) => (!kind || favourite.kind === kind) && favourite.at < older)
      .reverse()
      .slice(offset, offset + limit)
      .map((favourite) => this.row(favourite, this.store.get(favourite.gameId)));
  }

  /**
   * Oldest first: `add` takes the last entry as the newest, and `list` reverses the order.
   */
  private of(playerId: string): Favourite[] {
    return this.favourites.where('playerId', playerId);
  }

  private find(playerId: string, gameId: string): Favourite | undefined {
    return this.of(playerId).find((favourite) => favourite.gameId === gameId);
  }

  private row({ id, at }: Favourite, game: Game): FavouriteRow {
    const { terms, result } = game;
    const side = (color: ServerColor) => {
      // A side without a seat, or whose player is not found, gets an empty name and rank, so the
      // row can still be built.
      const seat = game.seats.find((each) => each.color === color);
      const player = seat && this.ctx.service(Players).find(seat.playerId);
      // Not every plug-in supplies figures; without them, the fields read from them below stay
      // undefined.
      const figures = seat && pluginOf(terms.kind).figures?.(game, seat);
      return {
        ...figures,
        name: player?.nickName ?? '',
        avatar: player?.avatar,
        rank: player ? levelOf(player, terms.kind, scaleOf(terms)) : '',
      };
    };
    const black = side(ServerColor.Black);
    const white = side(ServerColor.White);
    // Gobang shows the result's code and go its summary. Other kinds show the code only if
    // somebody won: a won chess game gives `rs`, a drawn one the summary. A game without a result
    // gives an empty string.
    const hasCode = terms.kind === GameKind.gobang || (terms.kind !== GameKind.go && result?.winner !== undefined);
    return {
      id,
      gameId: game.id,
      gameName: terms.title,
      crt: at,
      createAt: game.createdAt,
      playerBlack: black.name,
      playerBlackRank: black.rank,
      playerBlackAvatar: black.avatar,
      playerWhite: white.name,
      playerWhiteAvatar: white.avatar,
      playerWhiteRank: white.rank,
      stp: game.step,
      result: (hasCode ? result?.end.rs : result?.summary) ?? '',
      tg: tagOf(game),
      mode: modeOf(game),
      rt: black.rt,
      playTime: black.playTime,
      bcorrectCount: black.correctCount,
      wcorrectCount: white.correctCount,
    };
  }
}

export function serveFavourites(routes: Routes, ctx: Context): void {
  const favourites = () => ctx.service(Favourites);
  // The game comes as `id` here, but as `game_id` in the two posts below.
  routes.get('api/game/ext', ({ player, params }) => ({
    favorite: favourites().has(player.playerId, params.text('id')),
  }));
  routes.post('api/chessbook/add_favorite', ({ player, params }) =>
    favourites().add(player.playerId, params.text('game_id')),
  );
  routes.post('api/chessbook/cancel_favoritebook', ({ player, params }) =>
    favourites().remove(player.playerId, params.text('game_id')),
  );
  routes.get('api/chessbook/chessbook_list', ({ player, params }) => favourites().list(player.playerId, params));
}
