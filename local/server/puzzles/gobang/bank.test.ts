/*
 * Checks the gobang table from three sides: by its own lines, by a search for forced wins, and by
 * games against the opponent that players meet. The judge has the last word on those games and is
 * itself tested on a small made-up position. Lengths are counted in the player's own moves
 * throughout.
 */
import { expect, test } from 'vitest';
import { gobangOpponent } from '#rules/gobang/engine/opponent.ts';
import { GobangColor, GobangRule } from '#rules/gobang/model.ts';
import { endingOf } from '#rules/gobang/play.ts';
import { seededRandom } from '#rules/opponent.ts';
import { playsToSgf } from '#rules/sgf/plays.ts';
import { otherColor } from '#rules/stones/model.ts';
import type { Row } from '../table.ts';
import { allRows, expectSolvable } from '../testing/tables.ts';
import { gobangBank } from './bank.ts';
import { judgeGobang } from './judge.ts';
import { alternating, type GobangTask, taskOf } from './position.ts';
import { ThreatSearch } from './proof.ts';
import table from './table.json';

const PUZZLE_LEVEL = 6;
const { BLACK, WHITE } = GobangColor;

const lengthOf = ({ line }: Row) => Math.ceil(line.length / 2);

/** The answer of a player who always takes the shortest proved way against the puzzles' opponent. */
function playOut(row: Row): string {
  const { stones: setUp, color, rule } = taskOf(row);
  const stones = [...setUp];
  // A fixed seed and a clock that stands still make the opponent answer alike on every run.
  const env = { random: seededRandom(1), now: () => 0 };
  // The search is made afresh for each turn, since the stones have changed, and its limit shrinks
  // by one: a win in 4 must be a win in 3 after the reply.
  for (let left = lengthOf(row); left > 0; left--) {
    const [pt] = new ThreatSearch(stones, color, rule).keys(left);
    if (!pt) break;
    // Asked before the stone is added, as the judge does too. A finished game gets no reply, so
    // the winning stone stays last.
    const ending = endingOf(stones, { pt, color }, rule);
    stones.push({ pt, color });
    const reply = !ending && gobangOpponent({ stones, color: otherColor(color), level: PUZZLE_LEVEL, rule }, env);
    if (!reply) break;
    stones.push({ pt: reply, color: otherColor(color) });
  }
  // The set-up is cut off, because the judge starts from the task's stones and would find these
  // points occupied.
  return `(;GM[1]${playsToSgf(stones.slice(setUp.length))})`;
}

test('every puzzle is won by its own line', () => expectSolvable(gobangBank));

test('every win in up to five is forced, and threats give no shorter one', () => {
  for (const row of allRows(table).filter((each) => lengthOf(each) <= 5)) {
    const { stones, color, rule } = taskOf(row);
    const threats = new ThreatSearch(stones, color, rule);
    // A line of nine plies is a win in 5: within 4 the search must fail, within 5 succeed.
    const wins = [lengthOf(row) - 1, lengthOf(row)].map((length) => threats.winsWithin(length));
    expect(wins, row.start).toEqual([false, true]);
  }
});

test.each(allRows(table))('the real opponent is beaten in time: %#', (row) => {
  // A game that is not won gives undefined, which fails the comparison as well.
  expect(judgeGobang(taskOf(row), playOut(row)), row.start).toBeLessThanOrEqual(lengthOf(row));
});

/**
 * Each point is passed as a list of its own, so no stone is ever second and all get the same
 * colour.
 */
const stonesOf = (color: GobangColor, coords: string) => coords.split(' ').flatMap((at) => alternating([at], color));
/** White has three against the edge; black's stone on "eh" would make two threes. */
const TRAP: GobangTask = {
  stones: [...stonesOf(WHITE, 'ah bh ch'), ...stonesOf(BLACK, 'ef eg fg gf')],
  color: WHITE,
  rule: GobangRule.competition,
};

// The count is of the player's moves: three plies make 2, and two plies ending in the computer's
// foul make 1.
test.each([
  ['a five', TRAP, ';W[dh];B[aa];W[eh]', 2],
  ['the computer’s foul', TRAP, ';W[dh];B[eh]', 1],
  ['the same stone where nothing is forbidden', { ...TRAP, rule: GobangRule.public }, ';W[dh];B[eh]', undefined],
  ['the player’s own foul', { ...TRAP, color: BLACK }, ';B[eh]', undefined],
  ['two moves in a row', TRAP, ';W[dh];W[eh]', undefined],
  ['a pass for the computer', TRAP, ';W[dh];B[];W[eh]', undefined],
  ['a defence on a stone', TRAP, ';W[dh];B[ef];W[eh]', undefined],
  ['set-up stones of the answer’s own', TRAP, 'AW[dh];W[eh]', undefined],
])('the judge counts only a win: %s', (_, task, moves, count) => {
  expect(judgeGobang(task, `(;GM[1]${moves})`)).toBe(count);
});
