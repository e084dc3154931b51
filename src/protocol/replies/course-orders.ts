import type { GameKind } from '../kinds.ts';
import type { EPayment, EPayStatus } from '../pay.ts';
import type { EPointsPayStatus, ExpressStatus, NewOrder } from './market.ts';

/** An order's `orderChannel`. */
export enum EOrderType {
  TEACH_CLASS = 0,
  POINTS_SHOP = 1,
  VEDIO_CLASS = 2,
  GENERAL_PAY = 3,
}

/** Beside the values of `EPayStatus`, a course order has a second code for cancelled. */
export const ALSO_CANCELLED = 6;

/** Whether one can enrol in a live class. */
export enum ELiveViderOrderStatus {
  UNKNOW = 0,
  REGISTRATION = 1,
  NO_QUOTA = 2,
  END_REGISTRATION = 3,
  REGISTRATION_NOT_STARTED = 4,
  NON_PAYMENT = 5,
  TO_AUDIT = 6,
  NO_MONEY = 7,
  DEFAULT = 99999,
}

interface OrderFacts {
  orderNo: string;
  /** A video course when absent. */
  orderChannel?: EOrderType | null;
  productName: string;
  createTime: number;
  courseOrLiveOrderStatus?: EPayStatus | typeof ALSO_CANCELLED;
  integralStatus?: EPointsPayStatus;
  expressStatus?: ExpressStatus;
  /** Yuan, paid online. */
  orderMoney?: number;
  orderIntegral?: number;
}

export interface DEducationOrder extends OrderFacts {
  type?: GameKind;
}

export interface DEducationOrderDetail extends OrderFacts {
  /** Points for goods, else yuan. */
  orderAmount: number | string;
  payType?: EPayment;
  payTime?: number;
  /** The milliseconds left to pay. */
  expire?: number;
  /** In the legacy escapes. */
  img?: string;
  schoolName?: string;
  teacherName?: string;
  name?: string;
  address?: string;
  tel?: string;
  quantity?: number;
  /** Points for one item. */
  unitAmount?: number;
  /** Yuan for a point. */
  dictValue?: number | string;
  expressCompany?: string;
  expressNo?: string;
  expressTime?: number;
}

type PayLink = string | null | undefined;
type PayState = { status: EPayStatus } | null;

declare module '#protocol/replies.ts' {
  interface Replies {
    getEducationOrderList: { list?: DEducationOrder[] } | null;
    getEducationOrderDetail: DEducationOrderDetail | null;
    courseAppOrder: NewOrder | null;
    courseAppPay: { orderString?: string; payType?: string } | null;
    getNetworkOrder: NewOrder | null;
    getTeachPay: { orderString?: string } | null;
    getPayVideoAli: PayLink;
    getPayVideoWeChat: PayLink;
    pointsProductPayAli: PayLink;
    pointsProductPayWx: PayLink;
    getGeneralPayInfoAli: PayLink;
    getGeneralPayInfoWeChat: PayLink;
    getVideoState: PayState;
    getNetworkState: PayState;
    getGeneralOrderQuery: { status: EPayStatus; ingot?: number | string | null } | null;
  }
}
