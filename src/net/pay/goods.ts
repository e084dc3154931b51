/** The requests of the shop, the market and the bills. They show nothing: screens buy through `CMall`. */
import { shopEndpoints } from '#protocol/endpoints/shop.ts';
import { methodsOf } from '../http/methods.ts';

/**
 * The groups below pick their requests from this one object and rename some of them, so what a
 * request sends is defined in the endpoint table.
 */
const shop = methodsOf(shopEndpoints);

export const DGold = { reqList: shop.reqGold, buy: shop.buyGold };

export const DDiamond = { reqList: shop.reqDiamond, buy: shop.buyDiamond };

/**
 * Besides listing and buying, this group has one verifying request for each way of paying, to be
 * sent after the shell has answered.
 */
export const DIngots = {
  reqList: shop.reqIngots,
  buy: shop.buyIngots,
  appleVerify: shop.appleVerify,
  zfbVerifyPay: shop.zfbVerifyPay,
  wxVerifyPay: shop.wxVerifyPay,
};

export const DItem = { reqList: shop.reqItems, buy: shop.buyItem };

export const DAmbitus = {
  reqList: shop.reqAmbitus,
  reqDescription: shop.reqProductDescription,
  reqDetail: shop.reqProductDetail,
  reqFeatherPay: shop.reqFeatherPay,
  reqSaveAddress: shop.reqSaveAddress,
  reqAddress: shop.reqAddress,
  delAddress: shop.delAddress,
  reqMallAmbitusSign: shop.reqMallAmbitusSign,
  reqAmbitusSignDetail: shop.reqAmbitusSignDetail,
  reqMallSign: shop.reqMallSign,
  reqCreateSign: shop.reqCreateSign,
  reqPay: shop.reqPay,
  reqGoldPay: shop.reqGoldPay,
  reqCoupon: shop.reqCoupon,
  reqAvailablePoints: shop.reqAvailablePoints,
  reqDiscountPrice: shop.reqDiscountPrice,
};

/**
 * `bills.ts` exports objects of the same names built from the same endpoints, so a changed
 * endpoint reaches both, but a request added here does not.
 */
export const DBilling = { findBill: shop.findBill };

export const DPropBill = { reqGift: shop.reqPropBills };
