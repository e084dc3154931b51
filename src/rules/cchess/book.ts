import type { Random } from '../opponent.ts';
import STORED_ROWS from './book-rows.json' with { type: 'json' };
import { MIRROR_MOVE } from './geometry.ts';
import type { F_CCPos } from './position.ts';

/** Key, move, weight. */
type Row = readonly number[];

export class FCC_Book {
  /** Sorted by key; a position and its mirror image are stored once, under the smaller key. */
  readonly BOOK: readonly Row[];

  /** A stored list ends with one row that is not part of the book. */
  constructor(stored: readonly Row[]) {
    this.BOOK = stored.slice(0, -1);
  }

  /** One of the book's moves, drawn by weight, or 0. */
  bookMove(pos: F_CCPos, random: Random): number {
    const own = this.rowsOf(pos);
    const mirrored = own.length === 0;
    const choices = (mirrored ? this.rowsOf(pos.mirror()) : own)
      .map(([, mv = 0, weight = 0]) => ({ mv: mirrored ? MIRROR_MOVE(mv) : mv, weight }))
      .filter(({ mv }) => pos.legalMove(mv));
    const total = choices.reduce((sum, { weight }) => sum + weight, 0);
    if (total === 0) return 0;
    let left = Math.floor(random() * total);
    for (const { mv, weight } of choices) {
      left -= weight;
      if (left < 0) return mv;
    }
    return 0;
  }

  private rowsOf(pos: F_CCPos): readonly Row[] {
    const key = pos.zobristLock >>> 1;
    let first = binarySearch(this.BOOK, key);
    if (first < 0) return [];
    let last = first;
    while (this.BOOK[first - 1]?.[0] === key) first--;
    while (this.BOOK[last + 1]?.[0] === key) last++;
    return this.BOOK.slice(first, last + 1);
  }
}

/** The index of any row that begins with `key`, or -1. */
export function binarySearch(rows: readonly Row[], key: number): number {
  let low = 0;
  let high = rows.length - 1;
  while (low <= high) {
    const middle = (low + high) >> 1;
    const found = rows[middle]?.[0] ?? 0;
    if (found === key) return middle;
    if (found < key) low = middle + 1;
    else high = middle - 1;
  }
  return -1;
}

export const FCCBook = new FCC_Book(STORED_ROWS);
