import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, BoardPlay } from '#net/analytics/analytics-events.ts';
import { type DGameJoinRule, enterRoom, type RoomRule } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt, type GameKind, RoomType } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { uicenter } from '#ui/uicenter.ts';

/** How the matchmaking screen describes the clock. */
export enum RuleType {
  stepTime = 1,
  byoYomi = 2,
}

export const rulesOf = (kind: GameKind, rules: readonly JoinRule[] = []): JoinRule[] =>
  rules.filter(({ type }) => type === kind);

export const isRated = ({ gt }: JoinRule): boolean => gt === GameGt.RANK;

export function recordMatching(play: BoardPlay): void {
  calculate.sendApiEvent('MATCHING', BehaviorArea.boardGames, play);
}

function joinRuleOf({ id, type, gameTime, stepTime, preStepTime, awardTime }: JoinRule): DGameJoinRule {
  return { id, type, gameMinute: gameTime, stepSecond: stepTime, preStepTime, addSeconds: awardTime };
}

function search(kind: GameKind, roomType: RoomType, joinRule: DGameJoinRule, board: RoomRule = {}): void {
  enterRoom(roomType, { rule: { ...board, joinRule }, joinRule });
  void CGameMgr.startFast(kind);
}

export function startQuick(rule: JoinRule | undefined, ruleType: RuleType, board?: RoomRule): void {
  if (!rule) {
    uicenter.createWaitBox('没有符合要求的规则');
    return;
  }
  const joinRule = { ...joinRuleOf(rule), ruleType, gameSecond: rule.byoyomi, secondCount: rule.countdownCount };
  search(rule.type, RoomType.FAST, joinRule, board);
}

/** A hall's quick match is played under the game's second rule, whatever its times. */
export function quickMatch(kind: GameKind, rules: readonly JoinRule[]): void {
  recordMatching(BoardPlay.match);
  startQuick(rulesOf(kind, rules)[1], RuleType.stepTime);
}

export function ratedMatch(kind: GameKind, rules: readonly JoinRule[]): void {
  const rule = rulesOf(kind, rules).find(isRated);
  if (rule) search(kind, RoomType.RANK, joinRuleOf(rule));
  else uicenter.createWaitBox('暂未开放');
}
