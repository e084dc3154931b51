import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';

/** How many players have taken up the offer of the separate Chinese chess app. @public */
export const DCChessClickNum = {
  reqCChessClickNum: () => telling(LHttpAPI.reqCChessClickNum()),
};

/** Records that this player has. Await it through `uicenter.lockWhile`. */
export const DCChessReceiveClick = {
  reqCChessReceiveClick: () => telling(LHttpAPI.reqCChessReceiveClick()),
};
