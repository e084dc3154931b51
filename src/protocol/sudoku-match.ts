import type { Id } from './endpoints/endpoint.ts';
import type { GameOp } from './operations.ts';
import type { ESpecialMode } from './sudoku-kinds.ts';

/** The field `md` of a sudoku game. A variant game is a `Duel` with a `specialMode`. */
export enum MatchMode {
  Duel = 0,
  Speed = 1,
  MoreSpeed = 2,
}

export interface PlayerProgress {
  playerId: string;
  /** Cells filled. */
  progressNumber: number;
}

/** Blue's (`b`) and red's (`w`) digits, one a cell with "0" for none, and their scores. */
export interface SudokuProgress {
  bmoveList?: string;
  wmoveList?: string;
  bscore?: number;
  wscore?: number;
  progressVOs?: PlayerProgress[];
}

/** A digit, its column and its row; `t` is the seconds left. */
export interface SudokuEntry {
  cmd: string;
  t?: number;
}

/** The board's digits, and the move list that led to them. */
export interface SudokuAnswer {
  answer: string;
  operation: string;
}

declare module '#protocol/game.ts' {
  interface GameSetup {
    md?: MatchMode;
    specialMode?: ESpecialMode;
    /** A match of several puzzles: the size, variant and score of each, joined by commas. */
    gongs?: string;
    specialModes?: string;
    scores?: string;
  }

  interface GameRecord {
    deskId?: Id;
    /** Coins: the stake and the ticket. */
    bot?: number;
    tf?: number;
    sudokuGameInfoDTO?: SudokuProgress;
    /** Seconds left. */
    surplusTime?: number;
    /** A match of several puzzles: the puzzles, joined by commas, and the move list of each. */
    books?: string;
    operations?: string[];
    /** Speed competitions: the round, and how many have handed in. */
    rotation?: number;
    submitCount?: number;
  }

  interface PlayerRecord {
    goldCoin?: number;
  }

  interface DGameMove extends Pick<SudokuProgress, 'bscore' | 'wscore'> {
    /** Sudoku: 0 for a right digit. */
    result?: number;
  }

  interface GameBodies {
    [GameOp.SUDO_SPEED_JOIN]: GameRecord;
    [GameOp.SUDO_SPEED_MOVE]: SudokuEntry;
    [GameOp.SUDO_CLEAR_MOVE]: SudokuEntry;
    [GameOp.SUDO_SPECIAL_MOVE]: SudokuEntry;
    [GameOp.SUDO_CANCEL_OPT]: Pick<SudokuProgress, 'bmoveList'>;
    [GameOp.SUDO_SPECIAL_MOVE_PROGRESS]: PlayerProgress[];
    [GameOp.SUDO_CONFIRM]: SudokuAnswer;
    [GameOp.SUDO_UPDATE_INFO]: SudokuAnswer;
    [GameOp.SUDO_SPEED_PLAYER_COUNT]: { submitCount?: number };
    [GameOp.MATCH_STATUS]: { state: number; competitionCode: string };
  }
}
