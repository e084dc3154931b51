/*
 * The server requests of the book screens are grouped here under their own names. Most are passed
 * on unchanged from LHttpAPI; the upload is wrapped so that its outcome can be looked up.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { arrivedIf, settlingForm } from '#net/http/failure.ts';
import { MAX_SUBMITTED_BOOKS, ReviewState } from '#protocol/replies/books.ts';

export const DChessMyBoard = { getChessMyBoard: LHttpAPI.getChessMyBoard };
export const DChessBoardSeve = { reqChessBoardSeve: LHttpAPI.reqChessBoardSeve };
export const DChessBoardDelete = { reqChessBoardDelete: LHttpAPI.reqChessBoardDelete };
export const DChessBoardCopy = { reqChessBoardCopy: LHttpAPI.reqChessBoardCopy };
export const DChessIssuePot = { getChessIssuePot: LHttpAPI.getChessIssuePot };
export const DChessIssueRecord = { gethessIssueRecord: LHttpAPI.getChessIssueRecord };
export const DChessUploadBoard = {
  reqChessUploadBoard: settlingForm(LHttpAPI.reqChessUploadBoard, {
    // Takes the upload as arrived if the newest page holds the first book's text, still waiting
    // for review. The text is compared as it was sent, after any change of the side to move.
    readAgain: async ([first], _point, _side, type) =>
      arrivedIf(await LHttpAPI.getChessIssueRecord(1, MAX_SUBMITTED_BOOKS, type), ({ list }) =>
        list.some(({ chessBook, status }) => chessBook === first?.chessBook && status === ReviewState.waiting),
      ),
  }),
};
