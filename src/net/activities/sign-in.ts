import { eventEndpoints } from '#protocol/endpoints/events.ts';
import { methodsOf } from '../http/methods.ts';
import { showingFailure } from '../pay/shown.ts';

// The lobby and the event screens share these requests. Each shows its own failure.

const rows = methodsOf(eventEndpoints);

export const DDailSignInfo = {
  req: showingFailure(rows.reqDailySignInfo),
  reqSign: showingFailure(rows.reqDailySign),
};

export const DWorkSignInfo = {
  reqSignData: showingFailure(rows.reqSignData),
  reqSignDay: showingFailure(rows.reqSignDay),
  reqSignNum: showingFailure(rows.reqSignNum),
  reqSign: showingFailure(rows.reqSignPrize),
  reqGoldNum: showingFailure(rows.reqGoldNum),
  reqShopData: showingFailure(rows.reqShopData),
  reqExchange: showingFailure(rows.reqSignExchange),
  getPotState: showingFailure(rows.getPotState),
};
