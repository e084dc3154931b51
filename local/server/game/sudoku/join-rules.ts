/*
 * Builds the join rules of sudoku by pairing each tier's puzzle levels with its rank or coin band.
 */
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { joinRules } from '../join-rules.ts';

/** By tier. Tier 0 of the quick rules is the random match, which is open to every rank. */
const PUZZLE_LEVELS = [[1], [1, 2], [3, 4], [5, 6]];
const RANK_BANDS = [
  { mic: 1, mac: 12 },
  { mic: 1, mac: 3 },
  { mic: 4, mac: 6 },
  { mic: 7, mac: 12 },
];
const COIN_BANDS = [
  { tf: 20, bot: 100, mic: 200, mac: 5000 },
  { tf: 100, bot: 500, mic: 1000, mac: 20_000 },
  { tf: 400, bot: 2000, mic: 10_000, mac: 100_000 },
  { tf: 1000, bot: 10_000, mic: 50_000 },
];

/**
 * The index in `bands` is the tier and also picks the levels, so the lists must keep the same
 * order: tier 1 of the coin bands gets `le` "[[1,2]]" and `tf` 100.
 */
function tiers(gt: GameGt, bands: readonly object[], ad?: number) {
  return bands.map((band, si) => ({ gt, si, ad, le: JSON.stringify([PUZZLE_LEVELS[si]]), gameTime: 600, ...band }));
}

export const SUDOKU_RULES = joinRules(GameKind.sudoku, [
  ...tiers(GameGt.FAST, RANK_BANDS, 0),
  ...tiers(GameGt.FAST, RANK_BANDS, 1),
  ...tiers(GameGt.GOLD, COIN_BANDS),
  ...tiers(GameGt.FRIEND, COIN_BANDS),
]);
