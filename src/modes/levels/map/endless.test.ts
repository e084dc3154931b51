/*
 * Drives `EndlessPages` without a screen, through a mocked loader that answers with made-up pages.
 * `setUp` opens the map on the page of the current level and returns the means to look at it: the
 * joined numbers of the drawn pages, `pages.y` and the calls to `load`. The tests then turn pages
 * with `drag`, `roll` and `letGo`, and replace single answers of the loader to play out a failure
 * or a late reply.
 */
import { expect, it, vi } from 'vitest';
import type { DEndgameLevel } from '#protocol/replies/levels.ts';
import { EndlessPages, HEADROOM } from './endless.ts';
import { placesOf } from './model.ts';

const HEIGHT = 2000;
const RESTING = 1334 - HEIGHT;

/** A chapter of 55 levels. */
async function setUp(currentPoint: number, spacing = 200) {
  const levelPosArr = placesOf(Array.from({ length: 10 }, (_, index) => [0, spacing * index]));
  // One level is enough to make a page count as present. An empty list, as from page 7 on, is
  // taken as the end of the chapter and is not cached.
  const pageOf = (page: number): DEndgameLevel => ({
    page,
    currentPoint,
    smallPoints: page > 6 ? [] : [{ smallPointCode: String(10 * page - 9) }],
  });
  const load = vi.fn(async (page: number): Promise<DEndgameLevel | undefined> => pageOf(page));
  const pages = new EndlessPages({ bigPointBgH: HEIGHT, levelPosArr, totalCount: 55 }, load);
  await pages.open(pageOf(Math.ceil(currentPoint / 10)));
  return { pages, load, pageOf, drawn: () => [...pages.drawn.keys()].sort().join() };
}

// With places 200 apart, level 17 has index 6 and bottom 1200, so it opens at -666 + 1200 - 500 =
// 34. Levels 56 and 60 lie in the last stretch, where y is clamped between 0 and `HEADROOM`.
it.each([
  [5, '1,2', RESTING],
  [17, '1,2,3', RESTING + 1200 - HEIGHT / 4],
  [53, '5,6', RESTING],
  [56, '5,6', 0],
  [60, '5,6', HEADROOM],
])('opens on level %i with the pages %s', async (level, expected, y) => {
  const { pages, drawn } = await setUp(level);
  expect([drawn(), pages.y]).toEqual([expected, y]);
});

it('opens lower on a level that would else stand above the stage', async () => {
  const { pages } = await setUp(5, 350);
  expect(pages.y + HEIGHT - 4 * 350).toBe(2 * HEADROOM);
});

it('turns its three pages up to the last and back, asking for none twice but the one past the end', async () => {
  const { pages, load, drawn } = await setUp(1);
  expect(pages.drag(-1)).toBe(false);
  // Four turns reach pages 4 to 6. The other two ask for page 7 in vain and leave y at its lower
  // limit.
  for (let turn = 0; turn < 6; turn++) await pages.roll(HEIGHT);
  expect([drawn(), pages.y, pages.drag(1)]).toEqual(['4,5,6', HEIGHT + HEADROOM, false]);
  for (let turn = 0; turn < 8; turn++) await pages.roll(-HEIGHT);
  expect([drawn(), pages.y]).toEqual(['1,2,3', RESTING - HEIGHT]);
  expect(load.mock.calls.flat().filter((page) => page < 7)).toEqual([2, 3, 4, 5, 6]);
});

it('turns once for two releases during one request, and asks again after a failure', async () => {
  const { pages, load, drawn } = await setUp(11);
  pages.drag(600);
  load.mockResolvedValueOnce(undefined);
  await pages.letGo(1);
  expect(drawn()).toBe('1,2,3');
  await Promise.all([pages.letGo(1), pages.letGo(1)]);
  expect([drawn(), pages.y]).toEqual(['2,3,4', RESTING + 600 - HEIGHT]);
});

it('drops a page that was asked for before a refresh, and never goes back to a lower level', async () => {
  const { pages, load, pageOf, drawn } = await setUp(11);
  let answer = (_levels: DEndgameLevel) => {};
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  // Not awaited, as this request stays open until `answer` is called after the refresh.
  void pages.roll(600);
  await pages.refresh(3);
  answer(pageOf(4));
  await new Promise(setImmediate);
  expect([drawn(), pages.nowNum]).toEqual(['1,2,3', 11]);
  await pages.refresh(21);
  expect(drawn()).toBe('2,3,4');
});
