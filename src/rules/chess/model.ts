import { DEFAULT_POSITION } from './constants.ts';

export const FEN_DEFAULT = DEFAULT_POSITION;

export enum ChessLevel {
  Level_Simple = 1,
  Level_Middle = 2,
  Level_Super = 3,
}

/** From and to, as native square numbers. */
export interface ChessSquarePair {
  readonly first: number;
  readonly second: number;
}

const LEVEL_NAMES: Readonly<Record<number, string>> = {
  [ChessLevel.Level_Simple]: '简单',
  [ChessLevel.Level_Middle]: '中级',
  [ChessLevel.Level_Super]: '特级大师',
};

/** How the computer opponent is named on screen. */
export const ChessDataMgr = {
  getDiffcultShowContent: (level: number): string => LEVEL_NAMES[level] ?? '',
  getAITitle: (level: number): string => `人机对弈 ${ChessDataMgr.getDiffcultShowContent(level)}`,
  getAINickName: (): string => '枰澜国象棋童',
};
