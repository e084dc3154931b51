/*
 * Stores side lines of a game and gives them back by number. An upload is tied to a game and a
 * step in it, and answers with the new id; that id is the `book_id` by which the line is fetched
 * later.
 */
import type { SharedVariation } from '#protocol/replies/go.ts';
import type { Context } from '../../context.ts';
import { refuse } from '../../reply.ts';
import type { Routes } from '../../router.ts';
import { GameStore } from '../store.ts';
import { LONGEST_SGF } from './estimates.ts';

/** Lines that watchers try out, and link to in a game's chat. */
export function serveVariations(routes: Routes, ctx: Context): void {
  const variations = ctx.db.collection<SharedVariation>('go_variations');

  routes.post('api/chessbook/upload_try', ({ player, params }) => {
    // The id is taken from the game that the store returns, not straight from the request.
    const gameId = ctx.service(GameStore).get(params.text('game_id')).id;
    const step = params.int('step', { min: 0 });
    const content = params.text('content', LONGEST_SGF);
    return variations.add((id) => ({ id, gameId, createBy: player.playerId, step, content })).id;
  });

  routes.get(
    'api/chessbook/get_try',
    ({ params }) => variations.get(params.int('book_id')) ?? refuse('试下分支不存在'),
  );
}
