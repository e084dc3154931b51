/** The longest texts, in UTF-16 units. An emoji counts as its code. */
export const MAX_TITLE_NUM = 36;
export const MAX_TEXT_NUM = 300;
export const MAX_CHAR_NUM = 140;
export const MAX_POST_PHOTOS = 4;

/** The report `type` of a reply. */
export const FORUM_REPORT = 3;
/** The `forumState` of a post that is gone, and of its replies. */
export const POST_DELETED = -1;
/** The one permission that lets a player publish. */
export const MAY_POST = 1;

export enum PostOrder {
  newestPost = 0,
  newestReply = 1,
}

export enum ReplyOrder {
  time = 0,
  popularity = 1,
}

export enum LikeType {
  like = 1,
  takeBack = 2,
}

/** A player's own lists. */
export enum EBBSMyself {
  /** His posts. */
  SEND = 0,
  /** His replies. */
  POST = 1,
  /** Replies to him. */
  MSG = 2,
}

/** Milliseconds, or a date text. */
export type ForumTime = number | string;

export interface DBBSPageItem {
  id: number;
  title: string;
  content: string;
  nickName: string;
  avatar?: string;
  replyNum: number;
  sendTime: ForumTime;
  /** 1 is pinned, 0 ordinary. */
  top: number;
  /** In the detail only: each photo's address, escaped and followed by a comma. */
  url?: string;
  /** In a player's own lists only. */
  forumState?: number;
}

export interface DBBSReply {
  id: number;
  forumId: number;
  playerId: string;
  nickName: string;
  avatar?: string;
  content: string;
  createTime: ForumTime;
  /** The number of likes. */
  fabulous?: number;
  /** Stands for the number of likes where it is not 0. */
  replyNum?: number;
  /** 1 when the asking player has liked it. */
  liked?: number;
  /** The post's title and state, in a player's own lists only. */
  title?: string;
  forumState?: number;
}

export type ForumPage<Row> = { list?: readonly Row[] | null } | undefined;

declare module '#protocol/replies.ts' {
  interface Replies {
    getBBSList: ForumPage<DBBSPageItem>;
    getBBSPostDetail: DBBSPageItem | undefined;
    getBBSReplyPageList: ForumPage<DBBSReply>;
    getBBSReplyList: ForumPage<DBBSPageItem | DBBSReply>;
    getBBSLikeStats: number | undefined;
    getBBSPublish: unknown;
    getBBSReply: unknown;
    /** The reply's new number of likes. */
    getBBSLike: number;
  }
}
