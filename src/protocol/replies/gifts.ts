/*
 * Gives types to gifts, their sending and the popularity ranking, and to purchases of kits. The
 * block at the end merges into the shared `Replies`, which ties each request's name to the shape
 * of its answer; a key must therefore match its request's name exactly.
 */
import type { GameKind } from '../kinds.ts';
import type { DMallSignScene } from '../spending.ts';
import type { ProductsType } from './shop.ts';

export interface DGift {
  /** "gift" and its number, from 1. */
  num: string;
  /** In gold coins. */
  price: number;
  productId: number;
  /**
   * A `DGiftGive` carries this id and `productId` together.
   */
  propsId: number;
}

export interface DGiftGive {
  type: GameKind;
  propsId: number;
  productId: number;
  givePlayerId: string;
  receivePlayerId: string;
  scene: DMallSignScene;
}

export interface DGiftReceive {
  givePlayerId: string;
  receivePlayerId: string;
  num: string;
}

export interface DGiftRank {
  playerId: string;
  nickName: string;
  avatar: string;
  popularityScore: number;
  rank: number;
}

export interface KitRecord {
  type: ProductsType;
  price: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqGiftList: { propsProductList: readonly DGift[] };
    reqGiftRank: { popularityDTOList: readonly DGiftRank[] };
    reqKitMessage: KitRecord;
    reqKitCnt: { count: number };
    /** The player's gold and kits after the purchase. */
    reqCheckPointBuyTips: { coin: number; tips: number };
  }
}
