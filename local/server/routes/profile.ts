/*
 * Answers the personal page of one player: the caller himself, unless player_id names another. The
 * reply starts from his public record and adds whether he is among the caller's friends, with win
 * counts and rates for the game kind in type. The rates come from tallies in the game store, while
 * the sudoku figures are counted from the list of his games.
 */
import { GameGt, GameKind } from '#protocol/kinds.ts';
import type { SudokuFigures } from '#protocol/replies/sudoku-hall.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import type { Context } from '../context.ts';
import { Friends } from '../friends/friends.ts';
import { seatOf, type Terms } from '../game/game.ts';
import { goFormOf } from '../game/go/form.ts';
import { GameStore } from '../game/store.ts';
import { Players } from '../players/players.ts';
import { publicRecord } from '../players/replies.ts';
import type { Routes } from '../router.ts';

function sudokuWins(ctx: Context, playerId: string): SudokuFigures {
  const games = ctx.service(GameStore).list({ kind: GameKind.sudoku, playerIds: [playerId] });
  // A game without a result drops out first; in the others the winner must be the color this
  // player had in that game.
  const won = games.filter((game) => game.result && game.result.winner === seatOf(game, playerId)?.color);
  const count = (test: (terms: Terms) => unknown) => won.filter(({ terms }) => test(terms)).length;
  // The tests are independent, so one win can raise several counts, as a desk win with specialMode
  // does.
  return {
    ordinaryWinGame: count(({ gt, extra }) => gt === GameGt.FAST && !extra?.deskId),
    deskWinGame: count(({ extra }) => extra?.deskId),
    matchWinGame: count(({ gt }) => gt === GameGt.FRIEND),
    modeWinGame: count(({ setup }) => setup.specialMode),
  };
}

export default function profileRoutes(routes: Routes, ctx: Context): void {
  routes.get('api/player/information', ({ player, params }): ReplyOf<'personalDetailMessage_API'> => {
    const shown = ctx.service(Players).get(params.optionalText('player_id') ?? player.playerId);
    const { playerId } = shown;
    const winsOf = (gt?: GameGt) => {
      const { win, loss, draw } = ctx.service(GameStore).tally(playerId, params.kind('type'), gt);
      // Draws count in the divisor, so 1 win, 1 loss and 1 draw give 33%. Without games the
      // divisor becomes 1 and the rate 0%.
      return { count: win, rate: `${Math.round((100 * win) / (win + loss + draw || 1))}%` };
    };
    const total = winsOf();
    const rated = winsOf(GameGt.RANK);
    const competition = winsOf(GameGt.MATCH);
    return {
      ...publicRecord(shown),
      ...(params.kind('type') === GameKind.go && goFormOf(ctx, shown)),
      friend: ctx.service(Friends).of(player.playerId).includes(playerId),
      totalWinGame: total.count,
      totalWinRate: total.rate,
      testWinGame: rated.count,
      testWinRate: rated.rate,
      competitionWinGame: competition.count,
      competitionWinRate: competition.rate,
      ...(params.kind('type') === GameKind.sudoku && {
        ...sudokuWins(ctx, playerId),
        moWinGame: total.count,
        moWinRate: total.rate,
      }),
    };
  });
}
