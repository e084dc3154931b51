/** Every learn-card request but the payment's, which is `DCardAppPay` beside the other payments. */

import { LHttpAPI } from '#net/http/api.ts';

export const DCardDetail = { reqDetail: LHttpAPI.getLearnCardDetail };
export const DCardBuy = { reqBuy: LHttpAPI.getLearnCardBuy };
/** @public */
export const DCardOrderQuery = { reqAppOrderQuery: LHttpAPI.getLearnCardOrderQuery };
export const DCardOrderDetail = { reqAppOrderDetail: LHttpAPI.getLearnCardOrderDetail };
export const DCardOrderList = { reqList: LHttpAPI.getLearnCardList };
export const DCardTicketInfo = { getLearnCardTicketInfo: LHttpAPI.getLearnCardTicketInfo };
export const DCardRequestTicket = { getLearnCardRequestTicket: LHttpAPI.getLearnCardRequestTicket };
export const DCardEditTicket = { getLearnCardEditTicket: LHttpAPI.getLearnCardEditTicket };
