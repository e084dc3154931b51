import { LHttpAPI } from '#net/http/api.ts';

export const DChessMyBoard = { getChessMyBoard: LHttpAPI.getChessMyBoard };
export const DChessBoardSeve = { reqChessBoardSeve: LHttpAPI.reqChessBoardSeve };
export const DChessBoardDelete = { reqChessBoardDelete: LHttpAPI.reqChessBoardDelete };
export const DChessBoardCopy = { reqChessBoardCopy: LHttpAPI.reqChessBoardCopy };
export const DChessIssuePot = { getChessIssuePot: LHttpAPI.getChessIssuePot };
export const DChessIssueRecord = { gethessIssueRecord: LHttpAPI.getChessIssueRecord };
export const DChessUploadBoard = { reqChessUploadBoard: LHttpAPI.reqChessUploadBoard };
