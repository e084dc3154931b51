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

const SAMPLE_RATE = 32_000;
const SILENCE = 0.0001;

/** Renders off the main thread. */
export async function renderScore({ length, notes }: Score): Promise<AudioBuffer> {
  const context = new OfflineAudioContext(1, Math.ceil(length * SAMPLE_RATE), SAMPLE_RATE);
  for (const note of notes) {
    strike(context, note, note.at);
    if (note.at + note.length > length) strike(context, note, note.at - length);
  }
  return context.startRendering();
}

/** A negative `start` joins the note in its decay. */
function strike(context: BaseAudioContext, note: Note, start: number): void {
  const { attack, partials } = TIMBRES[note.timbre];
  for (const [ratio, share, ring] of partials) {
    const peak = note.level * share;
    const decay = note.length * ring;
    const end = start + decay;
    if (end <= 0) continue;
    const oscillator = new OscillatorNode(context, { frequency: note.pitch * ratio });
    const envelope = new GainNode(context, { gain: 0 });
    const from = Math.max(0, start);
    const level = start < 0 ? peak * (SILENCE / peak) ** (-start / decay) : peak;
    envelope.gain.setValueAtTime(0, from);
    envelope.gain.linearRampToValueAtTime(level, Math.min(end, from + (start < 0 ? 0.002 : attack)));
    envelope.gain.exponentialRampToValueAtTime(SILENCE, end);
    oscillator.connect(envelope).connect(context.destination);
    oscillator.start(from);
    oscillator.stop(end);
  }
}
