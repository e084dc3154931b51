import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { dailyEndpoints } from '#protocol/endpoints/daily.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DailyKind } from '#protocol/replies/daily.ts';

const api = methodsOf(dailyEndpoints);

/** Every failure is told, but for those of the two checks, whose refusal is an answer. */
export const DDaily = {
  /** An empty `day` is today. */
  reqDailyDay: (kind: DailyKind, day = '') => telling(LHttpAPI.reqDailyDay(day, kind)),
  reqDailyAnswerStart: telling(api.reqDailyAnswerStart),
  reqDailySubmit: telling(api.reqDailySubmit),
  reqDailyList: telling(api.reqDailyList),
  reqDailyFreeNum: api.reqDailyFreeNum,
  reqDailyCheckChampion: api.reqDailyCheckChampion,
  reqDailyChampion: telling(api.reqDailyChampion),
  reqDailyChampionSolution: telling(api.reqDailyChampionSolution),

  reqDailyCoinBuy: (questionId: Id, kind: DailyKind) => telling(api.reqDailyCoinBuy(questionId, kind)).then(readGold),
  reqDailyReceiveAward: (kind: DailyKind) => telling(api.reqDailyReceiveAward(kind)).then(readGold),
};

function readGold<Reply extends { ok: boolean }>(reply: Reply): Reply {
  if (reply.ok) void LHttpAPI.getPlayerDetail_API();
  return reply;
}
