/*
 * Holds sample games as short strings of points, which a helper turns into the move commands that
 * gobang reads.
 */
import type { SampleGame } from '../plugin.ts';

/**
 * Colours alternate from black by position, so 'hh ih' becomes 'play black hh' and 'play white
 * ih'; a missing point would shift the colours of the rest.
 */
export const gobangMoves = (points: string) =>
  points.split(/\s+/).map((point, i) => `play ${i % 2 ? 'white' : 'black'} ${point}`);

export const SAMPLES: readonly SampleGame[] = [
  { moves: gobangMoves('hh ih gf ff ii jj jh hj gj gi fh ik jl ki') },
  { moves: gobangMoves('hh ii ih jh hj hi gi fh fj ek gj ej gk gh ei dh ij') },
  { moves: gobangMoves('hh hi gi fj hj fh fg gg ei') },
  { moves: gobangMoves('hh gh if jf jg he kg ig kh li kf ke') },
  { moves: gobangMoves('hh ih hg hi jg ig if fi he gd je kd jf jd hf') },
  {
    moves: gobangMoves('hh ih gg ii ig fg gi fj gh gf fh eh di he id fe hg ee jf ke ge ei jg kg jh eg ef hf je jd ji'),
  },
  {
    moves: gobangMoves('hh ii ig gi fi hj fh jh gk kg lf eh fj fg ei dh gg dj ie hf if id fk fl hl im'),
    resigned: true,
  },
];
