import {
  BOARD_SQUARES,
  COORD_XY,
  DST,
  FILE_LEFT,
  FILE_X,
  IN_BOARD,
  MOVE,
  RANK_TOP,
  RANK_Y,
  SQUARE_FLIP,
  SRC,
} from './geometry.ts';
import type { CChessPointPair, ColumnFirstPoint, RowFirstPoint } from './model.ts';

// Functions whose name ends in 2 work on column-first points, their namesakes on row-first points.

export const START_BOARD = 'rnbakabnr/9/1c5c1/p1p1p1p1p/9/9/P1P1P1P1P/1C5C1/9/RNBAKABNR';
export const START_FEN = `${START_BOARD} w`;
/** The opening as rooms and saved games name it. Any side letter but "b" stands for red. */
export const FEN_DEFAULT = `${START_BOARD} r - - 0 1`;

/** FEN letters by piece code. */
export const FEN_PIECE = '        KABNRCP kabnrcp ';
export const X = 'ABCDEFGHI';
export const Y = '9876543210';
export const MIN_X = 0;
export const MAX_X = 9;
export const MIN_Y = 0;
export const MAX_Y = 9;

const TYPE_OF_LETTER = new Map(Object.entries({ K: 0, A: 1, B: 2, E: 2, N: 3, H: 3, R: 4, C: 5, P: 6 }));

/** The type of an upper-case FEN letter, or -1. */
export const CHAR_TO_PIECE = (letter: string) => TYPE_OF_LETTER.get(letter) ?? -1;
/** @public */
export const CHR = (code: number) => String.fromCharCode(code);
/** @public */
export const ASC = (text: string) => text.charCodeAt(0);

export function isNormalCChessPoint({ x, y }: RowFirstPoint | ColumnFirstPoint): boolean {
  return x >= MIN_X && x <= MAX_X && y >= MIN_Y && y <= MAX_Y;
}

/** Reads "A0"; anything unreadable gives (-1, -1). */
export function pgnPoint2CChessPoint2(text: string): ColumnFirstPoint {
  const point = { x: X.indexOf(text.charAt(0)), y: Y.indexOf(text.charAt(1)) };
  return text.length >= 2 && isNormalCChessPoint(point) ? point : { x: -1, y: -1 };
}

export function pgnPoint2CChessPoint(text: string): RowFirstPoint {
  const { x, y } = pgnPoint2CChessPoint2(text);
  return { x: y, y: x };
}

export function cchessPoint2PgnPoint(point: ColumnFirstPoint): string {
  return coordPosToMvpos2(point) < 0 ? '' : X.charAt(point.x) + Y.charAt(point.y);
}

/** The square of a point, or -1 off the board. */
export function coordPosToMvpos2(point: ColumnFirstPoint): number {
  const sq = COORD_XY(point.x + FILE_LEFT, point.y + RANK_TOP);
  return isNormalCChessPoint(point) && IN_BOARD(sq) ? sq : -1;
}

export const coordPosToMvpos = ({ x, y }: RowFirstPoint) => coordPosToMvpos2({ x: y, y: x });

export const mvpos2CoordPos = (sq: number): RowFirstPoint => ({ x: RANK_Y(sq) - RANK_TOP, y: FILE_X(sq) - FILE_LEFT });
export const mvpos2CoordPos2 = (sq: number): ColumnFirstPoint => ({
  x: FILE_X(sq) - FILE_LEFT,
  y: RANK_Y(sq) - RANK_TOP,
});
/** @public @alias */
export const mvpos2LeftTopXY = mvpos2CoordPos2;
/** The point as black sees it. */
export const mvpos2RightBottomXY = (sq: number) => mvpos2CoordPos2(SQUARE_FLIP(sq));

export const coordMv2EngineMv = (from: RowFirstPoint, to: RowFirstPoint) =>
  MOVE(coordPosToMvpos(from), coordPosToMvpos(to));
export const coordMv2EngineMv2 = (from: ColumnFirstPoint, to: ColumnFirstPoint) =>
  MOVE(coordPosToMvpos2(from), coordPosToMvpos2(to));

export const mvToCoord = (mv: number): CChessPointPair => ({
  first: mvpos2CoordPos(SRC(mv)),
  second: mvpos2CoordPos(DST(mv)),
});

/** @public */
export const getSqMap = () => new Map(BOARD_SQUARES.map((sq) => [JSON.stringify(mvpos2RightBottomXY(sq)), sq]));
/** @public */
export const getXYMap = () => new Map(BOARD_SQUARES.map((sq) => [sq, mvpos2RightBottomXY(sq)]));

/** Writes a move as "H2-E2". */
export function move2Iccs(mv: number): string {
  return [SRC(mv), DST(mv)].map((sq) => cchessPoint2PgnPoint(mvpos2CoordPos2(sq))).join('-');
}

/** @public */
export const pointToString = (row: number, column: number): string => cchessPoint2PgnPoint({ x: column, y: row });

/** Reads "A0" character by character: an unknown one gives -1. */
export function teachStringToPoint(text: string): ColumnFirstPoint | undefined {
  return text.length < 2 ? undefined : { x: X.indexOf(text.charAt(0)), y: Y.indexOf(text.charAt(1)) };
}

/** @public */
export function stringToPoint(text: string): RowFirstPoint | undefined {
  const point = teachStringToPoint(text);
  return point && { x: point.y, y: point.x };
}

/** Writes a move as "H2-E2". */
export const pointsToStringWithBar = (from: RowFirstPoint, to: RowFirstPoint): string =>
  move2Iccs(coordMv2EngineMv(from, to));

/** @public */
export const pointsToString = (from: RowFirstPoint, to: RowFirstPoint): string =>
  pointsToStringWithBar(from, to).replace('-', '');

/** Reads "H2E2"; any other text names no points. */
export function stringToPointPair(text: string): CChessPointPair | undefined {
  if (!/^([A-I]\d){2}$/.test(text)) return undefined;
  return { first: pgnPoint2CChessPoint(text), second: pgnPoint2CChessPoint(text.slice(2)) };
}

/** Reads "H2-E2", and "H2E2" too. */
export const stringWithBarToPointPair = (text: string) => stringToPointPair(text.replace('-', ''));

export function teachStringWithBarToPointPair(text: string): CChessPointPair<ColumnFirstPoint> | undefined {
  const pair = stringWithBarToPointPair(text);
  return pair && { first: { x: pair.first.y, y: pair.first.x }, second: { x: pair.second.y, y: pair.second.x } };
}

/** A move may come as "H2E2". */
export const withBar = (move: string): string => move.replace(/^(..)-?/, '$1-');

/** The moves among a record's tokens. One that names no two points could never be played, so it is skipped. */
export const playableMoves = (tokens: readonly string[]): string[] =>
  tokens.map(withBar).filter(stringWithBarToPointPair);

/** The move that "H2-E2" names, or 0. */
export function iccs2Move(text: string): number {
  const points = stringWithBarToPointPair(text);
  return points ? coordMv2EngineMv(points.first, points.second) : 0;
}
