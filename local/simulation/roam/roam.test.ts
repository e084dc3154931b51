// @vitest-environment happy-dom
import { it } from 'vitest';
import { Round } from './round.ts';

const from = Number(process.env.ROAM_FROM ?? 1);
const count = Number(process.env.ROAM_COUNT ?? 20);

it.each(Array.from({ length: count }, (_, index) => from + index))('round %i', async (seed) => {
  const fault = await Round.play(seed);
  if (fault) throw new Error(fault);
});
