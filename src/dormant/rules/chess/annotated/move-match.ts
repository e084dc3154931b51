/*
 * Turns the text of a chess move into the one move of a position that it describes. The text is
 * boiled down to a test on piece, origin, target and promotion, and the position's moves are
 * filtered through it. A result is given only when a single move remains, so an ambiguous text is
 * treated like an impossible one. The position must still be the one before the move, because the
 * side to move decides the colour of the pieces.
 */
import {
  ICColor,
  Piece,
  PieceType,
  pawn_of_color,
  piece_of_color_and_type,
  piece_type_from_char,
  piece_type_to_char,
  type_of_piece,
} from '#rules/chess/piece.ts';
import { ChessPGNMove } from '#rules/chess/replay.ts';
import { squareToString } from '#rules/chess/squares.ts';
import {
  move_from,
  move_is_castle,
  move_is_long_castle,
  move_is_short_castle,
  move_promotion,
  move_to,
} from '../bitboard/move.ts';
import type { SquarePosition } from '../bitboard/movegen-position.ts';
import { all_get_moves } from '../bitboard/offset-moves.ts';

export const NULL_MOVE_TEXT = '--';

/** The mover's piece for a letter, or -1. A small "b" is a file, not a bishop. */
export function charToPiece(whiteToMove: boolean, char: string): Piece | -1 {
  const type = char === 'b' ? PieceType.NO_PIECE_TYPE : piece_type_from_char(char);
  return type ? piece_of_color_and_type(whiteToMove ? ICColor.WHITE : ICColor.BLACK, type) : -1;
}

export function moveToUCIString({ from, to, promoteTo }: ChessPGNMove): string {
  // A move without promotion gets no letter and ends at its target square, as in c5d4.
  const letter = piece_type_to_char(type_of_piece(promoteTo ?? Piece.NO_PIECE));
  return squareToString(from) + squareToString(to) + ('qrbn'.includes(letter) ? letter : '');
}

function promotionPiece(pos: SquarePosition, move: number): Piece {
  return move_promotion(move) ? piece_of_color_and_type(pos.side_to_move(), move_promotion(move)) : Piece.NO_PIECE;
}

/** The test for the moves that a text may mean. Whatever the text leaves out matches anything. */
function matcherOf(pos: SquarePosition, text: string): (move: number) => boolean {
  // The back-reference demands the same character throughout, so O-O and 0-0 pass but O-0 does
  // not.
  if (/^([O0o])-\1$/.test(text)) return move_is_short_castle;
  if (/^([O0o])-\1-\1$/.test(text)) return move_is_long_castle;
  const white = pos.side_to_move() === ICColor.WHITE;
  const named = charToPiece(white, text.charAt(0));
  const rest = named === -1 ? text : text.slice(1);
  // A last character that is no piece letter gives -1, which is raised to NO_PIECE. A text without
  // a promotion letter therefore fits no promoting move.
  const promotion = Math.max(charToPiece(white, rest.slice(-1)), Piece.NO_PIECE);
  const [fromFile, toFile] = coordinates(rest, /[a-h]/);
  const [fromRank, toRank] = coordinates(rest, /[1-8]/);
  // No letter means a pawn, unless the origin is given in full: a8-a1 then fits whatever stands on
  // a8.
  const piece = named === -1 && !(fromFile && fromRank) ? pawn_of_color(pos.side_to_move()) : named;
  // An empty file or rank passes, since a string starts and ends with the empty string.
  const fits = (square: number, file: string, rank: string) =>
    squareToString(square).startsWith(file) && squareToString(square).endsWith(rank);
  // Castling answers to its own notation alone; a king move written with a target square never
  // selects it.
  return (move) =>
    !move_is_castle(move) &&
    (piece === -1 || pos.piece_on(move_from(move)) === piece) &&
    fits(move_from(move), fromFile, fromRank) &&
    fits(move_to(move), toFile, toRank) &&
    promotionPiece(pos, move) === promotion;
}

/** The origin's and the target's file, or their rank. One alone is the target's. */
function coordinates(text: string, kind: RegExp): [from: string, to: string] {
  // In "bd7" the files give b and d, while the single rank 7 goes to the target. In "cxd4" the x
  // makes the 4 a target rank at once.
  let from = '';
  let to = '';
  let separated = false;
  for (const char of text) {
    if (char === 'x' || char === '-') separated = true;
    if (!kind.test(char)) continue;
    if (separated || from) to = char;
    else from = char;
  }
  // With nothing found for the target, the lone character moves over from the origin.
  return to ? [from, to] : ['', from];
}

/** The one move that a text names; null when it names none or several. */
export function stringToMove(
  pos: SquarePosition,
  san: string,
  moves: readonly number[] = all_get_moves(pos),
): ChessPGNMove | null {
  if (san === NULL_MOVE_TEXT) return new ChessPGNMove(0, 0, Piece.NO_PIECE);
  let candidates = moves.filter(matcherOf(pos, san.replace('=', '').replace('+', '').replace('#', '')));
  // The x is consulted just to break a tie, so a capture written without it is still found.
  if (candidates.length > 1 && san.includes('x'))
    candidates = candidates.filter((move) => pos.piece_on(move_to(move)) !== Piece.EMPTY);
  const [move, rival] = candidates;
  // A second candidate is enough to make the text ambiguous.
  if (move === undefined || rival !== undefined) return null;
  return new ChessPGNMove(move_from(move), move_to(move), promotionPiece(pos, move));
}
