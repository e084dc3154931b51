/** The `code` of a socket message. */
export enum GameRespCode {
  SUCCESS = 1,
  FAIL = 2,
  /** Go: an occupied point, a suicide or a ko. */
  ILLEGAL_MOVE = 3,
  PLAYER_NOT_EXIST = 1002,
  PLAYER_NAME_EXIST = 1003,
  PLAYER_NICKNAME_EXIST = 1004,
  PLAYER_NOT_BIND = 1005,
  /** The connection is not logged in. */
  PLAYER_LOGIN = 1006,
  PLAYER_NOT_SEND = 1007,
  /** The server does not know the session key. */
  RELOAD_AES_KEY = 1008,
  TOKEN_EXPIRED = 1011,
  /** The game named by the group id has begun without the player, who can only watch it. */
  WATCH_ONLY = 1021,
  /** The request does not fit the game as it stands: the client should fetch it again. */
  OUT_OF_STEP = 2001,
  GAME_GONE = 3031,
  /** Go: the player has too few coins for the contest. */
  ENTRY_TOO_DEAR = 3074,
  /** The move is refused, and the player must wait before he tries another. */
  MOVE_HELD = 3062,
  /** The exam that the request names has been marked. */
  EXAM_OVER = 4006,
  /** A SNAPSHOT reply without news. */
  UNCHANGED = 8008,
  /** The sudoku game is over: only its recording can be had. */
  REPLAY_ONLY = 3041,
  TOO_FEW_COINS = 8304,
  /** A friend room is closed without a game. */
  ROOM_CLOSED = 8307,
  TOO_LATE_TO_CANCEL = 8317,
  /** Sudoku's own OUT_OF_STEP. */
  PUZZLE_OUT_OF_STEP = 8318,
  /** The search for an opponent cannot go on. */
  SEARCH_STOPPED = 9020,
  /** The message must be acknowledged by the player. */
  SYSTEM_TIP = 9025,
  /** A sudoku answer was not taken, and the game goes on. */
  ANSWER_REFUSED = 9028,
  ALREADY_APPEALED = 9203,
}

/** Answers to a socket login after which the client just stays logged out. */
export const LOGIN_REFUSED_CODES: readonly number[] = [9013, 9025];

export const RESP_CODE_TEXTS: ReadonlyMap<number, string> = new Map([
  [GameRespCode.PLAYER_NOT_BIND, '对不起，必须登录！'],
  [GameRespCode.PLAYER_LOGIN, '还在登录中！'],
  [GameRespCode.RELOAD_AES_KEY, '重新获取aes的key'],
]);
