/** The gobang exams over HTTP. A failure is told here, except for the graded tip and the paged lists. */
import { LHttpAPI as api } from '#net/http/api.ts';
import { settling, telling } from '#net/http/failure.ts';
import { exchangingCodes } from './codes.ts';

/**
 * The name offered here differs from the one in the API, which calls it the current state.
 */
export const CGoBangExamineInfo = { reqGoBangExamineInfo: telling(api.reqGoBangExamCurrentstate) };

export const CGoBangExamineExamine = {
  reqGoBangExamineExamine: telling(api.reqGoBangExamineExamine),
  /** The gobang mock exam, whatever its name says. */
  reqCheckersSimulationExamine: telling(api.reqCheckersSimulationExamine),
};

/**
 * The two tips differ: the graded one returns its failure untold for the caller to handle, the
 * mock one has it told.
 */
export const CGoBangExamineTip = {
  reqGoBangExamineTip: api.reqGoBangExamTip,
  reqGoBangSimulationTip: telling(api.reqGoBangSimulationTip),
};

export const EGoBangExamineOrder = { reqGoBangExamineOrder: telling(api.reqGoBangExamineOrder) };
export const EGoBangExaminePay = { reqGoBangExaminePay: telling(api.reqGoBangExaminePay) };
export const EGoBangExamineOrderDetail = { reqGoBangExamineOrderDetail: telling(api.reqGoBangExamineOrderDetail) };

export const CGoBangExamineCertificate = { reqGoBangkuExamineCertificate: telling(api.reqGoBangExamCertificate) };
export const CGoBangExamineCertificateList = {
  reqGoBangExamCertificateList: telling(api.reqGoBangExamCertificateList),
};

/**
 * The record list doubles as the proof that a code was taken when the answer to the exchange is
 * lost.
 */
export const CGoBangExamineCardExchange = {
  reqGobangExamineCardExchange: exchangingCodes(
    api.reqGobangExamineCardExchange,
    api.reqGobangExamineCardExchangeRecord,
  ),
};
/**
 * A repeated invite could not tell whether the first one worked, so a lost answer is settled by
 * reading the permissions instead.
 */
export const CGoBangSimulationInvite = {
  /** It opens the mock exams. */
  reqGobangSimulationInvite: settling(api.reqGobangSimulationInvite, {
    readAgain: async () => {
      const open = await api.reqGobangSimulationPermission();
      // One open mock exam or more counts as success. With an empty list or a failed reading the
      // reading itself is handed back, so an invite is not reported as done without evidence.
      return open.ok && open.data?.length ? { ok: true, answer: null } : open;
    },
  }),
};
export const CGoBangSimulationPermission = {
  reqGobangSimulationPermission: telling(api.reqGobangSimulationPermission),
};

/**
 * The lists are passed on unwrapped, so their callers see each failure and must handle it. The
 * order list again has a slightly different name in the API.
 */
export const CGoBangExamineOrderList = { reqGoBangExamineOrderList: api.reqGoBangExamOrderList };
export const CGoBangExamineRecord = { reqGoBangExamineRecord: api.reqGoBangExamineRecord };
export const CGoBangSimulationRecords = { reqGobangSimulationRecords: api.reqGobangSimulationRecords };
export const CGoBangExamineCardExchangeRecord = {
  reqGobangExamineCardExchangeRecord: api.reqGobangExamineCardExchangeRecord,
};
