/*
 * Turns a join rule chosen from a hall's list into a search for an opponent. The exported starts
 * convert the rule to the room's own field names, and `search` stores it with `enterRoom` before
 * asking CGameMgr to start. A missing rule ends in a message box instead, so the result of a
 * lookup can be passed in unchecked.
 */
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, BoardPlay } from '#net/analytics/analytics-events.ts';
import { type DGameJoinRule, enterRoom, type RoomRule } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt, type GameKind, RoomType } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { uicenter } from '#ui/uicenter.ts';

const NO_RULE = '没有符合要求的规则';

/** How the matchmaking screen describes the clock. */
export enum RuleType {
  stepTime = 1,
  byoYomi = 2,
}

/**
 * The default covers undefined but not null. The list keeps its order, which `quickMatch` relies
 * on when it picks by position.
 */
export const rulesOf = (kind: GameKind, rules: readonly JoinRule[] = []): JoinRule[] =>
  rules.filter(({ type }) => type === kind);

export const isRated = ({ gt }: JoinRule): boolean => gt === GameGt.RANK;

export function recordMatching(play: BoardPlay): void {
  calculate.sendApiEvent('MATCHING', BehaviorArea.boardGames, play);
}

function joinRuleOf({ id, type, gameTime, stepTime, preStepTime, awardTime }: JoinRule): DGameJoinRule {
  return { id, type, gameMinute: gameTime, stepSecond: stepTime, preStepTime, addSeconds: awardTime };
}

/**
 * The room must be entered first, so that the rule is in place when the fast start runs.
 * `joinRule` is spread after the board's fields and so wins over one carried by `board`.
 */
function search(kind: GameKind, roomType: RoomType, joinRule: DGameJoinRule, board: RoomRule = {}): void {
  enterRoom(roomType, { rule: { ...board, joinRule }, joinRule });
  void CGameMgr.startFast(kind);
}

function timedRuleOf(rule: JoinRule, ruleType: RuleType): DGameJoinRule {
  return { ...joinRuleOf(rule), ruleType, gameSecond: rule.byoyomi, secondCount: rule.countdownCount };
}

export function startQuick(rule: JoinRule | undefined, ruleType: RuleType, board?: RoomRule): void {
  if (rule) search(rule.type, RoomType.FAST, timedRuleOf(rule, ruleType), board);
  else uicenter.createWaitBox(NO_RULE);
}

/** Go's life-and-death contest. */
export function startSolve(rule: JoinRule | undefined, board: RoomRule): void {
  // The room type is set even when no rule follows; with a rule, `search` enters the same type
  // again and adds the terms.
  enterRoom(RoomType.SOLVE);
  if (!rule) {
    uicenter.createWaitBox(NO_RULE);
    return;
  }
  const { gt: matchingGameType, qn: questionNumber, mn: memberNumber, tf: tricketGold, bot: gainsGold } = rule;
  const terms = { matchingGameType, questionNumber, memberNumber, tricketGold, gainsGold };
  search(rule.type, RoomType.SOLVE, { ...timedRuleOf(rule, RuleType.byoYomi), ...terms }, board);
}

/** A hall's quick match is played under the game's second rule, whatever its times. */
export function quickMatch(kind: GameKind, rules: readonly JoinRule[]): void {
  // Recorded before the lookup, so a tap that finds no rule is counted too.
  recordMatching(BoardPlay.match);
  // Index 1 counts within this kind's rules. With fewer than two it yields undefined, and
  // `startQuick` shows the message.
  startQuick(rulesOf(kind, rules)[1], RuleType.stepTime);
}

export function startRated(rule: JoinRule | undefined): void {
  if (rule) search(rule.type, RoomType.RANK, joinRuleOf(rule));
  else uicenter.createWaitBox('暂未开放');
}

export function ratedMatch(kind: GameKind, rules: readonly JoinRule[]): void {
  startRated(rulesOf(kind, rules).find(isRated));
}
