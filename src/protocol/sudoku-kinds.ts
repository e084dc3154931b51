/** The variant rules of a sudoku. */
export enum ESpecialMode {
  Normal = 0,
  SixDiagonal = 1,
  SixNoChance = 2,
  SixApposition = 3,
  NineNoHorse = 4,
  NineNoContinue = 5,
  NineConjoined = 6,
  NineDiagonal = 7,
  NineBendDiagonal = 8,
}

/** Mock-exam ranks. The ladder runs pink, yellow, blue, red, colour, whatever the numbers say. */
export enum ESudoExamRank {
  UNKNOW = -1,
  YELLOW_1 = 1,
  YELLOW_2 = 2,
  YELLOW_3 = 3,
  BLUE_1 = 11,
  BLUE_2 = 12,
  BLUE_3 = 13,
  RED_1 = 21,
  RED_2 = 22,
  RED_3 = 23,
  PINK_1 = 31,
  PINK_2 = 32,
  PINK_3 = 33,
  COLOR_1 = 41,
  COLOR_2 = 42,
  COLOR_3 = 43,
}

/** Level-exam ranks. */
export enum ESudoLevelExamRank {
  UNKNOW = -1,
  PINK_1 = 1,
  PINK_2 = 2,
  PINK_3 = 3,
  YELLOW_1 = 11,
  YELLOW_2 = 12,
  YELLOW_3 = 13,
  BLUE_1 = 21,
  BLUE_2 = 22,
  BLUE_3 = 23,
  RED_1 = 31,
  RED_2 = 32,
  RED_3 = 33,
  COLOR_1 = 41,
  COLOR_2 = 42,
  COLOR_3 = 43,
}

/** The size of a sudoku. A `Special` one takes its grid from its variant. */
export enum EGong {
  Special = 1,
  Four = 4,
  Six = 6,
  Nine = 9,
  Twelve = 12,
}
