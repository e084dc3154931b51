import { CK_COLOR, CK_DRIECTION, CK_PIECE, CK_PIECE_TYPE } from './model.ts';
import { MOVEL, PLAIN, type Position } from './position.ts';

const { EMPTY, TAKEN } = CK_PIECE;
const FIRST_CAPTURE = 3;
const NO_DIRECTION = -1;

/** Move records, `MOVEL` entries apart, in a buffer that is reused and grows when it must. */
export class MoveList {
  records = new Uint8Array(32 * MOVEL);
  count = 0;

  /** Makes room for one more record and gives its offset. */
  add(): number {
    const at = this.count++ * MOVEL;
    if (at === this.records.length) {
      const larger = new Uint8Array(2 * at);
      larger.set(this.records);
      this.records = larger;
    }
    return at;
  }
}

/** Lists legal moves. Their order is fixed, because it decides between equal moves in the search. */
export class MoveGenerator {
  private readonly board: Uint8Array;
  private readonly levels: MoveList[] = [];
  /** The record of the capture being traced. */
  private readonly path = new Uint8Array(MOVEL);
  private list = new MoveList();
  private color = CK_COLOR.WHITE;
  private steps: Int8Array = new Int8Array(4);
  private longest = 0;
  private relaxed = false;

  /** The side that need not capture, nor capture the most: the candidate in an exam. */
  examinee = CK_COLOR.COLOR_NONE;

  constructor(private readonly position: Position) {
    this.board = position.board;
  }

  /** The list stays valid until the same level is asked for again. */
  move_list(level: number, color: CK_COLOR): MoveList {
    const { board, position } = this;
    const { geometry } = position;
    this.levels[level] ??= new MoveList();
    this.list = this.levels[level];
    this.list.count = 0;
    this.longest = 0;
    this.color = color;
    this.steps = geometry.steps(color);
    this.relaxed = position.playerColor === this.examinee;

    const man = CK_PIECE_TYPE.PAWN | color;
    const king = CK_PIECE_TYPE.KING | color;
    const last = geometry.squareCount - 1;
    // Without kings nothing can stand on the mover's crowning row.
    const first = position.count(CK_PIECE.WK) + position.count(CK_PIECE.BK) === 0 ? geometry.width : 0;
    for (let i = first; i <= last; i++) {
      const cell = geometry.cells[color === CK_COLOR.WHITE ? i : last - i] ?? 0;
      const piece = board[cell];
      if (piece !== man && piece !== king) continue;
      this.path[1] = cell;
      this.path[2] = piece;
      board[cell] = EMPTY;
      if (piece === man) this.manMoves(cell);
      else for (let direction = 0; direction < 4; direction++) this.kingWalk(cell, direction, FIRST_CAPTURE);
      board[cell] = piece;
    }
    return this.list;
  }

  /** Much faster than a list, which it makes (at that level) only when no piece can step forward. */
  hasMove(level: number, color: CK_COLOR): boolean {
    const { board } = this;
    const { geometry } = this.position;
    const steps = geometry.steps(color);
    const left = steps[CK_DRIECTION.FOR_LEFT] ?? 0;
    const right = steps[CK_DRIECTION.FOR_RIGHT] ?? 0;
    for (let i = 0; i < geometry.squareCount; i++) {
      const cell = geometry.cells[i] ?? 0;
      const own = board[cell] === (CK_PIECE_TYPE.PAWN | color) || board[cell] === (CK_PIECE_TYPE.KING | color);
      if (own && (board[cell + left] === EMPTY || board[cell + right] === EMPTY)) return true;
    }
    return this.move_list(level, color).count > 0;
  }

  private manMoves(cell: number): void {
    this.manCaptures(cell, FIRST_CAPTURE, NO_DIRECTION);
    if (this.longest > 0) return;
    for (let direction: number = CK_DRIECTION.FOR_LEFT; direction <= CK_DRIECTION.FOR_RIGHT; direction++) {
      const to = cell + (this.steps[direction] ?? 0);
      if (this.board[to] === EMPTY) this.storePlain(to, this.manEndingOn(to));
    }
  }

  private manCaptures(cell: number, index: number, cameFrom: number): void {
    const { board } = this;
    let goesOn = false;
    for (let direction = 0; direction < 4; direction++) {
      const step = this.steps[direction] ?? 0;
      const victim = board[cell + step] ?? EMPTY;
      if (direction === cameFrom || !this.isOpponent(victim) || board[cell + 2 * step] !== EMPTY) continue;
      goesOn = true;
      this.take(index, cell + step, victim);
      this.path[index + 2] = cell + 2 * step;
      this.manCaptures(cell + 2 * step, index + 3, direction ^ 2);
      board[cell + step] = victim;
    }
    if (!goesOn && index > FIRST_CAPTURE) this.storeCapture(index, this.manEndingOn(cell));
  }

  /** Follows one diagonal to its end, turning at every landing cell. Tells whether it captured anything. */
  private kingWalk(from: number, direction: number, start: number): boolean {
    const { board, path } = this;
    const step = this.steps[direction] ?? 0;
    const king = CK_PIECE_TYPE.KING | this.color;
    let index = start;
    for (let cell = from + step; ; cell += step) {
      const piece = board[cell] ?? CK_PIECE.INVALID;
      if (piece !== EMPTY) {
        if (!this.isOpponent(piece) || board[cell + step] !== EMPTY) break;
        this.take(index, cell, piece);
        index += 3;
      } else if (index > start) {
        path[index - 1] = cell;
        const left = this.kingWalk(cell, (direction + 3) & 3, index);
        const right = this.kingWalk(cell, (direction + 1) & 3, index);
        if (!left && !right) this.storeCapture(index, king);
      } else if (start === FIRST_CAPTURE && this.longest === 0) {
        this.storePlain(cell, king);
      }
    }
    for (let i = start; i < index; i += 3) board[path[i] ?? 0] = path[i + 1] ?? EMPTY;
    return index > start;
  }

  /** A jumped piece stays where it is, in the way, until the move ends. */
  private take(index: number, cell: number, piece: number): void {
    this.path[index] = cell;
    this.path[index + 1] = piece;
    this.board[cell] = piece + TAKEN;
  }

  private isOpponent(piece: number): boolean {
    const relative = piece ^ this.color;
    return relative === CK_PIECE.BP || relative === CK_PIECE.BK;
  }

  private manEndingOn(cell: number): number {
    return (this.position.geometry.crowns(this.color, cell) ? CK_PIECE_TYPE.KING : CK_PIECE_TYPE.PAWN) | this.color;
  }

  private storePlain(to: number, piece: number): void {
    this.path[PLAIN - 1] = to;
    this.store(PLAIN, piece);
  }

  private storeCapture(last: number, piece: number): void {
    if (last > this.longest && !this.relaxed) {
      this.longest = last;
      this.list.count = 0;
    }
    if (last >= this.longest) this.store(last, piece);
  }

  private store(last: number, piece: number): void {
    const at = this.list.add();
    const { records } = this.list;
    records[at] = last;
    for (let i = 1; i < last; i++) records[at + i] = this.path[i] ?? 0;
    records[at + last] = piece;
  }
}
