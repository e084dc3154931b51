import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { dailyEndpoints } from '#protocol/endpoints/daily.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DailyKind } from '#protocol/replies/daily.ts';

const api = methodsOf(dailyEndpoints);

/** Every failure is told, but for that of the check, whose refusal is an answer. */
export const DDaily = {
  /** An empty `day` is today. */
  reqDailyDay: (kind: DailyKind, day = '') => telling(LHttpAPI.reqDailyDay(day, kind)),
  reqDailyAnswerStart: telling(api.reqDailyAnswerStart),
  reqDailySubmit: telling(api.reqDailySubmit),
  reqDailyList: telling(api.reqDailyList),
  reqDailyFreeNum: api.reqDailyFreeNum,
  reqDailyCoinBuy: (questionId: Id, kind: DailyKind) => telling(api.reqDailyCoinBuy(questionId, kind)).then(readGold),
};

/** Its failure says that no award waits, so it is not told. */
export const DDailyCheckChampion = { reqDailyCheckChampion: api.reqDailyCheckChampion };
export const DDailyChampion = { reqDailyChampion: telling(api.reqDailyChampion) };
export const DDailyReceiveAward = {
  reqDailyReceiveAward: (kind: DailyKind) => telling(api.reqDailyReceiveAward(kind)).then(readGold),
};
export const DDailyChampionSolution = { reqDailyChampionSolution: telling(api.reqDailyChampionSolution) };

function readGold<Reply extends { ok: boolean }>(reply: Reply): Reply {
  if (reply.ok) void LHttpAPI.getPlayerDetail_API();
  return reply;
}
