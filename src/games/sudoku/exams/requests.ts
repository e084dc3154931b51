/** Sudoku's exams over HTTP. A failure is told here, except for the permits and the paged lists. */
import { DUser } from '#core/user.ts';
import { LHttpAPI as api } from '#net/http/api.ts';
import { arrivedIf, settlingEach, telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { sudokuExamEndpoints } from '#protocol/endpoints/sudoku-exams.ts';
import { ESudoExamLevelStage } from '#protocol/sudoku-exams.ts';

/**
 * Methods made from the sudoku endpoint table. The mock and graded requests use the shared api
 * object instead, and the level requests draw on both.
 */
const own = methodsOf(sudokuExamEndpoints);

// Mock exams
export const ESudoSimulationLevelPermit = { reqSudokuSimulationLevelPermit: api.reqSudokuSimulationLevelPermit };
/**
 * telling() reports a failure to the player, but the caller still gets a reply and has to test its
 * ok flag before using the data.
 */
export const ESudoSimulationSuite = { reqSudokuSimulationSuite: telling(api.reqSudokuSimulationSuite) };
export const ESudoSimulationExamin = { reqSudokuSimulationExamin: telling(api.reqSudokuSimulationExamin) };
/** The question before it settles it. */
export const ESudoSimulationBuy = { reqSudokuSimulationBuy: api.reqSudokuSimulationBuy };
/**
 * Passed on without telling(), so whoever shows the list has to deal with a failed reply.
 */
export const ESudoSimulationBuyRecord = { reqSudokuSimulationBuyRecord: api.reqSudokuSimulationBuyRecord };
export const ESudoSimulationAnswerRecord = { reqSudokuSimulationAnswerRecord: api.reqSudokuSimulationAnswerRecord };
export const ESudoSimulationAnswerRecordDetail = {
  reqSudokuSimulationAnswerRecordDetail: telling(api.reqSudokuSimulationAnswerRecordDetail),
};
/**
 * The key is spelled reqSudoExamineList while the api method is reqSudokuExamineList, so a search
 * for one spelling misses the other.
 */
export const ESudoExamineList = { reqSudoExamineList: api.reqSudokuExamineList };

// Graded exams
export const ESudoExamineInfo = { reqSudokuExamineInfo: telling(api.reqSudokuExamineInfo) };
export const ESudoExaminePlayerRank = { reqSudokuExaminePlayerRank: telling(api.reqSudokuExaminePlayerRank) };
export const ESudoExamineExamine = { reqSudokuExamineExamine: telling(api.reqSudokuExamineExamine) };
export const ESudoExamineTip = { reqSudokuExamineTip: telling(api.reqSudokuExamineTip) };
export const ESudoExamineOrder = { reqSudokuExamineOrder: telling(api.reqSudokuExamineOrder) };
export const ESudoExamineOrderDetail = { reqSudokuExamineOrderDetail: telling(api.reqSudokuExamineOrderDetail) };
export const ESudoExaminePay = { reqSudokuExaminePay: telling(api.reqSudokuExaminePay) };
/**
 * CSudoExamineCertificate at the end spreads this object, so both exports share one wrapped
 * function.
 */
export const DSudoExamineCertificate = { reqSudokuExamineCertificate: telling(api.reqSudokuExamineCertificate) };
/**
 * The order and record lists of graded exams are bare as well, unlike the single order's detail
 * above them.
 */
export const ESudoExamineOrderList = { reqSudokuExamineOrderList: api.reqSudokuExamineOrderList };
export const ESudoExamineRecord = { reqSudokuExamineRecord: api.reqSudokuExamineRecord };

// Level exams
export const DSudoExamList = { reqSudokuExamList: own.reqSudokuExamList };
export const DSudoExamLevelDetail = { reqSudokuExamLevelDetail: telling(own.reqSudokuExamLevelDetail) };
/** A registration takes a bought try. */
export const DSudoExamLevelRegister = {
  reqSudokuExamLevelRegister: settlingEach(own.reqSudokuExamLevelRegister, {
    // Reads the exam again to learn whether the registration took effect. It counts as arrived
    // only when the stage is Registered; a reply without an exam makes exam?.stage undefined and
    // so counts as not arrived. Sending the registration again without this check could spend a
    // second try.
    readAgain: async (examId) =>
      arrivedIf(await own.reqSudokuExamLevelDetail(examId), (exam) => exam?.stage === ESudoExamLevelStage.Registered),
  }),
};
export const DSudoExamLevelGetPrice = {
  // A function of its own, because the player's id must be read at the time of the call and not
  // when the module loads. For that reason telling() receives the call's result here, while the
  // neighbouring requests hand it the method itself.
  reqSudokuExamLevelGetPrice: () => telling(own.reqSudokuExamLevelGetPrice(DUser.playerId)),
};
export const DSudoExamLevelPay = { reqSudokuExamLevelPay: telling(own.reqSudokuExamLevelPay) };
export const CSudoAuthNewNotice = { getSudoAuthNewNotice: telling(api.getSudoAuthNewNotice) };
export const CSudoAuthNewNoticeRead = { getSudoAuthNewNoticeRead: telling(api.getSudoAuthNewNoticeRead) };
export const ESudoOrgList = { reqSudoOrgList: telling(api.reqSudoOrgList) };
export const ESudoLevelRuleImg = { reqSudoLevelRuleImg: telling(api.reqSudoLevelRuleImg) };
export const CSudoExamineCertificateList = { reqSudoExamCertificateList: telling(api.reqSudoExamCertificateList) };
/**
 * Level records and orders follow the same rule as the other lists and come without telling().
 */
export const ESudoExamLevelRecord = { reqSudoExamLevelRecord: api.reqSudoExamLevelRecord };
export const ESudoExamLevelOrderList = { reqSudoExamLevelOrderList: api.reqSudoExamLevelOrderList };

// A new upload takes the place of the one before.
export const ESudoSimulationToExamine = { reqSudokuSimulationToExamine: telling(api.reqSudokuSimulationToExamine) };
export const ESudoLevelAuth = { reqSudoLevelAuth: telling(api.reqSudoLevelAuth) };

/** @public No screen asks these two. */
export const CSudoExamineCertificate = { ...DSudoExamineCertificate };
/** @public */
export const DSudoExamLevelOrderDetail = { reqSudokuExamLevelOrderDetail: telling(own.reqSudokuExamLevelOrderDetail) };
