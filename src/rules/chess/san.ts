/*
 * Turns packed moves into standard algebraic notation and back, with a Position as context both
 * ways. Writing builds the bare text first, then plays the move on that same position to learn
 * whether it checks or mates, and takes it back. Apart from castling, reading splits the text with
 * one pattern and works backwards from the target square to a piece that could have come from
 * there; if it finds none, the result is undefined.
 */
import { BITS, PIECE_OFFSETS } from './constants.ts';
import { castlingMove, keepsKingSafe, legalMoves, pawnCapture } from './moves.ts';
import { flagsOf, fromOf, pack, pieceOf, promote, promotionOf, toOf } from './packed.ts';
import { color_of_piece, Piece, PieceType, piece_type_from_char, piece_type_to_char, type_of_piece } from './piece.ts';
import { forwardOf, type Position } from './position.ts';
import { CX, CY, coord2str, SQUARES } from './squares.ts';

const { NORMAL, CAPTURE, BIG_PAWN, EP_CAPTURE, KSIDE_CASTLE, QSIDE_CASTLE } = BITS;
const { NO_PIECE_TYPE, PAWN, KNIGHT, KING } = PieceType;
/**
 * The hint gives characters back when the target needs them: in "e4" it ends up empty, in "Nbd7"
 * it keeps "b", in "exd5" it keeps "e". With no end anchor, a trailing "+" or "#" is ignored.
 */
const SAN = /^([NBKRQ])?([a-h1-8][1-8]?)?(x)?([a-h][1-8])(?:=?([NBRQ]))?/;

export function writeSan(pos: Position, move: number): string {
  const text = bareSan(pos, move);
  // The bare text has to be ready by now, since its disambiguation lists the moves of the position
  // before this one.
  pos.make(move);
  let mark = '';
  if (pos.inCheck()) mark = legalMoves(pos).length === 0 ? '#' : '+';
  pos.undo();
  return text + mark;
}

function bareSan(pos: Position, move: number): string {
  const flags = flagsOf(move);
  if (flags & KSIDE_CASTLE) return 'O-O';
  if (flags & QSIDE_CASTLE) return 'O-O-O';
  const capture = flags & (CAPTURE | EP_CAPTURE) ? 'x' : '';
  const target = capture + coord2str(toOf(move));
  if (pieceOf(move) !== PAWN) return piece_type_to_char(pieceOf(move), true) + disambiguator(pos, move) + target;
  const promotion = promotionOf(move) ? `=${piece_type_to_char(promotionOf(move), true)}` : '';
  return (capture && coord2str(fromOf(move)).charAt(0)) + target + promotion;
}

/**
 * A rook on a1 with a rival on a5 writes "1", because the file does not tell them apart; with
 * rivals on both its file and its row it writes "a1".
 */
function disambiguator(pos: Position, move: number): string {
  const from = fromOf(move);
  const rivals = legalMoves(pos)
    .filter((other) => pieceOf(other) === pieceOf(move) && toOf(other) === toOf(move) && fromOf(other) !== from)
    .map(fromOf);
  if (rivals.length === 0) return '';
  const name = coord2str(from);
  if (!rivals.some((cell) => CX(cell) === CX(from))) return name.charAt(0);
  return rivals.some((cell) => CY(cell) === CY(from)) ? name : name.charAt(1);
}

/** Trusts recorded texts: it refuses what would damage the board, not everything illegal. */
export function readSan(pos: Position, text: string): number | undefined {
  if (text.startsWith('O-O')) return castlingMove(pos, text.startsWith('O-O-O') ? QSIDE_CASTLE : KSIDE_CASTLE);
  const [, letter, hint = '', capture, target = '', promotion] = SAN.exec(text) ?? [];
  const to = SQUARES[target];
  if (to === undefined || (pos.at(to) !== Piece.NO_PIECE && color_of_piece(pos.at(to)) === pos.side)) return undefined;
  if (letter) return readPieceMove(pos, piece_type_from_char(letter), hint, to);
  const move = capture ? readPawnCapture(pos, hint, to) : readPawnPush(pos, SQUARES[text.slice(0, 2)]);
  return move !== undefined && promotion ? promote(move, piece_type_from_char(promotion)) : move;
}

function readPieceMove(pos: Position, type: PieceType, hint: string, to: number): number | undefined {
  const captured = type_of_piece(pos.at(to));
  // Steps outward from the target, since these pieces move alike in both directions. A pinned
  // piece drops out at the king test, so a text without a hint still finds the one that may move.
  return (PIECE_OFFSETS[type] ?? [])
    .map((step) => (type === KNIGHT || type === KING ? to + step : pos.slide(to, step)))
    .filter((from) => pos.holds(from, pos.side, type) && coord2str(from).includes(hint))
    .map((from) => pack(from, to, captured ? CAPTURE : NORMAL, type, captured))
    .findLast((move) => keepsKingSafe(pos, move));
}

function readPawnCapture(pos: Position, file: string, to: number): number | undefined {
  // For a white exd5, d5 is 51 and the cell behind it 67, so the pawn is looked for on 66 and 68;
  // the letter e picks 68.
  const behind = to - forwardOf(pos.side);
  const from = [behind - 1, behind + 1].find((cell) => pos.holds(cell, pos.side, PAWN) && coord2str(cell)[0] === file);
  return from === undefined ? undefined : pawnCapture(pos, from, to);
}

function readPawnPush(pos: Position, to: number | undefined): number | undefined {
  if (to === undefined || pos.at(to) !== Piece.NO_PIECE) return undefined;
  const from = pos.slide(to, -forwardOf(pos.side));
  // A pawn found on e2 for e4 is two rows away and gets BIG_PAWN; one found farther off is
  // refused.
  const steps = Math.abs(CY(to) - CY(from));
  if (steps > 2 || !pos.holds(from, pos.side, PAWN)) return undefined;
  return pack(from, to, steps === 1 ? NORMAL : BIG_PAWN, PAWN, NO_PIECE_TYPE);
}
