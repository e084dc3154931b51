/*
 * Tests the foul verdict on a black stone and the search for a finished five, with stones written
 * as point texts. Letters count from 0, so "hh" is the centre { x: 7, y: 7 }, which the foul rows
 * leave empty because it is the point being judged.
 */
import { expect, it } from 'vitest';
import { encodeCandidates } from './gtp.ts';
import { findFive, judgeFoul } from './judge.ts';
import { FoulVerdict } from './model.ts';
import { stonesOf } from './testing/stones.ts';

const { success, cl, four_f, three_t } = FoulVerdict;

it.each([
  ['two open threes', 'hf hg fh gh', '', three_t],
  ['two threes, one blocked', 'hf hg fh gh', 'he', success],
  ['a split three and a three', 'he hg fh gh', '', three_t],
  ['two fours', 'he hf hg eh fh gh', 'hd', four_f],
  ['two fours with six stones on the board', 'he hf hg eh fh gh', '', success],
  ['two fours in one line', 'hd hf hg hj', '', four_f],
  ['a four and a three', 'he hf hg fh gh', '', success],
  ['an overline', 'he hf hg hi hj', '', cl],
  ['an overline with a five', 'he hf hg hi hj dh eh fh gh', '', success],
  ['a three whose first end is an overline', 'hf hg fh gh ee ef eg ei ej', '', success],
  ['a three whose other end is an overline', 'hf hg fh gh ie if ig ii ij', 'gi gg', three_t],
])('judges %s at the centre', (_, black, white, verdict) => {
  expect(judgeFoul(stonesOf(black, white), { x: 7, y: 7 })).toBe(verdict);
});

// The first row has six stones on one diagonal and expects just five of them. The second runs off
// the end of column a and on into column b, which must not count as a row.
it.each([
  ['af be cd dc eb fa', 'af,be,cd,dc,eb'],
  ['am an ao ba bb', ''],
])('finds the five among %s', (white, five) => {
  expect(encodeCandidates(findFive(stonesOf('', white)) ?? [])).toBe(five);
});
