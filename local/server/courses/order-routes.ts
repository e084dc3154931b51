/*
 * Connects the app's order and payment requests to `CourseOrders` and `Payments`. An order is
 * created, then signed for a channel, either as text for a payment app or as a link to the local
 * pay page. Posting that page settles the order, and the `paid` listener set up here puts the
 * course into the player's library. Several paths share one handler, so a change to `state`,
 * `cancel` or `link` affects each of them.
 */
import { EPayment, EPayStatus, type MoneyChannel, PAY_CHANNELS } from '#protocol/pay.ts';
import { CouponScene } from '#protocol/replies/coupons.ts';
import { ALSO_CANCELLED, EOrderType } from '#protocol/replies/course-orders.ts';
import type { Context } from '../context.ts';
import { Payments } from '../payments/payments.ts';
import { choiceOf, Pricing } from '../pricing/pricing.ts';
import type { Call, Routes } from '../router.ts';
import { courseBy } from './catalogue.ts';
import { Library } from './library.ts';
import { COURSE_SUBJECT, CourseOrders, pricedCourse } from './orders.ts';
import { PAY_PAGE, payPage } from './pay-page.ts';
import { stageOrder } from './staged-orders.ts';

export function orderRoutes(routes: Routes, ctx: Context): void {
  const orders = () => ctx.service(CourseOrders);
  const payments = ctx.service(Payments);
  // Quotes asked for through `Pricing` use the same `pricedCourse` as `CourseOrders.create`, so
  // the price shown and the price ordered have one source.
  ctx
    .service(Pricing)
    .sell(CouponScene.videoCourse, (params) => pricedCourse(courseBy('courseId', params.int('courseId'))));
  // `Payments` also carries orders for other things, so the subject is checked before `ref` is
  // read as a course id. A staged live class has the ref `1`, which would otherwise be taken for
  // course 1.
  payments.paid.add(({ subject, playerId, ref }) => {
    if (subject === COURSE_SUBJECT) ctx.service(Library).give(playerId, courseBy('courseId', Number(ref)));
  });

  const detail = ({ player, params }: Call) => orders().detail(player.playerId, params.text('orderNo'));
  const cancel = ({ player, params }: Call) => orders().cancel(player.playerId, params.text('orderNo'));
  const sign = ({ player, params }: Call, channel: MoneyChannel) =>
    orders().request(player.playerId, params.text('orderNo'), channel);

  // Points goods normally carry `integralStatus` and no course status, so they are reported as
  // waiting here. The second cancelled status, which timed-out orders have, is folded into the
  // plain one.
  function state(call: Call) {
    const { courseOrLiveOrderStatus: status = EPayStatus.Wait } = detail(call);
    return { status: status === ALSO_CANCELLED ? EPayStatus.Cancel : status };
  }

  // Takes the channel first and gives a handler for it. Each call signs the order anew, after
  // which an address handed out earlier no longer finds it.
  const link = (channel: MoneyChannel) => (call: Call) => {
    const address = `http://${call.header('host') ?? 'localhost'}${PAY_PAGE}?${sign(call, channel)}`;
    // No phone can reach a server on loopback, so the code's content is told here too.
    ctx.log(`[扫码支付] ${address}`);
    return address;
  };

  routes.post('api/course/app/create/order', ({ player, params }) => {
    // Here the request's `id` is matched against the course's `id`, whereas the routes for details
    // and free courses match theirs against `courseId`.
    const course = courseBy('id', params.int('id'));
    return orders().create(player.playerId, course, params.oneOf('payType', PAY_CHANNELS), choiceOf(params));
  });
  routes.get('api/course/order/list', ({ player, params }) => {
    const kind = params.int('orderChannel');
    // 0 is also the live classes' number, but here it asks for every kind.
    const asked = orders()
      .list(player.playerId)
      .filter(({ orderChannel }) => kind === EOrderType.TEACH_CLASS || orderChannel === kind);
    return { list: params.page(asked) };
  });
  routes.get('api/course/order/detail', detail);
  routes.get('api/course/order/state', state);
  routes.get('api/network/state', state);
  routes.get('api/course/cancelOrder', cancel);
  routes.get('api/network/cancel_order', cancel);

  routes.post('api/course/app/pay', (call) => {
    // The channel comes from the order itself. Anything other than `WX`, including no channel at
    // all, is treated as `ALIPAY`.
    const channel = detail(call).payType === EPayment.WX ? EPayment.WX : EPayment.ALIPAY;
    return { orderString: sign(call, channel), payType: channel === EPayment.WX ? 'WXPAY' : 'ALIPAY' };
  });
  routes.post('api/pay_network/app/pay', (call) => ({
    orderString: sign(call, call.params.oneOf('payType', PAY_CHANNELS)),
  }));
  routes.post('api/course/pc/pay/ali', link(EPayment.ALIPAY));
  routes.post('api/course/pc/pay/wx', link(EPayment.WX));
  routes.post('api/product/ali/pay', link(EPayment.ALIPAY));
  routes.post('api/product/wx/pay', link(EPayment.WX));

  routes.raw.on(['GET', 'POST'], PAY_PAGE, (c) => {
    // The signature in the address picks out the order, since whoever scans the code has no
    // session here.
    const find = () => orders().signed(c.req.query('out_trade_no') ?? '', c.req.query('sign') ?? '');
    const order = find();
    // A GET only shows the page. A POST settles the order, provided that it was found and still
    // has time left.
    if (c.req.method === 'POST' && order && payments.timeLeft(order) > 0) payments.settle(order);
    // Looked up again after the possible settling, so that the page shows the state that resulted.
    return c.html(payPage(find()));
  });

  routes.control('education-order', (params) => stageOrder(ctx, params));
}
