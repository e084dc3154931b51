import type { Id } from '../endpoints/endpoint.ts';
import type { GameKind } from '../kinds.ts';

/** The `type` of a report about a private message. */
export const PRIVATE_CHAT_REPORT = 2;

export interface FriendEntry {
  playerId: string;
  nickName: string;
  avatar: string;
  /** 1 or 0, as is `onGaming`. */
  online: number;
  onGaming: number;
  gameType?: GameKind;
}

/** A player whom a search has found. */
export interface Friend extends FriendEntry {
  uid: string;
  friend: boolean;
}

export interface FriendsMsgUnRead {
  id: Id;
  avatar: string;
  nickName: string;
  content: string;
  createTime: number | string;
  sendPlayerid: string;
  receiveFriendsid: string;
  /** 1 once read. */
  state: number;
}

/** A conversation: its last message, under the other party's name and picture. */
export interface FriendsMsg extends FriendsMsgUnRead {
  /** How many of its messages are unread. */
  count: number;
}

/** Each game keeps its level under a key of its own. */
export const LEVEL_FIELDS = [
  'rank',
  'cnChessRank',
  'chessRank',
  'checkersRank',
  'gobangRank',
  'sudokuPositionRank',
] as const;

export type LevelField = (typeof LEVEL_FIELDS)[number];

export interface PlayedGame extends Partial<Record<LevelField, string | number>> {
  type: GameKind;
  competitionTotalGame?: number;
  competitionWinRate?: string;
}

export interface FriendDetail {
  base: { avatar: string; nickName: string; uid: string };
  playerInfoList?: readonly PlayedGame[] | null;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getFriendList_API: { list?: readonly FriendEntry[] } | null;
    getFriendApplyList_API: readonly FriendEntry[] | null;
    getSearchFriends: { list?: readonly Friend[] } | null;
    getFriendDetail: FriendDetail;
    getFriendsMsgList: readonly FriendsMsg[] | null;
    getFriendsMsgUnRead: readonly FriendsMsgUnRead[] | null;
    getReportMsg: readonly (number | string)[] | null;
  }
}
