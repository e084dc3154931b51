/*
 * Describes requests as pairs of a path and a function that turns typed arguments into the fields
 * to send. The argument names double as field names through shorthand, so renaming one, even from
 * game_id to gameId, changes the request itself. Argument order matters as well, since many
 * neighbours share a type and the compiler would not notice a swap.
 */
import { byId, byType, get, type Id, ifSet, post, postJson } from './endpoint.ts';

/**
 * The part of a submission that differs from book to book. reqChessUploadBoard copies just these
 * three fields and adds the shared knowledgeName, playerColor and type to each: two books become
 * an array of two objects with the same three shared values, and an empty list becomes an empty
 * array.
 */
export interface SubmittedBook {
  bookId: Id;
  chessBook: string;
  id: Id;
}

/** Favourites, variations, the player's own books, puzzle submission and player certification. */
export const bookEndpoints = {
  reqAddFavorite: post('api/chessbook/add_favorite', (game_id: Id, type: number) => ({ game_id, type })),
  reqCancelFavorite: post('api/chessbook/cancel_favoritebook', (game_id: Id, type: number) => ({ game_id, type })),
  reqUploadTry: post('api/chessbook/upload_try', (game_id: Id, create_by: Id, step: number, content: string) => ({
    game_id,
    create_by,
    step,
    content,
  })),
  reqGetTry: get('api/chessbook/get_try', (book_id: Id) => ({ book_id })),
  getChessMyBoard: get('api/player/chessBook/list', (type: number, page: number, size: number) => ({
    type,
    page,
    size,
  })),
  reqChessBoardSeve: postJson(
    'api/player/chessBook/save',
    (type: number, title: string, chessBook: string, id?: Id) => ({ type, title, chessBook, id: ifSet(id) }),
  ),
  reqChessBoardDelete: get('api/player/chessBook/del', byId),
  reqChessBoardCopy: get('api/player/chessBook/copy', byId),
  getChessIssuePot: get('api/daily/player/knowledgePoint/list', byType),
  getChessIssueRecord: get('api/daily/player/list', (page: number, size: number, type: number) => ({
    page,
    size,
    type,
  })),
  reqChessUploadBoard: postJson(
    'api/daily/player/submitBook',
    (books: readonly SubmittedBook[], knowledgeName: string, playerColor: number, type: number) =>
      books.map(({ bookId, chessBook, id }) => ({ bookId, chessBook, id, knowledgeName, playerColor, type })),
  ),
  getChessAuthRank: get('api/playerCertification/getRank', byType),
  getChessAuth: get('api/playerCertification/getLastAuditStatus', byType),
  reqChessAuth: get('api/playerCertification/remindAuditStatus', byType),
  reqUploadChessAuth: postJson(
    'api/playerCertification/audit',
    (
      authType: number,
      certificatePic: string,
      idCard: string,
      mobile: string,
      name: string,
      rank: string,
      type: number,
    ) => ({ authType, certificatePic, idCard, mobile, name, rank, type }),
  ),
};
