import type { F_CCPos } from './position.ts';
import { BAN_VALUE, MATE_VALUE, WIN_VALUE } from './values.ts';

/** How a stored score relates to the true one. */
export enum Bound {
  AtMost = 1,
  AtLeast = 2,
  Exact = 3,
}

export const NO_SCORE = -MATE_VALUE;

const DEPTH = 0;
const FLAG = 1;
const SCORE = 2;
const BEST = 3;
const LOCK = 4;
const FIELDS = 5;

/** What a search has learnt about the positions that `pos` passes through. */
export class HashTable {
  private readonly hashMask: number;
  private readonly entries: Int32Array;

  constructor(
    private readonly pos: F_CCPos,
    sizeExponent: number,
  ) {
    this.hashMask = (1 << sizeExponent) - 1;
    this.entries = new Int32Array(FIELDS << sizeExponent);
  }

  clear(): void {
    this.entries.fill(0);
  }

  hashMove(): number {
    return this.field(LOCK) === this.pos.zobristLock ? this.field(BEST) : 0;
  }

  /** A score that settles the node, or NO_SCORE. */
  probeHash(alpha: number, beta: number, depth: number): number {
    if (this.field(LOCK) !== this.pos.zobristLock) return NO_SCORE;
    let score = this.field(SCORE);
    if (this.dependsOnPath(score)) return NO_SCORE;
    if (Math.abs(score) > WIN_VALUE) score -= Math.sign(score) * this.pos.distance;
    else if (this.field(DEPTH) < depth) return NO_SCORE;
    const flag = this.field(FLAG);
    return (flag === Bound.AtLeast && score < beta) || (flag === Bound.AtMost && score > alpha) ? NO_SCORE : score;
  }

  recordHash(flag: Bound, score: number, depth: number, best: number): void {
    if (this.field(DEPTH) > depth || (best === 0 && this.dependsOnPath(score))) return;
    const { entries, pos } = this;
    const at = this.getHashItem();
    entries[at + DEPTH] = depth;
    entries[at + FLAG] = flag;
    // A mate is stored as seen from this position, not from the root.
    entries[at + SCORE] = Math.abs(score) > WIN_VALUE ? score + Math.sign(score) * pos.distance : score;
    entries[at + BEST] = best;
    entries[at + LOCK] = pos.zobristLock;
  }

  /** Scores of repetitions hold only for the moves that led here. */
  private dependsOnPath(score: number): boolean {
    const size = Math.abs(score);
    return size > WIN_VALUE ? size <= BAN_VALUE : score === this.pos.drawValue();
  }

  private getHashItem(): number {
    return (this.pos.zobristKey & this.hashMask) * FIELDS;
  }

  private field(offset: number): number {
    return this.entries[this.getHashItem() + offset] ?? 0;
  }
}
