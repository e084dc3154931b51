// @vitest-environment happy-dom
import { afterAll, test } from 'vitest';
import { describeFigures } from './figures.ts';
import { Round } from './round.ts';

/** `npm run soak` sets these. */
const [first, count] = [Number(process.env.ROAM_FROM ?? 1), Number(process.env.ROAM_COUNT ?? 40)];

test.each(Array.from({ length: count }, (_, index) => first + index))('round %i', async (seed) => {
  const fault = await Round.play(seed);
  if (fault) throw new Error(fault);
});

afterAll(() => console.log(describeFigures()));
