/*
 * Defines the promoted games, the reward tiers and a generated sales history. The history depends
 * on nothing but the time passed in, so Partners can rebuild it on each request and get the same
 * sales and rewards.
 */
import { GameKind } from '#protocol/kinds.ts';
import { type IncomeEntry, IncomeType, type RewardTier } from '#protocol/replies/partners.ts';
import { HOUR } from '../calendar.ts';

export const PROMOTED_KINDS = [
  GameKind.go,
  GameKind.cchess,
  GameKind.chess,
  GameKind.checkers,
  GameKind.gobang,
] as const;

/**
 * Also serves as the fallback of `tierOf` for counts above 9999.
 */
const TOP_TIER: RewardTier = { level: 4, startNum: 101, endNum: 9999, unitAmount: 25 };

/** By the number of cards sold. */
export const TIERS: RewardTier[] = [
  { level: 1, startNum: 1, endNum: 20, unitAmount: 10 },
  { level: 2, startNum: 21, endNum: 50, unitAmount: 15 },
  { level: 3, startNum: 51, endNum: 100, unitAmount: 20 },
  TOP_TIER,
];

/**
 * Relies on the tiers rising by `endNum`: 20 sold gives level 1, 21 gives level 2.
 */
export const tierOf = (sold: number): RewardTier => TIERS.find(({ endNum }) => sold <= endNum) ?? TOP_TIER;

export interface Sale {
  entry: IncomeEntry;
  /** The partner's reward; none for a card that was refunded. */
  cents: number;
}

const MONTH_CARD = { cardType: 1, yuan: 39 };
const QUARTER_CARD = { cardType: 2, yuan: 99 };
/**
 * Sales cycle through these six, so month and quarter cards come up twice as often as the others.
 */
const CARDS = [
  MONTH_CARD,
  QUARTER_CARD,
  { cardType: 4, yuan: 179 },
  MONTH_CARD,
  QUARTER_CARD,
  { cardType: 8, yuan: 328 },
];
const SALES = 30;

/** Nobody buys from a partner here, so each starts with half a year of sales up to `now`, newest first. */
export function inventedSales(now: number): Sale[] {
  // Counts cards that weren't refunded, from the oldest sale on, so rewards rise as tiers are
  // reached.
  let sold = 0;
  const sales = Array.from({ length: SALES }, (_, index): Sale => {
    const age = SALES - 1 - index;
    // Gaps widen with age: age 1 lies about 5 hours back, age 29 about 175 days. The last term
    // shifts the minutes by less than an hour, too little to upset the order.
    const payTime = now - 5 * age * age * HOUR - ((age * 1_237_000) % HOUR);
    const { cardType, yuan } = CARDS[index % CARDS.length] ?? MONTH_CARD;
    const payPlayerMobile = `1${[38, 59, 86, 77][index % 4]}****${1000 + ((index * 3571) % 9000)}`;
    const chessType = PROMOTED_KINDS[(index * 3) % PROMOTED_KINDS.length] ?? GameKind.go;
    const entry = { type: IncomeType.purchase, payTime, payPlayerMobile, chessType, cardType };
    // Ages 4, 15 and 26 are refunds. They return before `sold` is raised, leaving 27 rewarded
    // sales.
    if (age % 11 === 4)
      return { entry: { ...entry, type: IncomeType.refund, refundTime: payTime + 3 * HOUR }, cents: 0 };
    // The unit amount is a percentage, and yuan times percent gives cents: 39 yuan at 10 is 390
    // cents. The count includes this sale, so the 21st is the first to earn 15.
    return { entry, cents: yuan * tierOf(++sold).unitAmount };
  });
  return sales.reverse();
}
