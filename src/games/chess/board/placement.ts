import type { Point } from '#engine/stage.ts';
import {
  color_of_piece,
  ICColor,
  type Piece,
  piece_of_color_and_type,
  piece_type_from_char,
  piece_type_to_char,
  type_of_piece,
} from '#rules/chess/piece.ts';
import { type ChessPoint, coord2str, transPointToSquareByTs } from '#rules/chess/squares.ts';

export const SIZE = 8;
export const EMPTY_FEN = '8/8/8/8/8/8/8/8 w - - 0 1';

/** A grid point is column first and a chess point row first; this turns either into the other. */
export const transposed = ({ x, y }: Point): Point => ({ x: y, y: x });

export const squareName = ({ x, y }: ChessPoint) => coord2str(transPointToSquareByTs(x, y));

export const letterOf = (piece: Piece | undefined) =>
  piece ? piece_type_to_char(type_of_piece(piece), color_of_piece(piece) === ICColor.WHITE) : '';

/** The piece that a FEN letter names. */
export function pieceOf(letter: string): Piece | undefined {
  const type = letter.length === 1 ? piece_type_from_char(letter) : undefined;
  return type ? piece_of_color_and_type(letter < 'a' ? ICColor.WHITE : ICColor.BLACK, type) : undefined;
}
