export { BgmType } from '#core/sound/audio.ts';

import { GameKind, type PlayableKind } from '#protocol/kinds.ts';

/** The display layers, lowest first. */
export enum UILayer {
  min = 0,
  bg = 1,
  /** The splash screen and the lobby. */
  scene = 2,
  /** Full-screen pages. */
  sceneTop = 3,
  dialog = 4,
  guideMask = 5,
  /** Wait boxes and question boxes. */
  notice = 6,
  toast = 7,
  /** The maintenance notice and the hall preloader. */
  max = 8,
}

/** How firmly a screen holds the player, the firmest last. */
export enum Hold {
  none = 0,
  /** A search, or a round that begins here: a game is on its way. */
  search = 1,
  /** A club's seat or a capture level. He can leave it for something else, if he agrees. */
  place = 2,
  /** A rival or an exam waits for him. */
  game = 3,
}

export enum EAnimType {
  default = 0,
  left = 1,
  right = 2,
  bottom = 3,
}

/** The screens of one game or competition flow, which close together. */
export enum uiCreateGroup {
  match = 'match',
  go = 'go',
  chess = 'chess',
  cnchess = 'cnchess',
  teach_game = 'teach_game',
  class_pk = 'class_pk',
  checkers = 'checkers',
  checkers64 = 'checkers64',
  gobang = 'gobang',
  sudoku = 'sudoku',
}

export const GAME_GROUPS: Record<PlayableKind, uiCreateGroup> = {
  [GameKind.go]: uiCreateGroup.go,
  [GameKind.cchess]: uiCreateGroup.cnchess,
  [GameKind.chess]: uiCreateGroup.chess,
  [GameKind.checkers]: uiCreateGroup.checkers,
  [GameKind.gobang]: uiCreateGroup.gobang,
  [GameKind.sudoku]: uiCreateGroup.sudoku,
};

/** `none` is for overlays that may lie over either kind of screen. */
export type ScreenMode = 'vertical' | 'horizontal' | 'none';
