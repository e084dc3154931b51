/*
 * Maps the shop's and the market's calls to paths, and shapes their arguments with a few small
 * functions that several requests share. A market purchase first creates an order from a count, a
 * SKU and an address; the pay requests then refer to that order instead of repeating the goods.
 * Coupon and goods fields are built in one place each, so the coupon list, the price calculation
 * and the order name them alike.
 */
import { asGiven, byId, byOrder, get, getJson, type Id, ifSet, paged, post, postJson } from './endpoint.ts';

/**
 * Shared by the description and the detail request, so both name the product by the same field.
 */
const byProduct = (productCode: Id) => ({ productCode });
/**
 * The defaults step in only for undefined: no arguments give page 1 of size 20, and `firstPage(3)`
 * gives page 3 of size 20. The address list and the order list both rely on this.
 */
const firstPage = (page = 1, size = 20) => ({ page, size });
/**
 * Spread into the order, the available points and the price, so a renamed key here changes all
 * three. The coupon ids come as one text, not as an array, and each field is treated on its own: a
 * type may be given without ids.
 */
const coupons = (type?: number, idList?: string) => ({ couponType: ifSet(type), couponIdList: ifSet(idList) });
/**
 * Spread into the coupon list and the price calculation. All three parameters have the same type,
 * so swapped arguments still compile: `goods(undefined, 8)` hands 8 to `netClassId`, not to
 * `courseId`.
 */
const goods = (skuCode?: Id, netClassId?: Id, courseId?: Id) => ({
  skuCode: ifSet(skuCode),
  netClassId: ifSet(netClassId),
  courseId: ifSet(courseId),
});

/** The currency and item shop, and the market of real goods. */
export const shopEndpoints = {
  reqGold: getJson('api/player/getGoldCoinList'),
  reqDiamond: getJson('api/player/getGoldDiamondList'),
  reqIngots: getJson('api/player/getGoldIngotList'),
  /** `propsTyep` is how the server spells it. */
  reqItems: get('api/player/getPropsProducts', (page: number, size: number, propsType: number, gameType?: number) => ({
    type: ifSet(gameType),
    page,
    size,
    propsTyep: propsType,
  })),
  buyGold: post('api/player/exchangeGoldCoin', (coinId: number) => ({ coinId })),
  buyDiamond: post('api/player/exchangeGoldDiamond', (diamondId: number) => ({ diamondId })),
  buyItem: post('api/player/exchangeProps', (productId: number) => ({ productId })),
  reqMallSign: getJson('api/player/getConsumeList'),
  findBill: post('api/currency/find_bill', (currency: number, page: number, size: number) => ({
    currency,
    page,
    size,
  })),
  reqPropBills: post('api/currency/props/bill', paged),

  // Ingots are bought with money: an order, the payment service, then a check by the server.
  buyIngots: post('api/player/buyGoldIngot', (ingotId: number, payType: number) => ({ ingotId, payType })),
  appleVerify: post('api/player/appleVerify', (receiptData: string, orderNo?: string) => ({
    receiptData,
    orderNo: ifSet(orderNo),
  })),
  zfbVerifyPay: post('api/pay/getAlipayResult', (resp: string) => ({ resp })),
  wxVerifyPay: post('api/wx_pay/orderQuery', byOrder),

  // The market
  reqAmbitus: get('api/product/list', paged),
  reqProductDescription: get('api/product/description', byProduct),
  reqProductDetail: get('api/product/detail', byProduct),
  reqSaveAddress: postJson('api/product/save/address', asGiven),
  reqAddress: get('api/product/address/list', firstPage),
  delAddress: get('api/product/del/address', byId),
  reqMallAmbitusSign: get('api/product/order/list', firstPage),
  reqAmbitusSignDetail: get('api/product/order/detail', byOrder),
  reqCreateSign: post(
    'api/product/create/order',
    (count: number, skuCode: Id, addressId: Id, couponType?: number, couponIdList?: string, integral?: number) => ({
      count,
      skuCode,
      addressId,
      ...coupons(couponType, couponIdList),
      integral: ifSet(integral),
    }),
  ),
  reqPay: post('api/product/pay', (orderNo: string, payType: number) => ({ orderNo, payType })),
  reqGoldPay: post('api/product/coin/pay', byOrder),
  reqFeatherPay: post('api/product/feather/pay', (orderNo: string, payType: number) => ({
    orderNo,
    payType: payType >= 0 ? payType : undefined,
  })),
  reqCoupon: get(
    'api/coupon/list',
    (type: number, scene: number, productCode?: Id, skuCode?: Id, netClassId?: Id, courseId?: Id) => ({
      productCode: ifSet(productCode),
      ...goods(skuCode, netClassId, courseId),
      type,
      scene,
    }),
  ),
  reqAvailablePoints: get(
    'api/product/coupon/integral',
    (couponType: number | undefined, couponIdList: string | undefined, skuCode: Id, count: number) => ({
      ...coupons(couponType, couponIdList),
      skuCode,
      count,
    }),
  ),
  reqDiscountPrice: get(
    'api/product/coupon/calculate_price',
    (
      scene: number,
      count: number,
      couponType?: number,
      couponIdList?: string,
      integral?: number,
      skuCode?: Id,
      netClassId?: Id,
      courseId?: Id,
    ) => ({
      scene,
      count,
      ...coupons(couponType, couponIdList),
      integral: ifSet(integral),
      ...goods(skuCode, netClassId, courseId),
    }),
  ),
};
