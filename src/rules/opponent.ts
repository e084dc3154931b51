/** A source of uniform numbers in [0, 1). */
export type Random = () => number;

/** All that an opponent may take from outside, so that tests and the bench can replay its choices. */
export interface ThinkEnv {
  readonly random: Random;
  /** Milliseconds on any steady clock. */
  readonly now: () => number;
}

/**
 * A computer opponent. It keeps nothing between calls and both sides of it are plain data,
 * so it can run in a worker that is thrown away in mid-thought.
 */
export type Opponent<Question, Answer> = (question: Question, env: ThinkEnv) => Answer;

/** A repeatable random source (a 32-bit linear congruence, mixed so that near seeds differ at once). */
export function seededRandom(seed: number): Random {
  let state = seed | 0;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) | 0;
    const mixed = Math.imul(state ^ (state >>> 15), 0x2c1b3c6d);
    return ((mixed ^ (mixed >>> 13)) >>> 0) / 2 ** 32;
  };
}

export function shuffled<T>(items: readonly T[], random: Random): T[] {
  return items
    .map((item) => ({ item, place: random() }))
    .sort((a, b) => a.place - b.place)
    .map(({ item }) => item);
}
