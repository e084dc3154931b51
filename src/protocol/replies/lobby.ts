/** 0 in review, 1 an approved partner, 2 refused for the reason `des`. */
export interface PromotionStatus {
  status: number;
  des?: string;
}

/** The steps of the lobby's chain of pop-ups. */
export enum EHallWindow {
  UNKNOW = 0,
  SIGN = 1,
  NOTICE = 2,
  FLOAT = 3,
  ACTIVITY = 4,
  END = 999999,
}

export enum RecommendPlace {
  banner = 2,
  notices = 3,
}

export interface Recommendation {
  /** 0 is a web link, with `cover` and `link`; any other a competition, with `imgUrl` and `code`. */
  type: number;
  title?: string;
  cover?: string;
  link?: string;
  imgUrl?: string;
  code?: string;
  /** 1 for a series of competitions. */
  matchType?: number;
  templateUrl?: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqGameBoardInof: { piectNum: string; boardNum: string };
    getHallWindowSort: { sortList?: readonly EHallWindow[] } | null;
    reqMatchesRecommendList: readonly Recommendation[] | null;
    getUnReadMessage: { number: number };
    getFriendsMsgCount: { count: number };
    getActivityMsgCount: number;
    getPromotionStatus: PromotionStatus | null;
  }
}
