/*
 * Turns a text into a WAV file in two steps: one route gives an address with the text in its
 * query, the other computes the sound from that query. Nothing is stored between them, so the
 * address works for as long as the server runs.
 */
import type { Routes } from '../router.ts';

const AUDIO_PATH = '/api/speech/audio';
const RATE = 8000;
/**
 * 1600 samples, a fifth of a second, so 60 syllables last 12 seconds at most.
 */
const SYLLABLE_SAMPLES = RATE / 5;
const MAX_SYLLABLES = 60;
const PITCHES = [220, 247, 277, 330, 370];

/** This server has no speech engine: it hums a note for each character and rests at punctuation. */
function hum(text: string): Int16Array {
  // Spreading splits by code point, so a character outside the basic plane is one syllable and not
  // two halves.
  const syllables = [...text].slice(0, MAX_SYLLABLES);
  return Int16Array.from({ length: syllables.length * SYLLABLE_SAMPLES }, (_, sample) => {
    const syllable = syllables[Math.floor(sample / SYLLABLE_SAMPLES)] ?? '';
    if (!/[\p{L}\p{N}]/u.test(syllable)) return 0;
    // The same character has the same note each time: 白 is 30333, which leaves 3 when divided by
    // 5, so 330 Hz.
    const pitch = PITCHES[syllable.charCodeAt(0) % PITCHES.length] ?? 0;
    // Half a sine wave, zero where the syllable begins and 1 in its middle, so that notes join
    // without a click.
    const swell = Math.sin((Math.PI * (sample % SYLLABLE_SAMPLES)) / SYLLABLE_SAMPLES);
    return 5000 * swell * Math.sin((2 * Math.PI * pitch * sample) / RATE);
  });
}

/** 16-bit mono PCM. */
function wavOf(samples: Int16Array): Buffer<ArrayBuffer> {
  const header = Buffer.alloc(44);
  header.write('RIFF', 0);
  // RIFF counts what follows this field: the other 36 bytes of the header and the samples.
  header.writeUInt32LE(36 + samples.byteLength, 4);
  header.write('WAVEfmt ', 8);
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(RATE, 24);
  header.writeUInt32LE(RATE * 2, 28);
  header.writeUInt16LE(2, 32);
  header.writeUInt16LE(16, 34);
  header.write('data', 36);
  header.writeUInt32LE(samples.byteLength, 40);
  return Buffer.concat([header, new Uint8Array(samples.buffer)]);
}

export default function speechRoutes(routes: Routes): void {
  routes.get('api/speech/url', ({ params }) => {
    const content = params.text('content').slice(0, MAX_SYLLABLES);
    return `${AUDIO_PATH}?${new URLSearchParams({ content })}`;
  });
  // The cap in `hum` holds here too, whatever the query says. Without a text the file is a bare
  // header of 44 bytes.
  routes.raw.get(AUDIO_PATH, (c) =>
    c.body(wavOf(hum(c.req.query('content') ?? '')), 200, { 'Content-Type': 'audio/wav' }),
  );
}
