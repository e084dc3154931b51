/*
 * Checks the scene sent for a room type, the balance refresh with effects on and off, and where a
 * gift lands. Each test sets up a `TestTable`, calls `DGiftInfo` directly and reads the result
 * from the sent messages or the box's armatures. Time is advanced by hand, so the 1000 ms flight
 * passes without real waiting.
 */
import { expect, it, vi } from 'vitest';
import { switches } from '#core/storage/switches.ts';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { AnimationBox } from '#ui/anim/skeleton-manager.ts';
import { enterRoom } from '../model/room.ts';
import { ME, RIVAL, TestTable } from '../testing/table.ts';
import { DGiftInfo } from './gift-info.ts';

// FAST has no scene of its own, so its row covers the fallback.
it.each([
  [RoomType.OBSERVAL, 7],
  [RoomType.FAST, 8],
  [RoomType.MATCH, 9],
])('gives in room type %i under scene %i', (roomType, scene) => {
  const table = new TestTable(GameKind.cchess);
  enterRoom(roomType);
  DGiftInfo.giveGift('g1', RIVAL, { num: 'gift1', price: 10, productId: 801, propsId: 1 }, GameKind.cchess);
  expect(table.sent()).toMatchObject([{ groupId: 'g1', body: { scene, productId: 801, receivePlayerId: RIVAL } }]);
});

it.each([true, false])('refreshes the balances whether or not gifts are animated (%s)', async (animated) => {
  new TestTable(GameKind.cchess);
  switches.gift.effect = animated;
  // The spy must be in place before `onReceiveGift`, which reloads the balances straight away.
  const refresh = vi.spyOn(LHttpAPI, 'getPlayerDetail_API');
  const box = new AnimationBox(new Owner());
  const gift = { givePlayerId: ME, receivePlayerId: RIVAL, num: 'gift2' };
  DGiftInfo.onReceiveGift(gift, box, { x: 0, y: 0 }, { x: 90, y: 500 });
  // 1200 ms is past the flight, so the one armature expected is the arrival, resting at the
  // target.
  await vi.advanceTimersByTimeAsync(1200);
  expect(refresh).toHaveBeenCalledOnce();
  expect(box.armatures.map(({ x, y }) => [x, y])).toEqual(animated ? [[90, 500]] : []);
  // The arrival does not loop, and the box has to be empty again once it has played.
  vi.advanceTimersByTime(2000);
  expect(box.armatures).toEqual([]);
});

// Only gift 11 flying leftwards is shifted, from 90 to 140. The other rows change the direction or
// the gift and land on the target itself.
it.each([
  ['gift11', 200, 140],
  ['gift11', 0, 90],
  ['gift5', 200, 90],
])('lands %s from %i at %i', (num, fromX, landing) => {
  new TestTable(GameKind.cchess);
  switches.gift.effect = true;
  const box = new AnimationBox(new Owner());
  DGiftInfo.onReceiveGift(
    { givePlayerId: ME, receivePlayerId: RIVAL, num },
    box,
    { x: fromX, y: 0 },
    { x: 90, y: 500 },
  );
  vi.advanceTimersByTime(1200);
  expect(box.armatures.map(({ x }) => x)).toEqual([landing]);
});
