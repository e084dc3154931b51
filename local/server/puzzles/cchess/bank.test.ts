/*
 * Checks the table of Chinese chess puzzles and the judge of their answers. The table is tested by
 * playing its lines and by a mate search, the judge by short games from one position with two
 * rooks.
 */
import { expect, test } from 'vitest';
import { ServerColor } from '#protocol/game.ts';
import { writeBook } from '#rules/pgn/writer.ts';
import { allRows, expectSolvable, levelsOf } from '../testing/tables.ts';
import { cchessBank } from './bank.ts';
import { judgeCChess } from './judge.ts';
import { cchessMates } from './proof.ts';
import table from './table.json';

const TWO_ROOKS = '4k4/9/R8/1R7/9/9/9/9/9/3K5 w';

test('every puzzle is won by its own line', () => expectSolvable(cchessBank));

test('a level is played by red, and its hints lead to the win', () => {
  for (const { fields, judge, moves } of levelsOf(cchessBank)) {
    // A level's book carries its line, so the judge can read the hints as if they were an answer.
    expect([fields.playerColor, judge(fields.chessBook)]).toEqual([ServerColor.White, moves]);
  }
});

test('every mate is forced, and none up to three moves has a shorter one', () => {
  for (const { start, line } of allRows(table)) {
    // The line starts with the player and alternates: 3 entries are 2 moves of his own.
    const length = Math.ceil(line.length / 2);
    const mates = cchessMates(start);
    expect(mates.matesWithin(length, length > 2 ? 'checks' : 'all'), start).toBe(true);
    // A mate in three is tested against two moves; longer ones are tested no further than that
    // either.
    expect(mates.matesWithin(Math.min(length - 1, 2), 'all'), start).toBe(false);
  }
});

// E9-D9 is not legal because the kings would face each other on the open d file.
test.each([
  ['a mate', 'A7-A8 E9-F9 B6-B9', 2],
  ['a slower mate', 'A7-A8 E9-F9 B6-B5 F9-E9 B5-B9', 3],
  ['an unfinished game', 'A7-A8 E9-F9', undefined],
  ['two moves in a row', 'A7-A8 B6-B9', undefined],
  ['a defence that is not legal', 'A7-A8 E9-D9 B6-B9', undefined],
  ['a move after the end', 'A7-A8 E9-F9 B6-B5 F9-E9 B5-B9 E9-E8', undefined],
])('the judge counts only a win: %s', (_, moves, count) => {
  expect(judgeCChess(TWO_ROOKS, moves.split(' '))).toBe(count);
});

// The moves win from `TWO_ROOKS`, but the judge plays them from the puzzle's own start.
test('an answer cannot bring a position of its own', () => {
  const answer = writeBook('Chinese Chess', TWO_ROOKS, ['A7-A8', 'E9-F9', 'B6-B9']);
  expect(cchessBank.daily[0]?.judge(answer)).toBeUndefined();
});
