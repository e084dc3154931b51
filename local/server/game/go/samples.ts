/*
 * Holds sample go games as lists of move commands, some marked as resigned, relayed or unnamed.
 * `moves` splits a string at any white space, line breaks included, and gives the points to black
 * and white in turn.
 */
import type { SampleGame } from '../plugin.ts';

/** Black begins. */
const moves = (points: string) => points.split(/\s+/).map((point, i) => `play ${i % 2 ? 'white' : 'black'} ${point}`);

/**
 * A pass must be written out, as it takes up a turn: in the last game black passes and `e2` is
 * white's.
 */
export const SAMPLES: readonly SampleGame[] = [
  { moves: moves('q16 d16 q3 d4 f17 c14 r9 o17 q14 q18 r17 l17 f3 c6 k4 q5 r5 r6 r4 q6 s6 s7 s5 r7 n3 p8') },
  { moves: moves('r16 d4 q3 d17 c15 c16 d15 f16 d11 p17 p16 o16 p15 q17 r17 n17 c6 f3 c4 c3 b3 c5 b4 d5 b5 d6 c7') },
  { moves: moves('q16 d4 q4 d16 q10 o17 r14 k16 f3 c6 k4 r3 r4 q3 p3 p2 o3 o2 n3 s4 s5 s2 pass c3'), unnamed: true },
  {
    moves: moves(`q16 d4 r4 d16 p3 r17 q17 r16 r15 s15 r14 s14 r13 q18 p18 s18 c14 f17 c17 c16 b16 b17 b15 d17 c18 b18
      c11 k16 f3 d6 j3`),
    resigned: true,
  },
  {
    moves: moves('r16 q4 d17 d3 c5 p17 d9 f3 r6 o3 q9 c15 d15 d14 e15 c16 c17 c13 b17 e14 f15 l17 q14 k3'),
    resigned: true,
  },
  { moves: moves('q16 d4 q3 d16 r5 o17 r14 k17 c6 f3 d9 c14 k3 r10 r8 r12'), relayed: true },
  { moves: moves('q4 d16 q16 d4 c3 c4 d3 e3 pass e2'), relayed: true, unnamed: true },
];
