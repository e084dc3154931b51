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

/** The music that a screen asks for while it is on top. */
export enum BgmType {
  hall = 0,
  go = 1,
  cchess = 2,
  chess = 3,
  checkers = 4,
  gobang = 5,
  sudoku = 6,
  ignore = 7,
  no = 8,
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

/** `none` is for overlays that may lie over either kind of screen. */
export type ScreenMode = 'vertical' | 'horizontal' | 'none';
