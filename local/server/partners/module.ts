/*
 * Connects the promotion endpoints and the operator's control commands to Partners, which holds
 * the rules and the data. Player routes act on the logged-in player's own id, while control
 * commands take the id as a parameter. Handlers read their parameters and shape the reply;
 * revenue, messages and posters are worked out on request.
 */
import { monthOf, monthStart, startOfDay } from '../calendar.ts';
import type { Context } from '../context.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { Partners } from './partners.ts';
import { Posters } from './posters.ts';
import { PROMOTED_KINDS, TIERS } from './sales.ts';

export default function partnerRoutes(routes: Routes, ctx: Context): void {
  const partners = ctx.service(Partners);
  // Ties the partner's data to the player's life: once the player is deleted, the partner record
  // and its withdrawals go too.
  ctx.service(Players).deleted.add((playerId) => partners.forget(playerId));

  routes.get('api/learn/promote/apply/status', ({ player }) => partners.statusOf(player.playerId));
  routes.post('api/learn/promote/apply', ({ player, params }) =>
    partners.apply(player.playerId, {
      name: params.text('name', 40),
      mobile: params.text('mobile', 20),
      certificate: ctx.service(Pictures).stored(params.text('certificate')),
    }),
  );

  routes.get('api/learn/promote/detail', ({ player }) => partners.record(player.playerId));
  routes.get('api/learn/promote/revenue/month', ({ player }) =>
    partners.income(player.playerId, monthStart(monthOf(ctx.clock.now()))),
  );
  routes.get('api/learn/promote/revenue/today', ({ player }) =>
    partners.income(player.playerId, startOfDay(ctx.clock.now())),
  );
  // Both bounds are inclusive, and a missing one leaves that side open. A refunded sale is placed
  // by its refund time, so a card paid before `start` but refunded after it is still listed.
  routes.post('api/learn/promote/revenue/detail', ({ player, params }) => {
    const start = params.optionalInt('start') ?? 0;
    const end = params.optionalInt('end') ?? Number.POSITIVE_INFINITY;
    const entries = partners.salesOf(player.playerId).map(({ entry }) => entry);
    const inRange = (time: number) => time >= start && time <= end;
    return { list: params.page(entries.filter(({ refundTime, payTime }) => inRange(refundTime ?? payTime))) };
  });

  routes.get('api/learn/promote/division/setting', () => TIERS);
  routes.get('api/learn/promote/poster', ({ player, params }) => ({
    pic: ctx.service(Posters).addressOf(params.oneOf('chessType', PROMOTED_KINDS), player),
  }));

  routes.post('api/learn/promote/apply/withdraw', ({ player, params }) =>
    partners.withdraw(player.playerId, params.number('amount')),
  );
  // The total counts every message, while the list carries just the requested page.
  routes.post('api/learn/promote/withdraw/list', ({ player, params }) => {
    const messages = partners.messagesOf(player.playerId);
    return { total: messages.length, list: params.page(messages) };
  });

  // Applications are reviewed under the player's id, so the decision goes straight to the review.
  // Withdrawals have ids of their own, which is why the next command lets Partners find the
  // waiting one. In both, a reason means refusal and its absence approval.
  routes.control('review-partner', (params) =>
    partners.admission.decide(params.text('playerId'), params.optionalText('reason')),
  );
  routes.control('review-withdrawal', (params) =>
    partners.decideWithdrawal(params.text('playerId'), params.optionalText('reason')),
  );
  routes.control('freeze-partner', (params) =>
    partners.change(params.text('playerId'), { frozen: params.flag('frozen') }),
  );
}
