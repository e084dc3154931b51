/** 0 in review, 1 an approved partner, 2 refused for the reason `des`. */
export interface PromotionStatus {
  status: number;
  des?: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqGameBoardInof: { piectNum: string; boardNum: string };
    getUnReadMessage: { number: number };
    getFriendsMsgCount: { count: number };
    getActivityMsgCount: number;
    getPromotionStatus: PromotionStatus | null;
  }
}
