import { LHttpAPI } from '#net/http/api.ts';
import { settlingEach, telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { sudokuDailyEndpoints } from '#protocol/endpoints/sudoku-daily.ts';
import type { DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';

const api = methodsOf(sudokuDailyEndpoints);

const startDailyTest = (questionNo: Id, _puzzle?: DSudokuDailyQuestion) => api.getStartDailyTest(questionNo);

export const DSudokuDailyTest = {
  getDailyTest: (day?: string) => telling(LHttpAPI.getDailyTest(day)),
  /** A second start would end the first attempt, the only one that earns anything. */
  getStartDailyTest: settlingEach(startDailyTest, {
    async readAgain(questionNo, puzzle): Promise<{ ok: boolean } | { ok: true; answer: null }> {
      if (puzzle?.first === 0) return { ok: true };
      const day = await LHttpAPI.getDailyTest(puzzle?.useTime);
      const hasBegun = day.ok && day.data?.find((each) => each.questionNo === questionNo)?.first === 0;
      return hasBegun ? { ok: true, answer: null } : { ok: day.ok };
    },
  }),
  /** For `handIn`, which tells of a refusal. */
  submitAnswer: api.submitDailyTest,
};

export const DSudokuDailyHistory = { getDailyHistory: telling(api.getDailyTestHistory) };

// A paged list tells of its own failures.
export const DSudokuPlume = { getMyPlumeRecord: api.getMyPlumeRecord };
export const DSudokuDailyRank = { getDailyRank: api.getDailyTestRank };

export const PAGE_SIZE = 20;
