/*
 * Runs a whole self-play game with a fixed random source and a counting clock, and checks the
 * printed lines.
 */
import { expect, it } from 'vitest';
import { startAiVsAi } from './self-play.ts';

it('plays both sides for twelve rounds and prints every position', () => {
  const printed: string[] = [];
  let time = 0;
  startAiVsAi({ random: () => 0.5, now: () => (time += 200) }, (text) => printed.push(text));
  expect(printed[0]).toMatch(/^车马象士将士象马车\n一{9}\n一炮.*\n車馬相仕帅仕相馬車$/s);
  expect(printed[1]).toMatch(/^1\. [A-I]\d-[A-I]\d\n/);
  // Twenty-six boards come first: the start and 25 moves, the last of which opens round 13 and
  // ends the loop.
  expect(printed.slice(26)).toEqual(['12轮游戏自动结束']);
});
