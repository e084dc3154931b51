/*
 * Plays one game through the go engine's text commands, with seeded randomness and a clock that
 * stands still, so the moves do not vary between runs.
 */
import { expect, test } from 'vitest';
import { GoColor } from '#rules/go/model.ts';
import { seededRandom } from '#rules/opponent.ts';
import { GoEngine } from './go-engine.ts';

test('the go engine keeps a game, refuses illegal stones, and passes in the end', () => {
  const engine = new GoEngine({ random: seededRandom(1), now: () => 0 });
  const ask = (command: string, data = {}) => engine.answer({ command, data });
  expect(ask('aiPlay', { color: GoColor.WHITE })).toBe('aiPlay|');
  const start = ask('start', { boardsize: 9, komi: 2, handicap: 2, level: 1 }).split('|')[1] ?? '';
  // On a board nine wide, 24 is row 2, column 6, and 56 is row 6, column 2: the handicap stones.
  // The next play is refused because it lands on one.
  expect([start.indexOf('2'), start.lastIndexOf('2')]).toEqual([24, 56]);
  expect(ask('play', { x: 6, y: 2, color: GoColor.WHITE })).toBe('play|');
  expect(ask('play', { x: 0, y: 0, color: GoColor.WHITE })).toMatch(/^play\|0,0,1[02]{80},[012]{81}$/);
  expect(ask('undoLastMove')).toBe(`undoLastMove|${start}`);

  // White is passed for each time, so Black fills the board alone until it passes too.
  const answers = Array.from({ length: 60 }, () => ask('aiPlay', { color: GoColor.BLACK }));
  expect(answers.at(-1)).toMatch(/^aiPlay\|-1,-1,[02]{81},2{81}$/);
  // Black owns all 81 points, and 39.5 is half of 81 less the komi of 2.
  expect(ask('endGame')).toBe('endGame|B+39.5');
});
