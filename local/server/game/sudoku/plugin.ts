/*
 * Describes sudoku to the game server: its sides, join rules, accepted operations, samples and
 * setup. `initialState` supplies the state, and `rules` picks the class that then runs the table
 * on it.
 */
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import type { GamePlugin } from '../plugin.ts';
import { Duel } from './duel.ts';
import { figures } from './figures.ts';
import { SUDOKU_RULES } from './join-rules.ts';
import { Race } from './race.ts';
import { Speed } from './speed.ts';
import { BLUE, initialState, RED, type SudokuState } from './state.ts';

const LONGEST_LEVEL_TEXT = 40;

const sudoku: GamePlugin<SudokuState> = {
  kind: GameKind.sudoku,
  sideNames: { [BLUE]: '蓝', [RED]: '红' },
  firstColor: BLUE,
  joinRules: SUDOKU_RULES,
  wageredRoomTimes: [600, 900, 1200, 1800, 3600],
  operations: [
    GameOp.MOVE,
    GameOp.SUDO_WATCH,
    GameOp.SUDO_UPDATE_INFO,
    GameOp.SUDO_CONFIRM,
    GameOp.SUDO_SPECIAL_MOVE,
    GameOp.SUDO_SPECIAL_SUBMIT,
  ],
  samples: [
    { moves: [] },
    { moves: [], setup: { le: '3,4' } },
    { moves: [], setup: { specialMode: ESpecialMode.NineDiagonal } },
  ],
  replayed: true,
  watchedOnRequest: true,

  setupOf: ({ le }) => ({ md: MatchMode.Duel, le }),
  readSetup: (params) => ({ le: params.optionalText('le', LONGEST_LEVEL_TEXT) }),
  figures,
  initialState,
  rules(table) {
    // The order matters: a setup with a truthy `md` is played as `Speed` even if it also has a
    // `specialMode`. With neither, both players share the board of a `Duel`.
    const { md, specialMode } = table.game.terms.setup;
    if (md) return new Speed(table);
    return specialMode ? new Race(table) : new Duel(table);
  },
};

export default sudoku;
