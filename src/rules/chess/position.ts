import { seededRandom } from '../opponent.ts';
import { ATTACKS, attackBit, BITS, EMPTY, PIECE_OFFSETS } from './constants.ts';
import { capturedOf, flagsOf, fromOf, pieceOf, promotionOf, toOf } from './packed.ts';
import {
  color_of_piece,
  ICColor,
  opposite_color,
  Piece,
  PieceType,
  piece_of_color_and_type,
  type_of_piece,
} from './piece.ts';
import { CELLS, CX, CY, onBoard } from './squares.ts';

const { CAPTURE, BIG_PAWN, EP_CAPTURE, KSIDE_CASTLE, QSIDE_CASTLE } = BITS;

/** The bit of one castling right, in the order K, Q, k, q. */
export const rightOf = (side: ICColor, wing: number) => (wing === KSIDE_CASTLE ? 1 : 2) << (2 * side);
export const kingHome = (side: ICColor) => (side === ICColor.WHITE ? 116 : 4);
export const rookHome = (side: ICColor, wing: number) => kingHome(side) + (wing === KSIDE_CASTLE ? 3 : -4);
export const forwardOf = (side: ICColor) => (side === ICColor.WHITE ? -16 : 16);

/** The rights that end when a move starts or ends on a cell. */
const RIGHTS_AT = new Uint8Array(128);
for (const side of [ICColor.WHITE, ICColor.BLACK]) {
  for (const wing of [KSIDE_CASTLE, QSIDE_CASTLE]) RIGHTS_AT[rookHome(side, wing)] = rightOf(side, wing);
}

/** By 128 × piece + cell. The sum over 64 cells stays an exact integer, so it can be kept up move by move. */
const random = seededRandom(1);
const PLACEMENT_KEYS = Float64Array.from({ length: 16 * 128 }, (_, i) =>
  i < 128 ? 0 : Math.floor(random() * 2 ** 23) * 2 ** 23 + Math.floor(random() * 2 ** 23),
);

/** A move and the state before it. */
export interface HistoryEntry {
  readonly move: number;
  readonly rights: number;
  readonly epSquare: number;
  readonly halfMoves: number;
  readonly placement: number;
  readonly repeated: boolean;
  /** Kept because a FEN may give a side several kings, of which only one counts. */
  readonly whiteKing: number;
  readonly blackKing: number;
}

/** A chess position on the 0x88 board, with the packed moves that led to it. */
export class Position {
  /** Piece codes; NO_PIECE where empty. */
  readonly cells = new Uint8Array(128);
  readonly kings = Int8Array.of(EMPTY, EMPTY);
  side = ICColor.WHITE;
  rights = 0;
  epSquare = EMPTY;
  halfMoves = 0;
  moveNumber = 1;
  readonly history: HistoryEntry[] = [];
  /** Some position of the game has occurred three times; it stays so when play moves on. */
  repeated = false;
  private placement = 0;

  at(cell: number): Piece {
    return this.cells[cell] ?? Piece.NO_PIECE;
  }

  holds(cell: number, side: ICColor, type: PieceType): boolean {
    return this.cells[cell] === piece_of_color_and_type(side, type);
  }

  kingOf(side: ICColor): number {
    return this.kings[side] ?? EMPTY;
  }

  set(cell: number, piece: Piece): void {
    const old = this.at(cell);
    if (type_of_piece(old) === PieceType.KING && this.kingOf(color_of_piece(old)) === cell)
      this.kings[color_of_piece(old)] = EMPTY;
    if (type_of_piece(piece) === PieceType.KING) this.kings[color_of_piece(piece)] = cell;
    this.placement += (PLACEMENT_KEYS[piece * 128 + cell] ?? 0) - (PLACEMENT_KEYS[old * 128 + cell] ?? 0);
    this.cells[cell] = piece;
  }

  /** The first cell along a step that holds a piece or lies off the board. */
  slide(from: number, step: number): number {
    let cell = from + step;
    while (onBoard(cell) && this.cells[cell] === Piece.NO_PIECE) cell += step;
    return cell;
  }

  attacked(by: ICColor, cell: number): boolean {
    for (const jump of PIECE_OFFSETS[PieceType.KNIGHT] ?? [])
      if (this.holds(cell + jump, by, PieceType.KNIGHT)) return true;
    for (const step of PIECE_OFFSETS[PieceType.KING] ?? []) if (this.attackedAlong(by, cell, step)) return true;
    return false;
  }

  /** Whether the first piece seen from a cell along a step is one of `by`'s that attacks the cell. */
  attackedAlong(by: ICColor, cell: number, step: number): boolean {
    const from = this.slide(cell, step);
    const piece = this.at(from);
    if (piece === Piece.NO_PIECE || color_of_piece(piece) !== by) return false;
    const type = type_of_piece(piece);
    if (type === PieceType.PAWN && step * forwardOf(by) > 0) return false;
    return ((ATTACKS[from - cell + 119] ?? 0) & attackBit(type)) !== 0;
  }

  /** A side without a king is never in check. */
  inCheck(side = this.side): boolean {
    const king = this.kingOf(side);
    return king !== EMPTY && this.attacked(opposite_color(side), king);
  }

  /** Tests nothing. */
  make(move: number): void {
    const { side, rights, epSquare, halfMoves, placement, repeated } = this;
    const whiteKing = this.kingOf(ICColor.WHITE);
    const blackKing = this.kingOf(ICColor.BLACK);
    this.history.push({ move, rights, epSquare, halfMoves, placement, repeated, whiteKing, blackKing });
    const from = fromOf(move);
    const to = toOf(move);
    const flags = flagsOf(move);
    const piece = pieceOf(move);
    this.set(from, Piece.NO_PIECE);
    this.set(to, piece_of_color_and_type(side, promotionOf(move) || piece));
    if (flags & EP_CAPTURE) this.set(to - forwardOf(side), Piece.NO_PIECE);
    if (flags & (KSIDE_CASTLE | QSIDE_CASTLE)) this.shift(rookHome(side, flags), (from + to) >> 1);
    if (piece === PieceType.KING) this.rights &= ~(rightOf(side, KSIDE_CASTLE) | rightOf(side, QSIDE_CASTLE));
    this.rights &= ~((RIGHTS_AT[from] ?? 0) | (RIGHTS_AT[to] ?? 0));
    this.epSquare = flags & BIG_PAWN ? (from + to) >> 1 : EMPTY;
    this.halfMoves = piece === PieceType.PAWN || flags & CAPTURE ? 0 : halfMoves + 1;
    if (side === ICColor.BLACK) this.moveNumber++;
    this.side = opposite_color(side);
    this.repeated ||= this.earlierOccurrences() >= 2;
  }

  /** Gives the move taken back, if there is one. */
  undo(): number | undefined {
    const entry = this.history.pop();
    if (!entry) return undefined;
    const { move } = entry;
    const them = this.side;
    const side = opposite_color(them);
    const from = fromOf(move);
    const to = toOf(move);
    const flags = flagsOf(move);
    this.set(to, flags & CAPTURE ? piece_of_color_and_type(them, capturedOf(move)) : Piece.NO_PIECE);
    this.set(from, piece_of_color_and_type(side, pieceOf(move)));
    if (flags & EP_CAPTURE) this.set(to - forwardOf(side), piece_of_color_and_type(them, PieceType.PAWN));
    if (flags & (KSIDE_CASTLE | QSIDE_CASTLE)) this.shift((from + to) >> 1, rookHome(side, flags));
    this.side = side;
    this.rights = entry.rights;
    this.epSquare = entry.epSquare;
    this.halfMoves = entry.halfMoves;
    this.repeated = entry.repeated;
    this.kings[ICColor.WHITE] = entry.whiteKing;
    this.kings[ICColor.BLACK] = entry.blackKing;
    if (side === ICColor.BLACK) this.moveNumber--;
    return move;
  }

  insufficientMaterial(): boolean {
    let pieces = 0;
    let knights = 0;
    let bishops = 0;
    let darkBishops = 0;
    for (const cell of CELLS) {
      const type = type_of_piece(this.at(cell));
      if (type !== PieceType.NO_PIECE_TYPE) pieces++;
      if (type === PieceType.KNIGHT) knights++;
      if (type !== PieceType.BISHOP) continue;
      bishops++;
      darkBishops += (CX(cell) + CY(cell)) & 1;
    }
    if (pieces === 2 || (pieces === 3 && (knights === 1 || bishops === 1))) return true;
    return pieces === bishops + 2 && (darkBishops === 0 || darkBishops === bishops);
  }

  /** Every draw but stalemate. None of them needs a claim. */
  drawnByRule(): boolean {
    return this.halfMoves >= 100 || this.repeated || this.insufficientMaterial();
  }

  private shift(from: number, to: number): void {
    this.set(to, this.at(from));
    this.set(from, Piece.NO_PIECE);
  }

  private earlierOccurrences(): number {
    const { history } = this;
    let count = 0;
    for (let back = 4; back <= Math.min(this.halfMoves, history.length); back += 2) {
      const then = history[history.length - back];
      if (then?.placement === this.placement && then.rights === this.rights && then.epSquare === this.epSquare) count++;
    }
    return count;
  }
}
