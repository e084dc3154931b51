/*
 * Ties each hall button to its screen, title and game kind, and game kinds back to buttons. One
 * constant table holds the facts per button and a second one maps kinds to buttons; the exported
 * lookup object reads both and keeps no state. It also lists the font loads a hall needs, as
 * functions for the caller to run.
 */
import { loader, type Resource } from '#engine/loader.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import type { ScreenName } from './registry.ts';

/** The lobby's hall buttons. */
export enum EHallBtnType {
  UNKNOW = 0,
  GO = 1,
  CCHESS = 2,
  CHESS = 3,
  COMPETITION = 4,
  NEWS = 5,
  TEACHING = 6,
  CHECKERS = 7,
  GOBANG = 8,
  SUDOKU = 9,
}

/** A hall without a game of its own counts as go's. */
const HALLS = {
  [EHallBtnType.UNKNOW]: { screen: '', kind: GameKind.go, title: '' },
  [EHallBtnType.GO]: { screen: 'HallGo', kind: GameKind.go, title: '围棋' },
  [EHallBtnType.CCHESS]: { screen: 'HallCChess', kind: GameKind.cchess, title: '象棋' },
  [EHallBtnType.CHESS]: { screen: 'ChessHall', kind: GameKind.chess, title: '国际象棋' },
  [EHallBtnType.COMPETITION]: { screen: 'HallCompetition', kind: GameKind.go, title: '赛事' },
  [EHallBtnType.NEWS]: { screen: 'HallNews', kind: GameKind.go, title: '资讯' },
  [EHallBtnType.TEACHING]: { screen: 'EducationHall', kind: GameKind.go, title: '课程' },
  [EHallBtnType.CHECKERS]: { screen: 'CheckersHall', kind: GameKind.checkers, title: '国际跳棋' },
  [EHallBtnType.GOBANG]: { screen: 'GoBangHall', kind: GameKind.gobang, title: '五子棋' },
  [EHallBtnType.SUDOKU]: { screen: 'SudokuHall', kind: GameKind.sudoku, title: '数独' },
} as const satisfies Record<EHallBtnType, { screen: ScreenName | ''; kind: PlayableKind; title: string }>;

/**
 * The type demands a button for every playable kind and leaves other kinds optional. Two kinds may
 * share a button, so going from kind to button and back can change the kind: gobang_exam gives
 * GOBANG, which gives gobang.
 */
const BUTTONS: Record<PlayableKind, EHallBtnType> & Partial<Record<GameKind, EHallBtnType>> = {
  [GameKind.go]: EHallBtnType.GO,
  [GameKind.cchess]: EHallBtnType.CCHESS,
  [GameKind.chess]: EHallBtnType.CHESS,
  [GameKind.checkers]: EHallBtnType.CHECKERS,
  [GameKind.gobang]: EHallBtnType.GOBANG,
  [GameKind.gobang_exam]: EHallBtnType.GOBANG,
  [GameKind.sudoku]: EHallBtnType.SUDOKU,
  [GameKind.sudokuSimulation]: EHallBtnType.SUDOKU,
};

const getTitle = (button: EHallBtnType): string => HALLS[button].title;

/** Art is vector and sound is synthesised, so all that a hall has to fetch is its lettering. */
function getResData(button: EHallBtnType): Resource[] {
  // Wraps the load in a function, so building the list fetches nothing until an entry is called.
  const brush = (text: string) => () => loader.font('Brush', text);
  const resources = [brush(getTitle(button)), brush('胜负和'), brush('快速对局排位赛好友对战人机')];
  if (button === EHallBtnType.CCHESS) resources.push(brush('楚河汉界将军吃'));
  return resources;
}

export const HallResLoad = {
  getTitle,
  getResData,
  // Called without a button it returns the empty screen name of UNKNOW, so callers must be ready
  // for a result that names no screen.
  getResSceneName: (button = EHallBtnType.UNKNOW) => HALLS[button].screen,
  // Kinds missing from the table fall back to go's button.
  getGameResType: (kind: GameKind): EHallBtnType => BUTTONS[kind] ?? EHallBtnType.GO,
  getGameType: (button: EHallBtnType): PlayableKind => HALLS[button].kind,
};

export interface PreloadData {
  button: EHallBtnType;
  done: () => unknown;
  failed?: () => unknown;
  portrait: boolean;
}
