import type { GameKind } from '../kinds.ts';
import type { DMallSignScene, DMallSignType, PropBillState } from '../spending.ts';
import type { EPayType } from './shop.ts';

/** What a bill says about why a balance changed. */
export interface BillCause {
  type: DMallSignType;
  scene?: DMallSignScene;
  chessType?: GameKind;
  productName?: string;
}

export interface CurrencyBill extends BillCause {
  currency: EPayType;
  /** Negative for a spending. */
  count: number;
  /** The balance afterwards. */
  surplus?: number;
  createTime: number;
}

export interface PropBill {
  state: PropBillState;
  productName: string;
  quantity: number;
  /** What a gift carried. */
  popularity?: number;
  createTime: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    findBill: { list?: CurrencyBill[] };
    reqPropBills: { list?: PropBill[] };
  }
}
