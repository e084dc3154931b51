// @vitest-environment happy-dom
import { writeSync } from 'node:fs';
import { afterAll, test } from 'vitest';
import { describeFigures } from './figures.ts';
import { Round } from './round.ts';

/** `npm run soak` sets these. */
const [first, count] = [Number(process.env.ROAM_FROM ?? 1), Number(process.env.ROAM_COUNT ?? 12)];

test.each(Array.from({ length: count }, (_, index) => first + index))('round %i', async (seed) => {
  const fault = await Round.play(seed);
  if (fault) throw new Error(fault);
});

// Past the runner, which hides what a passing test says.
afterAll(() => void writeSync(1, `${describeFigures()}\n`));
