/** Whose messages are asked for: the lobby's or a hall's. @public */
export enum UIMessageType {
  HALL = 0,
  GO = 1,
  CCHESS = 2,
  CHESS = 3,
  TEACHLIVE = 4,
  CHECKERS = 6,
  GOBANG = 7,
}

/** The `type` of an entry in the message lists. Its `data` is JSON text with the keys named here. */
export enum ESystemMessage {
  UNKNOW = 0,
  /** `title` and `createAt`, as has `SYSTEM`. */
  MSG = 1,
  /** `content` and `createAt`. */
  FEEDBACK = 2,
  /** `content` and `judgeTime`. */
  STATE = 3,
  SYSTEM = 4,
}

/** The `type` inside an entry's data. */
export enum ENoticeType {
  /** A tap opens the lobby's announcement. */
  HALL_NOTICE = 8,
}
