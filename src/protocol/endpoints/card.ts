/*
 * Request rows for learn cards, their invoices and general player orders. A caller picks a row and
 * passes positional arguments, and the row's function turns them into named fields for the query
 * or body. Rows built with getJson still put their fields in the address, while postJson turns the
 * invoice forms into JSON text. No row keeps state, so the order number is what ties the pay,
 * query and detail calls together.
 */
import { byOrder, byType, get, getJson, type Id, ifSet, post, postJson } from './endpoint.ts';

/**
 * Both invoice rows hand this object to JSON.stringify as it is, so 0 and empty texts are sent,
 * unlike values that go through ifSet. Requesting an invoice adds orderNo and remark to these
 * fields; editing one takes these alone.
 */
export interface InvoiceForm {
  account: string;
  accountBank: string;
  companyAddress: string;
  companyTel: string;
  taxpayerId: string;
  ticketTitle: string;
  type: number;
  /**
   * The literal type lets a caller pass only 1, so another channel needs this type widened first.
   */
  channel: 1;
  email: string;
}

/** Learn cards, their invoices, and general orders. */
export const cardEndpoints = {
  getLearnCardDetail: getJson('api/learnCard/detail', byType),
  getLearnCardList: getJson(
    'api/learnCard/list',
    (type: number, status: number | undefined, page: number, size: number) => ({
      type,
      page,
      size,
      status: ifSet(status),
    }),
  ),
  getLearnCardBuy: getJson(
    'api/learnCard/app/buy',
    (
      packageType: number,
      quantity: number,
      type: number,
      name: string,
      mobile: string,
      idCard: string,
      orgName: string,
      province: string,
      city: string,
      area: string,
    ) => ({ packageType, quantity, type, name, mobile, idCard, orgName, province, city, area }),
  ),
  getLearnCardAppPay: getJson('api/learnCard/app/pay', (orderNo: string, payType: number) => ({ orderNo, payType })),
  getLearnCardOrderQuery: post('api/learnCard/orderQuery', byOrder),
  getLearnCardOrderDetail: getJson('api/learnCard/order/detail', byOrder),
  getLearnCardTicketInfo: getJson('api/learnCard/ticket/info'),
  getLearnCardRequestTicket: postJson(
    'api/learnCard/request/ticket',
    (form: InvoiceForm & { orderNo: string; remark: string }) => form,
  ),
  getLearnCardEditTicket: postJson('api/learnCard/edit/ticket', (form: InvoiceForm) => form),
  reqLevelApply: postJson(
    'api/learnCard/level/apply',
    (mobile: string, playerAccount: string, url: string | undefined, level: Id, realName: string) => ({
      mobile,
      playerAccount,
      level,
      realName,
      url: ifSet(url),
    }),
  ),
  getGeneralOrderQuery: get('api/player/order/query', byOrder),
  getGeneralPayInfoAli: post('api/player/ali/pay', byOrder),
  getGeneralPayInfoWeChat: post('api/player/wx/pay', (orderNo: string, tradeType: Id) => ({ orderNo, tradeType })),
  buyGoldIngot_API: post('api/player/buyGoldIngot', (count: number, pay_type: number, price: number) => ({
    count,
    pay_type,
    price,
  })),
  exchangeGoldCoin_API: post('api/player/exchangeGoldCoin', (goldCount: number, ingotCount: number) => ({
    goldCount,
    ingotCount,
  })),
  getConsumeList: getJson('api/player/getConsumeList'),
  getCardtypes_API: getJson('api/player/card_types'),
};
