import type { Id } from '../endpoints/endpoint.ts';
import type { GameRecord } from '../game.ts';
import type { GameKind } from '../kinds.ts';
import type { GameOp } from '../operations.ts';
import type {} from '../replies.ts';
import type { ChessBook } from './books.ts';

export type ClubKind = GameKind.cchess | GameKind.chess;
export type ClubSeat = 'LEFT' | 'RIGHT';

export const MAX_CLUB_TITLE = 12;
export const TABLE_PASSWORD_LENGTH = 6;
/** The `audit` of a club that takes members without review, and of a join that needed none. */
export const NO_REVIEW = 1;

/** What a table's rule may be, in seconds. */
export const CLUB_TIMES = {
  gameTime: [600, 900, 1200, 1800, 2700, 3600],
  stepTime: [60, 120, 180, 300, 600, 1200],
  awardTime: [3, 5, 10, 20, 30, 60],
} as const;

/** How many tables can be bought at once, and for how many days. */
export const TABLE_OFFERS = { counts: [1, 3, 10], days: [7, 30] } as const;

export enum ClubRange {
  joined = 0,
  owned = 1,
}

export enum TableStatus {
  free = 0,
  seated = 1,
  playing = 2,
}

/** The events of a membership. `approved` and `refused` are also the owner's two answers to a request. */
export enum ClubOp {
  applied = 0,
  approved = 1,
  joined = 2,
  left = 3,
  removed = 4,
  founded = 5,
  refused = 6,
  dissolved = 7,
}

export interface DClubInfo {
  roomId: Id;
  title: string;
  /** The owner's. */
  nickName: string;
  members: number;
  audit?: number;
}

export interface DClubRoomInfo {
  roomId: Id;
  title: string;
  notice?: string;
}

/** In seconds. `showType` is 1 with an increment and 0 without. */
export interface TableRule {
  gameTime: number;
  stepTime: number;
  awardTime: number;
  showType: number;
}

export interface DClubTableInfo extends Partial<TableRule> {
  /** The club's number. */
  roomId: Id;
  roomName?: string;
  tableId: Id;
  /** Its number in the club. */
  tableSerial: number;
  status: TableStatus;
  /** The running game, or the last one. */
  gameId?: string;
  playerIdLeft?: string;
  playerIdRight?: string;
  nickNameLeft?: string;
  nickNameRight?: string;
  /** Empty for a free seat. */
  avatarLeft?: string;
  avatarRight?: string;
  rankLeft?: string;
  rankRight?: string;
  leftSeatTime?: number;
  rightSeatTime?: number;
  /** 1 when he is ready. */
  playerLeftStatus?: number;
  playerRightStatus?: number;
  watchs?: number;
  /** It stands in the club's hall in place of the game's name. */
  description?: string;
  hasPassword?: boolean;
  /** For the owner's editor. Anybody else has the server check what he types. */
  password?: string;
  /** The name of who donated it, and the days that it has left. */
  provider?: string;
  leftDuration?: number;
}

export interface DClubTableList {
  freeTable?: number;
  tableVOList?: DClubTableInfo[];
}

export interface DClubMember {
  playerId: string;
  uid: string;
  avatar?: string;
  nickName: string;
  rank?: string;
  position?: string;
}

export interface DClubMemberList {
  members?: number;
  roomMemberVOS?: { list?: DClubMember[] };
}

/** A request to join. */
export interface DClubExamine {
  id: Id;
  avatar?: string;
  nickName: string;
  rank?: string;
}

export interface DClubHistory {
  op: ClubOp;
  /** Who did it. */
  fromPlayerId?: string;
  /** The nickname of the player concerned. */
  playerIdName?: string;
  title?: string;
  roomId: Id;
  createTime: number;
  /** "system" when the server dissolved an idle club. */
  opBy?: string;
}

/** A saved record that a table's game may begin from. */
export type DClubBookInfo = Pick<ChessBook, 'bookId' | 'title' | 'createTime' | 'updateTime'>;

export interface DClubGameRecord {
  gameId?: string;
  type: GameKind;
  startAt: number;
  playerWhite?: string;
  playerBlack?: string;
  /** The table's number. */
  deskId: number;
  resultStr: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqFindClubTable: DClubTableInfo | null;
    reqClubRole: { role: number };
    reqClubList: { list?: DClubInfo[] };
    reqMyClubs: { list?: DClubInfo[] };
    reqClubFee: { fee: number };
    reqClubTableFee: { fee: number };
    reqClubCreate: { roomId: Id; type: ClubKind };
    reqClubJoin: { audit?: number } | null;
    reqClubMembers: DClubMemberList;
    reqClubHistory: { list?: DClubHistory[] };
    reqClubTables: DClubTableList;
    reqClubInfo: DClubRoomInfo;
    reqClubAuditList: { list?: DClubExamine[] };
    reqClubGames: { list?: DClubGameRecord[] };
    reqClubCheckedBook: { bookId?: Id } | null;
  }
}

declare module '#protocol/game.ts' {
  interface GameBodies {
    [GameOp.CLUB_COME]: { roomRole: number };
    [GameOp.CLUB_SEAT]: { freeTable?: number; roomTableVO?: DClubTableInfo };
    [GameOp.CLUB_JOIN_DESK]: DClubTableInfo;
    [GameOp.CLUB_LEAVE_DESK]: { freeTable?: number };
    [GameOp.CLUB_CHANGE_NOTICE]: { notice?: string };
    [GameOp.CLUB_GAME_START]: GameRecord;
  }
}
