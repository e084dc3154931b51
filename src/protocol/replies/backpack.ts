import type { GameKind } from '../kinds.ts';

/** A tab of the backpack: the `propsType` of its request. */
export enum EPackageType {
  UNKNOW = -1,
  BOARD = 0,
  PIECE = 1,
  ITEM = 2,
  DECORATE = 3,
}

export enum DItemType {
  UNKNOW = 0,
  COIN = 1,
  GEM = 2,
  BOARD = 3,
  HEADERBOX = 4,
  HEADER = 5,
  PIECE = 6,
  KIT = 7,
}

export enum DItemUseType {
  UNKNOW = 0,
  USE = 1,
}

export const DEFAULT_HEAD_FRAME = 'headbox/headbox1.png';

export interface BackpackItem {
  propsId: number;
  name: string;
  props: DItemType;
  /** Of boards and pieces: whether it is in use, its game and its style. */
  status?: DItemUseType;
  type?: GameKind;
  num?: string;
  /** A head frame's picture is its path. */
  smallPic?: string;
  bigPic?: string;
  count?: number;
  /** Milliseconds; absent or -1 for an item that lasts. */
  remainTime?: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getPlayerBackPack: readonly BackpackItem[] | null;
  }
}
