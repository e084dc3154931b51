/*
 * Provides sample chess games as lists of SAN moves, White's first, played from the usual
 * position.
 */
import type { SampleGame } from '../plugin.ts';

/**
 * Splitting at runs of white space lets a long game wrap: a line break with its indent is one
 * separator. A space at either end of the text would add an empty move.
 */
const moves = (text: string) => text.split(/\s+/);

/**
 * Spell moves just as the rules write them, with `+` and `#`, because the test compares the played
 * history with these lists.
 */
export const SAMPLES: readonly SampleGame[] = [
  {
    moves: moves(`e4 e5 Nf3 Nc6 Bc4 Bc5 c3 Nf6 d3 O-O O-O d6 Bg5 Na5 Bxf7+ Rxf7`),
  },
  {
    moves: moves(`d4 d5 c4 e6 Nc3 Nf6 Bg5 Be7 Qa4+ Bd7 Qa5 b6 Bxf6 gxf6 Nxd5 bxa5 Nxe7 Qxe7 a3 Nc6 Nf3`),
  },
  {
    moves: moves(`e4 c5 Nf3 d6 d4 cxd4 Bb5+ Bd7 Nxd4 Qa5+ Bd2`),
  },
  {
    moves: moves(`c4 e5 Nc3 Nf6 g3 d5 Qa4+ Bd7 Qa5 b6 Nxd5 bxa5 Nxf6+ Qxf6 Bg2 c6 Nf3 e4`),
  },
  {
    moves: moves(`e4 e6 d4 d5 Nc3 Bb4 Bb5+ c6 a3 Bxc3+ bxc3 cxb5 Qf3 dxe4 Qxe4 Nf6 Qf4 Nc6 Nf3 Qd5 Bb2 Nh5 Qg4 O-O
      Rd1 Nf6 Qf4 Nh5 Qg4 Nf6`),
  },
  {
    moves: moves(`d4 Nf6 c4 g6 Nc3 Bg7 e4 d6 Qf3 Bg4 Qf4 Nc6 e5 dxe5 dxe5 Nb4 Qd2 Qxd2+ Kxd2 Rd8+ Nd5 Ne4+ Ke3
      Nxd5+ cxd5 Rxd5 f3`),
  },
  {
    moves: moves(`e4 c6 d4 d5 e5 Bf5 Nc3 Bxc2 Qxc2 Nf6 exf6 exf6 Qe2+ Kd7 Qg4+ Ke8 Qe2+ Be7 Nf3 Nd7 Bf4 Ne5 dxe5
      fxe5 Qxe5 f5 Qxg7 Rf8 Rd1 Bf6 Rxd5 Bxg7 Rxd8+ Rxd8 Ne5 Bxe5 Bxe5 Rd2 Kxd2 h6 Bd3`),
    resigned: true,
  },
  {
    moves: moves(`e4 e5 Nf3 Nc6 Bb5 a6 Ba4 Nf6 O-O Nxe4 d4 exd4 Qe2 Be7 Qxe4 d5 Bxc6+ bxc6 Qe1 O-O Qe5 Bb7 Nxd4 Bf6
      Nxc6 Bxe5 Nxd8 Raxd8 Rd1 d4 Nc3 dxc3 Rxd8 Rxd8 Bg5 cxb2 Rb1 Rd4 f4 Bxf4 Bxf4 Rxf4 Rxb2 Bc8 Rb8
      Rf1+ Kxf1 c5 Rxc8#`),
  },
  {
    moves: moves(`Nf3 d5 g3 Nf6 Bg2 e6 O-O Be7 Nc3 Nc6 Nb5 O-O d4 Nxd4 Qxd4 e5 Qxe5 Ne4 Nxc7 Nxg3 hxg3 Rb8 Nxd5 Ra8
      Nxe7+ Kh8 Bh6 f6 Bxg7+ Kxg7 Qe4 h6 Qg6+ Kh8 Qxh6#`),
  },
];
