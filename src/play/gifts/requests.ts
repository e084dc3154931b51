/*
 * Makes the HTTP requests for gifts and hint bags. The gift list and the kit requests go through
 * `telling`, while buying goes through `settling`, which is given a way to work out from the
 * balance and the bag count whether a purchase was paid.
 */
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { settling, telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { readBalance } from '#net/pay/balance.ts';
import { giftEndpoints } from '#protocol/endpoints/gift.ts';

const api = methodsOf(giftEndpoints);

export const reqGiftList = () => telling(api.reqGiftList());

/**
 * Passed on without `telling`, so the caller gets the bare request.
 */
export const DGiftRankList = { req: api.reqGiftRank };

export const DKit = {
  reqKitMessage: () => telling(api.reqKitMessage()),
  reqKitCnt: () => telling(api.reqKitCnt()),
};

interface KitPrice {
  purse: 'goldCoin' | 'gem';
  /** Of one. */
  price: number;
}

/** The request that buys hint bags, for a screen to keep. */
export function buyingKits(priceOf: () => KitPrice) {
  return settling(LHttpAPI.reqCheckPointBuyTips, {
    readAgain: async (count) => {
      // The price is asked for when the check runs. Three bags at 20 are looked for as a payment
      // of 60.
      const { purse, price } = priceOf();
      const [{ ok, paid }, kits] = await Promise.all([readBalance(purse, count * price), api.reqKitCnt()]);
      // `ok: false` means that one of the reads failed. Both succeeding without a payment gives
      // `ok: true` and no answer.
      if (!ok || !kits.ok) return { ok: false };
      return paid ? { ok: true, answer: { coin: DUser.goldCoin, tips: kits.data.count } } : { ok };
    },
  });
}
