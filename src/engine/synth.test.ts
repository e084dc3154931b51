/*
 * Checks the pitch, decay and wrapped tail of one bell note from its samples.
 */
import { expect, it } from 'vitest';
import { SAMPLE_RATE, synthesise } from './synth.ts';

it('sounds a note at its pitch, lets it die away, and wraps its tail to the start', () => {
  const samples = synthesise({ length: 1, notes: [{ timbre: 'bell', pitch: 500, at: 0.8, length: 1, level: 0.5 }] });
  const tenth = (at: number) => samples.slice(at * SAMPLE_RATE, (at + 0.1) * SAMPLE_RATE);
  const loudness = (at: number) => Math.max(...tenth(at).map(Math.abs));
  // Counts upward zero crossings: 500 Hz gives 50 in a tenth of a second, give or take one at the
  // edges.
  const rises = tenth(0.3).filter((value, index, all) => value >= 0 && (all[index - 1] ?? 0) < 0);

  expect(Math.abs(rises.length - 50)).toBeLessThanOrEqual(1);
  expect(loudness(0.8)).toBeGreaterThan(0.4);
  expect(loudness(0)).toBeLessThan(loudness(0.8) / 2);
  expect(loudness(0.3)).toBeLessThan(loudness(0) / 2);
  // Second 0.6 lies 0.8 s into the note, after the wrap.
  expect(loudness(0.6)).toBeLessThan(0.001);
});
