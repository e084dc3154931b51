/*
 * Takes each reader through a first page with place 5 and then three separate cases that all start
 * from what it held, and compares the lines shown to the player.
 */
import { expect, it } from 'vitest';
import { firstOwnRow, lastOwnRow, lastPlace, ownPlaceText, placeOfList } from './own-place.ts';

/**
 * The own row is one place behind the list's, so the text tells which was read: 5 is `place`, 6 is
 * `mrank`.
 */
const pageWith = (place: number) => ({ place, mrank: { nickName: '我', place: place + 1 }, placePercent: '9%' });
const ahead = (place: number) => `我的排名: ${place}  超越了: 9%的用户`;

it.each([
  [placeOfList, ahead(5), '我的排名: 无', ahead(7)],
  [lastPlace, '我的排名: 5', '我的排名: 5', '我的排名: 7'],
  [lastOwnRow, ahead(6), ahead(6), ahead(8)],
  [firstOwnRow, ahead(6), ahead(6), ahead(6)],
])('reads a later page, a list without the player and a list with him (%#)', (read, ...lines) => {
  const held = read(pageWith(5), undefined, true);
  const places = [read({}, held, false), read({}, held, true), read(pageWith(7), held, true)];
  expect(places.map((place) => ownPlaceText(place))).toEqual(lines);
});
