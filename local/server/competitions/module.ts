import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';
import { detailRoutes } from './detail-routes.ts';
import { entryRoutes } from './entry-routes.ts';
import { listRoutes } from './list-routes.ts';
import { pageRoutes } from './pages.ts';
import { resultRoutes } from './result-routes.ts';
import { Tournaments } from './tournaments.ts';

export default function competitionRoutes(routes: Routes, ctx: Context): void {
  // Made at once, so that what was running before a restart goes on unasked.
  ctx.service(Tournaments);
  for (const serve of [listRoutes, detailRoutes, entryRoutes, resultRoutes, pageRoutes]) serve(routes, ctx);
}
