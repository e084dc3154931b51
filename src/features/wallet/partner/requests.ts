/*
 * Gathers the partner requests under the names the screens use, mostly as direct references to
 * LHttpAPI, with the page size and storage key the screens share.
 */
import { DPromotionStatus } from '#net/activities/promotion.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { arrivedIf, settling } from '#net/http/failure.ts';
import { ApplicationStatus } from '#protocol/replies/partners.ts';

export const DUploadPromotionAuth = {
  reqUploadPromotionAuth: settling(LHttpAPI.reqUploadPromotionAuth, {
    // An application found in review on this second read is taken as having arrived.
    readAgain: async () =>
      arrivedIf(await DPromotionStatus.getChessAuthRank(), (state) => state?.status === ApplicationStatus.inReview),
  }),
};
export const DPromotionInfo = { getPromotionInfo: LHttpAPI.getPromotionInfo };
export const DPromotionMonthIncome = { getPromotionMonthIncome: LHttpAPI.getPromotionMonthIncome };
export const DPromotionDayIncome = { getPromotionDayIncome: LHttpAPI.getPromotionDayIncome };
export const DPromotionPoster = { getPromotionPoster: LHttpAPI.getPromotionPoster };
export const DPromotionProportion = { getPromotionProportion: LHttpAPI.getPromotionProportion };
export const DPromotionDetail = { getPromotionDetail: LHttpAPI.getPromotionDetail };
/**
 * Left unwrapped here: the withdrawal dialog adds settling itself, because its check needs the
 * balance it was opened with.
 */
export const DPromotionWithdraw = { reqPromotionWithdraw: LHttpAPI.reqPromotionWithdraw };
export const DPromotionWithdrawMessage = { reqPromotionWithdrawMessage: LHttpAPI.reqPromotionWithdrawMessage };

/**
 * Used by both the income list and the message list.
 */
export const PAGE_SIZE = 20;

/** Under this key the device keeps how many withdrawal messages the list last had. */
export const SEEN_MESSAGE_COUNT = 'PromotionMessageNum';
