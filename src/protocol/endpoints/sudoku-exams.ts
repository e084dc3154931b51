/*
 * Holds two separate tables of requests, one for exams and one for athletes. The exam calls name
 * their positional arguments here, while the athlete forms travel as whole objects.
 */
import type { DsportsManParam } from '../athletes.ts';
import { byOrder, get, type Id, paged, post, postJson } from './endpoint.ts';

/** The level exams' timetable and tries. The other calls of sudoku's exams are in `exam.ts`. */
export const sudokuExamEndpoints = {
  reqSudokuExamList: get('api/sudoku/exam/page', paged),
  reqSudokuExamLevelDetail: get('api/sudoku/exam/detail', (examId: Id) => ({ examId })),
  reqSudokuExamLevelRegister: get('api/sudoku/exam/register', (examId: Id, orgId: Id) => ({ examId, orgId })),
  reqSudokuExamLevelGetPrice: get('api/sudoku/exam/get/price', (playerId: Id) => ({ playerId })),
  reqSudokuExamLevelPay: post('api/sudoku/exam/pay', (channel: number, payType: number, num: number) => ({
    channel,
    num,
    payType,
  })),
  reqSudokuExamLevelOrderDetail: get('api/sudoku/exam/order/detail', byOrder),
};

/**
 * Applying and editing share one parameter type and pass it on untouched, so a changed field of
 * `DsportsManParam` alters both requests.
 */
export const athleteEndpoints = {
  applyAthleteAuth: postJson('api/sportsman/apply', (param: DsportsManParam) => param),
  editAthleteAuth: postJson('api/sportsman/edit', (param: DsportsManParam) => param),
  getIDAuth: get('api/sportsman/idcard'),
};
