/*
 * Defines what the shop sells: packages of ingots, diamonds and gold, and the props that players
 * can own. The lists are built once, when the module is loaded, and each entry's drawing is stored
 * in PICTURES on the way, so that the entry carries only an address. Props are written as compact
 * rows and turned into objects at the end; the shelf and style of a prop decide how it is worn
 * later.
 */
import { GameKind } from '#protocol/kinds.ts';
import { ProductsType, type PropProduct } from '#protocol/replies/shop.ts';
import {
  chequered,
  chessMen,
  discs,
  draughtsMen,
  fiveBoard,
  gridBoard,
  riverBoard,
  stones,
  sudokuSheet,
} from './games.ts';
import { COIN, DIAMOND, frame, heap, INGOT, POUCH, svg } from './pictures.ts';

/** By address. */
export const PICTURES = new Map<string, string>();

/**
 * Registers the drawing as a side effect and returns its address. Names must be unique across all
 * the lists, since a repeated one would replace the earlier picture; hence the prefixes such as
 * ingots- and prop-.
 */
function picture(name: string, drawing: string): string {
  const address = `/local/shop/${name}.svg`;
  PICTURES.set(address, svg(drawing));
  return address;
}

/**
 * Everything follows from price and position: price 6 is the first package, with id 1 and 6 * 10 =
 * 60 ingots. Inserting a price in the middle would shift the ids after it. issueNum is 0 for the
 * first two packages and equals the price from 30 on.
 */
export const INGOT_PACKAGES = [6, 18, 30, 68, 128, 328].map((price, index) => ({
  ingotId: index + 1,
  payId: `pinglan.ingot.${price}`,
  name: `${price * 10}元宝`,
  amount: price * 10,
  price,
  issueNum: index < 2 ? 0 : price,
  pic: picture(`ingots-${index}`, heap(INGOT, index)),
}));

/**
 * One ingot buys one diamond, so 60 diamonds cost 60 ingots.
 */
export const DIAMOND_PACKAGES = [10, 60, 180, 300, 680, 1280].map((amount, index) => ({
  diamondId: index + 1,
  name: `${amount}钻石`,
  amount,
  ingotCount: amount,
  pic: picture(`diamonds-${index}`, heap(DIAMOND, index)),
}));

/**
 * The numbers are prices in diamonds, each worth 100 gold: 30 diamonds give 3000.
 */
export const GOLD_PACKAGES = [10, 30, 60, 180, 300, 680].map((diamondCount, index) => ({
  coinId: index + 1,
  name: `${diamondCount * 100}金币`,
  amount: diamondCount * 100,
  diamondCount,
  pic: picture(`gold-${index}`, heap(COIN, index)),
}));

/** The shop's item pages, as the list request names them. Only tools can be bought more than once. */
export enum Shelf {
  /**
   * The values matter outside this enum: the backpack computes the ids of the standard items from
   * them, so a new number would change those ids.
   */
  tools = 0,
  boards = 3,
  frames = 4,
  pieces = 6,
}

export interface Prop extends Omit<PropProduct, 'buyFlag'> {
  shelf: Shelf;
  /**
   * ProductsType.items is ruled out as a means of payment; the rows use gold, ingots and diamond.
   */
  buyType: Exclude<ProductsType, ProductsType.items>;
  /** What wearing it sets: a skin's style, or a head frame's path. */
  style: string;
}

/**
 * Short names keep the rows readable. The unknown kind stands for props that belong to no single
 * game.
 */
const { go, cchess, chess, checkers, gobang, sudoku, unknown: anyGame } = GameKind;
const { gold, ingots, diamond } = ProductsType;

/**
 * The line colour also fills the dark squares of chequered boards, which is why many rows below
 * replace it with a softer one.
 */
const CELADON = { surface: '#c6ddcd', line: '#35705a', frame: '#35705a' };
const SLATE = { surface: '#d3daea', line: '#43506b', frame: '#3f517d' };
const BAMBOO = { surface: '#f2e4ba', line: '#996034', frame: '#6b4420' };
const BLOSSOM = { surface: '#fbeeea', line: '#90623c', frame: '#7d3440' };
const GILT = { surface: '#fdf5d6', line: '#996034', frame: '#a87a24' };
const SILK = { surface: '#faf6ed', line: '#bcb49f', frame: '#1d6478' };
const ROSEWOOD = { surface: '#e6b18b', line: '#5c2414', frame: '#6e2a1a' };
const JADE = { dark: '#2f7a5c', light: '#f1f5e6' };
const AGATE = { dark: '#8a2c20', light: '#f7dfaa' };

/**
 * The order here must match the destructuring in PROPS. Swapping two places of the same type, such
 * as id and price, would not be caught by the compiler.
 */
type Row = [id: number, Shelf, GameKind, name: string, price: number, Prop['buyType'], style: string, drawing: string];

/** The board and pieces that everyone owns. */
export const STANDARD_STYLE = 'style0';

/** Kits are also sold inside the games. */
export const KIT = { productId: 701, productName: '锦囊', price: 500 };

/**
 * Ids must be unique, as they name the pictures and are what the backpack looks up, and must stay
 * below the range that starts at 9000 for standard items. A style may repeat between games, but
 * not within one game and shelf, or two items would show as in use together. For frames the style
 * is the path of the picture that the player wears.
 */
const ROWS: readonly Row[] = [
  [301, Shelf.boards, go, '青瓷围棋盘', 60, ingots, 'style1', gridBoard({ ...CELADON, line: BAMBOO.line })],
  [311, Shelf.boards, go, '竹简围棋盘', 3000, gold, 'style2', gridBoard(BAMBOO)],
  [312, Shelf.boards, go, '黛蓝围棋盘', 3000, gold, 'style11', gridBoard(SLATE)],
  [313, Shelf.boards, go, '桃笺围棋盘', 30, diamond, 'style12', gridBoard(BLOSSOM)],
  [314, Shelf.boards, go, '金笺围棋盘', 60, ingots, 'style13', gridBoard(GILT)],
  [315, Shelf.boards, go, '素绢围棋盘', 60, ingots, 'style14', gridBoard(SILK)],
  [302, Shelf.boards, cchess, '青瓷象棋盘', 60, ingots, 'style1', riverBoard(CELADON)],
  [320, Shelf.boards, cchess, '黛蓝象棋盘', 10, diamond, 'style2', riverBoard(SLATE)],
  [319, Shelf.boards, cchess, '花梨象棋盘', 3000, gold, 'style3', riverBoard(ROSEWOOD)],
  [303, Shelf.boards, chess, '黛蓝国际象棋盘', 60, ingots, 'style1', chequered({ ...SLATE, line: '#8294bd' }, 8)],
  [321, Shelf.boards, chess, '青瓷国际象棋盘', 3000, gold, 'style2', chequered({ ...CELADON, line: '#6f9f87' }, 8)],
  [322, Shelf.boards, chess, '竹简国际象棋盘', 10, diamond, 'style3', chequered({ ...BAMBOO, line: '#a39c52' }, 8)],
  [306, Shelf.boards, checkers, '青瓷跳棋盘', 3000, gold, 'style1', chequered({ ...CELADON, line: '#6f9f87' }, 10)],
  [323, Shelf.boards, checkers, '黛蓝跳棋盘', 10, diamond, 'style2', chequered({ ...SLATE, line: '#8294bd' }, 10)],
  [324, Shelf.boards, checkers, '桃笺跳棋盘', 60, ingots, 'style3', chequered({ ...BLOSSOM, line: '#c98586' }, 10)],
  [307, Shelf.boards, gobang, '青瓷五子棋盘', 3000, gold, 'style1', fiveBoard({ ...CELADON, line: BAMBOO.line })],
  [316, Shelf.boards, gobang, '黛蓝五子棋盘', 3000, gold, 'style11', fiveBoard(SLATE)],
  [317, Shelf.boards, gobang, '桃笺五子棋盘', 30, diamond, 'style12', fiveBoard(BLOSSOM)],
  [318, Shelf.boards, gobang, '金笺五子棋盘', 60, ingots, 'style13', fiveBoard(GILT)],
  [308, Shelf.boards, sudoku, '竹简数独皮肤', 30, diamond, 'style1', sudokuSheet(BAMBOO)],
  [309, Shelf.boards, sudoku, '晴岚数独皮肤', 3000, gold, 'style2', sudokuSheet({ ...SLATE, surface: '#f0f3fa' })],
  [310, Shelf.boards, sudoku, '桃笺数独皮肤', 60, ingots, 'style3', sudokuSheet(BLOSSOM)],
  [601, Shelf.pieces, go, '碧玉围棋子', 4000, gold, 'style1', stones(JADE)],
  [611, Shelf.pieces, go, '玛瑙围棋子', 20, ingots, 'style2', stones(AGATE)],
  [602, Shelf.pieces, cchess, '漆金象棋子', 4000, gold, 'style1', discs('#b03522', '#2b303a', '#ffeec2', '#f0d89f')],
  [612, Shelf.pieces, cchess, '碧玉象棋子', 20, ingots, 'style2', discs(JADE.light, JADE.dark, '#b5301f', '#f0d89f')],
  [603, Shelf.pieces, chess, '碧玉国际象棋子', 40, diamond, 'style1', chessMen(JADE.dark, JADE.light)],
  [613, Shelf.pieces, chess, '玛瑙国际象棋子', 4000, gold, 'style2', chessMen(AGATE.dark, AGATE.light)],
  [606, Shelf.pieces, checkers, '碧玉跳棋子', 40, ingots, 'style1', draughtsMen(JADE)],
  [616, Shelf.pieces, checkers, '玛瑙跳棋子', 4000, gold, 'style2', draughtsMen(AGATE)],
  [607, Shelf.pieces, gobang, '碧玉五子棋子', 40, ingots, 'style1', stones(JADE)],
  [617, Shelf.pieces, gobang, '玛瑙五子棋子', 4000, gold, 'style2', stones(AGATE)],
  [402, Shelf.frames, anyGame, '青澜头像框', 2000, gold, 'headbox/headbox2.png', frame('#58b08c', '#d7f3e4', 4)],
  [403, Shelf.frames, anyGame, '丹砂头像框', 30, diamond, 'headbox/headbox3.png', frame('#c9452f', '#f0d89f', 8)],
  [404, Shelf.frames, anyGame, '晴岚头像框', 88, ingots, 'headbox/headbox4.png', frame('#6a86c9', '#ffffff', 6)],
  [405, Shelf.frames, anyGame, '紫藤头像框', 5000, gold, 'headbox/headbox5.png', frame('#9a6fd0', '#f0d89f', 5)],
  [406, Shelf.frames, anyGame, '鎏金头像框', 128, ingots, 'headbox/headbox6.png', frame('#e0a930', '#fff3c9', 12)],
  [KIT.productId, Shelf.tools, anyGame, KIT.productName, KIT.price, gold, '', POUCH],
];

/**
 * Each row's picture gets its address from the id: product 301 is found at
 * /local/shop/prop-301.svg.
 */
export const PROPS = ROWS.map(
  ([productId, shelf, chessType, productName, price, buyType, style, drawing]): Prop => ({
    productId,
    shelf,
    chessType,
    productName,
    price,
    buyType,
    style,
    bigPic: picture(`prop-${productId}`, drawing),
  }),
);
