// Inside the rules a move is one integer, so that listing and searching moves allocates nothing.
import { BITS, FCColor, type RawMove } from './constants.ts';
import { ICColor, type PieceType, piece_type_from_char, piece_type_to_char } from './piece.ts';

/**
 * From the lowest bit: 7 bits each for from, to and flags, then 3 each for piece and captured,
 * with the promotion from bit 27 up. From 100 to 68 starts as 100 + 68 * 128 = 8804.
 */
export const pack = (from: number, to: number, flags: number, piece: PieceType, captured: PieceType) =>
  from | (to << 7) | (flags << 14) | (piece << 21) | (captured << 24);
/**
 * Bits are only added, so the move must not carry a promotion yet.
 */
export const promote = (move: number, type: PieceType) => move | (BITS.PROMOTION << 14) | (type << 27);

export const fromOf = (move: number) => move & 127;
export const toOf = (move: number) => (move >> 7) & 127;
export const flagsOf = (move: number) => (move >> 14) & 127;
export const pieceOf = (move: number): PieceType => (move >> 21) & 7;
export const capturedOf = (move: number): PieceType => (move >> 24) & 7;
/**
 * The top field needs no mask: a piece type is at most 6, which leaves the sign bit clear.
 */
export const promotionOf = (move: number): PieceType => move >> 27;

export const sideOf = (color: FCColor) => (color === FCColor.WHITE ? ICColor.WHITE : ICColor.BLACK);
export const colorOf = (side: ICColor) => (side === ICColor.WHITE ? FCColor.WHITE : FCColor.BLACK);

export function toRaw(move: number, side: ICColor): RawMove {
  // No piece is a blank in the letter table, trimmed here to an empty string.
  const letter = (type: PieceType) => piece_type_to_char(type).trim();
  return {
    color: colorOf(side),
    from: fromOf(move),
    to: toOf(move),
    flags: flagsOf(move),
    piece: letter(pieceOf(move)),
    promotion: letter(promotionOf(move)),
    captured: letter(capturedOf(move)),
  };
}

export function fromRaw({ from, to, flags, piece, captured, promotion }: RawMove): number {
  const move = pack(from, to, flags, piece_type_from_char(piece), piece_type_from_char(captured));
  return flags & BITS.PROMOTION ? promote(move, piece_type_from_char(promotion)) : move;
}
