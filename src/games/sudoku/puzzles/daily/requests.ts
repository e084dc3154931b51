import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { sudokuDailyEndpoints } from '#protocol/endpoints/sudoku-daily.ts';

const api = methodsOf(sudokuDailyEndpoints);

export const DSudokuDailyTest = {
  getDailyTest: (day?: string) => telling(LHttpAPI.getDailyTest(day)),
  getStartDailyTest: telling(api.getStartDailyTest),
  /** For `handIn`, which tells of a refusal. */
  submitAnswer: api.submitDailyTest,
};

export const DSudokuDailyHistory = { getDailyHistory: telling(api.getDailyTestHistory) };

// A paged list tells of its own failures.
export const DSudokuPlume = { getMyPlumeRecord: api.getMyPlumeRecord };
export const DSudokuDailyRank = { getDailyRank: api.getDailyTestRank };

export const PAGE_SIZE = 20;
