import type { Point } from '#engine/stage.ts';
import { CCColor, CChessPIECE, getColorByCChessPiece, getPieceByCChessPiece } from '#rules/cchess/model.ts';

export const COLUMNS = 9;
export const ROWS = 10;
export const EMPTY_BOARD = '9/9/9/9/9/9/9/9/9/9';

/** In the order of the piece types. */
const LETTERS = 'KABNRCP';
/** An identity has three bits for telling pieces of one kind apart. */
const LAST_ORDINAL = 7;

/** Identities by row, then column. */
export type TypePoints = readonly (readonly CChessPIECE[])[];

/** The first piece of the kind that a FEN letter names. */
export function charToPiece(letter: string): CChessPIECE | undefined {
  const type = letter.length === 1 ? LETTERS.indexOf(letter.toUpperCase()) : -1;
  return type < 0 ? undefined : type * 16 + (LETTERS.includes(letter) ? 0 : 8);
}

export function cchessPieceToFenStr(piece: CChessPIECE = CChessPIECE.None): string {
  const letter = LETTERS.charAt(getPieceByCChessPiece(piece));
  return getColorByCChessPiece(piece) === CCColor.BLACK ? letter.toLowerCase() : letter;
}

export const cchessColorToFenStr = (color: CCColor) => (color === CCColor.RED ? 'w' : 'b');

/** The pieces of a FEN, numbered in reading order. What cannot be read, or lies off the board, is skipped. */
export function readPlacement(fen: string): { point: Point; piece: CChessPIECE }[] {
  const [placement = ''] = fen.split(' ', 1);
  const counts = new Map<CChessPIECE, number>();
  return placement.split('/', ROWS).flatMap((row, y) => {
    let x = 0;
    return [...row].flatMap((char) => {
      if (/\d/.test(char)) x += Number(char);
      const base = charToPiece(char);
      if (base === undefined || x >= COLUMNS) return [];
      const ordinal = counts.get(base) ?? 0;
      counts.set(base, ordinal + 1);
      return { point: { x: x++, y }, piece: base + Math.min(ordinal, LAST_ORDINAL) };
    });
  });
}

/** The whole FEN of a board on which `moves` moves have been made. @public */
export const pointsToFen = (points: TypePoints, color: CCColor, moves: number): string =>
  `${writePlacement(points)} ${cchessColorToFenStr(color)} - - 0 ${moves}`;

export function writePlacement(points: TypePoints): string {
  const rows = points.map((row) => row.map((piece) => cchessPieceToFenStr(piece) || '1').join(''));
  return rows.join('/').replace(/1+/g, (run) => String(run.length));
}
