/*
 * Holds sample games of Chinese chess as lists of ICCS moves, some of them marked as resigned or
 * relayed. The moves alternate between the sides, beginning with the plugin's first colour, red.
 */
import type { SampleGame } from '../plugin.ts';

/**
 * Splitting at runs of white space lets a long game wrap over several indented lines. The text
 * must not begin or end with a space, as that would add an empty move to the list.
 */
const moves = (text: string) => text.split(/\s+/);

/**
 * Each move names the square left and the square reached, a column letter and a row digit from 0
 * on red's side. In the third game B4-B9 carries the piece up column B to take the one that A9-B9
 * had put there.
 */
export const SAMPLES: readonly SampleGame[] = [
  {
    moves: moves(`B2-E2 H9-G7 B0-C2 B7-D7 A0-B0 B9-C7 G3-G4 C6-C5 H2-F2 I9-H9 H0-G2 C7-D5 B0-B4 D5-C3`),
  },
  {
    moves: moves(`G3-G4 C6-C5 B2-C2 H7-E7 H0-G2 H9-G7 I0-H0 B9-A7 A0-A1 C5-C4 C3-C4 I9-H9 A1-B1 A9-B9 C2-C9 B9-C9
      B1-B7 C9-B9 B7-B9 A7-B9 B0-C2`),
  },
  {
    moves: moves(`B0-C2 C6-C5 B2-A2 B9-C7 A0-B0 A9-B9 B0-B4 B7-A7 B4-B9`),
  },
  {
    moves: moves(`B2-F2 B7-E7 B0-C2 B9-C7 A0-B0 A9-A8 B0-B4 A8-F8 H0-G2 F8-F3 E3-E4 F3-G3 G2-H0 H7-H4 E4-E5 E7-E5`),
  },
  {
    moves: moves(`H2-E2 B9-C7 H0-G2 H7-F7 I0-H0 H9-G7 G3-G4 C6-C5 B0-A2 G9-E7 B2-C2 I9-G9 A0-B0 A9-B9 G2-F4 F9-E8
      F4-E6 C7-E6 E2-E6 G9-F9 G4-G5 G6-G5 C2-C5 G5-G4 C3-C4 G7-F5 B0-B3 F7-F0 E0-F0 F5-E3 F0-E0 E3-G2
      H0-H1 F9-F0`),
  },
  {
    moves: moves(`G0-E2 H7-E7 H0-G2 H9-G7 I0-H0 I9-H9 B0-C2 G6-G5 C3-C4 B7-C7 C2-B4 G5-G4 G3-G4 H9-H3 A0-B0 E7-E3
      F0-E1 B9-A7 G4-G5 A9-A8 G2-E3 H3-E3 G5-G6 G7-H9 H2-G2 H9-I7 G2-G9 F9-E8 H0-H7 C9-E7 H7-E7 I7-G6
      E7-C7 G6-F4 B4-C6 A7-C6 B2-B9`),
  },
  {
    moves: moves(`B2-E2 B9-C7 B0-C2 A9-B9 A0-B0 H9-G7 G3-G4 C6-C5 B0-B6 B7-A7 B6-C6 A7-A8 H0-G2 F9-E8 C6-C5 B9-B1
      G4-G5 A8-C8 C5-F5 G6-G5 F5-G5 G7-F9 G2-F4 C8-C3 E2-E6 C7-E6 F4-E6 G9-E7 G5-G6 I9-G9 G6-F6 G9-G2
      I0-I2 C3-C0 D0-E1 G2-C2 H2-D2`),
    resigned: true,
  },
  {
    moves: moves(`H2-E2 H9-G7 H0-G2 I9-H9 I0-H0 B9-C7 C3-C4 G6-G5 B0-C2 B7-B3 E3-E4 H7-H3 E4-E5 B3-E3 F0-E1 E3-E4
      B2-B4 E4-B4 C2-B4 A9-B9 E5-E6 C9-E7 E6-E7 D9-E8 E7-E8 E9-E8 B4-C6 E8-E9 G3-G4 G5-G4 G2-E3 F9-E8
      E3-G4 G9-E7 C6-E7 B9-B3 E7-G8 E9-D9 A0-A2 H9-F9 H0-H3 B3-H3 A2-D2 E8-D7 D2-D7`),
    relayed: true,
  },
  {
    moves: moves(`B2-E2 B7-E7 B0-C2 B9-C7 A0-A1 A9-B9 A1-F1 B9-B5 H0-G2 H9-G7 G3-G4 I9-I8 C3-C4 I8-D8 G4-G5 G6-G5
      G2-F4 G5-G4 C4-C5 C6-C5 F4-G6 C5-C4 G6-E7 H7-E7 I0-H0 C4-C3 H2-G2 C3-C2 G2-G7 E7-E3 D0-E1 B5-D5
      G7-H7 D5-D0`),
    relayed: true,
  },
];
