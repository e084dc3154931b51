import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { client } from '#net/http/methods.ts';
import type { HttpResult } from '#net/http/result.ts';
import { type Fields, ifSet } from '#protocol/endpoints/endpoint.ts';

const formOf = (fields: Fields) => client.prodeceParam(fields) ?? '';

export const WalletDetail = { requestWalletDetail: LHttpAPI.getWalletDetail };

/** Withdraws the whole balance. */
export const WalletCash = { getCash: LHttpAPI.getCash };

/** The cursor of both lists is the time of the last row loaded. */
export const WalletMyProfit = {
  requestMyProfit: (cursor: number | undefined, size: number) =>
    LHttpAPI.getMyGains(formOf({ createAt: ifSet(cursor), size })),
};

export const WalletMyCashRecord = {
  requestMyRecord: (cursor: number | undefined, size: number) =>
    LHttpAPI.getCashLog(formOf({ size, older: ifSet(cursor) })),
};

/** Reads the balance and the bound account into the player's record. A failure leaves them as they were. */
export async function refreshWallet(): Promise<HttpResult> {
  const reply = await WalletDetail.requestWalletDetail();
  if (!reply.ok || !reply.data) return reply;
  DUser.alipayLoginId = reply.data.alipayLogonid ?? '';
  DUser.alipayUserId = reply.data.alipayUserid ?? '';
  DUser.bonus = reply.data.bonus ?? 0;
  return reply;
}
