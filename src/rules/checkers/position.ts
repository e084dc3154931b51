import type { Geometry } from './geometry.ts';
import { CK_COLOR, CK_PIECE, CK_PIECE_TYPE, ck_piece_of_color_and_type } from './model.ts';

/**
 * The room of one move record. Entry 0 is the index L of its last entry, 1 the start cell and 2 the piece.
 * A capture goes on with three entries a piece taken (its cell, its code, the landing cell).
 * Entry L - 1 is always the end cell and entry L the piece that stands there afterwards.
 */
export const MOVEL = 64;
/** L of a move that captures nothing. */
export const PLAIN = 4;

/** The pieces and the side to move, changed in place. */
export class Position {
  readonly board: Uint8Array;
  /** How many of each piece code stand on the board. */
  private readonly pieces = new Int8Array(8);

  private constructor(
    readonly geometry: Geometry,
    public playerColor: CK_COLOR,
  ) {
    this.board = new Uint8Array(geometry.cellCount).fill(CK_PIECE.INVALID);
    for (const cell of geometry.cells) this.board[cell] = CK_PIECE.EMPTY;
    this.pieces[CK_PIECE.EMPTY] = geometry.squareCount;
  }

  /** None for a text without its three fields. Items that name no square are skipped. */
  static fromFen(fen: string, geometry: Geometry): Position | undefined {
    const [side, white, black] = fen.split(':');
    if (white === undefined || black === undefined) return undefined;
    const position = new Position(geometry, side === 'W' ? CK_COLOR.WHITE : CK_COLOR.BLACK);
    for (const item of white.split(',')) position.placeItem(item, CK_COLOR.WHITE);
    for (const item of black.split(',')) position.placeItem(item, CK_COLOR.BLACK);
    return position;
  }

  count(piece: CK_PIECE): number {
    return this.pieces[piece] ?? 0;
  }

  /** Plays the record that starts at `at`. */
  apply(records: Uint8Array, at = 0): void {
    const last = at + (records[at] ?? 0);
    this.put(records[at + 1] ?? 0, CK_PIECE.EMPTY);
    this.put(records[last - 1] ?? 0, records[last] ?? 0);
    for (let i = at + 3; i < last - 1; i += 3) this.put(records[i] ?? 0, CK_PIECE.EMPTY);
    this.playerColor ^= 1;
  }

  revert(records: Uint8Array, at = 0): void {
    const last = at + (records[at] ?? 0);
    // The end cell first, since a capture may end where it began.
    this.put(records[last - 1] ?? 0, CK_PIECE.EMPTY);
    this.put(records[at + 1] ?? 0, records[at + 2] ?? 0);
    for (let i = at + 3; i < last - 1; i += 3) this.put(records[i] ?? 0, records[i + 1] ?? 0);
    this.playerColor ^= 1;
  }

  private put(cell: number, piece: CK_PIECE): void {
    const old = this.board[cell] ?? CK_PIECE.EMPTY;
    this.pieces[old] = this.count(old) - 1;
    this.pieces[piece] = this.count(piece) + 1;
    this.board[cell] = piece;
  }

  private placeItem(item: string, color: CK_COLOR): void {
    const bounds = item.split('-').map((part) => Number.parseInt(part.replace(/\D/g, ''), 10));
    const [first = Number.NaN, last = first] = bounds;
    const letters = item.replace(/[^A-Za-z]/g, '');
    const isKing = bounds.length === 1 && (letters === 'K' || letters === (color === CK_COLOR.WHITE ? 'WK' : 'BK'));
    const piece = ck_piece_of_color_and_type(color, isKing ? CK_PIECE_TYPE.KING : CK_PIECE_TYPE.PAWN);
    this.geometry.cells.forEach((cell, i) => {
      if (i + 1 >= first && i + 1 <= last) this.put(cell, piece);
    });
  }
}
