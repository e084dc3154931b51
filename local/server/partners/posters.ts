/*
 * Draws a promotion poster as SVG: a title and motto, a small board with the pieces of the game,
 * the player's name and a QR code that leads to a purchase with the player's uid. Constants and
 * helpers at the top build the boards once, when the module loads. Each request then picks the
 * board of its kind, fills in the player and hands the drawing to Pictures, whose address is
 * remembered in memory.
 */
import { GameKind } from '#protocol/kinds.ts';
import { Service } from '../context.ts';
import { brushStyle } from '../pictures/lettering.ts';
import { Pictures } from '../pictures/pictures.ts';
import { qrCode } from '../pictures/qr-code.ts';
import { escapeXml, svg } from '../pictures/svg.ts';
import type { Player } from '../players/player.ts';
import type { PROMOTED_KINDS } from './sales.ts';

/**
 * The board measures 8 by 5 cells of 60 units, thus 480 by 300. The poster's frame is 504 by 324,
 * which leaves a margin of 12 on each side.
 */
const CELL = 60;
const COLUMNS = 8;
const ROWS = 5;
const LINE = '#6b4420';
const DARK = '#20292a';
const LIGHT = '#fffdf8';
const RED = '#b5301f';

/** Column and row on the board, the colour, and the character of a piece that has one. */
type Piece = readonly [column: number, row: number, colour: string, sign?: string];

/**
 * Moves a shape drawn around the origin to the middle of its cell: column 2, row 1 gives 150, 90.
 */
const at = (column: number, row: number) => `transform="translate(${(column + 0.5) * CELL} ${(row + 0.5) * CELL})"`;
/**
 * A radius of 27 in a cell of 60 leaves a gap of 6 between neighbours.
 */
const stone = ([column, row, colour]: Piece) => `<circle ${at(column, row)} r="27" fill="${colour}" stroke="${LINE}"/>`;
const man = (piece: Piece) =>
  `${stone(piece)}<circle ${at(piece[0], piece[1])} r="16" fill="none" stroke="#a08a68" stroke-width="2"/>`;
/**
 * The piece's colour goes to the character, while the disc is the same for both sides. The offset
 * of 13 lowers the baseline so that the character looks centred.
 */
const lettered = ([column, row, colour, sign]: Piece) =>
  `${stone([column, row, '#fbeccb'])}<text ${at(column, row)} y="13" font-family="brush" font-size="38" fill="${colour}">${sign}</text>`;

/**
 * Runs row by row: index 9 is column 1, row 1.
 */
const cells = Array.from(
  { length: COLUMNS * ROWS },
  (_, index) => [index % COLUMNS, Math.floor(index / COLUMNS)] as const,
);
/**
 * Each cell contributes a horizontal and a vertical stroke through its middle, so pieces centred
 * in cells stand on the crossings.
 */
const LINES = `<path stroke="${LINE}" stroke-width="1.5" d="${cells.map(([x, y]) => `M${x * CELL} ${(y + 0.5) * CELL}h${CELL}M${(x + 0.5) * CELL} ${y * CELL}v${CELL}`).join('')}"/>`;
/**
 * Fills just the cells whose column and row add up to an odd number; the others show the frame's
 * colour. Checkers pieces must stay on odd sums to stand on the dark squares.
 */
const SQUARES = `<path fill="#a9763f" d="${cells.map(([x, y]) => ((x + y) % 2 ? `M${x * CELL} ${y * CELL}h${CELL}v${CELL}h-${CELL}z` : '')).join('')}"/>`;

/**
 * Both outlines are drawn around the origin, as `at` expects.
 */
const PAWN = 'M-17 24h34v-7l-11-6-2-15a11 11 0 1 0-8 0l-2 15-11 6z';
const KING = 'M-19 25h38v-7h-5l9-24-20 4v-11h7v-6h-7v-7h-6v7h-7v6h7v11l-20-4 9 24h-5z';
/**
 * Here the fourth slot of the piece holds an outline path instead of a character.
 */
const figure = ([column, row, colour, outline]: Piece) =>
  `<path ${at(column, row)} d="${outline}" fill="${colour}" stroke="${DARK}" stroke-width="2" stroke-linejoin="round"/>`;

/** Points given as "column row" digits: the dark side's, then the light side's. */
const sides = (dark: string, light: string, sign?: string): Piece[] =>
  [dark, light].flatMap((points, side) =>
    points.split(' ').map((point): Piece => [Number(point[0]), Number(point[1]), side ? LIGHT : DARK, sign]),
  );

/**
 * Every character used here must also reach `brushStyle` in `drawPoster`, which collects them from
 * this list.
 */
const CCHESS_PIECES: Piece[] = [
  [4, 0, DARK, '将'],
  [3, 0, DARK, '士'],
  [6, 1, DARK, '象'],
  [2, 1, RED, '马'],
  [4, 3, RED, '炮'],
  [6, 4, RED, '车'],
];

/**
 * The type demands an entry for each promoted kind. Lines or squares come first in a board,
 * because later shapes cover earlier ones. In the point strings "14" means column 1, row 4; the
 * dark gobang stones thus form a diagonal of five.
 */
const POSTERS: Record<
  (typeof PROMOTED_KINDS)[number],
  { name: string; motto: string; ground: string; board: string[] }
> = {
  [GameKind.go]: {
    name: '围棋',
    motto: '黑白之间 自有天地',
    ground: '#35705a',
    board: [LINES, ...sides('22 31 33 13 61', '32 41 43 52 24').map(stone)],
  },
  [GameKind.cchess]: {
    name: '象棋',
    motto: '楚河汉界 运筹帷幄',
    ground: '#a8402c',
    board: [LINES, ...CCHESS_PIECES.map(lettered)],
  },
  [GameKind.chess]: {
    name: '国际象棋',
    motto: '六十四格 步步为营',
    ground: '#3f517d',
    board: [SQUARES, ...[...sides('51 61 12', '23 42 64', PAWN), ...sides('60', '34', KING)].map(figure)],
  },
  [GameKind.checkers]: {
    name: '国际跳棋',
    motto: '连跳成王 妙在取舍',
    ground: '#86562c',
    board: [SQUARES, ...sides('10 30 41 61 32', '23 43 14 54 74').map(man)],
  },
  [GameKind.gobang]: {
    name: '五子棋',
    motto: '五子连珠 一线制胜',
    ground: '#80590f',
    board: [LINES, ...sides('14 23 32 41 50', '22 33 42 43').map(stone)],
  },
};

/**
 * The brush style is given the title, the motto and the chess signs, whatever the kind. The
 * nickname is set in another font and escaped, since a character such as "<" would break the SVG.
 */
function drawPoster(kind: keyof typeof POSTERS, { uid, nickName }: Player): string {
  const { name, motto, ground, board } = POSTERS[kind];
  const title = `${name}学习卡`;
  const link = `https://cards.pinglan.example/buy?chessType=${kind}&promoter=${uid}`;
  return svg(
    600,
    840,
    `${brushStyle(title + motto + CCHESS_PIECES.map((piece) => piece[3]).join(''))}
<rect width="600" height="840" rx="24" fill="${ground}"/>
<rect x="16" y="16" width="568" height="808" rx="14" fill="none" stroke="#d9b36a" stroke-width="2"/>
<g text-anchor="middle">
<text x="300" y="136" font-family="brush" font-size="72" fill="#f0d89f">${title}</text>
<text x="300" y="206" font-family="brush" font-size="40" fill="${LIGHT}">${motto}</text>
<g transform="translate(60 264)"><rect x="-12" y="-12" width="504" height="324" rx="14" fill="#ebca90"/>${board.join('')}</g>
</g>
<rect x="48" y="608" width="504" height="184" rx="14" fill="${LIGHT}"/>
<text x="76" y="668" font-size="28" font-weight="700" fill="#22302f">${escapeXml(nickName)}</text>
<text x="76" y="712" font-size="26" fill="#22302f">邀你在枰澜一起学棋</text>
<text x="76" y="754" font-size="22" fill="#636e6c">扫码购卡 · ID ${uid}</text>
${qrCode(link, 380, 620, 160)}`,
  );
}

/** A poster carries its brush font and is slow to draw, so each is drawn once for a nickname. */
export class Posters extends Service {
  /**
   * Lives in memory, so after a restart a poster is drawn again on first request.
   */
  private readonly addresses = new Map<string, string>();

  addressOf(kind: keyof typeof POSTERS, player: Player): string {
    // The nickname is part of the key because it is printed on the poster: a renamed player gets a
    // new drawing.
    const key = `${player.playerId} ${kind} ${player.nickName}`;
    const address =
      this.addresses.get(key) ?? this.ctx.service(Pictures).drawnFor(player.playerId, drawPoster(kind, player));
    this.addresses.set(key, address);
    return address;
  }
}
