import type { Random } from '../opponent.ts';

/** Piece types; the numbers are the engine's. */
export enum PIECE {
  KING = 0,
  ADVISOR = 1,
  BISHOP = 2,
  KNIGHT = 3,
  ROOK = 4,
  CANNON = 5,
  PAWN = 6,
  EMPTY = 7,
}

export enum CCColor {
  RED = 0,
  BLACK = 1,
  EMPTY = 2,
}

/** From the local player's side. @public */
export enum CCResult {
  UNKNOWN = 0,
  WIN = 1,
  DRAW = 2,
  LOSS = 3,
}

export enum CChessLevel {
  Level_Simple = 1,
  Level_Middle = 2,
  Level_Super = 3,
}

/** x is the row from black's back rank, y the column. `order` is never set: it only keeps the two kinds apart. */
export interface RowFirstPoint {
  readonly x: number;
  readonly y: number;
  readonly order?: 'row-first';
}

/** x is the column, y the row from black's back rank. */
export interface ColumnFirstPoint {
  readonly x: number;
  readonly y: number;
  readonly order?: 'column-first';
}

export interface CChessPointPair<Point = RowFirstPoint> {
  readonly first: Point;
  readonly second: Point;
}

/** One of the 32 pieces on a board view: 16 × type + 8 × side + index. Not the engine's piece code. */
export enum CChessPIECE {
  None = -1,
  R_KING = 0,
  R_ADVISOR1 = 16,
  R_ADVISOR2 = 17,
  R_BISHOP1 = 32,
  R_BISHOP2 = 33,
  R_KNIGHT1 = 48,
  R_KNIGHT2 = 49,
  R_ROOK1 = 64,
  R_ROOK2 = 65,
  R_CANNON1 = 80,
  R_CANNON2 = 81,
  R_PAWN1 = 96,
  R_PAWN2 = 97,
  R_PAWN3 = 98,
  R_PAWN4 = 99,
  R_PAWN5 = 100,
  B_KING = 8,
  B_ADVISOR1 = 24,
  B_ADVISOR2 = 25,
  B_BISHOP1 = 40,
  B_BISHOP2 = 41,
  B_KNIGHT1 = 56,
  B_KNIGHT2 = 57,
  B_ROOK1 = 72,
  B_ROOK2 = 73,
  B_CANNON1 = 88,
  B_CANNON2 = 89,
  B_PAWN1 = 104,
  B_PAWN2 = 105,
  B_PAWN3 = 106,
  B_PAWN4 = 107,
  B_PAWN5 = 108,
}

export const getPieceByCChessPiece = (piece: CChessPIECE): PIECE =>
  piece === CChessPIECE.None ? PIECE.EMPTY : piece >> 4;

export const getColorByCChessPiece = (piece: CChessPIECE): CCColor =>
  piece === CChessPIECE.None ? CCColor.EMPTY : (piece >> 3) & 1;

export const randomColor = (random: Random): CCColor => (random() >= 0.5 ? CCColor.BLACK : CCColor.RED);
/** @public */
export const reverseColor = (color: CCColor): CCColor => (color === CCColor.BLACK ? CCColor.RED : CCColor.BLACK);

const LEVEL_NAMES: Readonly<Record<number, string>> = {
  [CChessLevel.Level_Simple]: '简单',
  [CChessLevel.Level_Middle]: '中级',
  [CChessLevel.Level_Super]: '特级大师',
};

/** How the computer opponent is named on screen. */
export const CChessDataMgr = {
  getDiffcultShowContent: (level: number): string => LEVEL_NAMES[level] ?? '',
  getColor: (color: CCColor): string => ['红', '黑'][color] ?? '',
  getAITitle: (level: number): string => `人机对弈 ${CChessDataMgr.getDiffcultShowContent(level)}`,
  getAINickName: (): string => '枰澜象棋棋童',
};
