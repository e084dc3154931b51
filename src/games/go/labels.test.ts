/*
 * Pins down the wording of go results, leads and settings by passing short texts through
 * `GoDataMgr`.
 */
import { expect, test } from 'vitest';
import { DGameResultType, VOID_GAME } from '#protocol/game.ts';
import { GoColor, GoResult } from '#rules/go/model.ts';
import { GoDataMgr } from './labels.ts';

const { Normal, OverTime, OutOnLine } = DGameResultType;

// 'W-0.5' reads as a win for black: the minus makes the named side the loser, and 0.5 is shortened
// from 5/10 to 1/2.
test.each([
  [Normal, '0', '和棋'],
  [Normal, 'W+Resign', '白中盘胜'],
  [Normal, 'RE: B+3.75', '黑胜3又3/4子'],
  [Normal, 'W-0.5', '黑胜1/2子'],
  [Normal, 'B-2.0', '白胜2子'],
  [Normal, 'B+', '黑胜'],
  [OverTime, 'W+T', '黑超时，白胜'],
  [OutOnLine, 'B+F', '白逃跑，黑胜'],
])('result %i %s reads %s', (type, text, sentence) => {
  expect(GoDataMgr.getResultDesc(type, text)).toBe(sentence);
});

test('leads, outcomes and settings', () => {
  // The first text doubles 3.75 stones to 7.5 points. The second keeps its detail as it stands,
  // with no unit.
  expect([GoDataMgr.getTerrDesc('B+3.75'), GoDataMgr.getResultLeading('W+3')]).toEqual(['黑领先7.5目', '白领先3']);
  expect(GoDataMgr.getResult('W-0.5', GoColor.BLACK)).toBe(GoResult.win);
  expect(GoDataMgr.getResult('B+R', GoColor.BLACK, VOID_GAME)).toBe(GoResult.Invalid);
  expect(GoDataMgr.getKomiOrHandicapShowContent('7.5', 0)).toBe('分先/黑贴7.5目');
});
