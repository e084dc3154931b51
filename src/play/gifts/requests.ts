import { telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { giftEndpoints } from '#protocol/endpoints/gift.ts';

const api = methodsOf(giftEndpoints);

export const reqGiftList = () => telling(api.reqGiftList());

export const DGiftRankList = {
  req: (page: number, size: number) => telling(api.reqGiftRank(page, size)),
};

export const DKit = {
  reqKitMessage: () => telling(api.reqKitMessage()),
  reqKitCnt: () => telling(api.reqKitCnt()),
};
