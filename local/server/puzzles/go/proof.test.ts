/*
 * Tries the life-and-death search on well-known corner shapes drawn as text. The reader turns a
 * drawing into the bit sets that the search works on, and the search must then name the marked
 * point, or no point where the first move settles nothing.
 */
import { expect, it } from 'vitest';
import { bit, Enclosure, type Side } from './proof.ts';

/** Rows from the edge, beginning in the corner. O defends, * is the vital point; the wall lies around it all. */
function read(diagram: string) {
  const rows = diagram.split(' ');
  const cells = rows.flatMap((row, y) => [...row].map((mark, x) => ({ mark, x, y })));
  const setOf = (test: (cell: (typeof cells)[number]) => boolean) =>
    cells.filter(test).reduce((set, { x, y }) => set | bit(x, y), 0);
  const defender = setOf(({ mark }) => mark === 'O');
  // A cell with nothing to its right or below it touches the wall. The top and left are the
  // board's edge and give the attacker no support.
  const rim = setOf(({ x, y }) => !rows[y]?.[x + 1] || !rows[y + 1]?.[x]);
  // Every cell is an object, so Boolean selects the whole area. The anchor is the lowest set bit:
  // the first O of the topmost row that has one.
  const search = new Enclosure(setOf(Boolean), rim, defender & -defender);
  return { search, stones: { attacker: 0, defender }, vital: setOf(({ mark }) => mark === '*') };
}

// The last column lists who may move first and find the vital point; an empty list expects no only
// move for the attacker.
it.each<[string, string, Side[]]>([
  ['three in a row', '.*.O OOOO', ['attacker', 'defender']],
  ['the bulky five', 'O.*.O O..OO OOOO', ['attacker']],
  ['four in a row, which lives anyway', 'O....O OOOOOO', []],
  ['the square four, which dies anyway', '..O ..O OOO', []],
  ['the bent four in the corner, a ko', '...O .OOO OO', []],
])('finds the only move of %s', (_, diagram, sides) => {
  const { search, stones, vital } = read(diagram);
  for (const side of sides) expect(search.onlyMove(stones, side)?.point).toBe(vital);
  if (sides.length === 0) expect(search.onlyMove(stones, 'attacker')).toBeUndefined();
});
