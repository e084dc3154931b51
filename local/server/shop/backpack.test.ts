/*
 * Tests the backpack routes against a test server: first what may be put into use, then what
 * happens to a worn board when its loan runs out. Items are given straight through Inventory, and
 * the second test moves the server's clock by hand, so it is exact to the millisecond.
 */
import { expect, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { type BackpackItem, EPackageType } from '#protocol/replies/backpack.ts';
import { testServer } from '../testing/server.ts';
import { Inventory } from './inventory.ts';

/**
 * A board for cchess with style1, as the catalogue lists it.
 */
const CELADON_BOARD = 302;
/**
 * The kit, a tool that can be owned but not worn.
 */
const POUCH = 701;

test('only what is owned and can be worn goes into use, and only for its own game', async () => {
  const server = await testServer();
  const me = server.login();
  const use = (propsId: number | undefined) => me.send('GET', 'api/player/backPackUpdate', { propsId });
  const boards = (type: GameKind) =>
    me.get<BackpackItem[]>('api/player/backPack', { type, propsType: EPackageType.BOARD });

  expect(await use(CELADON_BOARD)).toMatchObject({ msg: '您还没有该物品' });
  server.service(Inventory).add(me.playerId, CELADON_BOARD);
  server.service(Inventory).add(me.playerId, POUCH);
  expect(await use(POUCH)).toMatchObject({ msg: '该物品不能装备' });

  await use(CELADON_BOARD);
  const owned = await boards(GameKind.cchess);
  // The standard board comes first in the list. It went out of use when the other one was put on.
  expect(owned).toMatchObject([{ status: 0 }, { status: 1, num: 'style1' }]);
  // The go board keeps its standard style, as skins are held per game.
  expect(await boards(GameKind.go)).toMatchObject([{ status: 1, num: 'style0' }]);

  // The standard board's id is computed by the server, so it is taken from the reply.
  await use(owned[0]?.propsId);
  expect(me.player.skins[GameKind.cchess].boardNum).toBe('style0');
});

test('a lent board is taken off when its time is up, unless it was lent again or bought', async () => {
  const server = await testServer();
  const inventory = server.service(Inventory);
  const [borrower, buyer] = [server.login(), server.login()];
  for (const me of [borrower, buyer]) {
    inventory.lend(me.playerId, CELADON_BOARD, 1000);
    await me.get('api/player/backPackUpdate', { propsId: CELADON_BOARD });
  }
  // A second loan adds to the first: 1000 + 500 = 1500 ms for the borrower.
  inventory.lend(borrower.playerId, CELADON_BOARD, 500);
  inventory.add(buyer.playerId, CELADON_BOARD);
  const boards = (me: typeof buyer) =>
    me.get('api/player/backPack', { type: GameKind.cchess, propsType: EPackageType.BOARD });

  // One millisecond before the end the board is still worn, with 1 left.
  server.advance(1499);
  expect(await boards(borrower)).toMatchObject([{ remainTime: -1 }, { status: 1, remainTime: 1 }]);
  server.advance(1);
  // The lent board is gone from the list, and the standard one is in use again without a request
  // from the player.
  expect(await boards(borrower)).toMatchObject([{ status: 1, num: 'style0' }]);
  // The buyer's loan is over too, but his count is 1, so the board stays on and has no time limit.
  expect(await boards(buyer)).toMatchObject([{ status: 0 }, { status: 1, remainTime: -1 }]);
});
