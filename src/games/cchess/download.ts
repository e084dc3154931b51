import { LHttpAPI } from '#net/http/api.ts';
import type { HttpResult } from '#net/http/result.ts';
import { uicenter } from '#ui/uicenter.ts';

async function tellingFailure(request: Promise<HttpResult>): Promise<HttpResult> {
  const reply = await request;
  if (!reply.ok && !reply.abandoned) uicenter.createWaitBox(reply.msg);
  return reply;
}

/** How many players have taken up the offer of the separate Chinese chess app. */
export const DCChessClickNum = {
  reqCChessClickNum: () => tellingFailure(LHttpAPI.reqCChessClickNum()),
};

/** Records that this player has. Await it through `uicenter.lockWhile`. */
export const DCChessReceiveClick = {
  reqCChessReceiveClick: () => tellingFailure(LHttpAPI.reqCChessReceiveClick()),
};
