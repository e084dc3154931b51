/*
 * Pins the exact wording of the time rules by game and room, line breaks included. The last column
 * holds only what follows the first line, because each case is given 1800 seconds, shown as 30
 * minutes. The second test covers solving matches, untimed rooms and durations.
 */
import { expect, it } from 'vitest';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { GameUtils, type MatchTimeRule } from './game-text.ts';

it.each<[GameKind, RoomType, MatchTimeRule, string]>([
  [
    GameKind.go,
    RoomType.FAST,
    { ruleType: 2, gameSecond: 30, secondCount: 3 },
    '\n读秒：30秒3次\n黑贴7.5目，读秒超时判负',
  ],
  [GameKind.go, RoomType.FAST, { preStepTime: 30 }, '\n步时：无 (第一手30秒)\n黑贴7.5目，步时、局时超时判负'],
  [GameKind.gobang, RoomType.RANK, { preStepTime: 30 }, '\n步时：无（前四回合30秒）\n步时、局时超时判负'],
  [
    GameKind.chess,
    RoomType.MATCH,
    { stepSecond: 60, preStepTime: 120 },
    '\n步时：1分钟（第一步120秒）\n步时、局时超时判负',
  ],
  [GameKind.cchess, RoomType.FAST, { addSeconds: 5 }, '\n加秒：5秒\n局时超时判负'],
  [GameKind.sudoku, RoomType.FAST, { stepSecond: 60 }, ''],
])('describes the time rule of kind %i in room %i', (kind, room, rule, rest) => {
  expect(GameUtils.getMatchDesc({ gameMinute: 1800, ...rule }, kind, room)).toBe(`局时：30分钟${rest}`);
});

it('describes solving matches, untimed rooms and durations', () => {
  const solving = { matchingGameType: 102, questionNumber: 5, gainsGold: 0, tricketGold: 10 };
  // The 0 in `gainsGold` drops its line.
  expect(GameUtils.getMatchDesc(solving, GameKind.go)).toBe('题目：共5题\n门票：10金币\n');
  // 20 seconds round to 0 minutes, which reads as untimed.
  expect(GameUtils.getRuleDesc({ gameMinute: 20 })).toBe('局时:不限时');
  // Minutes take the longer word only when no seconds follow.
  expect([0, 90, 3601, 3660].map(GameUtils.getTimeDes)).toEqual(['不限时', '1分30秒', '1小时1秒', '1小时1分钟']);
});
