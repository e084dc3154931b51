import { GameOp } from '#protocol/operations.ts';

const { WS, LOGIN, HEART, QUICK_JOIN, CANCEL, GAME, MOVE, RESIGN, CHECK_GAME_END, AGAIN, CNF_AGAIN, LEAVE } = GameOp;
const ANY_GAME = [WS, LOGIN, HEART, QUICK_JOIN, CANCEL, GAME, MOVE, RESIGN, CHECK_GAME_END, AGAIN, CNF_AGAIN, LEAVE];
const BOARD_GAME = [...ANY_GAME, GameOp.SNAPSHOT];
const { CLUB_COME, CLUB_CREATE_RULE, CLUB_SEAT, CLUB_JOIN_DESK, CLUB_START_DESK, CLUB_AGAIN } = GameOp;

/** All that any server expects of a page from the search for a quick game to its rematch, reconnections included. */
export const EXPECTED_OPERATIONS: Record<string, readonly GameOp[]> = {
  cchess: BOARD_GAME,
  chess: BOARD_GAME,
  go: BOARD_GAME,
  gobang: BOARD_GAME,
  checkers: BOARD_GAME,
  club: [...BOARD_GAME, CLUB_COME, CLUB_CREATE_RULE, CLUB_SEAT, CLUB_JOIN_DESK, CLUB_START_DESK, CLUB_AGAIN],
  sudoku: [...ANY_GAME, GameOp.SUDO_WATCH],
};
