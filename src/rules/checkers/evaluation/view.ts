import { BOARD100 } from '../geometry.ts';
import { CK_COLOR, CK_PIECE } from '../model.ts';

const { EMPTY, WP, BP, WK, INVALID } = CK_PIECE;

// Offsets. The opposite of a forward step is its negative, so a pattern is mirrored by swapping FL and FR.
export const FL = -7;
export const FR = -6;
export const AHEAD2 = FL + FR;

/** A wider border than the board's, for patterns that look three squares away. It is as wide at both ends. */
const MARGIN = 8;
export const VIEW_SIZE = 107;
/** By square number less one. */
export const VIEW_CELLS = BOARD100.cells.map((cell) => cell + MARGIN);
const SQUARES = VIEW_CELLS.length;

/** The board as one side sees it: its own pieces white and moving up. "Own" and "enemy" mean men, never kings. */
export class SideView {
  /** Own men that can still reach a cell, and enemy men that can. */
  private ownReach = new Int8Array(VIEW_SIZE);
  private enemyReach = new Int8Array(VIEW_SIZE);
  private readonly cells = new Uint8Array(VIEW_SIZE).fill(INVALID);

  show(board: Uint8Array, color: CK_COLOR): void {
    for (let i = 0; i < SQUARES; i++) {
      const piece = board[BOARD100.cells[color === CK_COLOR.WHITE ? i : SQUARES - 1 - i] ?? 0] ?? EMPTY;
      this.cells[VIEW_CELLS[i] ?? 0] = piece === EMPTY ? EMPTY : piece ^ color;
    }
  }

  countReach(): void {
    this.countCones(this.ownReach, WP, -1);
    this.countCones(this.enemyReach, BP, 1);
  }

  /** The other side's counts are these, exchanged and turned. */
  turnReach(): void {
    const own = this.enemyReach.reverse();
    this.enemyReach = this.ownReach.reverse();
    this.ownReach = own;
  }

  support(cell: number): number {
    return this.ownReach[cell] ?? 0;
  }

  threat(cell: number): number {
    return this.enemyReach[cell] ?? 0;
  }

  own(cell: number): boolean {
    return this.cells[cell] === WP;
  }

  ownKing(cell: number): boolean {
    return this.cells[cell] === WK;
  }

  enemy(cell: number): boolean {
    return this.cells[cell] === BP;
  }

  empty(cell: number): boolean {
    return this.cells[cell] === EMPTY;
  }

  outside(cell: number): boolean {
    return this.cells[cell] === INVALID;
  }

  /** A cell's cone is its two neighbours' cones less their overlap. `ahead` is 1 for cones that open upward. */
  private countCones(reach: Int8Array, man: CK_PIECE, ahead: number): void {
    for (let i = 0; i < SQUARES; i++) {
      const cell = VIEW_CELLS[ahead > 0 ? i : SQUARES - 1 - i] ?? 0;
      const left = cell + ahead * FL;
      const right = cell + ahead * FR;
      const overlap = this.outside(left) || this.outside(right) ? 0 : (reach[cell + ahead * AHEAD2] ?? 0);
      reach[cell] = Number(this.cells[cell] === man) + (reach[left] ?? 0) + (reach[right] ?? 0) - overlap;
    }
    for (let i = 0; i < SQUARES; i++) {
      const cell = VIEW_CELLS[i] ?? 0;
      if (this.cells[cell] === man) reach[cell] = (reach[cell] ?? 0) - 1;
    }
  }
}
