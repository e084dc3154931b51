import { asGiven, byId, byOrder, get, type Id, ifSet, post, postJson } from './endpoint.ts';

/** Course and points-shop orders, payments and addresses. Sent to the teaching host. */
export const courseOrderEndpoints = {
  getNetworkGobuy: postJson('api/network/gobuy', asGiven),
  getNetworkOrder: get('api/network/order', (id: Id, couponType?: number, couponIdList?: string) => ({
    couponType: ifSet(couponType),
    couponIdList: ifSet(couponIdList),
    id,
  })),
  getTeachPay: post('api/pay_network/app/pay', (orderNo: string, payType: number) => ({ orderNo, payType })),
  getNetworkState: get('api/network/state', byOrder),
  cancelTeachLiveOrder: get('api/network/cancel_order', byOrder),
  getPayVideoAli: post('api/course/pc/pay/ali', byOrder),
  getPayVideoWeChat: post('api/course/pc/pay/wx', (orderNo: string, tradeType: Id) => ({ orderNo, tradeType })),
  getVideoState: get('api/course/order/state', byOrder),
  cancelVideoOrder: get('api/course/cancelOrder', byOrder),
  getEducationOrderList: get('api/course/order/list', (size: number, page: number, orderChannel: number) => ({
    size,
    page,
    orderChannel,
  })),
  getEducationOrderDetail: get('api/course/order/detail', (orderChannel: number, orderNo: string) => ({
    orderChannel,
    orderNo,
  })),
  getUserIntegral: get('api/product/player/integral'),
  getEducationProductList: get('api/product/list', (size: number, page: number, key: string) => ({ size, page, key })),
  getEducationProductDeatail: get('api/product/detail', (productCode: Id) => ({ productCode })),
  getEducationAddressList: get('api/product/address/list', (size: number, page: number) => ({ size, page })),
  saveAddress: postJson('api/product/save/address', asGiven),
  deleteAddress: get('api/product/deleteAddress', byId),
  confirmPointsOrder: post('api/product/order/confirm', (count: number, skuCode: Id) => ({ count, skuCode })),
  createPointsOrder: post('api/product/create/order', (addressId: Id, count: number, skuCode: Id) => ({
    addressId,
    count,
    skuCode,
  })),
  pointsProductPayAli: post('api/product/ali/pay', byOrder),
  pointsProductPayWx: post('api/product/wx/pay', (orderNo: string, tradeType: Id) => ({ orderNo, tradeType })),
  queryPointsOrder: get('api/product/order/query', byOrder),
  cancelPointsOrder: post('api/product/order/cancel', byOrder),
};
