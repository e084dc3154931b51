/** Each game's board and pieces, drawn on a 120 by 120 square for the shop and the market. */

export interface Wood {
  /**
   * Fills the inner field, on which lines and pieces are drawn.
   */
  surface: string;
  /** Also the dark squares. */
  line: string;
  /**
   * The border around the field; the sudoku sheet uses it for its digits and heavy lines too.
   */
  frame: string;
}

export interface Sides {
  dark: string;
  light: string;
}

/**
 * Both count from 0 at the top left, and name crossings of lines, not squares.
 */
type Spot = readonly [column: number, row: number];

const PLAIN: Sides = { dark: '#1c2122', light: '#fbfaf5' };
/**
 * Listed in order of play: lined() gives the dark colour to even places and the light one to odd
 * places, so moving an entry changes colours.
 */
const CORNER_FIGHT: readonly Spot[] = [
  [2, 2],
  [6, 2],
  [2, 6],
  [6, 5],
  [4, 4],
  [5, 6],
  [4, 6],
  [5, 3],
];
/**
 * The dark stones, at the even places, form the diagonal from [2, 6] to [6, 2]; the four light
 * ones lie around it.
 */
const FIVE_IN_A_ROW: readonly Spot[] = [
  [2, 6],
  [3, 4],
  [3, 5],
  [4, 5],
  [4, 4],
  [5, 4],
  [5, 3],
  [3, 3],
  [6, 2],
];

const range = (count: number) => Array.from({ length: count }, (_, index) => index);

export function words(text: string, x: number, y: number, size: number, fill: string): string {
  return `<text x="${x}" y="${y}" font-family="'Songti SC','Noto Serif CJK SC',SimSun,serif" font-weight="700" font-size="${size}" fill="${fill}" text-anchor="middle" dominant-baseline="central">${text}</text>`;
}

export function stone(x: number, y: number, r: number, fill: string): string {
  // Drawn with radius 10 around the origin and then scaled, so shadow and highlight keep their
  // proportions: r = 28 gives a scale of 2.8.
  return `<g transform="translate(${x} ${y}) scale(${r / 10})"><circle cx=".8" cy="1.2" r="10" fill="#0003"/><circle r="10" fill="${fill}" stroke="#0004" stroke-width=".4"/><ellipse cx="-3.4" cy="-4.4" rx="3.6" ry="2" fill="#fff5" transform="rotate(-20)"/></g>`;
}

function slab({ surface, frame }: Wood): string {
  // Shadow, frame and surface are painted in this order, each over the last. The surface runs from
  // 9 to 111, and the boards must fit into that.
  return `<rect x="7" y="9" width="108" height="108" rx="5" fill="#0002"/><rect x="6" y="6" width="108" height="108" rx="5" fill="${frame}"/><rect x="9" y="9" width="102" height="102" rx="3" fill="${surface}"/>`;
}

function lined(wood: Wood, spots: readonly Spot[], { dark, light }: Sides): string {
  // Nine lines, 11 apart, from 16 to 104; the strokes of length 88 are 8 * 11.
  const at = (index: number) => 16 + index * 11;
  const grid = range(9).map((index) => `M16 ${at(index)}h88M${at(index)} 16v88`);
  const stones = spots.map(([column, row], turn) => stone(at(column), at(row), 5.2, turn % 2 ? light : dark));
  return `${slab(wood)}<path d="${grid.join('')}" stroke="${wood.line}" stroke-width=".6"/>${stones.join('')}`;
}

export const gridBoard = (wood: Wood, sides = PLAIN) => lined(wood, CORNER_FIGHT, sides);

export const fiveBoard = (wood: Wood, sides = PLAIN) => lined(wood, FIVE_IN_A_ROW, sides);

function disc(x: number, y: number, r: number, face: string, ink: string, character: string): string {
  const ring = `<circle cx="${x}" cy="${y}" r="${r * 0.8}" fill="none" stroke="${ink}" stroke-width="${r / 22}"/>`;
  // SVG paints in document order, so ring and character must follow the stone. The character sits
  // slightly above the centre.
  return stone(x, y, r, face) + ring + words(character, x, y - r / 20, r * 1.1, ink);
}

export function riverBoard(wood: Wood): string {
  const ranks = range(10).map((index) => `M16 ${15 + index * 10}h88`);
  // The two outer files (0 and 8, where index % 8 is 0) run through. The others stop after 40 and
  // go on after a gap of 10, which leaves the river open between 55 and 65.
  const files = range(9).map((index) => `M${16 + index * 11} 15${index % 8 ? 'v40m0 10v40' : 'v90'}`);
  // The crossed diagonals span files 3 to 5 (x from 49 to 71) and the three ranks at either end.
  const palaces = 'M49 15l22 20m0-20-22 20M49 85l22 20m0-20-22 20';
  const men = disc(60, 85, 5.4, '#f8e6c0', '#b5301f', '炮') + disc(38, 35, 5.4, '#f8e6c0', '#22302f', '馬');
  return `${slab(wood)}<path d="${ranks.join('')}${files.join('')}${palaces}" stroke="${wood.line}" stroke-width=".6"/>${words('楚 河', 38, 60, 6, wood.line)}${words('汉 界', 82, 60, 6, wood.line)}${men}`;
}

/** Ten squares a side make a draughts board, which comes with its men. */
export function chequered(wood: Wood, count: 8 | 10): string {
  // The field is 100 wide in both cases, so a square is 12.5 wide with eight to a side and 10 with
  // ten.
  const side = 100 / count;
  const dark = range(count * count)
    .map((index): Spot => [index % count, Math.floor(index / count)])
    .filter(([column, row]) => (column + row) % 2);
  const squares = dark.map(([column, row]) => `M${10 + column * side} ${10 + row * side}h${side}v${side}h${-side}z`);
  const men = dark
    .filter(([, row]) => count === 10 && (row < 3 || row > 6))
    .map(([column, row]) => stone(15 + column * side, 15 + row * side, 3.9, row < 3 ? PLAIN.dark : PLAIN.light));
  return `${slab(wood)}<path d="${squares.join('')}" fill="${wood.line}"/>${men.join('')}`;
}

export function sudokuSheet(wood: Wood): string {
  // One horizontal and one vertical line per index, from 10.5 for index 0 to 109.5 for index 9.
  const rule = (index: number) => `M10.5 ${10.5 + index * 11}h99M${10.5 + index * 11} 10.5v99`;
  const digits = range(81)
    .filter((cell) => (cell * 7) % 11 < 4)
    .map((cell) => {
      const [column, row] = [cell % 9, Math.floor(cell / 9)];
      // Yields a valid sudoku: each row is 1 to 9 shifted, by 3 from row to row and by 1 more from
      // band to band. Row 0 starts with 1, row 1 with 4 and row 3 with 2.
      const digit = ((row * 3 + Math.floor(row / 3) + column) % 9) + 1;
      return words(String(digit), 16 + column * 11, 15.6 + row * 11, 8, wood.frame);
    });
  return `${slab(wood)}<path d="${range(10).map(rule).join('')}" stroke="${wood.line}" stroke-width=".3"/><path d="${rule(3)}${rule(6)}" stroke="${wood.frame}"/>${digits.join('')}`;
}

/**
 * The two stones overlap, and the light one lies on top because it comes last.
 */
export const stones = ({ dark, light }: Sides) => stone(44, 48, 28, dark) + stone(76, 72, 28, light);

export function draughtsMen({ dark, light }: Sides): string {
  const rings = (x: number, y: number) =>
    [20, 12]
      .map((r) => `<circle cx="${x}" cy="${y}" r="${r}" fill="none" stroke="#8888" stroke-width="1.4"/>`)
      .join('');
  // Each man's rings follow his own stone directly, so the light man also covers the part of the
  // dark man's rings that he overlaps.
  return stone(44, 48, 28, dark) + rings(44, 48) + stone(76, 72, 28, light) + rings(76, 72);
}

export function discs(redFace: string, blackFace: string, redInk: string, blackInk: string): string {
  // Red comes first in the parameters but is drawn last, so that its disc lies over the black one.
  return disc(42, 44, 29, blackFace, blackInk, '將') + disc(78, 76, 29, redFace, redInk, '帥');
}

export function chessMen(dark: string, light: string): string {
  const rook = 'M18 102v-8l7-5 3-36-6-6V30h8v7h6v-7h8v7h6v-7h8v17l-6 6 3 36 7 5v8z';
  const king = 'M56 108v-8l8-6q7-18 7-38h-6v-6h6L65 30h12v-7h-6v-6h6v-6h6v6h6v6h-6v7h12l-6 20h6v6h-6q0 20 7 38l8 6v8z';
  // Both figures take their outline from the group; the shadow beneath them switches it off for
  // itself.
  return `<g stroke="#0007" stroke-linejoin="round"><ellipse cx="62" cy="107" rx="50" ry="4" fill="#0002" stroke="none"/><path d="${rook}" fill="${dark}"/><path d="${king}" fill="${light}"/></g>`;
}
