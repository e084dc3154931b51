/*
 * Checks the engine from the bottom up: the score of one line, the order of candidates, single
 * replies, and whole games against random play. Positions are written as letter pairs and turned
 * into stones, which go either straight onto a board or through the opponent's entry point. A
 * seeded generator and a fixed clock keep replies repeatable, and the full games are refereed by
 * `findFive` and `judgeFoul` from outside the engine folder.
 */
import { expect, it } from 'vitest';
import { seededRandom } from '../../opponent.ts';
import { pointToSgfCoord } from '../../sgf/coords.ts';
import { encodeCandidates } from '../gtp.ts';
import { findFive, judgeFoul } from '../judge.ts';
import { FoulVerdict, GobangColor, GobangRule, type GobangStone } from '../model.ts';
import { stonesOf } from '../testing/stones.ts';
import { Board } from './board.ts';
import { Candidates } from './candidates.ts';
import { containPoint } from './fuzzy.ts';
import { Grid, getIndex, indexGetX, indexGetY, R } from './grid.ts';
import { AiPlayer, gobangOpponent } from './opponent.ts';
import { lineScore } from './patterns.ts';

/**
 * With the clock stuck at 0 the deadline is never passed, so depth alone ends a search.
 */
const env = { random: seededRandom(1), now: () => 0 };

function reply(stones: GobangStone[], level: number, rule = GobangRule.public, now = env.now) {
  return gobangOpponent({ stones, color: GobangColor.BLACK, level, rule }, { ...env, now });
}

// `*` is the tested point, X the role and O the other side. In `.XX.*.X.` the gap on the right is
// crossed first, so the pair on the left is not counted: two stones with a gap give 50.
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
  // The index equals y while x is 0, so the text starts at the board's edge, which blocks like a
  // stone: a lone `*` scores 1, not 10.
  for (const [y, mark] of [...line].entries()) if ('XO'.includes(mark)) grid.place(y, mark === 'X' ? R.com : R.hum);
  expect(lineScore(grid, line.indexOf('*'), 0, R.com)).toBe(score);
});

function boardWith(com: string, hum: string): Board {
  const board = new Board(R.com, GobangRule.public, env.random);
  for (const { pt, color } of stonesOf(com, hum))
    board.put(board.stepAt(getIndex(pt.x, pt.y), color === GobangColor.BLACK ? R.com : R.hum));
  return board;
}

it.each([
  ['only fives, of either side', 'ha hb hc hd', 'aa ab ac ad', 'ae he'],
  ['its own open fours before the other side’s', 'hf hg hh', 'cf cg ch', 'he hi'],
  ['only blocks when it can make no four', 'hf hg kk', 'cf cg ch', 'ce ci'],
  ['blocks, and then its own fours', 'ha hb hc', 'cf cg ch', 'ce ci hd'],
  [
    'its own twos and then the other side’s, last visited first',
    'cc',
    'll',
    'dd dc db cd cb bd bc bb mm ml mk lm lk km kl kk',
  ],
])('tries %s', (_, com, hum, points) => {
  const steps = new Candidates(boardWith(com, hum)).gen(R.com);
  expect(encodeCandidates(steps.map(({ index }) => ({ x: indexGetX(index), y: indexGetY(index) })))).toBe(
    points.replaceAll(' ', ','),
  );
});

it('starts from a ready grid, scoring every line of the points near its stones', () => {
  const ready = Array.from({ length: 15 }, (_, x) =>
    Array.from({ length: 15 }, (_, y) => (x === 7 && (y === 5 || y === 6) ? R.com : R.empty)),
  );
  const board = new Board(R.com, GobangRule.public, env.random, ready);
  expect([board.score(getIndex(7, 7), R.com), board.score(getIndex(7, 8), R.com)]).toEqual([1030, 0]);
  expect([board.grid.count, board.evaluate(R.hum), board.remove()]).toEqual([2, -260, undefined]);
  expect(new Candidates(board).gen(R.com, true).map(({ index }) => index)).toEqual([getIndex(7, 4), getIndex(7, 7)]);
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
  // White's diagonal four is stopped at cc, so hh is the one block. There black would complete two
  // open threes, hf hg hh and fh gh hh, which the competition rule forbids.
  const stones = stonesOf('hf hg fh gh cc', 'dd ee ff gg');
  expect(reply(stones, 2)).toEqual({ x: 7, y: 7 });
  const pt = reply(stones, 2, GobangRule.competition);
  expect(pt && judgeFoul(stones, pt)).toBe(FoulVerdict.success);
});

it('still answers when time runs out in the first pass', () => {
  // The first reading, 0, sets the deadline to 100 000; the next is already 1 000 000. A root
  // move's result is stored before the clock is read, so there is one to return.
  let time = 0;
  expect(reply(stonesOf('hh', 'hi'), 6, GobangRule.public, () => 1e6 * time++)).toBeDefined();
});

it('leaves its board as it was, also after stepping back and forward', () => {
  const player = new AiPlayer(4, R.com, GobangRule.competition, env);
  for (const [i, { pt }] of stonesOf('hh hi ii gg').entries()) player.set(pt.x, pt.y, i % 2 ? R.hum : R.com);
  const { board } = player;
  const state = () => [board.zobrist.code, board.grid.toString(), board.allSteps.map(({ index }) => index)];
  // The state is made of copies, so later changes to the board cannot reach it.
  const before = state();
  player.begin();
  board.backward();
  board.backward();
  // hh was the first of four stones, so two calls must take back more than two.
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
    // A taken point leaves the stones unchanged, so white draws again.
    if (!taken) stones.push({ pt, color });
  }
  // The loop looks for a five after each stone, so the last stone belongs to the winner.
  expect(stones.at(-1)?.color).toBe(GobangColor.BLACK);
});
