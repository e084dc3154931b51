/*
 * Gathers into one table everything that sets one kind of order apart from another: heading,
 * requests and behaviour on leaving. A screen looks up its entry with `kindOf` and tests the
 * optional requests before calling them, so it needs no branch of its own on the order type. The
 * requests turn differing server replies into shared shapes: a `Link` for the QR code, a
 * `PayTicket` for the pay sheet and a `Verdict` for the order's state. The general payment's state
 * query also updates the user's `gem`.
 */
import { Gift, type LucideIcon, MonitorPlay, Radio } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import type { ToldResult } from '#net/http/failure.ts';
import {
  DGeneralPayInfo,
  type DPayInfo,
  DPayOrder,
  DPayOrderInfo,
  DPayOrderState,
  DPayVideoInfo,
  DPayVideoState,
} from '#net/pay/orders.ts';
import type { PayTicket } from '#net/pay/payment.ts';
import { DPointsOrderState, DPointsShopOrder } from '#net/pay/points.ts';
import { EPayment, EPayStatus, type MoneyChannel } from '#protocol/pay.ts';
import type { CouponType } from '#protocol/replies/coupons.ts';
import { EOrderType } from '#protocol/replies/course-orders.ts';
import { EPointsPayStatus, type NewOrder } from '#protocol/replies/market.ts';
import { DTeachCourse } from '../api.ts';
import { DEducationOrder } from './api.ts';

export interface Coupons {
  couponType?: CouponType;
  couponIdList?: string;
}

/** Nothing while the order waits, or when the server has not said. */
export type Verdict = 'paid' | 'failed' | undefined;

/**
 * Three results matter to the QR screen: a filled link is drawn, an empty string fails the
 * payment, and a null link or a failed reply offers a retry.
 */
type Link = ToldResult<string | null | undefined>;

/** What differs between the kinds of order. A request that a kind does not have is `undefined`. */
export interface OrderKind {
  heading: { title: string; Icon: LucideIcon } | undefined;
  create:
    | ((purchase: DPayInfo, channel: MoneyChannel, coupons: Coupons) => Promise<ToldResult<NewOrder | null>>)
    | undefined;
  /** Whether `create` gives an order whose first answer was lost. */
  findsLostOrder: boolean;
  /** For the phone's pay sheet. A kind without it is paid by QR code. */
  ticket: ((orderNo: string, channel: MoneyChannel) => Promise<PayTicket | undefined>) | undefined;
  link: ((orderNo: string, channel: MoneyChannel) => Promise<Link>) | undefined;
  state(orderNo: string): Promise<Verdict>;
  cancel: ((orderNo: string) => Promise<ToldResult>) | undefined;
  /** What leaving the QR code does. */
  announces: boolean;
  leadsToDetail: boolean;
}

/**
 * Drops the reason of a failure: a failed request looks the same as a reply without data.
 */
const dataOf = <Data>(reply: ToldResult<Data>) => (reply.ok ? reply.data : undefined);

/**
 * Any status besides Success and Failed, a cancelled one included, gives `undefined`, as does a
 * missing state.
 */
function verdictOf(state: { status: EPayStatus } | null | undefined): Verdict {
  if (state?.status === EPayStatus.Success) return 'paid';
  return state?.status === EPayStatus.Failed ? 'failed' : undefined;
}

/**
 * Every channel except Alipay takes the WeChat branch. Both functions are called bare, without
 * their class as `this`.
 */
const linkBy =
  (alipay: (orderNo: string) => Promise<Link>, weChat: (orderNo: string, tradeType: string) => Promise<Link>) =>
  (orderNo: string, channel: MoneyChannel) =>
    channel === EPayment.ALIPAY ? alipay(orderNo) : weChat(orderNo, 'NATIVE');

const generalLink = linkBy(DGeneralPayInfo.getGeneralPayInfoAli, DGeneralPayInfo.getGeneralPayInfoWeChat);

/**
 * The `Record` type makes the compiler demand an entry for each `EOrderType`, so a new type cannot
 * be added without deciding all these points.
 */
const KINDS: Record<EOrderType, OrderKind> = {
  [EOrderType.TEACH_CLASS]: {
    heading: { title: '直播教学', Icon: Radio },
    create: ({ classId = '' }, _, { couponType, couponIdList }) =>
      DPayOrder.getNetworkOrder(classId, couponType, couponIdList),
    findsLostOrder: false,
    // A failed reply still gives a ticket object, with `orderString` undefined.
    ticket: async (orderNo, channel) => ({
      orderString: dataOf(await DPayOrderInfo.getTeachPay(orderNo, channel))?.orderString,
    }),
    link: undefined,
    state: async (orderNo) => verdictOf(dataOf(await DPayOrderState.getNetworkState(orderNo))),
    cancel: DEducationOrder.cancelTeachLiveOrder,
    announces: true,
    leadsToDetail: true,
  },
  [EOrderType.VEDIO_CLASS]: {
    heading: { title: '视频课程', Icon: MonitorPlay },
    create: ({ classId = '', courseId }, channel, { couponType, couponIdList }) =>
      DTeachCourse.reqAppVideoCourseBuy(classId, channel, couponType, couponIdList, courseId),
    findsLostOrder: true,
    // The order keeps the channel that it was made with, whatever is ticked by now.
    async ticket(orderNo) {
      // The `{}` lets a failed reply be destructured: `orderString` is then undefined and the
      // channel falls to Alipay, as for any `payType` but 'WXPAY'.
      const { orderString, payType } = dataOf(await DTeachCourse.reqAppBuy(orderNo)) ?? {};
      return { orderString, channel: payType === 'WXPAY' ? EPayment.WX : EPayment.ALIPAY };
    },
    link: linkBy(DPayVideoInfo.getPayVideoAli, DPayVideoInfo.getPayVideoWeChat),
    state: async (orderNo) => verdictOf(dataOf(await DPayVideoState.getVideoState(orderNo))),
    cancel: DEducationOrder.cancelVideoOrder,
    announces: true,
    leadsToDetail: false,
  },
  [EOrderType.POINTS_SHOP]: {
    heading: { title: '积分商品', Icon: Gift },
    // Takes neither channel nor coupons: the channel matters only later, when `link` is asked for.
    create: ({ addressId = '', count = 1, skuCode = '' }) =>
      DPointsShopOrder.createPointsOrder(addressId, count, skuCode),
    findsLostOrder: false,
    ticket: undefined,
    link: linkBy(DPointsShopOrder.pointsProductPayAli, DPointsShopOrder.pointsProductPayWx),
    // Points orders have their own status enum, so `verdictOf` does not fit. This never gives
    // 'failed': on the QR screen such an order fails through an empty link or when its time runs
    // out.
    state: async (orderNo) =>
      dataOf(await DPointsOrderState.queryPointsOrder(orderNo))?.status === EPointsPayStatus.Success
        ? 'paid'
        : undefined,
    cancel: DEducationOrder.cancelPointsOrder,
    announces: true,
    leadsToDetail: true,
  },
  [EOrderType.GENERAL_PAY]: {
    heading: undefined,
    create: undefined,
    findsLostOrder: false,
    ticket: undefined,
    // Only here does a missing link count as an empty one, which fails the payment.
    async link(orderNo, channel) {
      const reply = await generalLink(orderNo, channel);
      return reply.ok ? { ...reply, data: reply.data ?? '' } : reply;
    },
    async state(orderNo) {
      const state = dataOf(await DPayOrderState.getGeneralOrderQuery(orderNo));
      // A missing `ingot` becomes the text 'undefined', which parses to NaN and leaves `DUser.gem`
      // alone; '120' sets it to 120. This happens on each query, whatever the verdict.
      const ingots = Number.parseInt(String(state?.ingot), 10);
      if (!Number.isNaN(ingots)) DUser.gem = ingots;
      return verdictOf(state);
    },
    cancel: undefined,
    announces: false,
    leadsToDetail: false,
  },
};

export const kindOf = (type: EOrderType | undefined): OrderKind | undefined =>
  type === undefined ? type : KINDS[type];

/**
 * Null and undefined both count as a video course; `??` would still keep a type whose value is 0.
 */
export const typeOf = (order: { orderChannel?: EOrderType | null }): EOrderType =>
  order.orderChannel ?? EOrderType.VEDIO_CLASS;

export const isCourse = (type: EOrderType): boolean =>
  type === EOrderType.TEACH_CLASS || type === EOrderType.VEDIO_CLASS;
