/** The draughts exam over HTTP. A failure is told here, except for the paged lists. */
import { loader } from '#engine/loader.ts';
import { LHttpAPI as api } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import type { DExamineCertificateInfo } from '#protocol/replies/exams.ts';
import { isPictureAddress } from '#ui/kit/picture.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { exchangingCodes } from './codes.ts';

/**
 * Here telling gets the function itself; the certificate request below hands it a call that is
 * already running.
 */
export const DCheckersExamInfo = { reqCheckersExamineInfo: telling(api.reqCheckersExamineInfo) };
export const DCheckersExamineExamine = { reqCheckersExamineExamine: telling(api.reqCheckersExamineExamine) };
export const DCheckersExamineTip = { reqCheckersExamineTip: telling(api.reqCheckersExamineTip) };

export const DCheckersExamineOrder = { reqCheckersExamineOrder: telling(api.reqCheckersExamineOrder) };
export const DCheckersExaminePay = { reqCheckersExaminePay: telling(api.reqCheckersExaminePay) };
export const DCheckersExamineOrderDetail = {
  reqCheckersExamineOrderDetail: telling(api.reqCheckersExamineOrderDetail),
};
/**
 * The list request is the fallback: when the answer to an exchange is lost, the code is looked for
 * among the first 20 rows.
 */
export const DCheckersExchangeCode = {
  reqCheckersExchangeCode: exchangingCodes(api.reqCheckersExchangeCode, api.reqCheckersExchangeList),
};

/**
 * These three lists go out unwrapped, so whoever asks for a page has to deal with its failure.
 */
export const DCheckersExamineOrderList = { reqCheckersExamineOrderList: api.reqCheckersExamineOrderList };
export const DCheckersExamineRecord = { reqCheckersExamineRecord: api.reqCheckersExamineRecord };
export const DCheckersExchangeList = { reqCheckersExchangeList: api.reqCheckersExchangeList };

export const DCheckersExamineCertificate = {
  /** Gives the certificate once its picture has loaded. */
  async reqCheckerskuExamineCertificate(rank: number): Promise<DExamineCertificateInfo | undefined> {
    const reply = await telling(api.reqCheckerskuExamineCertificate(rank));
    // A failure has been told by now, so undefined needs no further message from the caller.
    if (!reply.ok || !reply.data) return undefined;
    // The template wins over pic, and an empty string counts as missing for both.
    const picture = reply.data.template || reply.data.pic;
    if (!picture) {
      uicenter.createWaitBox('证书图片出错请联系客服。');
      return undefined;
    }
    // Waiting here keeps the certificate from being shown before its picture. An address that the
    // check turns down is not waited for, and the data is still returned.
    if (isPictureAddress(picture)) await loader.picture(picture);
    return reply.data;
  },
};
