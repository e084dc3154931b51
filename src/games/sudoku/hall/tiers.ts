/*
 * Finds the rule of a tier and words its difficulty, scores and coins for the match screens. The
 * value of Tier ties these together, as it equals a rule's si and is the index into TIER_NAMES.
 */
import { DataCenter } from '#core/data.ts';
import { FString } from '#core/text/text.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';

/** By a rule's `si`. */
export const TIER_NAMES = ['新手场', '初级场', '中级场', '高级场'] as const;

/**
 * The values run from 0 to 3, and lists indexed by them depend on this order.
 */
export enum Tier {
  new,
  junior,
  middle,
  high,
}

export const getRule = (rules: readonly JoinRule[], tier: Tier): JoinRule | undefined =>
  rules.find(({ si }) => si === tier);

/**
 * Text that is not JSON, or not a list, counts as having no levels, and entries that are not
 * finite numbers are dropped.
 */
function levelsIn(le: string): number[] {
  try {
    const lists: unknown = JSON.parse(le);
    return Array.isArray(lists) ? lists.flat().map(Number).filter(Number.isFinite) : [];
  } catch {
    return [];
  }
}

/** "[[1,2],[3]]" is "1-3级". */
export function formLevel(le = ''): string {
  const levels = levelsIn(le);
  if (levels.length === 0) return '';
  const [lowest, highest] = [Math.min(...levels), Math.max(...levels)];
  return lowest === highest ? `${lowest}级` : `${lowest}-${highest}级`;
}

/** The score at which each rank begins, lowest first. */
export const rankScores = (): number[] =>
  DataCenter.CDataTableMgr.sudokuScoreRule?.score.map(({ score }) => Number(score)) ?? [];

export function scoreBand({ si, mic = 0, mac = 0 }: JoinRule, scores = rankScores()): string {
  // Ranks count from 1 and the list from 0. With a mic of 4 and a mac of 6, scores[3] is where the
  // band begins and scores[6] is the first score beyond it: 800 and 2200 give 800-2199分.
  const from = scores[mic - 1] ?? 0;
  const beyond = scores[mac];
  // No score beyond mac means no upper end. Before the score table is there, this makes the band
  // read 0分以上.
  if (si === Tier.high || beyond === undefined) return `${from}分以上`;
  return si === Tier.junior ? `${beyond - 1}分以下` : `${from}-${beyond - 1}分`;
}

export function coinBand({ si, mic = 0, mac = 0 }: JoinRule): string {
  const from = FString.numToStringQian(mic);
  return si === Tier.high ? `${from}金币以上` : `${from}-${FString.numToStringQian(mac)}金币`;
}
