import { LHttpAPI } from '#net/http/api.ts';
import { toastingFailure } from '#net/http/toasting.ts';

/** How many players have taken up the offer of the separate Chinese chess app. */
export const DCChessClickNum = {
  reqCChessClickNum: () => toastingFailure(LHttpAPI.reqCChessClickNum()),
};

/** Records that this player has. Await it through `uicenter.lockWhile`. */
export const DCChessReceiveClick = {
  reqCChessReceiveClick: () => toastingFailure(LHttpAPI.reqCChessReceiveClick()),
};
