/*
 * Holds the scripts of the sudoku lessons and draws them as SVG pictures. A lesson is a 4x4
 * position with a list of steps, and each step shades cells, shows two lines of text and may write
 * one digit. Every picture is drawn from the givens alone, so a digit that one step writes is not
 * carried into the next.
 */
import { svg } from '../pictures/svg.ts';
import type { Currency } from '../players/player.ts';

interface Step {
  /** Two lines. */
  caption: readonly [string, string];
  /** Cells, counted row by row. */
  shaded?: readonly number[];
  /**
   * Drawn over the board in red. The cell has to be empty in `givens`, or two digits would lie on
   * top of each other.
   */
  writes?: { cell: number; digit: number };
}

/** A short film on a 4x4 board. scripts/record-lessons.ts makes its file. */
export interface Lesson {
  id: number;
  title: string;
  detail: string;
  price?: { currency: Currency; amount: number };
  /**
   * Sixteen digits, row by row, with 0 for an empty cell.
   */
  givens: string;
  steps: readonly Step[];
}

/**
 * Captions, shading and givens have to agree. In lesson 3 cell 1 sees a 4 in its row, a 1 in its
 * column (cell 13) and a 3 in its box (cell 4), which leaves the 2 that the last step writes.
 */
export const LESSONS: readonly Lesson[] = [
  {
    id: 1,
    title: '认识数独',
    detail: '从四宫数独入手，认识行、列、宫，填出第一个数。',
    givens: '1204301221034020',
    steps: [
      { caption: ['每一行里', '1至4各出现一次'], shaded: [0, 1, 2, 3] },
      { caption: ['每一列里', '数字也不能重复'], shaded: [0, 4, 8, 12] },
      { caption: ['粗线围成一宫', '宫里同样不能重复'], shaded: [0, 1, 4, 5] },
      { caption: ['第一行只缺3', '把它填进空格'], shaded: [0, 1, 2, 3], writes: { cell: 2, digit: 3 } },
    ],
  },
  {
    id: 2,
    title: '排除法',
    detail: '盯住一个数字，划掉它不能去的位置。',
    givens: '0004001001004000',
    steps: [
      { caption: ['左上宫的1', '该放在哪一格？'], shaded: [0, 1, 4, 5] },
      { caption: ['第二行已有1', '这一行都排除'], shaded: [4, 5, 6, 7] },
      { caption: ['第二列已有1', '这一列也排除'], shaded: [4, 5, 6, 7, 1, 9, 13] },
      { caption: ['宫里只剩一格', '1就在这里'], shaded: [0], writes: { cell: 0, digit: 1 } },
    ],
  },
  {
    id: 3,
    title: '唯一余数法',
    detail: '盯住一个空格，数一数它还能填什么。',
    price: { currency: 'goldCoin', amount: 200 },
    givens: '0004300000010120',
    steps: [
      { caption: ['第一行第二格', '能填几？'], shaded: [1] },
      { caption: ['同一行有4', '不能填4'], shaded: [0, 1, 2, 3] },
      { caption: ['同一列有1', '不能填1'], shaded: [1, 5, 9, 13] },
      { caption: ['同一宫有3', '不能填3'], shaded: [0, 1, 4, 5] },
      { caption: ['只余下2', '放心填上'], shaded: [1], writes: { cell: 1, digit: 2 } },
    ],
  },
];

const CELL = 72;
const BOARD = 4 * CELL;
/**
 * The top left corner of a cell: cell 6 is in column 2 of row 1, so x is 144 and y is 72.
 */
const placeOf = (cell: number) => ({ x: (cell % 4) * CELL, y: Math.floor(cell / 4) * CELL });

function digitSvg(cell: number, digit: string | number, ink: string): string {
  const { x, y } = placeOf(cell);
  return `<text x="${x + CELL / 2}" y="${y + 52}" font-size="44" text-anchor="middle" fill="${ink}">${digit}</text>`;
}

/** One picture of the film, 640 x 360; without a step, its cover. */
export function frameSvg({ title, givens }: Lesson, step?: Step): string {
  const { caption = [], shaded = [], writes } = step ?? {};
  const shades = shaded
    .map(placeOf)
    .map(({ x, y }) => `<rect x="${x}" y="${y}" width="${CELL}" height="${CELL}" fill="#f0d89f"/>`);
  const lines = [0, 1, 2, 3, 4].map(
    (n) =>
      `<path d="M0 ${n * CELL}H${BOARD}M${n * CELL} 0V${BOARD}" stroke="#0f3d40" stroke-width="${n % 2 ? 1 : 4}"/>`,
  );
  // Empty cells become empty strings instead of being filtered out, as the index is the cell
  // number.
  const digits = [...givens].map((digit, cell) => (digit === '0' ? '' : digitSvg(cell, digit, '#22302f')));
  const words = caption.map(
    (line, n) => `<text x="356" y="${190 + 48 * n}" font-size="30" fill="#fffdf8">${line}</text>`,
  );
  // Later shapes cover earlier ones, so shading comes first, then lines, then digits. The title
  // moves up from 198 to 110 when a caption stands below it.
  return svg(
    640,
    360,
    `<rect width="640" height="360" fill="#1d6478"/>
<g transform="translate(36 36)"><rect width="${BOARD}" height="${BOARD}" fill="#fffdf8"/>
${[...shades, ...lines, ...digits].join('')}${writes ? digitSvg(writes.cell, writes.digit, '#b5301f') : ''}</g>
<text x="356" y="${step ? 110 : 198}" font-size="50" font-weight="700" fill="#f0d89f">${title}</text>${words.join('')}`,
  );
}
