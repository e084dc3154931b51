/** What the order list and the order detail say of an order. */
import { timeText } from '#core/time/time.ts';
import { EPayment, EPayStatus } from '#protocol/pay.ts';
import {
  ALSO_CANCELLED,
  type DEducationOrder,
  type DEducationOrderDetail,
  EOrderType,
} from '#protocol/replies/course-orders.ts';
import { EPointsPayStatus, ExpressStatus } from '#protocol/replies/market.ts';
import { isCourse, typeOf } from './kinds.ts';

export enum ORDER_STATUS {
  CANCEL = 0,
  WAIT_FOR_PAY = 1,
  OUT_TIME = 2,
  PAY_SUCCESS = 3,
  WAIT_FOR_DELIVER = 4,
  DELIVERED = 5,
  REFUNDED = 6,
  REFUND_FAILED = 7,
}

/** The detail's state, and the text on the list's card. */
type Standing = readonly [state: ORDER_STATUS, text: string];

/**
 * `cardOf` compares with this very tuple, so every status that may be paid from the list must use
 * the constant and not an equal copy.
 */
const WAITING: Standing = [ORDER_STATUS.WAIT_FOR_PAY, '待支付'];
const CANCELLED: Standing = [ORDER_STATUS.CANCEL, '订单取消'];

/**
 * A failed payment has the state WAIT_FOR_PAY but a tuple of its own: `stateOf` treats it as
 * waiting, while the card says '支付失败' and is not payable. A status without an entry gives no
 * standing.
 */
const COURSE_STANDINGS = new Map<number | undefined, Standing>([
  [EPayStatus.Wait, WAITING],
  [EPayStatus.Success, [ORDER_STATUS.PAY_SUCCESS, '已支付']],
  [EPayStatus.Failed, [ORDER_STATUS.WAIT_FOR_PAY, '支付失败']],
  [EPayStatus.Cancel, CANCELLED],
  [EPayStatus.Refund, [ORDER_STATUS.REFUNDED, '已退款']],
  [EPayStatus.Refund_Error, [ORDER_STATUS.REFUND_FAILED, '退款失败']],
  [ALSO_CANCELLED, CANCELLED],
]);

/**
 * Success is absent because a paid points order is told apart further by its delivery, in
 * `standingOf`.
 */
const POINTS_STANDINGS = new Map<number | undefined, Standing>([
  [EPointsPayStatus.Wait, WAITING],
  [EPointsPayStatus.Cancel, CANCELLED],
  [EPointsPayStatus.outtime, [ORDER_STATUS.OUT_TIME, '订单超时']],
]);

/**
 * The order's type decides which status field counts: courses read `courseOrLiveOrderStatus`,
 * points orders `integralStatus` and then `expressStatus`. Other types have no standing, which
 * leaves their card without status text and their detail without lines.
 */
function standingOf(order: DEducationOrder): Standing | undefined {
  const { courseOrLiveOrderStatus, integralStatus, expressStatus } = order;
  if (isCourse(typeOf(order))) return COURSE_STANDINGS.get(courseOrLiveOrderStatus);
  if (typeOf(order) !== EOrderType.POINTS_SHOP) return undefined;
  if (integralStatus !== EPointsPayStatus.Success) return POINTS_STANDINGS.get(integralStatus);
  if (expressStatus === ExpressStatus.dispatched) return [ORDER_STATUS.DELIVERED, '已发货'];
  // A paid order whose delivery status is missing or unknown still has the state WAIT_FOR_DELIVER,
  // but its text claims no more than '已支付'.
  return [ORDER_STATUS.WAIT_FOR_DELIVER, expressStatus === ExpressStatus.waiting ? '待发货' : '已支付'];
}

export const stateOf = (order: DEducationOrder): ORDER_STATUS | undefined => standingOf(order)?.[0];

/**
 * Zero or missing parts are left out. A points order with money 20 and points 300 reads '实付款:20元
 * 300积分'; with money 0 it reads '实付款:300积分'.
 */
function amountText(order: DEducationOrder): string {
  const { orderMoney, orderIntegral } = order;
  if (isCourse(typeOf(order))) return orderMoney ? `实付款:${orderMoney}` : '';
  if (typeOf(order) !== EOrderType.POINTS_SHOP || !(orderMoney || orderIntegral)) return '';
  return `实付款:${orderMoney ? `${orderMoney}元  ` : ''}${orderIntegral ? `${orderIntegral}积分` : ''}`;
}

export function cardOf(order: DEducationOrder) {
  const standing = standingOf(order);
  return { status: standing?.[1] ?? '', amount: amountText(order), payable: standing === WAITING };
}

export interface InfoLine {
  title: string;
  num: string;
}

/**
 * Builds the lists from one another: `waiting` is number and time, after the points lines for a
 * non-course order; `paid` adds channel and payment time; a delivered order adds the courier's
 * lines.
 */
export function linesOf(order: DEducationOrderDetail): InfoLine[] {
  const { orderIntegral = 0, orderMoney = 0, dictValue = '', payType } = order;
  const line = (title: string, num = ''): InfoLine => ({ title, num });
  const placed = [line('订单编号', order.orderNo), line('下单时间', timeText(order.createTime))];
  const points = [
    line('积分抵扣', `${orderIntegral}积分`),
    line(`在线支付(积分抵扣比例：1积分=${dictValue}元)`, `${orderMoney}元`),
  ];
  const waiting = isCourse(typeOf(order)) ? placed : [...points, ...placed];
  // An unknown channel gets no line at all; any known one other than Alipay reads as WeChat.
  const channel = payType === undefined ? [] : [line('支付方式', payType === EPayment.ALIPAY ? '支付宝' : '微信')];
  const paid = [...waiting, ...channel, line('支付时间', timeText(order.payTime))];
  switch (stateOf(order)) {
    case undefined:
      return [];
    case ORDER_STATUS.WAIT_FOR_PAY:
      return waiting;
    case ORDER_STATUS.PAY_SUCCESS:
    case ORDER_STATUS.WAIT_FOR_DELIVER:
      return paid;
    case ORDER_STATUS.DELIVERED:
      return [
        ...paid,
        line('快递公司', order.expressCompany),
        line('快递单号', order.expressNo),
        line('发货时间', timeText(order.expressTime)),
      ];
    // Cancelled, timed out and refunded orders, and those whose refund failed, show just their
    // number and time, without the points lines.
    default:
      return placed;
  }
}
