/*
 * Connects the card shop's web routes to the services for orders, invoices and level applications.
 * Routes read and check the parameters, take the player from the session and leave the rules to
 * the services. An order number from a client goes through the order service first, which refuses
 * one that is not the player's. The services for orders and invoices are created at once, and all
 * three are told when a player is deleted.
 */
import { GameKind } from '#protocol/kinds.ts';
import { PAY_CHANNELS } from '#protocol/pay.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Payments } from '../payments/payments.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { Invoices } from './invoices.ts';
import { LevelApplications } from './level-applications.ts';
import { type Buyer, CardOrders } from './orders.ts';

/**
 * The kinds on sale; each needs an entry in the table of cards in the order service.
 */
const kindOf = (params: Params) => params.oneOf('type', [GameKind.go, GameKind.cchess]);

function buyerOf(params: Params): Buyer {
  const optional = (name: string) => params.optionalText(name, 100);
  return {
    name: params.text('name', 40),
    mobile: params.text('mobile', 20),
    idCard: params.text('idCard', 30),
    orgName: optional('orgName'),
    province: optional('province'),
    city: optional('city'),
    area: optional('area'),
  };
}

export default function cardRoutes(routes: Routes, ctx: Context): void {
  const orders = ctx.service(CardOrders);
  const invoices = ctx.service(Invoices);
  const applications = () => ctx.service(LevelApplications);
  // Orders survive the deletion without buyer and codes, whereas invoice data and the level
  // application are removed.
  ctx.service(Players).deleted.add((playerId) => {
    orders.forget(playerId);
    invoices.forget(playerId);
    applications().records.remove(playerId);
  });

  routes.get('api/learnCard/detail', ({ params }) => orders.offer(kindOf(params)));

  routes.get('api/learnCard/app/buy', ({ player, params }) => {
    // The minimum matters: a quantity of -5 would pass the stock check and then add 5 to the
    // stock.
    const quantity = params.int('quantity', { min: 1 });
    return orders.create(player.playerId, kindOf(params), params.int('packageType'), quantity, buyerOf(params));
  });

  routes.get('api/learnCard/app/pay', ({ player: { playerId }, params }) => {
    // Called for its refusal as much as its result: payment is requested only for the player's own
    // card order.
    const { orderNo } = orders.detail(playerId, params.text('orderNo'));
    return { orderString: ctx.service(Payments).request(playerId, orderNo, params.oneOf('payType', PAY_CHANNELS)) };
  });

  routes.get('api/learnCard/order/detail', ({ player, params }) => {
    const order = orders.detail(player.playerId, params.text('orderNo'));
    return { ...order, ...invoices.stateOf(order.orderNo) };
  });

  routes.get('api/learnCard/list', ({ player, params }) => {
    const wanted = params.optionalInt('status');
    const all = orders.list(player.playerId, kindOf(params));
    // Filtering comes before paging, so pages are cut from matching orders only. Comparing with
    // undefined keeps a status of 0 usable as a filter.
    return { list: params.page(all.filter(({ status }) => wanted === undefined || status === wanted)) };
  });

  routes.get('api/learnCard/ticket/info', ({ player }) => invoices.profileOf(player.playerId));
  routes.post('api/learnCard/edit/ticket', ({ player, params }) => invoices.saveProfile(player.playerId, params));
  // The order is read afresh here, so the invoice service judges its present status and needs no
  // check of the owner.
  routes.post('api/learnCard/request/ticket', ({ player: { playerId }, params }) =>
    invoices.request(playerId, orders.detail(playerId, params.text('orderNo')), params),
  );
  routes.post('api/learnCard/level/apply', ({ player, params }) => applications().submit(player.playerId, params));

  routes.control('review-invoice', (params) =>
    invoices.review.decide(params.text('orderNo'), params.optionalText('reason')),
  );
}
