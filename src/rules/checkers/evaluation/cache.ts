import { BOARD100 } from '../geometry.ts';
import type { CK_COLOR } from '../model.ts';

const BITS = 17;
/** Ten squares of three bits to a word. */
const WORDS = 5;

/** Remembers scores by the exact position, since the same quiet moves come up in many orders. */
export class ScoreCache {
  private readonly keys = new Int32Array(WORDS << BITS);
  private readonly scores = new Float64Array(1 << BITS);
  private readonly key = new Int32Array(WORDS);

  constructor(
    private readonly board: Uint8Array,
    private readonly compute: (color: CK_COLOR) => number,
  ) {}

  score(color: CK_COLOR): number {
    const { key, keys } = this;
    const slot = this.pack(color) >>> (32 - BITS);
    let known = true;
    for (let word = 0; word < WORDS; word++) {
      if (keys[slot * WORDS + word] !== key[word]) known = false;
      keys[slot * WORDS + word] = key[word] ?? 0;
    }
    if (!known) this.scores[slot] = this.compute(color);
    return this.scores[slot] ?? 0;
  }

  /** Fills `key` and gives its hash. */
  private pack(color: CK_COLOR): number {
    const { board } = this;
    const { cells } = BOARD100;
    let hash = 0;
    for (let word = 0; word < WORDS; word++) {
      let packed: number = color;
      for (let i = 10 * word; i < 10 * word + 10; i++) packed = (packed << 3) | (board[cells[i] ?? 0] ?? 0);
      this.key[word] = packed;
      hash = Math.imul(hash ^ (hash >>> 15) ^ packed, 0x9e3779b1);
    }
    return hash;
  }
}
