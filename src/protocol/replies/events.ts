import type { Id } from '../endpoints/endpoint.ts';
import type {} from '../replies.ts';

/** The kinds of daily gifts. */
export enum EGiftType {
  GOLD_COIN = 1,
  GOLD_INGOT = 2,
  BOARD = 3,
  HEAD_FRAME = 4,
  HEAD = 5,
}

export interface DailyPrize {
  day: number;
  pictureUrl: string;
  name: string;
}

export interface DailySignState {
  /** 0 while today is not signed. */
  state: number;
  /** The days signed in this cycle of seven. */
  signNumber: number;
  /** 1 while the sign-in is open. */
  stepSwitch: number;
  luckDrawDTOS: readonly DailyPrize[];
}

export enum DActivityType {
  sign = 0,
  exchange = 1,
}

/** The kinds of event prizes. */
export enum RewardType {
  goldCoin = 0,
  diamond = 1,
  kit = 3,
  prop = 4,
  url = 5,
  exchangeCoin = 6,
}

export enum TaskKind {
  login = 0,
  games = 1,
}

export interface TaskPrize {
  prizeId: Id;
  prizeName: string;
  prizeQuantity: number;
  prizeType: RewardType;
  icon: string;
  receiveStatus?: number | boolean;
}

/** As it stands, a cumulative task: one prize, or one for each game of which the player takes one. */
export interface ActivityTask {
  taskId: Id;
  logins?: number;
  userLogins?: number;
  activityTaskPrizeVOS?: readonly TaskPrize[];
}

export interface DayTask extends ActivityTask {
  taskTypeOf: TaskKind;
  games?: number;
  userGames?: number;
}

export interface ActivityDay {
  activityId: Id;
  /** Today, counted from 1. It runs on past the end. */
  currentDay: number;
  totalDays: number;
  activityEveryTaskDataVOs: readonly DayTask[];
}

export interface ActivityProduct {
  productId: Id;
  propsName: string;
  quantity: number;
  icon: string;
  productType: RewardType;
  price: number;
  exchangeQuantity: number;
  maxExchangeQuantity: number;
}

export interface LotterySlot {
  activityId: Id;
  prizeNo: number;
  picture: string;
  prizeName: string;
}

export enum LotteryPrizeType {
  credited = 1,
  delivered = 2,
  voucher = 3,
}

export enum SpinWay {
  competition = 1,
  share = 2,
}

export interface WonPrize {
  id: number;
  prizeId: Id;
  prizeNo: number;
  prizeName: string;
  smallPicture: string;
  type: LotteryPrizeType;
  createTime: number;
  /** Where the prize is collected. */
  url?: string;
  addressee?: string;
  mobile?: string;
  address?: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqDailySignInfo: DailySignState;
    reqDailySign: DailyPrize;
    reqSignData: { activityId?: Id } | null;
    reqSignDay: ActivityDay | null;
    reqSignNum: readonly ActivityTask[] | null;
    reqGoldNum: { exchangeCoinId: Id; surplus: number };
    reqShopData: { list?: readonly ActivityProduct[] };
    /** 1 where a prize of that kind of task waits. */
    getPotState: { games: number; login: number };
    reqLotteryPrizeList: readonly LotterySlot[];
    reqLotteryCount: number;
    reqLotteryLuckdraw: WonPrize;
    /** The spins granted. */
    reqLotteryGetSpins: number;
    reqLotteryRecord: { list?: readonly WonPrize[] };
  }
}
