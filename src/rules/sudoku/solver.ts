import type { Random } from '../opponent.ts';
import { range } from '../range.ts';
import type { Grid } from './grid.ts';
import { type Constraints, constraintsOf } from './variants.ts';

/** By cell, the digits still possible: bit 0 stands for 1. */
type Candidates = number[];

const MASKS = range(1 << 9);
const BITS = MASKS.map((mask) =>
  range(9)
    .map((digit) => 1 << digit)
    .filter((bit) => mask & bit),
);
const isSingle = (mask: number) => (mask & (mask - 1)) === 0;

/** By a cell's candidates: the digits that are equal or next to every one of them. */
const TOO_NEAR = BITS.map((bits) => bits.reduce((near, bit) => near & (bit | (bit << 1) | (bit >> 1)), -1));

export interface SearchLimits {
  /** The search ends once it has this many. */
  solutions: number;
  /** With 0 it only deduces. */
  guesses: number;
  /** Tries the digits of a cell from a random one on. */
  random?: Random;
}

export interface SearchResult {
  solutions: number[][];
  /** The guesses ran out, so there may be more solutions. */
  gaveUp: boolean;
}

class Search implements SearchResult {
  readonly solutions: number[][] = [];
  gaveUp = false;
  private guesses = 0;

  constructor(
    private readonly rules: Constraints,
    private readonly allDigits: number,
    private readonly limits: SearchLimits,
  ) {}

  /** `changed` are the cells whose candidates have not yet been held against the others. */
  explore(candidates: Candidates, changed: number[]): void {
    do {
      if (!this.eliminate(candidates, changed) || !this.placeHiddenSingles(candidates, changed)) return;
    } while (changed.length > 0);

    const cell = this.tightestCell(candidates);
    if (cell === undefined) {
      this.solutions.push(candidates.map((mask) => 32 - Math.clz32(mask)));
      return;
    }
    const bits = BITS[candidates[cell] ?? 0] ?? [];
    const first = Math.floor((this.limits.random?.() ?? 0) * bits.length);
    for (let turn = 0; turn < bits.length && this.solutions.length < this.limits.solutions; turn++) {
      this.gaveUp = ++this.guesses > this.limits.guesses;
      if (this.gaveUp) return;
      const next = candidates.slice();
      next[cell] = bits[(first + turn) % bits.length] ?? 0;
      this.explore(next, [cell]);
    }
  }

  /** Like the two steps below, false on a contradiction. */
  private eliminate(candidates: Candidates, changed: number[]): boolean {
    for (let cell = changed.pop(); cell !== undefined; cell = changed.pop()) {
      const mask = candidates[cell] ?? 0;
      if (isSingle(mask) && !this.strike(candidates, changed, this.rules.peers[cell], mask)) return false;
      const near = TOO_NEAR[mask] ?? 0;
      if (near && !this.strike(candidates, changed, this.rules.neighbours[cell], near)) return false;
    }
    return true;
  }

  private strike(candidates: Candidates, changed: number[], cells: readonly number[] = [], digits = 0): boolean {
    for (const cell of cells) {
      const mask = candidates[cell] ?? 0;
      if (!(mask & digits)) continue;
      const left = mask & ~digits;
      if (!left) return false;
      candidates[cell] = left;
      if (TOO_NEAR[left]) changed.push(cell);
    }
    return true;
  }

  /** A digit with one place left in a group goes there. */
  private placeHiddenSingles(candidates: Candidates, changed: number[]): boolean {
    for (const group of this.rules.groups) {
      let once = 0;
      let twice = 0;
      let placed = 0;
      for (const cell of group) {
        const mask = candidates[cell] ?? 0;
        twice |= once & mask;
        once |= mask;
        if (isSingle(mask)) placed |= mask;
      }
      if (once !== this.allDigits) return false;
      const hidden = once & ~twice & ~placed;
      if (!hidden) continue;
      for (const cell of group) {
        const only = (candidates[cell] ?? 0) & hidden;
        if (!only) continue;
        if (!isSingle(only)) return false;
        candidates[cell] = only;
        changed.push(cell);
      }
    }
    return true;
  }

  private tightestCell(candidates: Candidates): number | undefined {
    let tightest: number | undefined;
    let fewest = Number.POSITIVE_INFINITY;
    for (const cell of this.rules.cells) {
      const count = BITS[candidates[cell] ?? 0]?.length ?? 0;
      if (count === 2) return cell;
      if (count > 2 && count < fewest) {
        tightest = cell;
        fewest = count;
      }
    }
    return tightest;
  }
}

/** `givens` has a digit for every cell, 0 for a blank. */
export function search(grid: Grid, givens: readonly number[], limits: SearchLimits): SearchResult {
  const rules = constraintsOf(grid);
  const allDigits = (1 << grid.digits) - 1;
  const candidates = givens.map(() => 0);
  for (const cell of rules.cells) candidates[cell] = givens[cell] ? 1 << (givens[cell] - 1) : allDigits;
  const run = new Search(rules, allDigits, limits);
  run.explore(
    candidates,
    rules.cells.filter((cell) => givens[cell]),
  );
  return run;
}
