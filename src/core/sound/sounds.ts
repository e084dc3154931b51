/*
 * Builds the app's music and effects as scores, lists of timed notes, from short strings of
 * numbered notation. `line` turns signs into notes through `pitchOf`; `tune` layers three such
 * lines into a track, while `effect` wraps single knocks and chimes. All scores are computed once,
 * when the module loads, and `Audio` passes them to the sound engine.
 */
import type { Note, Score } from '#engine/synth.ts';

/** Semitones above the tonic, by the digits of numbered notation. */
const PENTATONIC: Readonly<Record<string, number>> = { 1: 0, 2: 2, 3: 4, 5: 7, 6: 9 };

/** `5` is a degree of the scale, `5,` lies an octave lower and `5'` an octave higher; `-` holds. */
function pitchOf(tonic: number, sign: string): number | undefined {
  const semitones = PENTATONIC[sign.charAt(0)];
  // The test is for undefined because degree 1 is 0 semitones, which is falsy. A hold or an
  // unknown sign ends here.
  if (semitones === undefined) return undefined;
  const octave = sign.endsWith("'") ? 1 : sign.endsWith(',') ? -1 : 0;
  // Twelve semitones double the pitch. With tonic 220, `6,` gives 220 * 2 ** (-1 + 9 / 12), about
  // 185.
  return tonic * 2 ** (octave + semitones / 12);
}

function line(signs: string, tonic: number, step: number, voice: Omit<Note, 'pitch' | 'at'>): Note[] {
  // A bar line and the spaces around it form one separator, so it takes no time: in `1 3 | 5` the
  // 5 has index 2. A space at either end would add an empty sign that takes a step.
  return signs.split(/[ |]+/).flatMap((sign, index) => {
    const pitch = pitchOf(tonic, sign);
    // Holds yield no note but still count in `index`, so later notes keep their place. They do not
    // lengthen the note before them, whose length comes from `voice`.
    return pitch ? [{ ...voice, pitch, at: index * step }] : [];
  });
}

/** A plucked melody with a faint echo, over one low note a bar. */
function tune(tonic: number, step: number, melody: string, bass: string): Score {
  const length = melody.split(/[ |]+/).length * step;
  // The bass needs one sign for each melody bar, with single spaces and no bar lines, or the two
  // drift apart. In `Go`, 48 signs of 0.62 last 29.76, and 6 bass notes make bars of 4.96, which
  // is 8 steps.
  const bar = length / bass.split(' ').length;
  const plucks = line(melody, tonic, step, { timbre: 'pluck', length: 3, level: 0.09 });
  // The remainder keeps echoes inside the loop: one from a pluck on the last sign would sound half
  // a step after the start.
  const echoes = plucks.map(
    (note): Note => ({ ...note, timbre: 'bell', at: (note.at + step * 1.5) % length, level: 0.012 }),
  );
  // Each low note lasts two bars, so it overlaps the next and leaves no gap.
  const ground = line(bass, tonic / 2, bar, { timbre: 'breath', length: bar * 2, level: 0.05 });
  return { length, notes: [...plucks, ...echoes, ...ground] };
}

function knock(pitch: number, at = 0, level = 0.25): Note {
  return { timbre: 'wood', pitch, at, length: 0.14, level };
}

function chime(signs: string, tonic: number, step: number): Note[] {
  return line(signs, tonic, step, { timbre: 'bell', length: 0.9, level: 0.16 });
}

function effect(...notes: Note[]): Score {
  // The latest end counts, not the last note in the list: `go_eat` has its last knock at 0.17 and
  // so lasts 0.31. At least one note is needed, as the maximum of nothing is -Infinity.
  return { notes, length: Math.max(...notes.map((note) => note.at + note.length)) };
}

/** Everything the app plays by itself. */
export const Sounds = {
  bgm: {
    Hall: tune(
      293.7,
      0.42,
      "3 - 5 6 1' - 6 5 | 6 - 5 3 2 - - - | 3 - 5 6 5 3 2 1 | 2 - 3 2 6, - - - | 1 - 2 3 5 - 6 1' | 2' - 1' 6 5 - - - | 6 5 3 5 2 - 3 2 | 1 - - - - - - -",
      '1 2 1 6, 1 5, 2 1',
    ),
    Go: tune(
      220,
      0.62,
      '6, - - 1 2 - - - | 3 - 2 1 6, - - - | 5 - - 6 3 - - - | 2 - 1 2 3 - - - | 6 - - 5 3 - 2 - | 1 - 2 5, 6, - - -',
      '6 6 1 3 2 6',
    ),
    CChess: tune(
      261.6,
      0.4,
      "5, - 5, 6, 1 - 2 - | 3 5 2 3 1 - - - | 2 - 2 3 5 - 6 - | 5 3 2 3 5 - - - | 6 - 1' 6 5 - 3 - | 2 3 5 3 2 - 1 - | 6, 1 2 3 1 - 6, - | 5, - - - - - - -",
      '5, 1 2 5, 6, 2 6, 5,',
    ),
    Chess: tune(
      246.9,
      0.46,
      "1 3 5 1' - - | 6 5 3 5 - - | 6, 1 3 6 - - | 5 3 1 2 - - | 1 3 5 2' - 1' | 6 1' 6 5 - 3 | 2 3 5 3 - 2 | 1 - - - - -",
      '1 1 6, 5, 1 6, 5, 1',
    ),
    Checkers: tune(
      329.6,
      0.34,
      "1 - 3 - 5 3 5 - | 6 - 5 - 3 - - - | 2 - 3 - 5 3 2 - | 1 2 3 - 2 - - - | 1 - 3 - 5 6 1' - | 6 - 5 3 6 - - - | 5 - 3 - 2 3 2 - | 1 - 5, - 1 - - -",
      '1 6, 2 5, 1 6, 5, 1',
    ),
    Gobang: tune(
      277.2,
      0.44,
      "2 - 3 5 6 - - - | 5 6 5 3 2 - - - | 1 - 6, 1 2 - 5 - | 3 - 2 1 2 - - - | 6 - 1' 2' 1' - 6 - | 5 - 6 5 3 - - - | 2 3 5 - 1 - 6, 1 | 2 - - - - - - -",
      '2 5, 6, 2 6, 1 5, 2',
    ),
    Sudoku: tune(
      349.2,
      0.55,
      "5 - 3 - 1 - - - | 2 - 5 - 3 - - - | 6 - 5 - 2 - 3 - | 6, - - 1 2 - - - | 3 - 5 - 1' - 6 - | 5 - 2 - 1 - - -",
      '1 5, 2 6, 1 1',
    ),
  },
  piece: {
    go_move: effect(knock(1150), knock(310, 0, 0.15)),
    sudoku_move: effect(knock(880, 0, 0.14)),
    chess_move: effect(knock(420)),
    cchess_move: effect(knock(620), knock(210, 0, 0.15)),
  },
  tip: {
    clock_ticking_electric: effect(knock(1500, 0, 0.12), knock(1120, 0.5, 0.1)),
    chess_check: effect(...chime("5 1'", 523.3, 0.1)),
    cchess_check: effect(knock(180, 0, 0.3), ...chime('- 6, 3', 523.3, 0.09)),
    go_eat: effect(knock(1300), knock(1650, 0.06, 0.16), knock(1420, 0.11, 0.12), knock(1800, 0.17, 0.08)),
    chess_eat: effect(knock(560, 0, 0.2), knock(360, 0.07)),
    cchess_eat: effect(knock(760, 0, 0.2), knock(480, 0.08), knock(160, 0.08, 0.2)),
    exam_right: effect(...chime("1 3 5 1'", 523.3, 0.08)),
    exam_err: effect(...chime('3 1', 246.9, 0.16)),
  },
} as const;
