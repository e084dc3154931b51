/*
 * Request rows for clubs: listing and creating them, joining and leaving, members and their
 * approval, tables and game records. Reads are GET rows and changes are POST rows, both with
 * form-encoded fields. Most calls name the club by roomId, while the password and book calls name
 * a table by tableId and reqClubEditTable uses tableSerial beside roomId. None of the rows uses
 * ifSet, so a 0 is sent as 0 and only undefined drops a key.
 */
import { byRoom, byType, get, type Id, post } from './endpoint.ts';

/**
 * Serves the history row, which pages by type and names no club. All three arguments are numbers,
 * so a swapped pair would still compile.
 */
const kindPage = (type: number, page: number, size: number) => ({ type, page, size });
/**
 * Shared by the member, audit and game record lists, so a key changed here changes all three
 * requests.
 */
const clubPage = (roomId: Id, page: number, size: number) => ({ roomId, page, size });

/** Clubs. The three calls that halls and links make by themselves are among the social ones. */
export const clubEndpoints = {
  reqClubList: get('api/chessroom/list', (type: number, page: number) => ({ type, page })),
  reqMyClubs: get('api/chessroom/my/room', (type: number, range: number, page: number, size: number) => ({
    type,
    range,
    page,
    size,
  })),
  reqClubFee: get('api/chessroom/get/create/fee', byType),
  reqClubCreate: post('api/chessroom/create', byType),
  reqClubJoin: post('api/chessroom/join', (type: number, roomId: Id) => ({ type, roomId })),
  reqClubMembers: get('api/chessroom/room/members', clubPage),
  reqClubHistory: get('api/chessroom/room/record', kindPage),
  reqClubTables: get('api/chessroom/table/list', (roomId: Id, order: number | undefined, count: number) => ({
    order,
    roomId,
    count,
  })),
  reqClubTableFee: get('api/chessroom/get/table/fee', (playerId: string) => ({ playerId })),
  reqClubExit: post('api/chessroom/exit/or/dissolution', byRoom),
  reqClubEditTable: post(
    'api/chessroom/edit/room_table',
    (tableSerial: Id, roomId: Id, password: string, description: string) => ({
      tableSerial,
      password,
      description,
      roomId,
    }),
  ),
  reqClubPassword: post('api/chessroom/check/password', (tableId: Id, password: string) => ({ tableId, password })),
  reqClubInfo: get('api/chessroom/chess_room/info', byRoom),
  reqClubAuditList: get('api/chessroom/audit/list', clubPage),
  reqClubAuditSet: post('api/chessroom/audit/set', (roomId: Id, audit: number) => ({ roomId, audit })),
  reqClubAudit: post('api/chessroom/audit', (id: Id, status: number) => ({ status, id })),
  reqClubDelMember: post('api/chessroom/del/member', (playerId: string, roomId: Id) => ({ playerId, roomId })),
  reqClubGames: get('api/chessroom/game/record', clubPage),
  reqClubChooseBook: post('api/chessroom/choose/book', (tableId: Id, bookId: Id) => ({ tableId, bookId })),
  reqClubCheckedBook: get('api/chessroom/checked/book', (tableId: Id) => ({ tableId })),
};
