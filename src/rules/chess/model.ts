import type { Random } from '../opponent.ts';
import { DEFAULT_POSITION } from './constants.ts';
import { ICColor } from './piece.ts';

export const FEN_DEFAULT = DEFAULT_POSITION;

export enum ChessLevel {
  Level_Simple = 1,
  Level_Middle = 2,
  Level_Super = 3,
}

/** From the local player's side. */
export enum ChessResult {
  UNKNOWN = 0,
  WIN = 1,
  DRAW = 2,
  LOSS = 3,
}

/** From and to, as native square numbers. */
export interface ChessSquarePair {
  readonly first: number;
  readonly second: number;
}

export const randomColor = (random: Random) => (random() >= 0.5 ? ICColor.BLACK : ICColor.WHITE);
/** @public */
export const reverseColor = (color: ICColor) => (color === ICColor.BLACK ? ICColor.WHITE : ICColor.BLACK);

export function getResultByEndStr(result: string, player: ICColor, tag = ''): ChessResult {
  if (tag === '无效对局') return ChessResult.UNKNOWN;
  if (result === '1/2-1/2') return ChessResult.DRAW;
  if (result !== '1-0' && result !== '0-1') return ChessResult.UNKNOWN;
  return (result === '0-1') === (player === ICColor.BLACK) ? ChessResult.WIN : ChessResult.LOSS;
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
