// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { contestLines, contestScore } from './result.ts';

it("puts a contestant's own answers first, and finds his change of coins", () => {
  const counts = { mineCorret: 1, otherCorret: 4, allQestionNum: 5 };
  expect(contestLines({ winName: '听雨', loseName: '青山', isSelfWin: false, ...counts })).toBe(
    '青山 本方答对1题 (共5题)\n\n听雨  对方答对4题 (共5题)',
  );
  // One string serves both sides: the winner reads 8 as +8 and the loser reads -3, while a loser
  // without any change gets a bare 0.
  const scores = [contestScore('8,-3', true), contestScore('8,-3', false), contestScore('0,0', false)];
  expect(scores).toEqual(['+8', '-3', '0']);
});
