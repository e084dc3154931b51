/*
 * Renders scores inside a worker and transfers the samples without copying.
 */
import { expose, transfer } from 'comlink';
import { type Score, synthesise } from './synth.ts';

expose((score: Score) => {
  const samples = synthesise(score);
  return transfer(samples, [samples.buffer]);
});
