/*
 * Groups the certification requests for their callers. They are called on these objects, so `this`
 * is not LHttpAPI inside them.
 */
import { LHttpAPI } from '#net/http/api.ts';

export const DChessAuth = { getChessAuth: LHttpAPI.getChessAuth, reqChessAuth: LHttpAPI.reqChessAuth };
export const DChessAuthRank = { getChessAuthRank: LHttpAPI.getChessAuthRank };
export const DUploadChessAuth = { reqUploadChessAuth: LHttpAPI.reqUploadChessAuth };
