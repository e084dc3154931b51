import { CircleUserRound, Disc2, Grid3x3, type LucideIcon, Package } from 'lucide-preact';
import { ProductsType } from '#protocol/replies/shop.ts';
import { CURRENCIES } from '#ui/kit/badge.tsx';

export enum PageType {
  GEM = 0,
  DIAMOND = 1,
  COIN = 2,
  STONE = 3,
  BOARD = 4,
  HEADER = 5,
  TOOL = 6,
}

export const TABS = [
  { key: 'gem', type: PageType.GEM, title: '元宝', icon: CURRENCIES.ingot.Icon },
  { key: 'diamond', type: PageType.DIAMOND, title: '钻石', icon: CURRENCIES.diamond.Icon },
  { key: 'coin', type: PageType.COIN, title: '金币', icon: CURRENCIES.gold.Icon },
  { key: 'stone', type: PageType.STONE, title: '棋子', icon: Disc2 },
  { key: 'board', type: PageType.BOARD, title: '棋盘', icon: Grid3x3 },
  { key: 'header', type: PageType.HEADER, title: '头像框', icon: CircleUserRound },
  { key: 'tool', type: PageType.TOOL, title: '道具', icon: Package },
] as const satisfies readonly { key: string; type: PageType; title: string; icon: LucideIcon }[];

export type TabKey = (typeof TABS)[number]['key'];

export interface Tab {
  key: TabKey;
  type: PageType;
  /** Of the page. */
  title: string;
  /** Of the button, if that differs. */
  caption?: string;
  icon: LucideIcon;
}

export interface Money {
  label: string;
  Icon: LucideIcon;
  /** Where more of it is sold, and how that is offered. */
  tab: TabKey;
  tip: string;
  okTxt: string;
}

export const GOLD: Money = { ...CURRENCIES.gold, tab: 'coin', tip: '金币不足，去商城充值吧', okTxt: '去充值' };
export const INGOTS: Money = { ...CURRENCIES.ingot, tab: 'gem', tip: '元宝不足，去商城充值吧', okTxt: '去充值' };
export const DIAMONDS: Money = {
  ...CURRENCIES.diamond,
  tab: 'diamond',
  tip: '钻石不足，去商城购买吧',
  okTxt: '去购买',
};

export const MONEY_OF: Partial<Record<ProductsType, Money>> = {
  [ProductsType.gold]: GOLD,
  [ProductsType.ingots]: INGOTS,
  [ProductsType.diamond]: DIAMONDS,
};
