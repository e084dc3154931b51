import { LHttpAPI } from '#net/http/api.ts';
import { isRefusal, settling, settlingEach, telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import type { HttpResult } from '#net/http/result.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { dailyEndpoints } from '#protocol/endpoints/daily.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DailyKind, TryStatus } from '#protocol/replies/daily.ts';

const api = methodsOf(dailyEndpoints);

/** A bought try waits on the server, whose check then lets the player in. It is asked before each purchase, too. */
const buyTry = (questionId: Id, kind: DailyKind) =>
  settling(api.reqDailyCoinBuy, {
    readAgain: async () => {
      const check = await api.reqDailyFreeNum(questionId, kind);
      return check.ok ? { ok: true, answer: null } : { ok: isRefusal(check) };
    },
  })(questionId, kind);

/** The history, if it has the end of that try. */
async function findInHistory(questionId: Id, status: TryStatus, kind: DailyKind): Promise<HttpResult | undefined> {
  const history = await api.reqDailyList(status, 1, 20, kind);
  return history.ok && history.data?.list?.some((row) => row.questionId === questionId) ? history : undefined;
}

/** Every failure is told, but for that of the check, whose refusal is an answer, of a submission (`handIn`) and of the paged list. */
export const DDaily = {
  /** An empty `day` is today. */
  reqDailyDay: (kind: DailyKind, day = '') => telling(LHttpAPI.reqDailyDay(day, kind)),
  reqDailyAnswerStart: telling(api.reqDailyAnswerStart),
  reqDailySubmit: api.reqDailySubmit,
  findInHistory,
  reqDailyList: api.reqDailyList,
  reqDailyFreeNum: api.reqDailyFreeNum,
  reqDailyCoinBuy: (questionId: Id, kind: DailyKind) => buyTry(questionId, kind).then(readGold),
};

const takeAward = settlingEach(api.reqDailyReceiveAward, {
  readAgain: async (kind) => {
    const waiting = await api.reqDailyCheckChampion(kind);
    return isRefusal(waiting) ? { ok: true, answer: undefined } : waiting;
  },
});

/** Its failure says that no award waits, so it is not told. */
export const DDailyCheckChampion = { reqDailyCheckChampion: api.reqDailyCheckChampion };
export const DDailyChampion = { reqDailyChampion: telling(api.reqDailyChampion) };
export const DDailyReceiveAward = {
  reqDailyReceiveAward: (kind: DailyKind) => takeAward(kind).then(readGold),
};
export const DDailyChampionSolution = { reqDailyChampionSolution: telling(api.reqDailyChampionSolution) };

function readGold<Reply extends { ok: boolean }>(reply: Reply): Reply {
  if (reply.ok) reloadPlayer();
  return reply;
}
