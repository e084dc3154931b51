import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';
import { Athletes } from './athletes.ts';

export default function athleteRoutes(routes: Routes, ctx: Context): void {
  routes.post('api/sportsman/find', ({ player, params }) => ({
    attestation: Number(ctx.service(Athletes).isRegistered(player.playerId, params.kind('type'))),
  }));
}
