/** The axis along which everything is split. Exam and practice kinds only label a player's unfinished game. */
export enum GameKind {
  unknown = 0,
  go = 1,
  cchess = 2,
  chess = 3,
  checkers = 6,
  gobang = 7,
  sudoku = 8,
  eat = 103,
  checkers_exam = 601,
  checkers_daily = 602,
  checkers_endgame = 603,
  gobang_exam = 701,
  gobang_simulation = 702,
  sudokuExam = 801,
  sudokuSimulation = 802,
  sudokuExamLevel = 803,
  /** Selects the player's own competitions in the competition lists. */
  mine = 10086,
}

/** The six kinds that have a hall, a manager and a range of socket operations. */
export const PLAYABLE_KINDS = [
  GameKind.go,
  GameKind.cchess,
  GameKind.chess,
  GameKind.checkers,
  GameKind.gobang,
  GameKind.sudoku,
] as const;

export type PlayableKind = (typeof PLAYABLE_KINDS)[number];

export function isPlayableKind(kind: unknown): kind is PlayableKind {
  return PLAYABLE_KINDS.some((playable) => playable === kind);
}

/** How a game was started: the field `gt` of its record. */
export enum GameGt {
  FAST = 0,
  RANK = 1,
  UNKNOW = 2,
  MATCH = 3,
  FRIEND = 4,
  SERVER_AI = 11,
  CLUB = 40,
  GOLD = 101,
  SOLVE = 102,
}

/** Which games the game-list request lists. */
export enum GameListType {
  hot = 0,
  myActive = 1,
  all = 2,
  myHistory = 3,
  followed = 4,
  liveRecommend = 5,
  liveAll = 6,
  myChessKifu = 7,
  chessbook = 8,
}

/** The kind of room the player is in. */
export enum RoomType {
  UNKNOW = 0,
  /** Against the computer on the phone. */
  AI = 1,
  CREATE = 2,
  FAST = 3,
  JOIN = 4,
  OBSERVAL = 5,
  MATCH = 6,
  RANK = 7,
  CLUB_VS = 40,
  GOLD = 101,
  SOLVE = 102,
  SERVER_AI = 1001,
}

/** Which levels of a challenge are asked for. */
export enum PassType {
  NORMAL = 0,
  /** Sudoku's fast levels. */
  QUICK = 1,
}
