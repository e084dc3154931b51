// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { GameKind } from '#protocol/kinds.ts';
import { open } from '../testing/screen.ts';
import { UIRank } from './panels.ts';
import { STONE_RECORDS } from './records.ts';
import { TimeRuleChoice } from './time-rule.tsx';

const PLAYERS = { playerBlack: '青山', playerBlackRank: '3K', playerWhite: '听雨', playerWhiteRank: '2K' };
/**
 * A collected row without its result, which each case adds.
 */
const COLLECTED = { id: 1, gameId: 'g', gameName: '', crt: 0, createAt: 0, stp: 0, tg: 0, ...PLAYERS };

// 'B+R' holds no Chinese characters, so it stands for the results that can't be read.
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

// The first step moves from 60 seconds to the row without a length, which takes the periods away
// too. The second reads period row 0 and writes 1, which brings back 60 seconds and 3 periods.
it('has byo-yomi periods exactly while they have a length', () => {
  const time = new TimeRuleChoice();
  time.secondsIdx++;
  expect(time.rule).toEqual({ tm: 300, tms: 0, byo: null });
  time.numberIdx++;
  expect(time.rule).toEqual({ tm: 300, tms: 3, byo: 60 });
});

// Only the first reply has a place, and the label must still show it after the second. A request
// is already counted in `sent` when its reply is made, hence the index less one.
it("the ranking of the player's friends leaves him his place among all", async () => {
  vi.useFakeTimers();
  const replies = [{ top100: [], place: 5 }, { top100: [] }];
  const sent = fakeFetch(() => ({ code: 1, result: replies[sent.length - 1] }));
  const { control, tap } = await open(new UIRank(), GameKind.go);
  await tap('label_friends_rank');
  expect([sent.length, control('label_my_rank')?.textContent]).toEqual([2, '我的排名: 5']);
  vi.useRealTimers();
});
