/*
 * Numbers the socket's operations and converts between these local numbers and the ones that
 * travel. A number on the wire holds the operation and the game kind together, so one operation
 * such as a move serves several kinds; one function joins the two and another splits them.
 * Listeners are addressed by an event name, which is looked up from the enum's own member names,
 * with a small table of exceptions. Renaming a member therefore also changes its event name,
 * unless the table lists it.
 */
import { RESP_CODE_TEXTS } from './codes.ts';
import { GameKind } from './kinds.ts';

/** The local numbers of the socket's operations. The server depends on every one of them, misspellings included. */
export enum GameOp {
  // Session, service and messages: sent without a game kind.
  LOGIN = 1,
  OFFLINE = 2,
  HEART = 3,
  SYNC_START = 4,
  WS = 7,
  OUT = 8,
  PERSON = 9,
  GIVE_GIFTS = 10,
  MSG = 201,
  LEVEL_UP = 202,
  PRIVATE_MSG = 203,
  NET_WORK_MSG = 204,
  CANCEL = 302,
  ONLINE = 401,
  /**
   * Shares 501 with `TEACH_TO_STUDENT_ANI` below. The enum's lookup from number to name keeps the
   * name declared last, so the event of 501 bears the live-class name, and the order of the two
   * decides this.
   */
  ONLINE_TIP = 501,

  // Game rooms.
  NEW = 1001,
  QUICK_JOIN = 1002,
  START = 1003,
  LIVE_START = 1004,
  INVITE = 1005,
  MOVE = 1006,
  GAME = 1007,
  RESIGN = 1008,
  RELOAD = 1009,
  DRAW = 1010,
  CNF_DRAW = 1011,
  DEL = 1012,
  CHECK_GAME_END = 1016,
  HIT_COUNT = 1017,
  GOBANG_CHANGE = 1018,
  HIT_POINT = 1019,
  COUNTING = 1022,
  CNF_COUNTING = 1023,
  FORCE_COUNTING = 1024,
  GAME_END = 1025,
  TERRITORY = 1026,
  REVIEW = 1027,
  JUDGE = 1028,
  LEAVE = 1030,
  CNF_INVITE = 1031,
  FIGHT_INVITE = 1032,
  SNAPSHOT = 1033,
  AGAIN = 1034,
  CNF_AGAIN = 1035,
  REFUSE_INVITE = 1036,
  FLEE = 1040,
  NEED_CNF_COUNTING = 1050,
  CNF_NEED_CNF_COUNTING = 1051,
  NONE = 1052,
  VIEW_COUNT = 1053,
  LIVE = 1054,
  LIVE_GAME_END = 1055,
  SMART_JUDGE = 1056,
  LIVE_TIME = 1057,
  SOLVE_TIME_OUT = 1058,
  JOIN_MATCH = 1080,
  MATCH_STATUS = 1082,
  MATCH_USER_ENTER_STATUS = 1083,
  JOIN_MATCH_ARRANGE = 1086,
  UNDO = 1090,
  CNF_UNDO = 1091,
  CONFIRM = 1099,
  SERVER_AI = 1100,
  AIGO = 2000,
  SYNC_DATA = 2001,
  STOP_SERVER_NOTICE = 2101,

  // Seat tables.
  JOIN_ROOM = 3001,
  LEAVE_ROOM = 3002,
  JOIN_TABLE = 3003,
  LEAVE_TABLE = 3004,
  DESK_CHANGE = 3005,
  PLAYER_READY = 3006,
  GAME_START = 3007,
  DESK_LIST_REFRESH = 3008,
  DESK_INFO = 3009,
  CHANGE_TABLE = 3010,
  ROOM_ONLIE = 3011,
  ROOM_CHANGE = 3012,
  TABLE_FAST_START = 3013,
  ROOM_INVITE = 3014,
  ROOM_INVITE_CNF = 3015,

  // Sudoku matches.
  SUDO_CLEAR_MOVE = 3101,
  SUDO_CONFIRM = 3102,
  SUDO_CANCEL_OPT = 3103,
  SUDO_UPDATE_INFO = 3104,
  SUDO_SPEED_MOVE = 3105,
  SUDO_SPEED_JOIN = 3106,
  SUDO_SPEED_PLAYER_COUNT = 3108,
  SUDO_WATCH = 3109,
  SUDO_SPECIAL_MOVE = 3120,
  SUDO_SPECIAL_MOVE_PROGRESS = 3121,
  SUDO_SPECIAL_SUBMIT = 3122,

  // Graded exams, sent with the exam's kind.
  EXAM_BEGIN = 4004,
  EXAM_QUESTION = 4005,
  EXAM_SUBMIT = 4006,
  EXAM_MOVE = 4007,
  EXAM_END = 4008,
  EXAM_RECONNECTION = 4009,
  EXAM_CREATE_AI = 4010,
  EXAM_THEORY_SUBMIT = 4011,
  ENDGAME_QUESTION = 4012,

  // Live classes.
  TEACH_TO_STUDENT_ANI = ONLINE_TIP,
  JOIN_ONLINE_CLASS = 5000,
  LEAVE_ONLINE_CLASS = 5001,
  START_ONLINE_CLASS = 5002,
  CLOSE_ONLINE_CLASS = 5003,
  OPEN_SIGIN = 5004,
  STUDENT_SIGIN = 5005,
  CHANGE_BLACK_BOARD = 5006,
  ONLINE_CLASS_INFO = 5007,
  CLASS_PK = 5008,
  CHANGE_STUDENT_STATE = 5009,
  LIVE_MOVE_PIECE = 5010,
  CLEAR_CHESS = 5011,
  CLEAR_MARK = 5012,
  TEACH_GAME_INFO = 5013,
  TEACH_GAME_OPTION = 5015,
  SIGN_INFO = 5016,
  LIVE_MESSAGE = 5017,
  BACK_MOVE = 5018,
  CONFIRM_SPEAK = 5019,
  CONDUCT_START = 5020,
  CONDUCT_END = 5021,
  CONDUCT_INVATE = 5022,
  STUDENT_PUSH = 5023,
  TEACH_VOTE = 5024,
  FIND_DROP_VOTE = 5025,
  END_DROP_VOTE = 5026,
  CONDIRM_VOTE = 5027,
  RECONN_SIGN = 5028,
  RECONN_VOTE = 5029,
  ONE_ANSWER = 5030,
  END_ONE_ANSWER = 5031,
  STUDENT_ONE_ANSWER = 5032,
  STUDENT_HAND_UP = 5033,
  START_MORE_HAND = 5034,
  END_MORE_HAND = 5035,
  SUBMIT_MORE_HAND = 5036,
  TEACH_FIND_MANUAL = 5037,
  STUDENT_OFF_MIC = 5038,
  CHANGE_BOARD = 5039,
  CLASS_TIME = 5040,
  CANCEL_CLASS_CLOSE = 5041,
  TEACH_ANI = 5042,
  ALLOW_HANDUP = 5044,
  ANSWER_CHECK = 5045,
  HAND_COUNT = 5046,
  CNCHESS_MOVE = 5047,
  CNCHESS_RESULT = 5048,
  CHESS_COME_BACK = 5049,
  CLASS_PK_END = 5050,
  CLASS_PK_STATUS = 5051,
  CLASS_RECORD_START = 5055,
  CLASS_RECORD_END = 5056,
  QUIT_JOB = 5057,
  TRY_QUESTION = 5058,
  CNCHESS_SET_MANUAL = 5060,
  TRY_START = 5061,
  TRY_END = 5062,
  RESTART_CLASS_PK = 5063,
  CLASS_PK_JUDGE = 5100,
  CNCHESS_INIT_BOARD = 5101,
  CHESS_INIT_BOARD = 5201,

  // Drawing lots for competition pairings.
  DRAW_LOTS_START = 8000,
  DRAW_LOTS_END = 8001,
  DRAW_LOTS_STATUS = 8002,
  DRAW_LOTS = 8003,

  // Clubs.
  CLUB_SEAT = 9000,
  CLUB_CREATE_RULE = 9001,
  CLUB_JOIN_DESK = 9002,
  CLUB_START_DESK = 9003,
  CLUB_BUY_DESK = 9004,
  CLUB_LEAVE_DESK = 9005,
  CLUB_COME = 9006,
  CLUB_CHANGE_NOTICE = 9007,
  CLUB_GAME_START = 9008,
  CLUB_AGAIN = 9009,

  /** Never on the wire: raised on the socket by the client itself. */
  GAME_NOTICE = 110086,
}

/**
 * Must stay above the number of any operation that travels, the highest being 9009. An operation
 * of 10000 or more would spill into the kind: 110086 would read back as kind 11, operation 86.
 */
const KIND_STRIDE = 10000;

/** Folds the game kind into the number that travels. */
export function localToSvrOp(op: GameOp, kind: GameKind = GameKind.unknown): number {
  // A move (1006) in Chinese chess (2) gives 1006 + 20000 = 21006. Without a kind the operation
  // travels unchanged.
  return op + KIND_STRIDE * kind;
}

/**
 * The quotient is the kind and the remainder the operation: 6014004 gives 601 and 4004. Neither is
 * checked against its enum, so an unknown number comes out typed as if it were known;
 * `isMessageOp` tells whether the operation exists.
 */
export function svrToLocalOp(wire: number): { game: GameKind; op: GameOp } {
  return { game: Math.floor(wire / KIND_STRIDE), op: wire % KIND_STRIDE };
}

/** The operations whose messages reach listeners. Heartbeats stay inside the socket. */
export type MessageOp = Exclude<GameOp, GameOp.HEART | GameOp.GAME_NOTICE>;

/**
 * Looked up by number before the member's own name, so `JOIN_MATCH` gives `GameOp.JOINMATCH`. A
 * text here must not equal another member's name, or two operations would share one event.
 */
const RENAMED_EVENTS: Partial<Record<GameOp, string>> = {
  [GameOp.JOIN_MATCH]: 'JOINMATCH',
  [GameOp.SUDO_SPECIAL_SUBMIT]: 'SUDO_SPECIAL_CONFIRM',
  [GameOp.TEACH_GAME_INFO]: 'GAME_INFO',
  [GameOp.CLUB_CHANGE_NOTICE]: 'CLUB_CHANGE_INFO',
};

/** Stands for the event name of any one operation. Real names come only from `FConst.gameEvent`. */
export type MessageEventName = 'GameOp.<operation>';

function eventName(op: GameOp.GAME_NOTICE): 'GameOp.GAME_NOTICE';
function eventName(op: MessageOp): MessageEventName;
/**
 * Has to come last: the compiler takes the first overload that fits, and an enum member is also a
 * number, so placed earlier it would add `undefined` to the result for known operations.
 */
function eventName(op: number): string | undefined;
function eventName(op: GameOp): string | undefined {
  // A numeric enum also has its numbers as keys, so `in` is false for a number that no member has.
  return op in GameOp && op !== GameOp.HEART ? `GameOp.${RENAMED_EVENTS[op] ?? GameOp[op]}` : undefined;
}

export function isMessageOp(op: number): op is MessageOp {
  // `GAME_NOTICE` has an event name but is refused here, since it does not come from the server.
  return op in GameOp && op !== GameOp.HEART && op !== GameOp.GAME_NOTICE;
}

/**
 * `get` reads like a map's but works the name out on each call, giving `undefined` for heartbeats
 * and unknown numbers.
 */
export const FConst = {
  gameEvent: { get: eventName },
  Code: RESP_CODE_TEXTS,
};
