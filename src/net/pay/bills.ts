/*
 * Picks the bill lookup and the prop bill request from the shop's endpoints.
 */
import { shopEndpoints } from '#protocol/endpoints/shop.ts';
import { methodsOf } from '../http/methods.ts';

const shop = methodsOf(shopEndpoints);

export const DBilling = { findBill: shop.findBill };

export const DPropBill = { reqGift: shop.reqPropBills };
