import { methodsOf } from '#net/http/methods.ts';
import type { HttpResult } from '#net/http/result.ts';
import { giftEndpoints } from '#protocol/endpoints/gift.ts';
import { uicenter } from '#ui/uicenter.ts';

const api = methodsOf(giftEndpoints);

async function toastingFailure<T>(request: Promise<HttpResult<T>>): Promise<HttpResult<T>> {
  const reply = await request;
  if (!reply.ok && !reply.abandoned) uicenter.createWaitBox(reply.msg);
  return reply;
}

export const reqGiftList = () => toastingFailure(api.reqGiftList());

export const DGiftRankList = {
  req: (page: number, size: number) => toastingFailure(api.reqGiftRank(page, size)),
};

export const DKit = {
  reqKitMessage: () => toastingFailure(api.reqKitMessage()),
  reqKitCnt: () => toastingFailure(api.reqKitCnt()),
};
