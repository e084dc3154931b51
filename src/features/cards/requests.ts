/** Every learn-card request but the payment's, which is `DCardAppPay` beside the other payments. */

import { LHttpAPI } from '#net/http/api.ts';
import { arrivedIf, settlingEach } from '#net/http/failure.ts';
import { type CardOrder, TicketStatus } from '#protocol/replies/cards.ts';

/**
 * True when no request has been made or the last one was rejected. It decides both whether the
 * invoice button shows and whether a request counts as received below.
 */
export const mayAskForInvoice = ({ ticketStatus }: CardOrder): boolean =>
  ticketStatus === undefined || ticketStatus === TicketStatus.rejected;

export const DCardDetail = { reqDetail: LHttpAPI.getLearnCardDetail };
export const DCardBuy = { reqBuy: LHttpAPI.getLearnCardBuy };
/** @public */
export const DCardOrderQuery = { reqAppOrderQuery: LHttpAPI.getLearnCardOrderQuery };
export const DCardOrderDetail = { reqAppOrderDetail: LHttpAPI.getLearnCardOrderDetail };
export const DCardOrderList = { reqList: LHttpAPI.getLearnCardList };
export const DCardTicketInfo = { getLearnCardTicketInfo: LHttpAPI.getLearnCardTicketInfo };
/**
 * Takes orderNo apart from the form, so that readAgain can be given the same number, and merges it
 * back for the API call.
 */
export const DCardRequestTicket = {
  getLearnCardRequestTicket: settlingEach(
    (orderNo: string, form: Omit<Parameters<typeof LHttpAPI.getLearnCardRequestTicket>[0], 'orderNo'>) =>
      LHttpAPI.getLearnCardRequestTicket({ ...form, orderNo }),
    {
      // Reads the order again to learn whether the request got through: a ticketStatus of applied
      // counts as arrived, undefined or rejected does not.
      readAgain: async (orderNo) =>
        arrivedIf(await LHttpAPI.getLearnCardOrderDetail(orderNo), (order) => !!order && !mayAskForInvoice(order)),
    },
  ),
};
export const DCardEditTicket = { getLearnCardEditTicket: LHttpAPI.getLearnCardEditTicket };
