import { renderScore } from './render-score.ts';
import type { Score } from './synth.ts';

export interface Channel {
  volume: number;
  /** Reports no end. */
  stop(): void;
}

let context: AudioContext | undefined;
let unlock: Promise<AudioContext> | undefined;
const rendered = new WeakMap<Score, Promise<AudioBuffer>>();

/** Browsers allow sound only after the first tap or key. */
function unlocked(): Promise<AudioContext> {
  unlock ??= new Promise((resolve) => {
    const wake = () => {
      if (!context && navigator.userActivation?.hasBeenActive === false) return;
      context ??= new AudioContext();
      if (document.hidden) void context.suspend();
      // Even if it is running, this would cost each tap some milliseconds.
      else if (context.state !== 'running') void context.resume();
      resolve(context);
    };
    for (const gesture of ['pointerup', 'keydown']) addEventListener(gesture, wake, { capture: true });
    document.addEventListener('visibilitychange', () => context && wake());
    if (navigator.userActivation?.hasBeenActive) wake();
  });
  return unlock;
}

class ScoreChannel implements Channel {
  private level = 1;
  private stopped = false;
  private gain: GainNode | undefined;
  private source: AudioBufferSourceNode | undefined;

  constructor(
    private readonly score: Score,
    private readonly loops: number,
    private readonly onEnd?: () => void,
  ) {
    this.start().catch(() => this.end());
  }

  get volume(): number {
    return this.level;
  }

  set volume(level: number) {
    this.level = level;
    if (this.gain) this.gain.gain.value = level;
  }

  stop(): void {
    this.stopped = true;
    this.source?.stop();
    this.gain?.disconnect();
  }

  private async start(): Promise<void> {
    const output = await unlocked();
    const rendering = rendered.get(this.score) ?? renderScore(this.score);
    rendered.set(this.score, rendering);
    const buffer = await rendering.catch((error: unknown) => {
      rendered.delete(this.score);
      throw error;
    });
    if (this.stopped) return;
    this.gain = new GainNode(output, { gain: this.level });
    this.source = new AudioBufferSourceNode(output, { buffer, loop: this.loops !== 1 });
    this.source.connect(this.gain).connect(output.destination);
    this.source.onended = () => this.end();
    this.source.start();
    if (Number.isFinite(this.loops)) this.source.stop(output.currentTime + buffer.duration * this.loops);
  }

  private end(): void {
    if (this.stopped) return;
    this.stop();
    this.onEnd?.();
  }
}

/** A file that cannot be played ends at once, so that nobody waits for it. */
class FileChannel implements Channel {
  private readonly element: HTMLAudioElement;
  private stopped = false;

  constructor(
    url: string,
    loops: number,
    private readonly onEnd?: () => void,
  ) {
    let left = loops;
    this.element = new Audio(url);
    this.element.onended = () => (--left > 0 ? this.play() : this.end());
    this.element.onerror = () => this.end();
    this.play();
  }

  get volume(): number {
    return this.element.volume;
  }

  set volume(level: number) {
    this.element.volume = level;
  }

  stop(): void {
    this.stopped = true;
    this.element.pause();
  }

  private play(): void {
    this.element.play().catch(() => this.end());
  }

  private end(): void {
    if (this.stopped) return;
    this.stop();
    this.onEnd?.();
  }
}

export const sound = {
  /** Plays a score, or the audio file at an address. Gives no channel where it cannot be heard. */
  play(source: Score | string, loops = 1, onEnd?: () => void): Channel | undefined {
    if (typeof AudioContext === 'undefined') return undefined;
    if (typeof source === 'string') return new FileChannel(source, loops, onEnd);
    void unlocked();
    // Music waits for the first tap. An effect would by then be out of place.
    if (Number.isFinite(loops) && (!context || document.hidden)) return undefined;
    return new ScoreChannel(source, loops, onEnd);
  },
};
