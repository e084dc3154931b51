/*
 * Keeps the course hall's orders as two halves: `Payments` holds money, state and deadline, while
 * `course_orders` holds the facts that the hall shows besides. Both halves share the order number,
 * and `detail` joins them into the shape that the app reads. `create` writes the two in one
 * transaction; other code that opens a payment must call `enter` before the order can be listed or
 * read here. Requests and cancellations go through `detail` first, then on to `Payments`.
 */
import { legacyEscape } from '#protocol/legacy-escape.ts';
import { EPayStatus, type MoneyChannel } from '#protocol/pay.ts';
import { CouponScene, NOTHING_TO_PAY } from '#protocol/replies/coupons.ts';
import {
  ALSO_CANCELLED,
  type DEducationOrder,
  type DEducationOrderDetail,
  EOrderType,
} from '#protocol/replies/course-orders.ts';
import { EPointsPayStatus, type NewOrder } from '#protocol/replies/market.ts';
import { Service } from '../context.ts';
import { MarketOrders } from '../market/orders.ts';
import { PAY_WITHIN_MS, Payments, type PayOrder } from '../payments/payments.ts';
import { type Choice, type Priced, Pricing } from '../pricing/pricing.ts';
import { refuse } from '../reply.ts';
import type { Course } from './catalogue.ts';
import { Library } from './library.ts';
import { coverOf } from './pictures.ts';

/**
 * Marks payments for video courses. The `ref` of such an order is the `courseId` as text.
 */
export const COURSE_SUBJECT = 'course';

type Order = DEducationOrder & DEducationOrderDetail;

/** What an education order adds to its order in `Payments`. A status among the facts overrides the real one. */
export type OrderFacts = Omit<Order, 'orderNo' | 'productName' | 'createTime'> & { orderChannel: EOrderType };

/**
 * For each payment state, first the status of courses and live classes, then that of points goods.
 * `detail` sends one of the two, depending on the order's channel.
 */
const STATUSES = {
  waiting: [EPayStatus.Wait, EPointsPayStatus.Wait],
  paid: [EPayStatus.Success, EPointsPayStatus.Success],
  confirmed: [EPayStatus.Success, EPointsPayStatus.Success],
  cancelled: [EPayStatus.Cancel, EPointsPayStatus.Cancel],
  timedOut: [ALSO_CANCELLED, EPointsPayStatus.outtime],
} as const;

export const pricedCourse = ({ price, kind }: Course): Priced => ({
  scene: CouponScene.videoCourse,
  yuan: price,
  courseType: kind,
});

/** The orders that the course hall lists: video courses, live classes and points goods. */
export class CourseOrders extends Service {
  private readonly payments = this.ctx.service(Payments);
  private readonly pricing = this.ctx.service(Pricing);
  /**
   * The player's id is stored too, because `list` searches by it and `signed` has no other way to
   * learn the owner.
   */
  private readonly entries = this.db.collection<{ playerId: string; orderNo: string; facts: OrderFacts }>(
    'course_orders',
  );

  /**
   * Refuses a course that is owned, free or already waiting for payment, so a player has at most
   * one open order for a course.
   */
  create(playerId: string, course: Course, payType: MoneyChannel, choice: Choice): NewOrder {
    if (this.ctx.service(Library).owns(playerId, course)) refuse('您已购买该课程');
    if (!course.price) refuse('免费课程无需购买');
    if (this.openOrder(playerId, course)) refuse('该课程已有待支付的订单');
    // `count` and `points` come after the spread, so whatever the request chose, one course is
    // bought and no points are used.
    const quote = this.pricing.quote(playerId, pricedCourse(course), { ...choice, count: 1, points: 0 });
    const yuan = quote.total;
    // The order, the spent discount and the entry belong together. If a step throws, none of them
    // should remain.
    return this.db.transaction(() => {
      const order = this.payments.open({
        playerId,
        subject: COURSE_SUBJECT,
        ref: String(course.courseId),
        title: course.name,
        yuan,
        deadline: this.clock.now() + PAY_WITHIN_MS,
      });
      // Spending needs the order that the discount goes to, so it follows `open`.
      this.pricing.spend(order, quote);
      this.enter(order, {
        orderChannel: EOrderType.VEDIO_CLASS,
        type: course.kind,
        orderAmount: yuan,
        payType: yuan ? payType : undefined,
        img: legacyEscape(coverOf(course)),
        schoolName: course.teacher.schoolName,
        teacherName: course.teacher.name,
      });
      // A coupon may cover the whole price. With a total of 0 no channel is stored, the order is
      // settled at once, and the reply's code tells the app to skip payment.
      if (!yuan) this.payments.settleWithoutMoney(playerId, order.orderNo);
      return { orderNo: order.orderNo, code: yuan ? undefined : NOTHING_TO_PAY };
    });
  }

  enter({ playerId, orderNo }: PayOrder, facts: OrderFacts): void {
    this.entries.put(orderNo, { playerId, orderNo, facts });
  }

  /**
   * Finds the order by subject, `ref` and state. `ref` is text, hence the conversion of the id
   * before comparing.
   */
  openOrder(playerId: string, { courseId }: Course): Order | undefined {
    const open = this.payments
      .ordersOf(playerId)
      .find((order) => order.subject === COURSE_SUBJECT && order.ref === String(courseId) && order.state === 'waiting');
    return open && this.detail(playerId, open.orderNo);
  }

  /** Newest first. */
  list(playerId: string): Order[] {
    // Reversing relies on `where` giving the entries oldest first.
    const entries = this.entries.where('playerId', playerId).reverse();
    return entries.map(({ orderNo }) => this.detail(playerId, orderNo));
  }

  detail(playerId: string, orderNo: string): Order {
    const order = this.payments.get(playerId, orderNo);
    // An order can exist in `Payments` without belonging to the course hall. Without an entry it
    // is refused here.
    const { facts } = this.entries.get(orderNo) ?? refuse('订单不存在');
    const { title, createTime, yuan, payTime, channel, state } = order;
    const [courseOrLiveOrderStatus, integralStatus] = STATUSES[state];
    // The order of the spreads matters. `facts` follows the computed statuses, so that a staged
    // status such as a refund wins. `payType` follows `facts`, so the channel of the payment
    // replaces the one chosen at creation as soon as there is one.
    return {
      orderNo,
      productName: title,
      createTime,
      orderMoney: yuan,
      payTime,
      expire: this.payments.timeLeft(order),
      ...(facts.orderChannel === EOrderType.POINTS_SHOP
        ? { integralStatus, ...this.parcel(order) }
        : { courseOrLiveOrderStatus }),
      ...facts,
      payType: channel ?? facts.payType,
    };
  }

  /** The signed text of a waiting order. */
  request(playerId: string, orderNo: string, channel: MoneyChannel): string {
    // Going through `detail` looks redundant, but it refuses orders that have no entry in this
    // collection before they are signed.
    return this.payments.request(playerId, this.detail(playerId, orderNo).orderNo, channel);
  }

  /** Points goods are cancelled in the market. */
  cancel(playerId: string, orderNo: string): void {
    // As in `request`, `detail` is the check that the order belongs to the course hall.
    this.payments.cancel(playerId, this.detail(playerId, orderNo).orderNo);
  }

  /** The order that a pay link stands for. Nothing once a later request has signed it anew. */
  signed(orderNo: string, sign: string): PayOrder | undefined {
    // The pay page knows no player, so the owner is taken from the entry and then used to read the
    // payment.
    const entry = this.entries.get(orderNo);
    const order = entry && this.payments.get(entry.playerId, orderNo);
    return order?.sign === sign ? order : undefined;
  }

  /**
   * Renames the market's receiver fields to those of an education order. It is read at each
   * `detail`, so the delivery state is the market's current one.
   */
  private parcel({ playerId, orderNo }: PayOrder) {
    const sale = this.ctx.service(MarketOrders).detail(playerId, orderNo);
    const { receiverName, receiverPhone, address, expressStatus, expressCompany, expressNo, expressTime } = sale;
    return { name: receiverName, tel: receiverPhone, address, expressStatus, expressCompany, expressNo, expressTime };
  }
}
