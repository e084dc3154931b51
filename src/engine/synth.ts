interface Timbre {
  /** Each partial is its ratio to the pitch, its level and its share of the note's length. */
  partials: readonly (readonly [ratio: number, level: number, ring: number])[];
  attack: number;
}

const TIMBRES = {
  pluck: {
    attack: 0.004,
    partials: [
      [1, 1, 1],
      [2, 0.4, 0.6],
      [3, 0.18, 0.35],
      [4.01, 0.08, 0.2],
    ],
  },
  bell: {
    attack: 0.003,
    partials: [
      [1, 1, 1],
      [2.76, 0.2, 0.45],
      [5.4, 0.06, 0.2],
    ],
  },
  wood: {
    attack: 0.001,
    partials: [
      [1, 1, 1],
      [1.58, 0.6, 0.7],
      [2.57, 0.45, 0.45],
      [4.3, 0.25, 0.25],
    ],
  },
  breath: {
    attack: 0.5,
    partials: [
      [1, 1, 1],
      [2, 0.2, 0.8],
    ],
  },
} satisfies Record<string, Timbre>;

export interface Note {
  timbre: keyof typeof TIMBRES;
  /** Hertz. */
  pitch: number;
  /** Seconds from the start of the score. */
  at: number;
  length: number;
  level: number;
}

/** A sound written as notes. What rings on past `length` is heard at the start, so that a loop has no seam. */
export interface Score {
  length: number;
  notes: readonly Note[];
}

export const SAMPLE_RATE = 32_000;
const SILENCE = 0.0001;

/** One channel at `SAMPLE_RATE`. */
export function synthesise({ length, notes }: Score): Float32Array<ArrayBuffer> {
  const samples = new Float32Array(Math.ceil(length * SAMPLE_RATE));
  for (const note of notes) strike(samples, note);
  return samples;
}

/** Each partial rises in a line to its peak, then dies away. */
function strike(samples: Float32Array, note: Note): void {
  const { attack, partials } = TIMBRES[note.timbre];
  const start = Math.round(note.at * SAMPLE_RATE);
  for (const [ratio, share, ring] of partials) {
    const turn = (2 * Math.PI * note.pitch * ratio) / SAMPLE_RATE;
    // Too high for the sample rate: it would be heard as a lower, false tone.
    if (turn >= Math.PI) continue;
    const peak = note.level * share;
    const count = Math.round(note.length * ring * SAMPLE_RATE);
    const rise = Math.min(count, Math.ceil(attack * SAMPLE_RATE));
    const fall = (SILENCE / peak) ** (1 / (count - rise));
    // A sine follows from its last two values, which is far cheaper than Math.sin.
    const factor = 2 * Math.cos(turn);
    let before = -Math.sin(turn);
    let wave = 0;
    let level = 0;
    for (let index = 0; index < count; index++) {
      level = index < rise ? level + peak / rise : level * fall;
      const at = (start + index) % samples.length;
      samples[at] = (samples[at] ?? 0) + level * wave;
      const next = factor * wave - before;
      before = wave;
      wave = next;
    }
  }
}
