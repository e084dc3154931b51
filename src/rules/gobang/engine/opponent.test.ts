import { expect, it } from 'vitest';
import { seededRandom } from '../../opponent.ts';
import { pointToSgfCoord } from '../../sgf/coords.ts';
import { findFive, judgeFoul } from '../judge.ts';
import { FoulVerdict, GobangColor, GobangRule, type GobangStone } from '../model.ts';
import { stonesOf } from '../test-stones.ts';
import { containPoint } from './fuzzy.ts';
import { Grid, getIndex, R } from './grid.ts';
import { AiPlayer, gobangOpponent } from './opponent.ts';
import { lineScore } from './patterns.ts';

const env = { random: seededRandom(1), now: () => 0 };

function reply(stones: GobangStone[], level: number, rule = GobangRule.public, now = env.now) {
  return gobangOpponent({ stones, color: GobangColor.BLACK, level, rule }, { ...env, now });
}

it.each([
  ['..*..', 10],
  ['*', 1],
  ['.XX*..', 1000],
  ['OXX*..', 100],
  ['..*.X.', 50],
  ['.XX.*X.', 10_000],
  ['.XX.*.X.', 50],
  ['OXX*XO', 0],
  ['X.XX*XX', 10_000_000],
])('scores the line %s', (line, score) => {
  const grid = new Grid();
  for (const [y, mark] of [...line].entries()) if ('XO'.includes(mark)) grid.place(y, mark === 'X' ? R.com : R.hum);
  expect(lineScore(grid, line.indexOf('*'), 0, R.com)).toBe(score);
});

it.each([
  ['opens in the centre', '', '', 2, 'hh'],
  ['makes five rather than block', 'ha hb hc hd', 'aa ab ac ad', 2, 'he'],
  ['blocks a four', 'hh ii kc', 'aa ab ac ad', 6, 'ae'],
  ['finds the four and three', 'he hf hg fh gh', 'hd aa ao oa oo', 6, 'hh'],
])('%s', (_, black, white, level, point) => {
  const pt = reply(stonesOf(black, white), level);
  expect(pt && pointToSgfCoord(pt)).toBe(point);
});

it('plays elsewhere when the only block is a foul', () => {
  const stones = stonesOf('hf hg fh gh cc', 'dd ee ff gg');
  expect(reply(stones, 2)).toEqual({ x: 7, y: 7 });
  const pt = reply(stones, 2, GobangRule.competition);
  expect(pt && judgeFoul(stones, pt)).toBe(FoulVerdict.success);
});

it('still answers when time runs out in the first pass', () => {
  let time = 0;
  expect(reply(stonesOf('hh', 'hi'), 6, GobangRule.public, () => 1e6 * time++)).toBeDefined();
});

it('leaves its board as it was, also after stepping back and forward', () => {
  const player = new AiPlayer(4, R.com, GobangRule.competition, env);
  for (const [i, { pt }] of stonesOf('hh hi ii gg').entries()) player.set(pt.x, pt.y, i % 2 ? R.hum : R.com);
  const { board } = player;
  const state = () => [board.code, board.grid.toString(), board.allSteps.map(({ index }) => index)];
  const before = state();
  player.begin();
  board.backward();
  board.backward();
  expect(board.grid.at(getIndex(7, 7))).toBe(R.empty);
  board.forward();
  board.forward();
  expect(state()).toEqual(before);
});

it.each([1, 2, 3])('beats random play with legal moves (seed %i)', (seed) => {
  const random = seededRandom(seed);
  const near = () => 4 + Math.floor(random() * 7);
  const stones: GobangStone[] = [];
  while (!findFive(stones)) {
    const color = stones.length % 2 === 0 ? GobangColor.BLACK : GobangColor.WHITE;
    const pt = color === GobangColor.BLACK ? reply(stones, 4, GobangRule.competition) : { x: near(), y: near() };
    if (!pt) throw new Error('No reply');
    const taken = containPoint(
      stones.map((stone) => stone.pt),
      pt,
    );
    if (color === GobangColor.BLACK) expect([taken, judgeFoul(stones, pt)]).toEqual([false, FoulVerdict.success]);
    if (!taken) stones.push({ pt, color });
  }
  expect(stones.at(-1)?.color).toBe(GobangColor.BLACK);
});
