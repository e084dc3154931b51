export enum MOVE_TYPE {
  NORMAL = 0,
  CLEAR = 1,
}

/** The board's tool. */
export enum TOUCH_TYPE {
  UNKNOW = 0,
  FILL_NUMBER = 1,
  FILL_RECORD = 2,
  FILL_TIP = 3,
  FILL_CLEAR = 4,
}

/** The input order. */
export enum OPT_TYPE {
  CELL_FIRST = 0,
  NUMBER_FIRST = 1,
}

/** The stored input order that lets the first touch or key choose. */
export const AUTO_ORDER = 2;

/** Whether a board lets its digits be cleared. All do. @public */
export enum CLEAR_TYPE {
  NORMAL = 0,
  NO_CLEAR = 1,
}

export enum CONFIRM_TYPE {
  NEED = 0,
  NOT_NEED = 1,
}

export enum CELL_TYPE {
  /** A cut-off corner of the conjoined grid. */
  NO = 0,
  EMPTY = 1,
  INIT = 2,
  USED = 3,
}

export enum CELL_COLOR {
  NORMAL = '1',
  SELECT = '2',
  RANGE = '3',
  EQUAL = '4',
  ERROR = '5',
}

export enum SUDOKU_NUM_COLOR {
  BLACK = 'b',
  /** @public */
  WHITE = 'w',
  RED = 'r',
  BLUE = 'bl',
}

/** How the game screen was entered: from the hall, a competition's arena or a seat table. */
export enum SUDOKU_UI_TYPE {
  NORMAL = 1,
  JJC = 2,
  SEAT = 3,
}

export const SUDOKU_LEVEL = [
  '初入江湖',
  '初窥门径',
  '崭露头角',
  '略有小成',
  '驾轻就熟',
  '炉火纯青',
  '出类拔萃',
  '技冠群雄',
  '出神入化',
  '登峰造极',
  '声名远杨',
  '名震乾坤',
] as const;

export enum SudokuColor {
  BLUE = 0,
  RED = 1,
  COLOR_NONE = 2,
}
