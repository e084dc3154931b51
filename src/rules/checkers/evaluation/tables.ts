/** Lays a table out flat, keeping its rows visible here. */
const rows = (...table: number[][]) => Int16Array.from(table.flat());

/** A man's worth by square, for a side that moves up. */
export const POSITIONAL = rows(
  [0, 0, 0, 0, 0],
  [50, 30, 30, 30, 30],
  [6, 4, 4, 4, 12],
  [11, 8, 8, 8, 8],
  [7, 17, 44, 17, 38],
  [6, 15, 44, 15, 6],
  [5, 10, 10, 5, 5],
  [-3, 3, 3, 3, 3],
  [1, 1, 1, 1, 1],
  [12, 0, 7, 0, 0],
);

/** A king's worth by square; the long diagonal is best. */
export const CROWN_POSITIONAL = rows(
  [0, 0, 0, 0, 25],
  [1, 1, 1, 1, 24],
  [3, 3, 3, 25, 3],
  [6, 6, 6, 28, 6],
  [9, 11, 30, 11, 9],
  [14, 16, 32, 16, 14],
  [18, 35, 20, 18, 18],
  [22, 36, 24, 24, 22],
  [36, 28, 28, 28, 26],
  [42, 31, 31, 31, 31],
);

/** By the number of safe steps. */
export const MOBILITY = new Int16Array([
  -100, -30, -22, -16, -12, -8, -4, 0, 4, 7, 10, 13, 16, 18, 20, 22, 24, 25, 26, 27, 28, 29, 30, 31, 32,
]);

/** By the plies to a crown. */
export const NEAR_PROMO = new Int16Array([
  500, 1300, 1255, 1220, 1195, 1190, 425, 410, 395, 380, 365, 350, 335, 320, 305, 290, 275, 260, 245, 230, 215, 200,
]);

/** By the white and the black pieces in a pair of files, up to four each. */
export const FILE_BALANCE = rows(
  [0, -20, -30, -32, -34],
  [20, 0, -6, -14, -22],
  [30, 6, 0, -3, -8],
  [32, 14, 3, 0, -1],
  [34, 22, 8, 1, 0],
);

/** By own and enemy kings, up to five each, when there are no men. */
export const CROWN_ONLY = rows(
  [0, 0, 0, 0, 0, 0],
  [0, 0, -10, -15, -12000, -18000],
  [0, 10, 0, -11, -20, -11000],
  [0, 15, 11, 0, -12, -25],
  [0, 12000, 20, 12, 0, -13],
  [0, 18000, 11000, 25, 13, 0],
);

/** The same for men alone. Being behind weighs a little more than being ahead. */
export const MAN_ONLY = rows(
  [0, 0, 0, 0, 0, 0],
  [0, 0, -330, -720, -3500, -4500],
  [0, 300, 0, -520, -1500, -3000],
  [0, 700, 500, 0, -700, -2000],
  [0, 3500, 1500, 700, 0, -900],
  [0, 4500, 3000, 2000, 900, 0],
);

/** The worth of the opposition, by the men that each side has. */
export const PARITY = new Int16Array([0, 45, 40, 30, 15, 3]);
