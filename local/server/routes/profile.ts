import { GameState } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import type { Context } from '../context.ts';
import { Friends } from '../friends/friends.ts';
import { type Game, outcomeOf, seatOf } from '../game/game.ts';
import { GameStore } from '../game/store.ts';
import { Players } from '../players/players.ts';
import { publicRecord } from '../players/replies.ts';
import type { Routes } from '../router.ts';

/** Void games do not count. */
function winsOf(playerId: string, games: readonly Game[]): { count: number; rate: string } {
  const outcomes = games
    .map((game) => {
      const seat = seatOf(game, playerId);
      return game.result && seat ? outcomeOf(game.result, seat) : 'void';
    })
    .filter((outcome) => outcome !== 'void');
  const count = outcomes.filter((outcome) => outcome === 'win').length;
  return { count, rate: `${Math.round((100 * count) / (outcomes.length || 1))}%` };
}

export default function profileRoutes(routes: Routes, ctx: Context): void {
  routes.get('api/player/information', ({ player, params }): ReplyOf<'personalDetailMessage_API'> => {
    const shown = ctx.service(Players).get(params.optionalText('player_id') ?? player.playerId);
    const { playerId } = shown;
    const games = ctx
      .service(GameStore)
      .list({ kind: params.kind('type'), playerIds: [playerId], status: GameState.Ended });
    const begunAs = (gt: GameGt) => games.filter(({ terms }) => terms.gt === gt);
    const total = winsOf(playerId, games);
    const rated = winsOf(playerId, begunAs(GameGt.RANK));
    const competition = winsOf(playerId, begunAs(GameGt.MATCH));
    return {
      ...publicRecord(shown),
      friend: ctx.service(Friends).of(player.playerId).includes(playerId),
      totalWinGame: total.count,
      totalWinRate: total.rate,
      testWinGame: rated.count,
      testWinRate: rated.rate,
      competitionWinGame: competition.count,
      competitionWinRate: competition.rate,
    };
  });
}
