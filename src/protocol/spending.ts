/** Where currency was spent or gained. Purchases send it, and bills give it back. */
export enum DMallSignScene {
  SOLVE = 0,
  COIN = 1,
  FRIEND_NEW_PLAYER = 2,
  FRIEND_PRIMARY = 3,
  FRIEND_INTERMEDIATE = 4,
  FRIEND_SENIOR = 5,
  BUY_VIDEO = 6,
  WATCH_GAME = 7,
  NOT_COMPETITION_GAME = 8,
  COMPETITION_GAME = 9,
  PASS_POINT = 10,
  FIVE_QUESTION = 11,
  REPLAY = 12,
  SITUATION = 13,
}
