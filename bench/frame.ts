import { seededRandom, type ThinkEnv } from '#rules/opponent.ts';

export interface Figure {
  readonly what: string;
  readonly value: number;
  readonly unit: string;
  /** The most that the value may be. */
  readonly budget?: number;
}

export function print({ what, value, unit, budget }: Figure): void {
  const figure = `  ${what.padEnd(44)}${String(Number(value.toFixed(1))).padStart(10)} ${unit}`;
  console.log(budget === undefined ? figure : `${figure.padEnd(68)}budget ${budget}${value > budget ? '  OVER' : ''}`);
}

export function median(values: readonly number[]): number {
  const middle = values.toSorted((a, b) => a - b)[values.length >> 1];
  if (middle === undefined) throw new Error('Nothing was measured');
  return middle;
}

/** Counts the leaves at a depth, from the start position unless one is given. */
export type Perft = (depth: number, fen?: string) => number;

/** What a file in bench/suites exports. */
export interface Suite {
  figures(): Iterable<Figure> | AsyncIterable<Figure>;
  /** Move generators by the name that bench/perft.ts takes. */
  readonly perfts?: Readonly<Record<string, Perft>>;
}

export const benchEnv = (seed: number): ThinkEnv => ({ random: seededRandom(seed), now: () => performance.now() });

export function timed<T>(work: () => T): { result: T; ms: number } {
  const start = performance.now();
  const result = work();
  return { result, ms: performance.now() - start };
}

export function perftFigures(perft: Perft, depth: number, budget: number): Figure[] {
  const { result, ms } = timed(() => perft(depth));
  return [
    { what: `depth ${depth}, ${result} leaves`, value: ms, unit: 'ms', budget },
    { what: 'leaves a second', value: result / ms, unit: 'thousand' },
  ];
}

export function replyFigures<T>(
  level: string,
  positions: readonly T[],
  reply: (position: T) => unknown,
  budget?: number,
): Figure[] {
  const times = positions.map((position) => timed(() => reply(position)).ms);
  return [
    { what: `${level}: median reply`, value: median(times), unit: 'ms' },
    { what: `${level}: worst reply`, value: Math.max(...times), unit: 'ms', budget },
  ];
}

/** `play` gives the top level's score (1, 0.5 or 0) in a game where it has side 0 or side 1. */
export function matchFigure(games: number, play: (topSide: number, env: ThinkEnv) => number): Figure {
  let conceded = 0;
  for (let game = 0; game < games; game++) conceded += 1 - play(game % 2, benchEnv(game));
  return {
    what: `lowest level against the top, ${games} games`,
    value: conceded,
    unit: 'points',
    budget: (games - 1) / 2,
  };
}
