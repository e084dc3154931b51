import { DUser } from '#core/user.ts';
import { eventEndpoints } from '#protocol/endpoints/events.ts';
import { telling } from '../http/failure.ts';
import { methodsOf } from '../http/methods.ts';

// The lobby and the event screens share these requests. Each shows its own failure, but for those that their screens
// wrap in `settling` or show as a paged list.

const rows = methodsOf(eventEndpoints);

export const DDailSignInfo = {
  req: telling(rows.reqDailySignInfo),
  reqSign: rows.reqDailySign,
  /** Every login is counted, with its channel. */
  reqSignLog: telling(() => rows.reqSignLog(DUser.loginChannel)),
};

export const DWorkSignInfo = {
  reqSignData: telling(rows.reqSignData),
  reqSignDay: telling(rows.reqSignDay),
  reqSignNum: telling(rows.reqSignNum),
  reqSign: rows.reqSignPrize,
  reqGoldNum: telling(rows.reqGoldNum),
  reqShopData: rows.reqShopData,
  reqExchange: rows.reqSignExchange,
  getPotState: telling(rows.getPotState),
};
