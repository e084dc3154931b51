import { GameKind } from '#protocol/kinds.ts';
import { ProductsType, type PropProduct } from '#protocol/replies/shop.ts';
import { board, COIN, DIAMOND, frame, heap, INGOT, POUCH, pieces, svg } from './pictures.ts';

/** By address. */
export const PICTURES = new Map<string, string>();

function picture(name: string, drawing: string): string {
  const address = `/local/shop/${name}.svg`;
  PICTURES.set(address, svg(drawing));
  return address;
}

export const INGOT_PACKAGES = [6, 18, 30, 68, 128, 328].map((price, index) => ({
  ingotId: index + 1,
  payId: `pinglan.ingot.${price}`,
  name: `${price * 10}元宝`,
  amount: price * 10,
  price,
  issueNum: index < 2 ? 0 : price,
  pic: picture(`ingots-${index}`, heap(INGOT, index)),
}));

export const DIAMOND_PACKAGES = [10, 60, 180, 300, 680, 1280].map((amount, index) => ({
  diamondId: index + 1,
  name: `${amount}钻石`,
  amount,
  ingotCount: amount,
  pic: picture(`diamonds-${index}`, heap(DIAMOND, index)),
}));

export const GOLD_PACKAGES = [10, 30, 60, 180, 300, 680].map((diamondCount, index) => ({
  coinId: index + 1,
  name: `${diamondCount * 100}金币`,
  amount: diamondCount * 100,
  diamondCount,
  pic: picture(`gold-${index}`, heap(COIN, index)),
}));

/** The shop's item pages, as the list request names them. Only tools can be bought more than once. */
export enum Shelf {
  tools = 0,
  boards = 3,
  frames = 4,
  pieces = 6,
}

export interface Prop extends Omit<PropProduct, 'buyFlag'> {
  shelf: Shelf;
  buyType: Exclude<ProductsType, ProductsType.items>;
  /** What wearing it sets: a skin's style, or a head frame's path. */
  style: string;
}

const { go, cchess, chess, checkers, gobang, sudoku, unknown: anyGame } = GameKind;
const { gold, ingots, diamond } = ProductsType;
const CELADON = board('#bcd8c6', '#35705a');
const JADE = pieces('#2f7a5c', '#f1f5e6');

type Row = [id: number, Shelf, GameKind, name: string, price: number, Prop['buyType'], style: string, drawing: string];

/** The board and pieces that everyone owns. */
export const STANDARD_STYLE = 'style0';

/** Kits are also sold inside the games. */
export const KIT = { productId: 701, productName: '锦囊', price: 500 };

const ROWS: readonly Row[] = [
  [301, Shelf.boards, go, '青瓷围棋盘', 60, ingots, 'style1', CELADON],
  [302, Shelf.boards, cchess, '青瓷象棋盘', 60, ingots, 'style1', CELADON],
  [303, Shelf.boards, chess, '黛蓝国际象棋盘', 60, ingots, 'style1', board('#c5cfe3', '#3f517d')],
  [306, Shelf.boards, checkers, '青瓷跳棋盘', 3000, gold, 'style1', CELADON],
  [307, Shelf.boards, gobang, '青瓷五子棋盘', 3000, gold, 'style1', CELADON],
  [308, Shelf.boards, sudoku, '竹简数独皮肤', 30, diamond, 'style1', board('#e6dcab', '#6b6a2c')],
  [309, Shelf.boards, sudoku, '晴岚数独皮肤', 3000, gold, 'style2', board('#e0e7f5', '#3f517d')],
  [310, Shelf.boards, sudoku, '桃笺数独皮肤', 60, ingots, 'style3', board('#f8e3df', '#7d3440')],
  [311, Shelf.boards, go, '竹简围棋盘', 3000, gold, 'style2', board('#f2e4ba', '#996034')],
  [312, Shelf.boards, go, '黛蓝围棋盘', 3000, gold, 'style11', board('#d3daea', '#43506b')],
  [313, Shelf.boards, go, '桃笺围棋盘', 30, diamond, 'style12', board('#fbeeea', '#90623c')],
  [314, Shelf.boards, go, '金笺围棋盘', 60, ingots, 'style13', board('#fdf5d6', '#996034')],
  [315, Shelf.boards, go, '素绢围棋盘', 60, ingots, 'style14', board('#faf6ed', '#bcb49f')],
  [316, Shelf.boards, gobang, '黛蓝五子棋盘', 3000, gold, 'style11', board('#d3daea', '#43506b')],
  [317, Shelf.boards, gobang, '桃笺五子棋盘', 30, diamond, 'style12', board('#fbeeea', '#90623c')],
  [318, Shelf.boards, gobang, '金笺五子棋盘', 60, ingots, 'style13', board('#fdf5d6', '#996034')],
  [319, Shelf.boards, cchess, '花梨象棋盘', 3000, gold, 'style3', board('#e6b18b', '#5c2414')],
  [601, Shelf.pieces, go, '碧玉围棋子', 4000, gold, 'style1', JADE],
  [602, Shelf.pieces, cchess, '漆金象棋子', 4000, gold, 'style1', pieces('#2b2420', '#c4412c')],
  [603, Shelf.pieces, chess, '碧玉国际象棋子', 40, diamond, 'style1', JADE],
  [606, Shelf.pieces, checkers, '碧玉跳棋子', 40, ingots, 'style1', JADE],
  [607, Shelf.pieces, gobang, '碧玉五子棋子', 40, ingots, 'style1', JADE],
  [402, Shelf.frames, anyGame, '青澜头像框', 2000, gold, 'headbox/headbox2.png', frame('#17696b')],
  [403, Shelf.frames, anyGame, '丹砂头像框', 30, diamond, 'headbox/headbox3.png', frame('#b5301f')],
  [404, Shelf.frames, anyGame, '鎏金头像框', 88, ingots, 'headbox/headbox4.png', frame('#d9a441')],
  [KIT.productId, Shelf.tools, anyGame, KIT.productName, KIT.price, gold, '', POUCH],
];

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
