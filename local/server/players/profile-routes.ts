/*
 * Answers one profile request in two shapes: with a `type`, detailed figures for that game, and
 * without, a short entry for each game the player has a standing in. Both start from the public
 * record and take their win counts and rates from `winsOf`. Sudoku and Go add figures of their own
 * to the detailed shape.
 */
import { GameGt, GameKind, PLAYABLE_KINDS, type PlayableKind } from '#protocol/kinds.ts';
import type { LevelField } from '#protocol/replies/friends.ts';
import type { SudokuFigures } from '#protocol/replies/sudoku-hall.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { Athletes } from '../athletes/athletes.ts';
import type { Context } from '../context.ts';
import { Friends } from '../friends/friends.ts';
import { seatOf, type Terms } from '../game/game.ts';
import { goFormOf } from '../game/go/form.ts';
import { GameStore } from '../game/store.ts';
import type { Routes } from '../router.ts';
import type { Player } from './player.ts';
import { Players } from './players.ts';
import { publicRecord } from './replies.ts';

function sudokuWins(ctx: Context, playerId: string): SudokuFigures {
  const games = ctx.service(GameStore).list({ kind: GameKind.sudoku, playerIds: [playerId] });
  // Games without a result yet drop out, and the winner's colour is compared with the seat this
  // player had in that game.
  const won = games.filter((game) => game.result && game.result.winner === seatOf(game, playerId)?.color);
  const count = (test: (terms: Terms) => unknown) => won.filter(({ terms }) => test(terms)).length;
  // The groups can overlap: a fast game in a special mode counts as both ordinary and mode, so the
  // four need not add up to the total.
  return {
    ordinaryWinGame: count(({ gt, extra }) => gt === GameGt.FAST && !extra?.deskId),
    deskWinGame: count(({ extra }) => extra?.deskId),
    matchWinGame: count(({ gt }) => gt === GameGt.FRIEND),
    modeWinGame: count(({ setup }) => setup.specialMode),
  };
}

/**
 * Names the field of the public record that holds the level for each game. Sudoku uses its
 * `position` text, since that is the scale it moves on.
 */
const LEVEL_FIELD: Record<PlayableKind, LevelField> = {
  [GameKind.go]: 'rank',
  [GameKind.cchess]: 'cnChessRank',
  [GameKind.chess]: 'chessRank',
  [GameKind.checkers]: 'checkersRank',
  [GameKind.gobang]: 'gobangRank',
  [GameKind.sudoku]: 'sudokuPositionRank',
};

export function profileRoutes(routes: Routes, ctx: Context): void {
  // Counts over every type of game when `gt` is left out.
  function winsOf({ playerId }: Player, kind: PlayableKind, gt?: GameGt) {
    const { win, loss, draw } = ctx.service(GameStore).tally(playerId, kind, gt);
    const games = win + loss + draw;
    // Draws count as games, so one win and one draw make 50%. With no games the divisor becomes 1,
    // which gives 0% and not NaN%.
    return { games, count: win, rate: `${Math.round((100 * win) / (games || 1))}%` };
  }

  function inAllGames(shown: Player): ReplyOf<'getFriendDetail'> {
    const base = publicRecord(shown);
    // An empty array adds nothing to the list, so games that a real player has never played are
    // left out.
    const playerInfoList = PLAYABLE_KINDS.flatMap((type) => {
      const { games, rate } = winsOf(shown, type);
      const field = LEVEL_FIELD[type];
      // House players hold a level in every game.
      return games || shown.house
        ? [{ type, [field]: base[field], competitionTotalGame: games, competitionWinRate: rate }]
        : [];
    });
    return { base, playerInfoList };
  }

  // Only sudoku's figures use this, so the kind is fixed, and `level` gets the name that the reply
  // expects.
  function athleteOf(playerId: string) {
    const { number, level } = ctx.service(Athletes).find(playerId, GameKind.sudoku);
    return { number, sudokuSportsmanLevel: level };
  }

  // `viewerId` is whoever asks and serves only to tell whether the two are friends. Spreading
  // `false` adds no fields, so the parts for Go and sudoku appear only for their own game.
  function inOneGame(shown: Player, kind: PlayableKind, viewerId: string): ReplyOf<'personalDetailMessage_API'> {
    const total = winsOf(shown, kind);
    const rated = winsOf(shown, kind, GameGt.RANK);
    const competition = winsOf(shown, kind, GameGt.MATCH);
    return {
      ...publicRecord(shown),
      ...(kind === GameKind.go && goFormOf(ctx, shown)),
      friend: ctx.service(Friends).are(viewerId, shown.playerId),
      totalWinGame: total.count,
      totalWinRate: total.rate,
      testWinGame: rated.count,
      testWinRate: rated.rate,
      competitionWinGame: competition.count,
      competitionWinRate: competition.rate,
      ...(kind === GameKind.sudoku && {
        ...sudokuWins(ctx, shown.playerId),
        ...athleteOf(shown.playerId),
        moWinGame: total.count,
        moWinRate: total.rate,
      }),
    };
  }

  routes.get('api/player/information', ({ player, params }) => {
    // Without an id the players see themselves, and an unknown id is refused.
    const shown = ctx.service(Players).get(params.optionalText('player_id') ?? player.playerId);
    return params.has('type') ? inOneGame(shown, params.kind('type'), player.playerId) : inAllGames(shown);
  });
}
