import { GameRespCode } from '#protocol/codes.ts';
import { GameGt, isPlayableKind, type PlayableKind } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { levelIndex } from '../players/levels.ts';
import type { Player } from '../players/player.ts';
import { refuse } from '../reply.ts';
import type { Terms, Wager } from './game.ts';
import type { GamePlugin } from './plugin.ts';

const TITLES: Partial<Record<GameGt, string>> = {
  [GameGt.RANK]: '棋力测评',
  [GameGt.GOLD]: '金币场',
  [GameGt.SOLVE]: '死活对抗',
};

/** Numbers a game's rules, and sets the limits that they leave out to none. */
export function joinRules(type: PlayableKind, rules: readonly (Partial<JoinRule> & { gt: number })[]): JoinRule[] {
  const noLimits = { gameTime: 0, stepTime: 0, preStepTime: 0, awardTime: 0, byoyomi: 0, countdownCount: 0 };
  return rules.map((rule, index) => ({ id: type * 100 + index + 1, type, ...noLimits, ...rule }));
}

/**
 * The halls take the second for a quick game, the one with `gt` 1 for a rated game, and 5, 10 and 20 for rooms.
 * The first moves have longer, since a newcomer is still finding out how to make one.
 */
export function stepTimeRules(type: PlayableKind): JoinRule[] {
  return joinRules(type, [
    { gt: 5, gameTime: 300, stepTime: 30, preStepTime: 60 },
    { gt: 10, gameTime: 600, stepTime: 60, preStepTime: 120 },
    { gt: 20, gameTime: 1200, stepTime: 120, preStepTime: 120 },
    { gt: GameGt.RANK, gameTime: 900, stepTime: 90, preStepTime: 120 },
  ]);
}

export function joinRuleOf(plugin: GamePlugin, id: number): JoinRule {
  return plugin.joinRules.find((rule) => rule.id === id) ?? refuse('对局规则不存在');
}

export function wagerOf({ tf = 0, bot = 0 }: JoinRule): Wager | undefined {
  return tf || bot ? { ticket: tf, stake: bot } : undefined;
}

/** A rule's `mic` is coins where it has a wager, and otherwise a level, counted from 1. */
export function meetsMinimum(player: Player, rule: JoinRule): boolean {
  const { type, mic } = rule;
  if (!mic || !isPlayableKind(type)) return true;
  return (wagerOf(rule) ? player.goldCoin : levelIndex(player, type) + 1) >= mic;
}

export function checkMinimum(player: Player, rule: JoinRule): void {
  if (meetsMinimum(player, rule)) return;
  if (wagerOf(rule)) refuse('金币不足', GameRespCode.TOO_FEW_COINS);
  refuse('积分未达到本场次的要求');
}

export function termsOf(plugin: GamePlugin, rule: JoinRule, gt: GameGt): Terms {
  const { gameTime: tm, stepTime: st, preStepTime: pst, awardTime: at, byoyomi: byo, countdownCount: cdc } = rule;
  return {
    kind: plugin.kind,
    gt,
    title: TITLES[gt] ?? '快速对局',
    setup: { tm, st, pst, at, byo, cdc, ...plugin.setupOf?.(rule) },
    rated: gt !== GameGt.SOLVE,
    ruleId: rule.id,
    wager: wagerOf(rule),
  };
}

/** The terms under which a game is played when nobody chose any. */
export function usualTerms(plugin: GamePlugin, gt: GameGt): Terms {
  return termsOf(plugin, plugin.joinRules[1] ?? plugin.joinRules[0] ?? refuse('对局规则不存在'), gt);
}
