import { LHttpAPI } from '#net/http/api.ts';

export const DUploadPromotionAuth = { reqUploadPromotionAuth: LHttpAPI.reqUploadPromotionAuth };
export const DPromotionInfo = { getPromotionInfo: LHttpAPI.getPromotionInfo };
export const DPromotionMonthIncome = { getPromotionMonthIncome: LHttpAPI.getPromotionMonthIncome };
export const DPromotionDayIncome = { getPromotionDayIncome: LHttpAPI.getPromotionDayIncome };
export const DPromotionPoster = { getPromotionPoster: LHttpAPI.getPromotionPoster };
export const DPromotionProportion = { getPromotionProportion: LHttpAPI.getPromotionProportion };
export const DPromotionDetail = { getPromotionDetail: LHttpAPI.getPromotionDetail };
export const DPromotionWithdraw = { reqPromotionWithdraw: LHttpAPI.reqPromotionWithdraw };
export const DPromotionWithdrawMessage = { reqPromotionWithdrawMessage: LHttpAPI.reqPromotionWithdrawMessage };

export const PAGE_SIZE = 20;

/** Under this key the device keeps how many withdrawal messages the list last had. */
export const SEEN_MESSAGE_COUNT = 'PromotionMessageNum';
