import { LHttpAPI } from '#net/http/api.ts';
import { isRefusal, settlingEach, telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { type HttpResult, success } from '#net/http/result.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { sudokuDailyEndpoints } from '#protocol/endpoints/sudoku-daily.ts';
import type { DailyVerdict, DdailyQuestionAnswer, DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';

const api = methodsOf(sudokuDailyEndpoints);

const startDailyTest = (questionNo: Id, _puzzle?: DSudokuDailyQuestion) => api.getStartDailyTest(questionNo);

async function readPuzzle({ questionNo, useTime }: DSudokuDailyQuestion): Promise<DSudokuDailyQuestion | undefined> {
  const day = await LHttpAPI.getDailyTest(useTime);
  return day.ok ? day.data?.find((each) => each.questionNo === questionNo) : undefined;
}

/** What is sent again may have arrived already, and is then refused. */
async function submitAnswer(
  answer: DdailyQuestionAnswer,
  puzzle: DSudokuDailyQuestion,
  isRepeat: boolean,
): Promise<HttpResult<DailyVerdict | null>> {
  const reply = await api.submitDailyTest(answer);
  const now = isRepeat && isRefusal(reply) && (await readPuzzle(puzzle));
  const answerCorrect = !!answer.submitAnswer;
  if (!now || !!now.answerStatus !== answerCorrect) return reply;
  return success({ answerCorrect, awardNum: puzzle.first === 0 ? 0 : puzzle.awardNum });
}

export const DSudokuDailyTest = {
  getDailyTest: (day?: string) => telling(LHttpAPI.getDailyTest(day)),
  /** A server may take a second start for the end of the first attempt, the only one that earns anything. */
  getStartDailyTest: settlingEach(startDailyTest, {
    async readAgain(questionNo, puzzle): Promise<{ ok: boolean } | { ok: true; answer: null }> {
      if (puzzle?.first === 0) return { ok: true };
      const now = puzzle && (await readPuzzle(puzzle));
      if (!now) return { ok: false };
      const hasBegun = now.first === 0 || (await startDailyTest(questionNo)).ok;
      return hasBegun ? { ok: true, answer: null } : { ok: false };
    },
  }),
  /** For `handIn`, which tells of a refusal. */
  submitAnswer,
};

export const DSudokuDailyHistory = { getDailyHistory: telling(api.getDailyTestHistory) };

// A paged list tells of its own failures.
export const DSudokuPlume = { getMyPlumeRecord: api.getMyPlumeRecord };
export const DSudokuDailyRank = { getDailyRank: api.getDailyTestRank };

export const PAGE_SIZE = 20;
