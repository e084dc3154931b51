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
export const pageAfter = (rows: readonly unknown[]): number => Math.ceil(rows.length / PAGE_SIZE) + 1;
/** A short page need not be the last: a pull asks again. */
export const PAGING = { pageSize: 0, rests: (page: readonly unknown[]) => page.length < PAGE_SIZE };
