/*
 * Hands a score to a synthesiser in a worker and wraps the samples it returns in a one-channel
 * audio buffer. The worker starts with the first call and is shared by later ones.
 */
import { type Remote, wrap } from 'comlink';
import { SAMPLE_RATE, type Score, type synthesise } from './synth.ts';

interface Synth {
  render: Remote<typeof synthesise>;
  /** Rejects when the worker cannot be fetched: it would never answer. */
  failure: Promise<never>;
}

let synth: Synth | undefined;

function startSynth(): Synth {
  const worker = new Worker(new URL('./synth-worker.ts', import.meta.url), { type: 'module' });
  const failure = new Promise<never>((_resolve, reject) => {
    worker.onerror = () => {
      // Forgets the worker, so that the next call starts a new one instead of racing against this
      // settled rejection.
      synth = undefined;
      reject(new Error('The synthesiser did not start'));
    };
  });
  return { render: wrap(worker), failure };
}

/** Renders off the main thread. */
export async function renderScore(score: Score): Promise<AudioBuffer> {
  synth ??= startSynth();
  const samples = await Promise.race([synth.render(score), synth.failure]);
  const buffer = new AudioBuffer({ length: samples.length, sampleRate: SAMPLE_RATE });
  buffer.copyToChannel(samples, 0);
  return buffer;
}
