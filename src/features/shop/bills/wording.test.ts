/*
 * Feeds bills to `billText` as raw JSON, so that absent, null and unknown values can be tried
 * without the types objecting.
 */
import { expect, test } from 'vitest';
import { billText } from './wording.ts';

// A count of 0 reads as a gain. Type 10 has a wording that is empty without a game; type 3 has
// none and gets the fallback.
test.each([
  ['{"type":8,"scene":1,"chessType":1,"count":-5}', '围棋金币场消耗'],
  ['{"type":8,"scene":0,"chessType":1,"count":0}', '围棋死活题挑战获得'],
  ['{"type":5,"scene":13,"chessType":1,"productName":"锦囊"}', '围棋形势判断购买锦囊'],
  ['{"type":5,"scene":null,"chessType":1,"productName":"锦囊"}', '购买锦囊'],
  ['{"type":7,"chessType":77}', '未知游戏类型闯关奖励'],
  ['{"type":10}', ''],
  ['{"type":3}', '其它'],
])('the bill %s reads "%s"', (bill, text) => {
  expect(billText(JSON.parse(bill))).toBe(text);
});
