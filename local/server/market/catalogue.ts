/*
 * Holds everything the market sells and finds it by code. The goods are written as short rows,
 * each price built by one of four helpers, and are expanded once, at load, into `GOODS` with
 * codes, picture addresses and variants. `goodsOf` and `skuOf` then search that list and refuse a
 * code it lacks. Nothing here changes while the server runs: the stock and sale figures are
 * starting values, and what was sold since is counted elsewhere.
 */
import type { MarketPrice } from '#protocol/replies/market.ts';
import { refuse } from '../reply.ts';
import { chequered, chessMen, discs, fiveBoard, gridBoard, riverBoard, sudokuSheet } from '../shop/games.ts';
import { badges, bag, book, bookmarks, bowls, clock, cup, fan, trophy } from './drawings.ts';
import { type Look, pictureAddress } from './pictures.ts';

/**
 * Carries its product's name, picture and freight along, so whoever finds a variant by its code
 * need not look up the product as well.
 */
export interface Sku extends MarketPrice {
  skuCode: string;
  spec: string;
  /** Before any was sold. */
  stock: number;
  productName: string;
  img: string;
  freight: number;
}

export interface Goods extends Look {
  productCode: string;
  img: string;
  /**
   * A starting figure only; the routes add the units really sold before they show it.
   */
  saleNum: number;
  freight: number;
  skus: readonly Sku[];
}

/**
 * Without a third entry the stock is 200. A written 0 stays 0, as with the mechanical clock, which
 * is sold out from the start.
 */
type Variant = [spec: string, price: MarketPrice, stock?: number];
/**
 * `points` holds several selling points parted by slashes, so no point may contain a slash itself.
 * Freight is in yuan, and is 0 when left out.
 */
type Row = [name: string, drawing: string, motto: string, points: string, variants: Variant[], freight?: number];

/**
 * The second price is the one paid. Left out, it stays undefined and the first is charged:
 * `yuan(129)` costs 129, `yuan(139, 99.9)` costs 99.9.
 */
const yuan = (originalPrice: number, discountPrice?: number) => ({ originalPrice, discountPrice });
/**
 * Money and gold are both due, for each unit: two of `withGold(98, 58, 1000)` cost 116 yuan and
 * 2000 gold.
 */
const withGold = (list: number, offer: number, discountGoldCoin: number) => ({
  ...yuan(list, offer),
  discountGoldCoin,
});
/**
 * The money price is an explicit 0, so the gold is the whole price.
 */
const gold = (discountGoldCoin: number) => ({ originalPrice: 0, discountGoldCoin });
const feathers = (featherCount: number) => ({ featherCount });

const KAYA = { surface: '#ebc88b', line: '#6b4420', frame: '#b9894a' };
const BAMBOO = { surface: '#d9c98a', line: '#55501f', frame: '#8d8540' };
const ROSEWOOD = { surface: '#e3b98a', line: '#5a2a18', frame: '#7a3520' };
const WALNUT = { surface: '#f1dcb0', line: '#8a5a34', frame: '#4a2f1c' };
const TRAVEL = { surface: '#eef1e4', line: '#5f9279', frame: '#2c5a4a' };
const PAPER = { surface: '#fffdf8', line: '#1d6478', frame: '#1d6478' };
const STONES = { dark: '#1c2122', light: '#fbfaf5' };

// biome-ignore format: one product to a few lines
const ROWS: readonly Row[] = [
  ['新榧木十九路围棋盘', gridBoard(KAYA, STONES), '落子有声 木纹如水', '整料刨平，阴干三年/刻线填漆，久用不褪/背面附十三路小盘',
    [['厚2厘米', yuan(139, 99.9)], ['厚3厘米', yuan(199, 159)], ['厚6厘米', yuan(469, 399), 3]]],
  ['双面凸云子围棋', bowls('#8a5a34', STONES), '黑如点漆 白似凝脂', '黑白共361枚，另备四枚/哑光手磨，不伤眼睛/配枣木棋罐一对',
    [['单面凸', yuan(168, 128)], ['双面凸', yuan(228, 188)]]],
  ['枰澜折扇', fan('#f6ecd2', '静'), '手谈一局 清风徐来', '竹骨十八方，开合利落/宣纸扇面，水墨浪纹/附棉布扇套',
    [['静字款', gold(3000)], ['澜字款', gold(3600)]]],
  ['棋子书签', bookmarks('#d9b36a'), '读到妙处 留一枚子', '黄铜镂空，边缘圆润/手编流苏/一套三枚',
    [['黄铜三枚装', feathers(30)]]],
  ['黄杨木象棋', discs('#f3dcae', '#f3dcae', '#b5301f', '#22302f'), '楚河汉界 掌上风云', '阴刻楷书，手工描色/三十二子大小匀称/木盒收纳',
    [['直径4厘米', withGold(98, 58, 1000)], ['直径5厘米', withGold(138, 88, 1500)]]],
  ['比赛用电子棋钟', clock('#17585a', true), '分秒之间 从容落子', '包干、加秒、读秒皆可设/静音按键，赛场适用/两节电池用一年',
    [['黛青', yuan(129)], ['月白', yuan(129)]]],
  ['《死活三百题》', book('#35705a', '死活三百题'), '每日三题 百日见功', '由浅入深分十级/每题附正解与失败图/锁线装订，可以摊平',
    [['入门卷', yuan(36, 28.8)], ['进阶卷', yuan(42, 33.6)], ['两卷合售', yuan(78, 59.9)]]],
  ['浪纹帆布棋袋', bag('#17585a'), '携一局棋 走四方路', '加厚帆布，可装整副棋具/内有棋谱夹层/浪纹丝网印制',
    [['黛青', feathers(100)], ['原色', feathers(100)]], 8],
  ['胡桃木国际象棋盘', chequered(WALNUT, 8), '六十四格 自成天地', '胡桃与枫木拼格/对折后可收棋子/底面贴绒',
    [['边长39厘米', yuan(239, 189)], ['边长48厘米', yuan(329, 269)]]],
  ['加重国际象棋子', chessMen('#2b303a', '#fbf1dc'), '举重若轻 落子沉稳', '王高九厘米半/底部配重，不易碰倒/双方各多备一后',
    [['标准款', withGold(158, 99, 2000)]]],
  ['花梨木象棋盘', riverBoard(ROSEWOOD), '一方花梨 半壁山河', '榫卯边框，不用一钉/河界手书/适配四至五厘米棋子',
    [['折叠款', yuan(168)], ['整板款', yuan(268)]]],
  ['《象棋残局一百例》', book('#a8402c', '残局一百例'), '残局见真章', '车马炮兵分类讲解/双色印刷，图随文走/附实用胜和表',
    [['平装', yuan(39)], ['精装', yuan(58)]]],
  ['百格国际跳棋套装', chequered(TRAVEL, 10), '连跳之间 柳暗花明', '百格与六十四格双面/四十枚防滑棋子/卷起即可带走',
    [['软盘套装', yuan(69, 49.9)], ['木盘套装', yuan(159, 119)]]],
  ['楠竹五子棋', fiveBoard(BAMBOO, { dark: '#1f5c48', light: '#f6f8e8' }), '五子连珠 老少皆宜', '十五路楠竹棋盘/青白两色棋子/附禁手图解',
    [['家庭装', withGold(89, 45, 800)]]],
  ['木制数独棋', sudokuSheet(PAPER), '九宫之内 别有洞天', '八十一枚木块，反复可用/附题册一百二十题/抽屉式收纳',
    [['四六宫', yuan(49, 35)], ['九宫', yuan(79, 56)]]],
  ['青瓷手谈杯', cup('#b7d3c2'), '茶烟未散 棋局已深', '青釉开片，一杯一纹/容量三百毫升/杯底一枚天元',
    [['梅子青', gold(4800)], ['粉青', gold(4800)]]],
  ['机械双面棋钟', clock('#86562c', false), '滴答声里 旧日棋缘', '实木外壳，发条驱动/到时落旗/无需电池',
    [['榉木款', yuan(259, 219), 0]]],
  ['《国际象棋战术入门》', book('#3f517d', '战术入门'), '一招一式 皆有来处', '十二种基本战术/六百道分级练习/适合七岁以上自学',
    [['课本', yuan(45, 36)], ['课本加练习册', yuan(75, 58)]]],
  ['六艺棋徽章', badges(), '六种棋 一样痴', '金属珐琅，一套六枚/蝴蝶扣背针/纸盒包装',
    [['六枚装', feathers(60)]], 5],
  ['对局记录本', book('#86562c', '对局手记'), '复盘是最好的老师', '可记五十局/每局留有心得栏/米色护眼纸',
    [['围棋', gold(1200)], ['象棋', gold(1200)], ['国际象棋', gold(1200)]]],
  ['草编围棋罐', bowls('#c9a862', { dark: '#1f5c48', light: '#f6f8e8' }), '草木清香 收纳黑白', '蒲草手编，一对两只/每只可装一百八十一子/不含棋子',
    [['一对', yuan(32)]]],
  ['《数独的十二堂课》', book('#1d6478', '数独十二课'), '不猜 也能解', '从唯一余数讲到链/每课附二十题/大字九宫，便于书写',
    [['平装', feathers(80)]]],
  ['小棋士奖杯', trophy(), '为每一次进步喝彩', '合金杯身，木质底座/可刻姓名与赛事/棋院、班级比赛适用',
    [['高18厘米', withGold(68, 30, 100)], ['高24厘米', withGold(98, 48, 200)]]],
  ['洒金题字扇', fan('#e9c877', '弈'), '胜固欣然 败亦可喜', '洒金宣纸，手书题字/紫竹扇骨/锦盒包装',
    [['弈字款', feathers(300)]], 8],
];

/**
 * Codes come from a row's place: the first row is P101 and its second variant P101-2. New rows
 * belong at the end, and new variants at the end of their row, or the later codes would come to
 * mean other goods. The starting sales follow the place too: row 7 gets 40 + (959 % 900) = 99.
 */
export const GOODS = ROWS.map(([productName, drawing, motto, points, variants, freight = 0], index): Goods => {
  const productCode = `P${101 + index}`;
  // Spread into the product and into each of its variants, which keeps the two alike.
  const shared = { productName, freight, img: pictureAddress(productCode, 'cover') };
  return {
    ...shared,
    productCode,
    drawing,
    motto,
    points: points.split('/'),
    tint: index,
    saleNum: 40 + ((index * 137) % 900),
    skus: variants.map(([spec, price, stock = 200], at) => ({
      ...shared,
      ...price,
      skuCode: `${productCode}-${at + 1}`,
      spec,
      stock,
    })),
  };
});

export function goodsOf(productCode: string): Goods {
  return GOODS.find((goods) => goods.productCode === productCode) ?? refuse('商品不存在');
}

/**
 * Searches the variants of all products, since a variant's code is looked up whole and not taken
 * apart.
 */
export function skuOf(skuCode: string): Sku {
  return GOODS.flatMap(({ skus }) => skus).find((sku) => sku.skuCode === skuCode) ?? refuse('商品不存在');
}
