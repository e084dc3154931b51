/*
 * Counts clicks by event and logs the steps of each player. The control command reads both back:
 * the click totals cover all players together, the steps only the player asked for.
 */
import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';

interface Step {
  playerId: string;
  at: number;
  module: string;
  type?: number;
  item?: number;
  gameType?: number;
}

export default function behaviorRoutes(routes: Routes, ctx: Context): void {
  const clicks = ctx.db.collection<{ eventId: string; count: number }>('behavior_clicks');
  const steps = ctx.db.collection<Step>('behavior_steps');

  routes.post('api/behavior/incr', ({ params }) => {
    const eventId = params.text('eventId', 64);
    // An event seen for the first time starts from 0 and is stored as 1.
    clicks.put(eventId, { eventId, count: (clicks.get(eventId)?.count ?? 0) + 1 });
  });

  routes.post('api/behavior/record', ({ player, params }) => {
    // Player and time come from the session and the server's clock, not from the request's
    // parameters.
    const step = {
      playerId: player.playerId,
      at: ctx.clock.now(),
      module: params.text('module', 32),
      type: params.optionalInt('type'),
      item: params.optionalInt('item'),
      gameType: params.optionalInt('gameType'),
    };
    steps.add(() => step);
  });

  routes.control('behavior', (params) => ({
    clicks: Object.fromEntries(clicks.all().map(({ eventId, count }) => [eventId, count])),
    steps: steps.where('playerId', params.text('playerId')),
  }));
}
