// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { STONE_RECORDS } from './records.ts';
import { TimeRuleChoice } from './time-rule.tsx';

const PLAYERS = { playerBlack: '青山', playerBlackRank: '3K', playerWhite: '听雨', playerWhiteRank: '2K' };
const COLLECTED = { id: 1, gameId: 'g', gameName: '', crt: 0, createAt: 0, stp: 0, tg: 0, ...PLAYERS };

it.each([
  [GameKind.go, '黑胜3又3/4子', '黑胜'],
  [GameKind.go, '白中盘胜', '白胜'],
  [GameKind.go, '黑超时', '白胜'],
  [GameKind.go, '平局', '和'],
  [GameKind.go, 'B+R', '双方缺席'],
  [GameKind.gobang, '1-0', '白胜'],
  [GameKind.gobang, '1/2-1/2', '和'],
] as const)('reads the collected result of kind %i "%s" as %s', (kind, result, text) => {
  expect(STONE_RECORDS[kind].favourite({ ...COLLECTED, result }).badge?.text).toBe(text);
});

it('has byo-yomi periods exactly while they have a length', () => {
  const time = new TimeRuleChoice();
  time.secondsIdx++;
  expect(time.rule).toEqual({ tm: 300, tms: 0, byo: null });
  time.numberIdx++;
  expect(time.rule).toEqual({ tm: 300, tms: 3, byo: 60 });
});
