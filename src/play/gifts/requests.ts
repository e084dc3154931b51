import { methodsOf } from '#net/http/methods.ts';
import { toastingFailure } from '#net/http/toasting.ts';
import { giftEndpoints } from '#protocol/endpoints/gift.ts';

const api = methodsOf(giftEndpoints);

export const reqGiftList = () => toastingFailure(api.reqGiftList());

export const DGiftRankList = {
  req: (page: number, size: number) => toastingFailure(api.reqGiftRank(page, size)),
};

export const DKit = {
  reqKitMessage: () => toastingFailure(api.reqKitMessage()),
  reqKitCnt: () => toastingFailure(api.reqKitCnt()),
};
