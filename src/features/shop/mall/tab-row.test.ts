import { expect, test } from 'vitest';
import { firstInView } from './tab-row.tsx';

test.each([
  { first: 0, chosen: 2, starts: 0 },
  { first: 0, chosen: 3, starts: 1 },
  { first: 3, chosen: 6, starts: 3 },
  { first: 2, chosen: 2, starts: 1 },
  { first: 0, chosen: 0, starts: 0 },
  { first: 3, chosen: 1, starts: 1 },
  { first: 0, chosen: 5, starts: 3 },
])('tab $chosen, chosen of a row that starts at $first, makes it start at $starts', ({ first, chosen, starts }) => {
  expect(firstInView(first, chosen, 7)).toBe(starts);
});
