/** The requests that the exams of all games share. */
import { LHttpAPI as api } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';

/**
 * Nothing is told for these three: the caller must check each reply, also after saving.
 */
export const DExamBindInfo = {
  reqBindInfo: api.reqBindInfo,
  reqSaveBindInfo: api.reqSaveBindInfo,
  reqOrganList: api.reqOrganList,
};

export const DCertificateList = { reqCertifocateList: telling(api.reqCertifocateList) };
export const DCertificateUrl = { getCertifocateUrl: api.getCertifocateUrl };
export const DApplyCertificateMsg = { reqApplyCertifocateMsg: telling(api.reqApplyCertifocateMsg) };
/**
 * Unlike the two wrapped requests above, payment leaves its failure to the caller, as do the
 * address and the order list.
 */
export const DApplyCertificatePay = { reqAppPay: api.reqCertifocatePay };
export const CGoCertificateOrderList = { reqGoCertifocateineOrderList: api.reqGoCertifocateOrderList };
