import type { InvoiceForm } from '../endpoints/card.ts';
import type { GameKind } from '../kinds.ts';

/** The games that have learn cards. */
export type CardKind = GameKind.go | GameKind.cchess;

export enum CardOrderStatus {
  waiting = 1,
  paid = 2,
  cancelled = 5,
  timedOut = 6,
  failed = 7,
}

export enum TicketStatus {
  applied = 0,
  rejected = 1,
  inProgress = 2,
  issued = 3,
}

export enum TicketType {
  personal = 0,
  enterprise = 1,
  institution = 2,
}

/** The three lists go by package. */
export interface DCardInfo {
  priceList?: (number | string)[];
  stockList?: number[];
  packageTypeList?: number[];
  contactMobile?: string;
  /** Go only: where the assessment system is downloaded. */
  learnCardAiSystemUrl?: string;
}

export interface LearnCard {
  id: number;
  cardNo: string;
  activationCode: string;
}

export interface DCardOrderListItem {
  orderNo: string;
  type: GameKind;
  quantity: number;
  createTime: number;
  orderAmount: number;
  status: CardOrderStatus;
}

export interface CardOrder extends DCardOrderListItem {
  unitAmount: number;
  payTime?: number;
  /** 0 is Alipay, anything else WeChat Pay. */
  payType?: number;
  /** Milliseconds left to pay. */
  expireTime?: number;
  cards?: LearnCard[];
  contactMobile?: string;
  invoiceMobile?: string;
  /** Absent until an invoice is asked for. */
  ticketStatus?: TicketStatus;
  /** Why the invoice was refused. */
  reason?: string;
}

export type DTicketInfo = Partial<Omit<InvoiceForm, 'channel'>>;

declare module '#protocol/replies.ts' {
  interface Replies {
    getLearnCardDetail: DCardInfo | null;
    getLearnCardBuy: { orderNo: string; expireTime?: number };
    getLearnCardAppPay: { orderString?: string };
    getLearnCardOrderDetail: CardOrder | null;
    getLearnCardList: { list?: DCardOrderListItem[] } | null;
    getLearnCardTicketInfo: DTicketInfo | null;
  }
}
