/*
 * Draws one still of a board game as an SVG picture. drawScene picks the kind's entry in LOOKS,
 * which gives the size of the board, its markings and a function that turns a piece's sign into
 * markup. Board, pieces and rings are drawn in units of one cell, and a single translate and scale
 * sets them on the 640 by 360 picture, while the text beside them uses picture units. The helpers
 * before LOOKS return strings of markup that are simply joined.
 */
import { GameKind } from '#protocol/kinds.ts';
import { svg } from '../../pictures/svg.ts';
import { LINES, type Piece, type Spot } from './replay.ts';
import type { BoardKind } from './scripts.ts';

/** Boards are drawn in cells: the centre of the top left one is 0, 0. */
interface Look {
  name: string;
  ground: string;
  columns: number;
  rows: number;
  board: string;
  /**
   * Draws around 0, 0; drawScene shifts the result to the piece's spot.
   */
  piece(sign: string): string;
}

export interface Scene {
  pieces: readonly Piece[];
  marks?: readonly Spot[];
  moved?: Spot;
}

/**
 * Height of the board in picture units. It leaves a margin of 20 above and below in a picture 360
 * high.
 */
const SIDE = 320;
/**
 * Signs are letters, and a capital is the light side.
 */
const isLight = (sign: string) => sign === sign.toUpperCase();
const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, at) => draw(at)).join('');
const lines = (path: string) => `<path d="${path}" fill="none" stroke="#6b4420" stroke-width=".035"/>`;
/**
 * The lines run past the outer points by this many cells. Go uses 0, so its border is the real
 * edge; gobang uses 0.5, so its lines reach the rim and the board seems to go on.
 */
const grid = (over: number) =>
  lines(times(LINES, (n) => `M${-over} ${n}H${LINES - 1 + over}M${n} ${-over}V${LINES - 1 + over}`));

function squares(size: number): string {
  // One path holds the dark squares. The top left square has x + y = 0 and stays light, as on a
  // real chess or draughts board.
  const dark = times(size * size, (at) => {
    const [x, y] = [at % size, Math.floor(at / size)];
    return (x + y) % 2 ? `M${x - 0.5} ${y - 0.5}h1v1h-1z` : '';
  });
  return `<path d="${dark}" fill="#b98a52"/>`;
}

const disc = (fill: string, r = 0.46) => `<circle r="${r}" fill="${fill}" stroke="#22302f" stroke-width=".03"/>`;
const stone = (sign: string, r?: number) => disc(isLight(sign) ? '#fffdf8' : '#1b2122', r);
/** Set large and scaled down: renderers round tiny type. */
const letter = (text: string, size: number, paint: string) =>
  `<text transform="scale(.01)" y="${size * 0.36}" font-size="${size}" text-anchor="middle" ${paint}>${text}</text>`;
/**
 * Pairs the two strings by position, so they must list the pieces in the same order. A sign that
 * is not found gives an empty string.
 */
const glyph = (sign: string, signs: string, glyphs: string) => glyphs.charAt(signs.indexOf(sign));

/**
 * In the cchess board the inner verticals stop at row 4 and start again at row 5, which leaves the
 * river open; only the two edge lines are joined across it.
 */
const LOOKS: Record<BoardKind, Look> = {
  [GameKind.go]: { name: '围棋', ground: '#35705a', columns: LINES, rows: LINES, board: grid(0), piece: stone },
  [GameKind.gobang]: { name: '五子棋', ground: '#7a5518', columns: LINES, rows: LINES, board: grid(0.5), piece: stone },
  [GameKind.cchess]: {
    name: '象棋',
    ground: '#8f3524',
    columns: 9,
    rows: 10,
    board: lines(
      `${times(10, (y) => `M0 ${y}H8`)}${times(9, (x) => `M${x} 0V4M${x} 5V9`)}M0 4V5M8 4V5M3 0l2 2M5 0l-2 2M3 7l2 2M5 7l-2 2`,
    ),
    piece: (sign) =>
      disc('#fdf0d2') +
      letter(
        glyph(sign, 'KABNRCPkabnrcp', '帅仕相马车炮兵将士象马车炮卒'),
        60,
        `font-weight="700" fill="${isLight(sign) ? '#b5301f' : '#22302f'}"`,
      ),
  },
  [GameKind.chess]: {
    name: '国际象棋',
    ground: '#3f517d',
    columns: 8,
    rows: 8,
    board: squares(8),
    // The selector keeps a phone from drawing the pawn as an emoji.
    piece: (sign) =>
      letter(
        `${glyph(sign.toLowerCase(), 'kqrbnp', '♚♛♜♝♞♟')}\uFE0E`,
        92,
        isLight(sign) ? 'fill="#fffdf8" stroke="#171c2b" stroke-width="6" paint-order="stroke"' : 'fill="#171c2b"',
      ),
  },
  [GameKind.checkers]: {
    name: '国际跳棋',
    ground: '#6f4522',
    columns: 10,
    rows: 10,
    board: squares(10),
    // A man and a king share the same disc; the k in the sign, of either case, chooses the crown
    // over the inner ring.
    piece: (sign) =>
      stone(sign, 0.41) +
      (/k/i.test(sign)
        ? '<path d="M-.22 .16l-.05-.32.16.12.11-.2.11.2.16-.12-.05.32z" fill="#c8922a"/>'
        : '<circle r=".24" fill="none" stroke="#8b9192" stroke-width=".04"/>'),
  },
};

/** 640 x 360: the board, and beside it a title with a caption or, on a cover, the game's name. */
export function drawScene(
  kind: BoardKind,
  { pieces, marks = [], moved }: Scene,
  title: string,
  caption?: readonly string[],
) {
  const { name, ground, columns, rows, board, piece } = LOOKS[kind];
  const cell = SIDE / rows;
  const at = ({ x, y }: Spot, drawing: string) => `<g transform="translate(${x} ${y})">${drawing}</g>`;
  const ring = (colour: string) => `<circle r=".44" fill="none" stroke="${colour}" stroke-width=".1"/>`;
  const text = (caption ?? [`枰澜${name}课堂`]).map(
    (line, n) => `<text x="364" y="${(caption ? 196 : 232) + 46 * n}" font-size="27" fill="#fffdf8">${line}</text>`,
  );
  // Later markup covers earlier, so the rings lie on top of the pieces. A cchess cell is 320 / 10
  // = 32, which puts the top left point at x = 20 + (320 - 8 * 32) / 2 = 52 and y = 20 + 16 = 36
  // and centres the narrower board. Title and caption enter the markup as they are, so they must
  // not contain characters such as < or &.
  return svg(
    640,
    360,
    `<rect width="640" height="360" fill="${ground}"/>
<g transform="translate(${20 + (SIDE - (columns - 1) * cell) / 2} ${20 + cell / 2}) scale(${cell})">
<rect x="-.5" y="-.5" width="${columns}" height="${rows}" fill="#efd29c"/>${board}
${pieces.map((each) => at(each, piece(each.sign))).join('')}
${moved ? at(moved, ring('#1f9d8f')) : ''}${marks.map((mark) => at(mark, ring('#e0341d'))).join('')}</g>
<text x="364" y="${caption ? 120 : 176}" font-size="50" font-weight="700" fill="#f0d89f">${title}</text>${text.join('')}`,
  );
}
