import type { GameRecord, PlayerRecord } from '../game.ts';
import type { GameKind, GameListType } from '../kinds.ts';

/** One way to be paired. Times are in seconds. */
export interface JoinRule {
  id: number;
  type: GameKind;
  /** A `GameGt`, or 5, 10 or 20 for the quick and friend games of that many minutes. */
  gt: number;
  gameTime: number;
  stepTime: number;
  preStepTime: number;
  awardTime: number;
  byoyomi: number;
  countdownCount: number;
  /** How many are playing under the rule. */
  gameNumber?: number;
  /** Coins: the ticket, and the stake won or lost. */
  tf?: number;
  bot?: number;
  /** Contests: the number of problems and of players. */
  qn?: number;
  mn?: number;
  /** On the first rule of a list: the life-and-death entry starts its contest at once. */
  opponent?: unknown;
  /** Sudoku: level index, age group, JSON text of the puzzle levels, and the bounds of rank or coins. */
  si?: number;
  ad?: number;
  le?: string;
  mic?: number;
  mac?: number;
}

/** The `tg` of a game that does not count. */
export const VOID_TAG = -4;

/** The `mode` of a listed sudoku game that was played alone against the clock. */
export const SPEED_ROW = 1;

/** What a sudoku history tells of one player. */
export interface SeatFigures {
  /** Coins or points won or lost. */
  score?: number;
  correctCount?: number;
  /** Speed games: the outcome's key, such as "complete", and the seconds used. */
  rt?: string;
  playTime?: number;
}

/** A player of a listed game. A history adds the long names, and `result` "胜", "负" or "和". */
export interface ListedPlayer extends PlayerRecord, SeatFigures {
  cnchessPositionRank?: string;
  chessPositionRank?: string;
  checkersPositionRank?: string;
  gobangPositionRank?: string;
}

/** A row of the live lists and of a history. */
export interface GameRow extends GameRecord {
  id: string;
  pp?: ListedPlayer[];
  /** When it began: the paging key `older` of a history, as `on` is of the electronic boards. */
  crt: number;
  on: number;
  /** When play began, where that was later. */
  stt?: number;
  /** Watchers. */
  rn: number;
  /** Stands before `tt`. */
  gameName?: string;
  rs?: string;
  mode?: number;
  /** 1 marks a bye. */
  state?: number;
}

export interface FavouriteRow extends Pick<SeatFigures, 'rt' | 'playTime'> {
  id: number;
  gameId: string;
  /** The title is the first of these three that is set. */
  gameName: string;
  tt?: string;
  event?: string;
  /** When it was collected: the paging key `older`. */
  crt: number;
  /** When it was played. */
  createAt: number;
  playerBlack: string;
  playerBlackRank: string;
  playerBlackAvatar?: string;
  playerWhite: string;
  playerWhiteAvatar?: string;
  playerWhiteRank: string;
  stp: number;
  /** The result code. Go sends words, and every game but gobang "平局" for a draw. */
  result?: string;
  tg: number;
  /** Sudoku: as in a history, with blue's and red's right digits. */
  mode?: number;
  bcorrectCount?: number;
  wcorrectCount?: number;
  /** 1 marks a bye. */
  state?: number;
}

/** The player's running competition game. */
export interface RunningMatch {
  title: string;
  roomCode: string;
  type: GameKind;
  showLayout?: number;
  /** Sudoku. */
  mode?: number;
  difficulty?: number;
  difficultyRule?: string;
}

export type RowOf<List extends GameListType> = List extends GameListType.chessbook ? FavouriteRow : GameRow;

declare module '#protocol/replies.ts' {
  interface Replies {
    reqJoinRule: JoinRule[];
    getMatching: RunningMatch | undefined;
    reqElecBoardList: GameRow[];
    reqGameListByNickName: GameRow[];
  }
}
