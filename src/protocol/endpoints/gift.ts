import { get, paged, post } from './endpoint.ts';

/** Gifts, and the kits that buy hints. */
export const giftEndpoints = {
  reqGiftList: get('api/gift/list'),
  reqGiftRank: get('api/gift/rank', paged),
  reqKitMessage: post('api/check/point/silk/bag', () => ({ orderNo: '111' })),
  reqKitCnt: get('api/game/silkBag'),
};
