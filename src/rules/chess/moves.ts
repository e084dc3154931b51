/*
 * Lists the moves of the side to move as packed integers. MoveList walks the source cells, gathers
 * what the pieces there can reach and, if asked, drops moves that leave the own king attacked.
 * That test plays a move on the shared Position and takes it back, so the position ends as it
 * began.
 */
import { BITS, EMPTY, PIECE_OFFSETS, RANK_1, RANK_2, RANK_7, RANK_8, RAYS } from './constants.ts';
import { flagsOf, fromOf, pack, promote, toOf } from './packed.ts';
import { color_of_piece, ICColor, opposite_color, Piece, PieceType, type_of_piece } from './piece.ts';
import { forwardOf, kingHome, type Position, rightOf, rookHome } from './position.ts';
import { CELLS, CY, onBoard } from './squares.ts';

const { NORMAL, CAPTURE, BIG_PAWN, EP_CAPTURE, KSIDE_CASTLE, QSIDE_CASTLE } = BITS;
const { NO_PIECE_TYPE, PAWN, KNIGHT, BISHOP, ROOK, QUEEN, KING } = PieceType;
const PROMOTIONS = [QUEEN, ROOK, BISHOP, KNIGHT];
/** Enough for any board that a FEN can describe. */
const MAX_MOVES = 512;

/** Castling as far as the pieces go: king and rook at home with nothing between. Rights and attacks are not asked. */
export function castlingMove(pos: Position, wing: number): number | undefined {
  const king = kingHome(pos.side);
  const rook = rookHome(pos.side, wing);
  const step = Math.sign(rook - king);
  // The slide stops at the first piece, so it meets the rook only across empty cells. White's king
  // side runs from 116 over 117 and 118 to 119.
  const ready = pos.holds(king, pos.side, KING) && pos.holds(rook, pos.side, ROOK) && pos.slide(king, step) === rook;
  return ready ? pack(king, king + 2 * step, wing, KING, NO_PIECE_TYPE) : undefined;
}

/** A pawn's capture onto a cell, if there is something to take. A FEN may name an en-passant square with no pawn. */
export function pawnCapture(pos: Position, from: number, to: number): number | undefined {
  const target = pos.at(to);
  if (target !== Piece.NO_PIECE)
    return color_of_piece(target) === pos.side ? undefined : pack(from, to, CAPTURE, PAWN, type_of_piece(target));
  // The pawn to be taken stands one step behind the target as the mover sees it: for White moving
  // to 35, on 35 + 16 = 51.
  const passed = to === pos.epSquare && pos.holds(to - forwardOf(pos.side), opposite_color(pos.side), PAWN);
  return passed ? pack(from, to, EP_CAPTURE, PAWN, PAWN) : undefined;
}

export function keepsKingSafe(pos: Position, move: number): boolean {
  // Read before the move is made, since make passes the turn and the check to test is the mover's.
  const { side } = pos;
  pos.make(move);
  const safe = !pos.inCheck(side);
  pos.undo();
  return safe;
}

/** A reusable buffer of packed moves. */
export class MoveList {
  readonly moves = new Int32Array(MAX_MOVES);
  length = 0;

  constructor(private readonly pos: Position) {}

  /**
   * Each call overwrites the previous list. Without the legal test, moves that expose the king
   * stay in. Castling is listed only when the sources include the king's cell.
   */
  generate(legal = true, sources = CELLS): this {
    const { pos } = this;
    this.length = 0;
    for (const from of sources) {
      const piece = pos.at(from);
      if (piece === Piece.NO_PIECE || color_of_piece(piece) !== pos.side) continue;
      if (type_of_piece(piece) === PAWN) this.addPawnMoves(from);
      else this.addPieceMoves(from, type_of_piece(piece));
    }
    if (sources === CELLS || sources.includes(pos.kingOf(pos.side))) {
      this.addCastling(KSIDE_CASTLE);
      this.addCastling(QSIDE_CASTLE);
    }
    if (legal) this.dropIllegal();
    return this;
  }

  toArray(): number[] {
    return Array.from(this.moves.subarray(0, this.length));
  }

  private addPawnMoves(from: number): void {
    const { pos } = this;
    const forward = forwardOf(pos.side);
    const ahead = from + forward;
    if (!onBoard(ahead)) return;
    if (pos.at(ahead) === Piece.NO_PIECE) {
      this.addPawnMove(pack(from, ahead, NORMAL, PAWN, NO_PIECE_TYPE));
      const unmoved = CY(from) === (pos.side === ICColor.WHITE ? RANK_2 : RANK_7);
      if (unmoved && pos.at(ahead + forward) === Piece.NO_PIECE)
        this.add(pack(from, ahead + forward, BIG_PAWN, PAWN, NO_PIECE_TYPE));
    }
    const aside = Math.sign(forward);
    this.addPawnMove(pawnCapture(pos, from, ahead + aside));
    this.addPawnMove(pawnCapture(pos, from, ahead - aside));
  }

  private addPawnMove(move: number | undefined): void {
    if (move === undefined) return;
    const row = CY(toOf(move));
    // A pawn only moves forward, so either end row means its last one, and one step becomes four
    // moves.
    if (row !== RANK_8 && row !== RANK_1) this.add(move);
    else for (const type of PROMOTIONS) this.add(promote(move, type));
  }

  private addPieceMoves(from: number, type: PieceType): void {
    const { pos } = this;
    const slides = type !== KNIGHT && type !== KING;
    for (const step of PIECE_OFFSETS[type] ?? []) {
      for (let to = from + step; onBoard(to); to += step) {
        const target = pos.at(to);
        if (target === Piece.NO_PIECE) this.add(pack(from, to, NORMAL, type, NO_PIECE_TYPE));
        else if (color_of_piece(target) !== pos.side) this.add(pack(from, to, CAPTURE, type, type_of_piece(target)));
        if (!slides || target !== Piece.NO_PIECE) break;
      }
    }
  }

  private addCastling(wing: number): void {
    const { pos } = this;
    const move = pos.rights & rightOf(pos.side, wing) ? castlingMove(pos, wing) : undefined;
    if (move === undefined) return;
    const from = fromOf(move);
    const to = toOf(move);
    // The king may not start on, cross or land on an attacked cell. White's queen side tests 116,
    // 115 and 114; only the rook crosses 113, so an attack there does not matter.
    if (![from, (from + to) >> 1, to].some((cell) => pos.attacked(opposite_color(pos.side), cell))) this.add(move);
  }

  private add(move: number): void {
    this.moves[this.length++] = move;
  }

  /** Only a move that might expose the king is tried on the board. */
  private dropIllegal(): void {
    const { pos, moves } = this;
    const king = pos.kingOf(pos.side);
    if (king === EMPTY) return;
    const inCheck = pos.inCheck();
    let kept = 0;
    for (let i = 0; i < this.length; i++) {
      const move = moves[i] ?? 0;
      const from = fromOf(move);
      // In check, any move may fail to answer it. A capture in passing empties two cells at once,
      // which a pin test of one cell can miss.
      const risky = inCheck || from === king || flagsOf(move) === EP_CAPTURE || this.mayBePinned(from, king);
      // The write index never passes the read index, so the list shrinks in place without losing
      // unread moves.
      if (!risky || keepsKingSafe(pos, move)) moves[kept++] = move;
    }
    this.length = kept;
  }

  private mayBePinned(cell: number, king: number): boolean {
    // Searches from the cell away from the king: with the king on 116 and the piece on 100, over
    // 84, 68 and on. Blockers between king and cell are ignored, so keepsKingSafe has to decide.
    const outward = RAYS[king - cell + 119] ?? 0;
    return outward !== 0 && this.pos.attackedAlong(opposite_color(this.pos.side), cell, outward);
  }
}

export const legalMoves = (pos: Position) => new MoveList(pos).generate().toArray();
