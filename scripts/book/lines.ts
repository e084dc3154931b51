/** Positions whose choices are set by hand, by the moves that reach them. Opening lines add nothing to these. */
export const FIXED_CHOICES: Readonly<Record<string, Readonly<Record<string, number>>>> = {
  '': {
    'C3-C4': 546,
    'G3-G4': 546,
    'B0-A2': 18,
    'H2-C2': 2,
    'B0-C2': 89,
    'B2-D2': 37,
    'H2-D2': 42,
    'B2-E2': 1473,
    'H2-E2': 1473,
    'C0-E2': 311,
    'G0-E2': 311,
    'B2-F2': 42,
    'H2-F2': 37,
    'B2-G2': 2,
    'H0-G2': 89,
    'H0-I2': 18,
  },
  'G3-G4': { 'B9-C7': 50, 'G9-E7': 24, 'B7-E7': 4, 'B7-G7': 2, 'H7-G7': 149, 'H9-I7': 2, 'C6-C5': 57 },
};

/** A move's weight is the sum over the lines that play it. Each line serves both wings. */
export const OPENING_LINES: readonly (readonly [weight: number, moves: string])[] = [
  // 中炮对屏风马
  [40, 'H2-E2 H9-G7 H0-G2 I9-H9 I0-H0 B9-C7 C3-C4 G6-G5 H0-H6 H7-I7 H6-G6 I7-I8 B0-C2 D9-E8'],
  [15, 'H2-E2 H9-G7 H0-G2 I9-H9 I0-H0 B9-C7 C3-C4 G6-G5 H0-H6 G7-F5 B0-C2 C9-E7'],
  [15, 'H2-E2 H9-G7 H0-G2 I9-H9 I0-H0 B9-C7 C3-C4 G6-G5 B0-C2 B7-B3 E3-E4 H7-H3'],
  [35, 'H2-E2 H9-G7 H0-G2 I9-H9 I0-H0 B9-C7 G3-G4 C6-C5 B0-A2 A6-A5 B2-C2 C7-B5'],
  [15, 'H2-E2 H9-G7 H0-G2 I9-H9 I0-H0 G6-G5 H0-H6 B9-C7 B0-C2 C6-C5 A0-A1 B7-B6'],
  [10, 'H2-E2 H9-G7 H0-G2 G6-G5 I0-H0 I9-H9 B0-A2 B9-C7 B2-C2 A9-B9 A0-B0 B7-B3'],
  [10, 'H2-E2 B9-C7 H0-G2 H9-G7 I0-H0 I9-H9 C3-C4 G6-G5'],
  // 中炮对反宫马、三步虎
  [15, 'H2-E2 B9-C7 H0-G2 H7-F7 I0-H0 H9-G7 G3-G4 C6-C5 B0-A2 G9-E7'],
  [8, 'H2-E2 B9-C7 H0-G2 H7-F7 I0-H0 H9-G7 C3-C4 G6-G5 B2-D2 A9-B9'],
  [10, 'H2-E2 H9-G7 H0-G2 I9-H9 C3-C4 H7-I7 B0-C2 G6-G5'],
  // 顺炮、列炮
  [20, 'H2-E2 H7-E7 H0-G2 H9-G7 I0-H0 I9-I8 B0-C2 I8-D8 G3-G4 B9-C7'],
  [10, 'H2-E2 H7-E7 H0-G2 H9-G7 I0-I1 I9-H9 I1-D1 H9-H5 B0-C2 B9-C7'],
  [10, 'H2-E2 H9-G7 H0-G2 I9-H9 I0-H0 H7-H3 G3-G4 B7-E7 C3-C4 B9-C7'],
  [3, 'H2-E2 B7-E7 H0-G2 H9-I7 I0-H0 I9-H9 B0-A2 B9-C7 A0-B0 A9-B9'],
  // 仙人指路
  [25, 'C3-C4 B7-C7 H2-E2 C9-E7 H0-G2 C6-C5 I0-H0 C5-C4 B0-A2 I9-I8'],
  [15, 'C3-C4 B7-C7 H2-E2 C9-E7 B0-A2 H9-G7 A0-B0 I9-H9 H0-G2 B9-D8'],
  [10, 'C3-C4 B7-C7 H2-E2 H7-E7 H0-G2 H9-G7 I0-H0 B9-A7'],
  [20, 'C3-C4 G6-G5 B0-C2 H9-G7 A0-A1 I9-I8 G0-E2 C9-E7'],
  [10, 'C3-C4 G6-G5 H2-G2 B7-E7 B0-C2 B9-C7 A0-B0 H9-I7'],
  [15, 'C3-C4 H9-G7 G3-G4 H7-I7 H0-G2 I9-H9 I0-H0 H9-H5'],
  [8, 'C3-C4 C9-E7 B0-C2 G6-G5 H2-E2 H9-G7 H0-G2 I9-H9'],
  [3, 'C3-C4 H7-E7 H0-G2 H9-G7 I0-H0 I9-H9 B0-C2 H9-H5'],
  [2, 'C3-C4 H7-C7 H0-G2 H9-G7 I0-H0 G6-G5 C0-E2 C9-E7'],
  [2, 'C3-C4 B9-A7 B0-C2 A9-A8 G0-E2 G9-E7 H0-G2 G6-G5'],
  // 飞相局
  [20, 'G0-E2 H7-E7 H0-G2 H9-G7 I0-H0 I9-H9 B0-C2 G6-G5 C3-C4 B7-C7'],
  [20, 'G0-E2 H7-D7 H0-G2 H9-G7 I0-H0 G6-G5 C3-C4 B9-A7'],
  [15, 'G0-E2 B7-D7 B0-A2 B9-C7 A0-B0 A9-B9 G3-G4 B9-B5'],
  [10, 'G0-E2 C6-C5 G3-G4 B9-C7 H0-G2 C9-E7 B0-A2 H9-I7'],
  // 起马局
  [15, 'H0-G2 G6-G5 C3-C4 H9-G7 B0-C2 I9-I8 C0-E2 C9-E7'],
  [8, 'H0-G2 G6-G5 H2-I2 H9-G7 I0-H0 I9-H9 H0-H4 H7-I7'],
  [5, 'H0-I2 I6-I5 B2-E2 B9-C7 B0-C2 A9-B9 A0-B0 H9-I7'],
  // 过宫炮、士角炮、金钩炮
  [12, 'H2-D2 H9-G7 H0-G2 I9-H9 G3-G4 C6-C5 B0-A2 B9-C7'],
  [8, 'H2-D2 H7-E7 H0-G2 H9-G7 I0-H0 I9-I8 H0-H4 I8-D8'],
  [10, 'H2-F2 H7-E7 B0-C2 H9-G7 H0-G2 I9-H9 C3-C4 G6-G5'],
  [6, 'H2-F2 G6-G5 H0-I2 H9-G7 I0-H0 I9-H9 H0-H4 H7-I7'],
  [2, 'H2-C2 H9-G7 H0-G2 I9-H9 G3-G4 C9-E7 C0-E2 B9-A7'],
];
