/*
 * Tests where the symmetries of four stones take a further point. In the first row the stones'
 * mean is (7, 7), so "jg" at offset (2, -1) goes to (-2, 1), which is "fi".
 */
import { expect, it } from 'vitest';
import { sgfCoordToPoint } from '../sgf/coords.ts';
import { encodeCandidates } from './gtp.ts';
import { symmetricImages } from './opening.ts';
import { stonesOf } from './testing/stones.ts';

it.each([
  ['a half turn', 'gh ih', 'gf ij', 'jg', 'fi'],
  ['a row between the pairs', 'hg hi', 'jg ji', 'ee', 'ek'],
  ['a column through all four', 'hh hj', 'hg hf', 'gi', 'ii'],
  ['a column between two lines', 'gh hh', 'gg hg', 'fe', 'ie'],
  ['a diagonal', 'hh ii', 'hg gh', 'jf', 'fj'],
  ['the other diagonal', 'hh gi', 'hg ih', 'ff', 'jj'],
  ['everything', 'gh ih', 'hg hi', 'fe', 'jk,fk,je'],
  ['nothing, for a mirror that would exchange the colours', 'gh gg', 'ih if', 'ee', ''],
  ['nothing, for an image off the board', 'hi ij', 'hh gi', 'oa', ''],
])('finds the images under %s', (_, black, white, point, images) => {
  // The images come in the order of the mappings, so "everything" expects the half turn "jk"
  // before the mirrored "fk" and "je".
  expect(encodeCandidates(symmetricImages(stonesOf(black, white), sgfCoordToPoint(point)))).toBe(images);
});
