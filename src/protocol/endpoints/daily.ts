/*
 * Request rows for attempts at daily puzzles and for the champion and award. Only reqDailySubmit
 * posts, with a JSON body; the others are GETs, including the coin purchase and the award claim,
 * so repeating one of those is not a harmless read. In reqDailyAnswerStart the date comes before
 * the question id, and swapping them would still compile.
 */
import { byType, get, type Id, postJson } from './endpoint.ts';

/**
 * Shared by the freeNum and coinBuy rows, so both name the puzzle by the same pair.
 */
const byQuestion = (questionId: Id, type: number) => ({ questionId, type });

/** Tries at the daily puzzles, and the day's champion. The halls ask for the day itself with `reqDailyDay`. */
export const dailyEndpoints = {
  reqDailyAnswerStart: get('api/daily/question/answer/start', (useDate: Id, questionId: Id, type: number) => ({
    questionId,
    useDate,
    type,
  })),
  reqDailySubmit: postJson(
    'api/daily/question/answer/submit',
    (questionId: Id, status: number, submitAnswer: string, type: number) => ({
      questionId,
      status,
      submitAnswer,
      type,
    }),
  ),
  reqDailyList: get('api/daily/question/list', (status: number, page: number, size: number, type: number) => ({
    status,
    page,
    size,
    type,
  })),
  reqDailyFreeNum: get('api/daily/question/freeNum', byQuestion),
  reqDailyCoinBuy: get('api/daily/question/coinBuy', byQuestion),
  reqDailyCheckChampion: get('api/daily/question/checkChampion', byType),
  reqDailyChampion: get('api/daily/question/champion', byType),
  reqDailyReceiveAward: get('api/daily/question/receiveAward', byType),
  reqDailyChampionSolution: get('api/daily/question/championSolution', (id: Id, type: number) => ({ id, type })),
};
