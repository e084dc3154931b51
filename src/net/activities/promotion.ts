import { LHttpAPI } from '../http/api.ts';

/** Where the player's application to the partner programme stands. */
export const DPromotionStatus = { getChessAuthRank: LHttpAPI.getPromotionStatus };
