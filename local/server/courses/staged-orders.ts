/*
 * Makes live class and points orders in a requested state, for tests. `stageOrder` opens a real
 * payment through `liveClass` or `pointsGoods`, enters its facts with `CourseOrders`, and then
 * settles or cancels it as the state's `Stage` says. States that cannot be reached this way are
 * shown by a status among the facts, which overrides the real one. A `failed` order is thus still
 * waiting in `Payments`.
 */
import { GameKind } from '#protocol/kinds.ts';
import { legacyEscape } from '#protocol/legacy-escape.ts';
import { EPayStatus, PAY_CHANNELS } from '#protocol/pay.ts';
import { EOrderType } from '#protocol/replies/course-orders.ts';
import { AddressSex, EPointsPayStatus } from '#protocol/replies/market.ts';
import type { Context } from '../context.ts';
import { skuOf } from '../market/catalogue.ts';
import { MarketOrders } from '../market/orders.ts';
import type { Params } from '../params.ts';
import { PAY_WITHIN_MS, Payments, type PayOrder } from '../payments/payments.ts';
import { Players } from '../players/players.ts';
import { COURSES } from './catalogue.ts';
import { CourseOrders, type OrderFacts } from './orders.ts';
import { coverOf } from './pictures.ts';
import { TEACHERS } from './staff.ts';

/** How each state is reached, and the status shown for those that no order here comes to by itself. */
const STATES = {
  waiting: {},
  failed: { shown: { courseOrLiveOrderStatus: EPayStatus.Failed } },
  paid: { end: 'pay' },
  dispatched: { end: 'pay' },
  refunded: { end: 'pay', shown: { courseOrLiveOrderStatus: EPayStatus.Refund } },
  refundFailed: { end: 'pay', shown: { courseOrLiveOrderStatus: EPayStatus.Refund_Error } },
  cancelled: { end: 'cancel' },
  timedOut: { end: 'cancel', shown: { integralStatus: EPointsPayStatus.outtime } },
} satisfies Record<string, Stage>;

interface Stage {
  /**
   * What is done to the payment after it is entered. Without it the order stays waiting.
   */
  end?: 'pay' | 'cancel';
  shown?: Partial<OrderFacts>;
}

/**
 * Narrows the plain strings of `Object.keys` to the names of `STATES`, so that the table can be
 * indexed with the chosen state.
 */
const isState = (name: string): name is keyof typeof STATES => name in STATES;

function liveClass(ctx: Context, playerId: string): [PayOrder, OrderFacts] {
  const { name, schoolName } = TEACHERS.pei;
  const [yuan, deadline] = [88, ctx.clock.now() + PAY_WITHIN_MS];
  // The subject differs from `COURSE_SUBJECT`, so paying for this order puts no course into the
  // library.
  const order = ctx
    .service(Payments)
    .open({ playerId, subject: 'live-class', ref: '1', title: '象棋杀法周末直播班', yuan, deadline });
  // Borrows the cover of the first `cchess` course in the catalogue.
  const [img] = COURSES.filter(({ kind }) => kind === GameKind.cchess)
    .map(coverOf)
    .map(legacyEscape);
  const facts = { type: GameKind.cchess, orderAmount: yuan, img, schoolName, teacherName: name };
  return [order, { orderChannel: EOrderType.TEACH_CLASS, ...facts }];
}

function pointsGoods(ctx: Context, playerId: string): [PayOrder, OrderFacts] {
  const [skuCode, points, dictValue] = ['P101-1', 20, 0.1];
  const home = { name: '林青山', tel: '13800000000', address: '浙江省杭州市西湖区烂柯路18号', room: '3幢502' };
  const address = { ...home, id: 0, acquiescence: 0, sex: AddressSex.man };
  // The market opens the payment itself, so it is only fetched afterwards, not opened a second
  // time.
  const { orderNo } = ctx.service(MarketOrders).create(playerId, skuCode, address, { count: 1, couponIds: [], points });
  const order = ctx.service(Payments).get(playerId, orderNo);
  // The whole price in points: those spent plus the money converted at `dictValue`. With 5 yuan
  // left to pay it is 20 + 50 = 70. Rounding is needed because division by 0.1 is inexact: 0.3 /
  // 0.1 gives slightly less than 3.
  const total = points + Math.round(order.yuan / dictValue);
  const facts = { orderAmount: total, unitAmount: total, quantity: 1, orderIntegral: points, dictValue };
  return [order, { orderChannel: EOrderType.POINTS_SHOP, img: legacyEscape(skuOf(skuCode).img), ...facts }];
}

/** No screen orders a live class or points goods, so a test control makes such an order. Gives its number. */
export function stageOrder(ctx: Context, params: Params): string {
  const { playerId } = ctx.service(Players).get(params.text('playerId'));
  const kind = params.oneOf('orderChannel', [EOrderType.TEACH_CLASS, EOrderType.POINTS_SHOP]);
  const state = params.oneOf('state', Object.keys(STATES).filter(isState));
  const payType = params.has('payType') ? params.oneOf('payType', PAY_CHANNELS) : undefined;
  // The `Stage` annotation lets both fields be read, although some entries of `STATES` lack one or
  // both.
  const { end, shown }: Stage = STATES[state];
  const [order, facts] = (kind === EOrderType.TEACH_CLASS ? liveClass : pointsGoods)(ctx, playerId);
  const payments = ctx.service(Payments);
  // `shown` comes after `facts` so that its status is kept. The entry is made before the payment
  // ends, so the order can already be read here when it is settled or cancelled.
  ctx.service(CourseOrders).enter(order, { ...facts, ...shown, payType });
  if (end === 'pay') payments.settle(order);
  if (end === 'cancel') payments.cancel(playerId, order.orderNo);
  // Follows the settling above, since `dispatched` also has `end: 'pay'`. The market is told to
  // decide on the dispatch now.
  if (state === 'dispatched') ctx.service(MarketOrders).dispatch.decide(order.orderNo);
  return order.orderNo;
}
