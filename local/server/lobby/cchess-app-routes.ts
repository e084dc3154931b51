import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';

/** Counts the players who took up the offer of the separate Chinese chess app. */
export function cchessAppRoutes(routes: Routes, ctx: Context): void {
  const takers = () => ctx.db.collection<number>('cchess_app_takers');

  routes.get('api/cnchess/certificate/count', () => takers().all().length);
  routes.get('api/cnchess/certificate/click', ({ player }) => {
    takers().put(player.playerId, ctx.clock.now());
  });
}
