/*
 * Carries a player through the steps of entering: signing the undertaking, fetching and sending
 * the form, paying the fee in money or gold, and choosing a level. The handlers read parameters
 * and shape replies, while Entries, Payments and SpeedRounds hold the state. Where a plan has an
 * undertaking, it must be marked before `sign` accepts the player, and a level can be chosen only
 * after admission.
 */
import { FeeType, MatchRefusal } from '#protocol/competitions.ts';
import { PAY_CHANNELS } from '#protocol/pay.ts';
import type { Context } from '../context.ts';
import { SpeedRounds } from '../game/sudoku/rounds.ts';
import type { Params } from '../params.ts';
import { isPaid, Payments } from '../payments/payments.ts';
import { alipayOrderNo } from '../payments/proof.ts';
import { refuse } from '../reply.ts';
import type { Call, Routes } from '../router.ts';
import { Editions } from './editions.ts';
import { Entries } from './entries.ts';
import { formFor } from './forms.ts';
import { difficultyRuleOf } from './plan.ts';
import { planOf } from './plans.ts';

const LONGEST_FORM = 20_000;

/** From the undertaking to the fee and the choice of a level. */
export function entryRoutes(routes: Routes, ctx: Context): void {
  const editions = ctx.service(Editions);
  const entries = ctx.service(Entries);
  const payments = ctx.service(Payments);
  const speed = ctx.service(SpeedRounds);
  const editionOf = (params: Params) => editions.get(params.text('competitionCode'));

  routes.get('api/competition/announcement/undertake', ({ player, params }) => {
    const { code, key } = editionOf(params);
    const content = planOf(key).undertaking;
    const signed = Number(entries.hasMark(code, player.playerId, 'undertaken'));
    // A plan without an undertaking gives an empty reply, and `sign` then asks for no mark.
    return content ? { signed, content, limitTime: 3 } : undefined;
  });
  routes.post('api/competition/announcement/undertakeSign', ({ player, params }) =>
    entries.mark(editionOf(params).code, player.playerId, 'undertaken'),
  );

  routes.get('api/match/new_form', ({ player, params }) => formFor(planOf(editionOf(params).key), player));
  routes.post('api/match/new_sign', ({ player, params }) => {
    // `forms` may be absent, since a plan can have no form or take it later through the route
    // below.
    const { orderNo } = entries.sign(editionOf(params), player.playerId, params.optionalText('forms', LONGEST_FORM));
    return { orderNo };
  });
  routes.post('api/match/authrntic', ({ player, params }) => {
    entries.supplement(editionOf(params), player.playerId, params.text('forms', LONGEST_FORM));
    return {};
  });

  function orderFee({ player: { playerId }, params }: Call) {
    // Asking for a money fee refuses gold orders, which are opened with 0 yuan and have a route of
    // their own.
    const { order } = entries.feeOrder(playerId, params.text('orderNumber'), FeeType.money);
    return { orderString: payments.request(playerId, order.orderNo, params.oneOf('channel', PAY_CHANNELS)) };
  }
  routes.post('api/match/pay', orderFee);
  routes.post('api/match/jilu/pay', orderFee);
  routes.post('api/match/pay/gold', ({ player, params }) =>
    entries.payGold(player.playerId, params.text('orderNumber')),
  );
  routes.post('api/pay/ali/result', ({ player, params }) => {
    // The sent text only tells which order is meant. `outCode` is 1 when the stored order counts
    // as paid.
    const order = payments.get(player.playerId, alipayOrderNo(params.text('resp', 10_000)));
    return { outCode: Number(isPaid(order)) };
  });

  routes.post('api/match/need_difficulty', ({ player, params }) => {
    const { code, key } = editions.get(params.text('competitiomCode'));
    const difficultyRule = difficultyRuleOf(planOf(key));
    // The choice is asked for while the plan has a difficulty rule and no level is stored for the
    // player.
    const mustChoose = !!difficultyRule && !speed.levelOf(code, player.playerId);
    return { difficulty: Number(!!difficultyRule), state: Number(mustChoose), difficultyRule };
  });
  routes.post('api/match/choice', ({ player: { playerId }, params }) => {
    const { code, key } = editions.get(params.text('competitiomCode'));
    // Having signed up is not enough: without a number the entry still lacks something.
    if (!entries.find(code, playerId)?.number) refuse('请先报名');
    if (speed.levelOf(code, playerId)) refuse('您已选择过难度，不能更改', MatchRefusal.choiceClosed);
    // A level is identified by its `count`; one that the plan does not list is refused before
    // anything is stored.
    const level = planOf(key).levels?.find(({ count }) => count === params.int('count'));
    speed.choose(code, playerId, level ?? refuse('难度不存在'));
  });
}
