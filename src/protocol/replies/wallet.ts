export enum CashCode {
  paidOut = 1,
  noRealName = 21504,
  /** The Alipay account is not in the player's verified name. */
  otherPayee = 70001,
}

export interface WalletDetail {
  /** The balance in yuan. */
  bonus: number;
  /** Bound by authorisation. */
  alipayUserid?: string | null;
  /** Bound by hand. */
  alipayLogonid?: string | null;
}

export interface WalletCash {
  code: number;
  /** The balance afterwards. */
  bonus: number;
  msg?: string;
}

export interface WalletMyProfit {
  bonus: number;
  createAt: number;
}

export interface WalletMyCashRecord extends WalletMyProfit {
  /** 1 is paid out, anything else failed. */
  status: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getWalletDetail: WalletDetail | null;
    getCash: WalletCash | null;
    getMyGains: WalletMyProfit[] | null;
    getCashLog: WalletMyCashRecord[] | null;
    getAlipayMessage: string;
  }
}
