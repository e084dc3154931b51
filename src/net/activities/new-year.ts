import { newYearEndpoints } from '#protocol/endpoints/new-year.ts';
import { methodsOf } from '../http/methods.ts';

const api = methodsOf(newYearEndpoints);

export const DNewYearActive = {
  /** Whether the halls offer the rankings, as the lobby last heard. */
  showRankUI: false,
  reqInfo: api.reqNewYearInfo,
  reqBonus: api.reqNewYearBonus,
};

export const DNewYearRank = { reqData: api.reqNewYearRank };
