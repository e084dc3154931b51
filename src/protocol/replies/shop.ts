import type { GameKind } from '../kinds.ts';

/** What a shop product is, or is priced in. */
export enum ProductsType {
  gold = 0,
  ingots = 1,
  diamond = 2,
  items = 999,
}

/** What a price is paid in. */
export enum EPayType {
  MONEY = 0,
  INGOT = 1,
  RMB = 2,
  PLAY = 3,
  FEATHER = 4,
  INTEGRATE = 5,
  KIT = 7,
  DIAMOND = 8,
}

/** The `payType` of an ingot order. */
export enum IngotPayType {
  alipay = 0,
  weChat = 1,
  apple = 2,
}

/** Refusals that the shop answers by offering a top-up. */
export enum ShopCode {
  /** Too few ingots or diamonds. */
  shortOfCurrency = 31501,
  shortOfGold = 31502,
}

interface Package {
  name: string;
  pic: string;
}

export interface IngotPackage extends Package {
  ingotId: number;
  /** In yuan. */
  price: number;
  /** Bonus ingots. */
  issueNum: number;
}

export interface DiamondPackage extends Package {
  diamondId: number;
  /** The price. */
  ingotCount: number;
}

export interface GoldPackage extends Package {
  coinId: number;
  /** The price. */
  diamondCount: number;
}

export interface PropProduct {
  productId: number;
  productName: string;
  price: number;
  buyType: ProductsType;
  /** 1 when the player owns it already. */
  buyFlag: 0 | 1;
  chessType: GameKind;
  bigPic: string;
}

export interface IngotOrder {
  orderNo: string;
  /** The App Store's product id. */
  payId: string;
  /** The text handed to Alipay or WeChat Pay. */
  orderString?: string;
}

export interface ConsumeRecord {
  productName: string;
  createTime: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqGold: GoldPackage[];
    reqDiamond: DiamondPackage[];
    reqIngots: IngotPackage[];
    reqItems: { list: PropProduct[] };
    reqMallSign: ConsumeRecord[];
    buyIngots: IngotOrder;
    /** A text for the player. */
    appleVerify: string | undefined;
  }
}
