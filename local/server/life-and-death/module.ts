/*
 * Connects the problem library to its request paths and to the deletion of players. Handlers pass
 * on the id of the player who asks, so the library looks only among that player's entries.
 */
import { SolveTab } from '#protocol/replies/go-puzzles.ts';
import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { ProblemLibrary } from './library.ts';

export default function libraryRoutes(routes: Routes, ctx: Context): void {
  const library = () => ctx.service(ProblemLibrary);
  ctx.service(Players).deleted.add((playerId) => library().forget(playerId));

  routes.get('api/game/getGoSolveWrongRecord', ({ player, params }) => {
    const rows = library().rows(player.playerId, params.oneOf('type', [SolveTab.right, SolveTab.wrong]));
    // Pages count from 0 here, under parameter names of their own.
    return params.page(rows, { page: 'pageIndex', size: 'pageSize', first: 0 });
  });
  routes.post('api/game/goSolveTryAnswer', ({ player, params }) =>
    library().judge(player.playerId, params.int('qid'), params.text('cmd')),
  );
  routes.get('api/game/getGoSolveAnswerUsed', ({ player, params }) => ({
    used: library().isPaid(player.playerId, params.int('qid')),
  }));
  // Although a GET, the first call for a problem spends a hint bag; later ones only read.
  routes.get('api/game/getGoSolveAnswer', ({ player, params }) => ({
    solve: { sgf: library().answer(player.playerId, params.int('qid')) },
  }));
}
