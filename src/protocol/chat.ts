export enum ChatType {
  PRIVATE = 0,
  PUBLIC = 1,
  COMMENT = 2,
  GIFT = 3,
}

export enum MsgType {
  TEXT = 0,
  URL = 1,
  INVITE = 2,
  FRIENDS = 3,
  IN_ROOM = 4,
  GIF = 6,
}
