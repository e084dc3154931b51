import type { DdailyQuestionAnswer } from '../replies/sudoku-daily.ts';
import { getJson, type Id, ifSet, paged, postJson } from './endpoint.ts';

/** A day's puzzles themselves are asked for by the hall: `getDailyTest`. */
export const sudokuDailyEndpoints = {
  getStartDailyTest: getJson('api/sudoku/daily/question/answer/start', (questionNo: Id) => ({
    questionNo: ifSet(questionNo),
  })),
  submitDailyTest: postJson(
    'api/sudoku/daily/question/answer/submit',
    ({ submitAnswer, questionNo, answerSequence }: DdailyQuestionAnswer) => ({
      submitAnswer,
      questionNo,
      answerSequence,
    }),
  ),
  getDailyTestHistory: getJson('api/sudoku/daily/question/history', (yearMonth?: string) => ({
    yearMonth: ifSet(yearMonth),
  })),
  getMyPlumeRecord: getJson('api/sudoku/daily/question/feather/record', paged),
  getDailyTestRank: getJson(
    'api/sudoku/daily/question/rank',
    (page: number, size: number, day: string, questionNo: Id) => ({
      page,
      size,
      day,
      questionNo,
    }),
  ),
};
