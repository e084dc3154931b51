/*
 * Connects sudoku to the server: it hooks the start of games, the socket's join request, the
 * download of a recording and the control call that opens a speed round. The two getters look
 * their service up at each use. The frame recorded when a game starts is the one a later download
 * begins with.
 */
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import type { Context } from '../../context.ts';
import type { Routes } from '../../router.ts';
import { Hub } from '../../socket/hub.ts';
import { Games } from '../games.ts';
import { usualTerms } from '../join-rules.ts';
import { pluginOf } from '../plugins.ts';
import { Recordings } from './recordings.ts';
import { SpeedRounds } from './rounds.ts';

export function sudokuGameRoutes(routes: Routes, ctx: Context): void {
  const games = ctx.service(Games);
  const recordings = () => ctx.service(Recordings);
  const rounds = () => ctx.service(SpeedRounds);

  games.started.add((table) => {
    if (table.game.terms.kind === GameKind.sudoku) recordings().add(table, GameOp.GAME, table.record());
  });

  routes.get('api/game_record/find', ({ player, params }) => {
    const table = games.get(params.text('gameId'));
    games.checkViewer(table, player.playerId);
    return { record: recordings().download(table.id, player.playerId), operations: table.record().operations };
  });

  ctx.service(Hub).handle(GameOp.SUDO_SPEED_JOIN, (request) => rounds().join(request));

  routes.control('sudoku/round', (params) => {
    const terms = usualTerms(pluginOf(GameKind.sudoku), GameGt.MATCH);
    // The later spread wins, so a request without md opens a match on one puzzle, and one that
    // sends MatchMode.MoreSpeed gets several.
    const setup = { ...terms.setup, md: MatchMode.Speed, ...JSON.parse(JSON.stringify(params.raw('setup') ?? {})) };
    // startsIn counts seconds: 30 puts the start 30,000 ms from now, and leaving it out lets
    // players in at once.
    rounds().open({
      code: params.optionalText('code') ?? 'TEST-CUP',
      rotation: params.optionalInt('rotation') ?? 1,
      startsAt: ctx.clock.now() + (params.optionalInt('startsIn') ?? 0) * 1000,
      terms: { ...terms, title: params.optionalText('title') ?? '枰澜杯数独赛', setup },
    });
  });
}
