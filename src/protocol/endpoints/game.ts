/*
 * Holds a table of paths for the kinds of game list, and request rows for records, ranks, join
 * rules, chat and hall services. The table stands apart from the rows: no row here reads it, so
 * code that lists games by kind has to take the path from it. Rows pass most values through
 * unchanged, and chessCollect_API adds a fixed book_kind of 4 that callers cannot alter.
 */
import { GameListType } from '../kinds.ts';
import { byId, byType, get, getJson, type Id, post } from './endpoint.ts';

/**
 * The satisfies check demands a path for each GameListType, so a new list type fails to compile
 * until it is added here. The as const keeps each path as a literal type: the entry for
 * GameListType.all is typed 'api/game/list', not string. Three paths are also written out in rows
 * below, 'api/game/my', 'api/game/history' and 'api/chessbook/chessbook_list', so a change to one
 * of them has to be made in both places.
 */
export const GAME_LIST_PATHS = {
  [GameListType.hot]: 'api/recommend/game',
  [GameListType.myActive]: 'api/game/my',
  [GameListType.all]: 'api/game/list',
  [GameListType.myHistory]: 'api/game/history',
  [GameListType.followed]: 'api/follow/list',
  [GameListType.liveRecommend]: 'api/live/index',
  [GameListType.liveAll]: 'api/live/list',
  [GameListType.myChessKifu]: 'api/game/history_my',
  [GameListType.chessbook]: 'api/chessbook/chessbook_list',
} as const satisfies Record<GameListType, string>;

/** Game lists, records, join rules and hall services. */
export const gameEndpoints = {
  reqElecBoardList: get('api/elecBoard/list', (older: Id | undefined, size: number, type: number) => ({
    older,
    size,
    type,
  })),
  reqGameListByNickName: getJson('api/game/nickName', (page: number, size: number, nickName: string, type: number) => ({
    page,
    size,
    nickName,
    type,
  })),
  getGameHistory_API: getJson('api/game/my'),
  chessHistory_API: getJson('api/game/history', byType),
  chessCollect_API: getJson('api/chessbook/chessbook_list', (pid: Id, type: number) => ({ type, book_kind: 4, pid })),
  getMatching: getJson('api/match/watch'),
  getGaming: get('api/game/getGaming'),
  checkRank: get('api/rank/check', byType),
  updateRank: post('api/rank/update', (rank: Id, type: number) => ({ rank, type })),
  getGameNotice: getJson('api/competition/announcement/detail', (gameId: Id, type: number) => ({ gameId, type })),
  reqGameExt: getJson('api/game/ext', (id: Id, type: number) => ({ id, type })),
  reqJoinRule: getJson('api/game/join_rule'),
  getJoinRuleId: getJson('api/game/getRule', (gameId: Id) => ({ gameId })),
  getGameRecord: getJson('api/game_record/find', (gameId: Id) => ({ gameId })),
  reqGameChat: getJson('api/im/game', (gameId: Id, type: number) => ({ gameId, type })),
  reqCompetitionAppeal: post('api/appeal/create', (gameId: Id, content: string) => ({ gameId, content })),
  reqGameBoardInof: get('api/player/query/props', byType),
  reqCChessClickNum: get('api/cnchess/certificate/count'),
  reqCChessReceiveClick: get('api/cnchess/certificate/click'),
  getGameAd: getJson('api/sudoku/game_ad', byType),
  getGameMarquee: getJson('api/sudoku/find_race_lamp', byType),
  getFindNumber: getJson('api/sudoku/find_number', (ruleId: Id, deskId: Id) => ({ ruleId, deskId })),
  getDailyTest: getJson('api/sudoku/daily/question/day', (day?: string) => ({ day: day || undefined })),
  getSuDokuTeach: get('api/video/list'),
  buySuDokuTeach: get('api/video/buy/video', byId),
};
