/*
 * Runs gifts, the monthly ranking and kit purchases against a test server with its own clock,
 * checking balances as well as replies.
 */
import { expect, test } from 'vitest';
import { GameOp } from '#protocol/operations.ts';
import { Players } from '../players/players.ts';
import { Hub } from '../socket/hub.ts';
import { testServer } from '../testing/server.ts';
import { SocketClient } from '../testing/socket-client.ts';
import { Popularity } from './popularity.ts';

// Product 803 is gift3 at 20 gold, so 25 gold pays for one and leaves 5, too little for a second.
// The body names the receiver as giver, yet the watcher sees the id of the logged-in player.
test('a gift is paid by whoever is logged in, and is seen by the whole game', async () => {
  const server = await testServer();
  const [giver, receiver] = [server.login({ goldCoin: 25 }), server.login({ goldCoin: 25 })];
  const socket = await SocketClient.loggedIn(server, giver);
  const watcher = await SocketClient.loggedIn(server);
  for (const { playerId } of [giver, receiver, watcher]) server.service(Hub).groups.join('g1', playerId);
  const body = { productId: 803, givePlayerId: receiver.playerId, receivePlayerId: receiver.playerId };
  const give = (changes = {}, groupId = 'g1') =>
    socket.ask(GameOp.GIVE_GIFTS, { groupId, body: { ...body, ...changes } });

  expect((await give({}, 'g2')).msg).toBe('您不在该对局中');
  expect((await give({ receivePlayerId: giver.playerId })).msg).toBe('不能给自己送礼物');
  await give();
  expect((await watcher.next(GameOp.GIVE_GIFTS)).json).toMatchObject({ num: 'gift3', givePlayerId: giver.playerId });
  expect((await give()).msg).toBe('金币不足');
  expect([giver.player.goldCoin, receiver.player.goldCoin]).toEqual([5, 25]);
  // 20 gold make 2 points. House players start at 12 or more, so the receiver comes last.
  expect(server.service(Popularity).ranking().at(-1)).toMatchObject({
    playerId: receiver.playerId,
    popularityScore: 2,
  });
});

// House scores lie between 12 and 911, so 5000 points take first place and 1 point falls below
// them all.
test('the end of the month pays the most popular, once, and empties the ranking of real players', async () => {
  const server = await testServer();
  const [star, other] = [server.login({ goldCoin: 0 }), server.login({ goldCoin: 0 })];
  const popularity = server.service(Popularity);
  popularity.add(star.playerId, 5000);
  popularity.add(other.playerId, 1);

  // Long enough to pass more than one month's end. The star still has 3000 afterwards, since the
  // first payout cleared the score.
  server.advance(62 * 86_400_000);
  expect([star.player.goldCoin, other.player.goldCoin]).toEqual([3000, 0]);
  expect(popularity.ranking()).toHaveLength(server.service(Players).house().length);
  const messages = await server.loginAs(star.playerId).get('api/notice/list', { model: 0 });
  expect(JSON.stringify(messages)).toContain('人气榜第1名');
});

// Two kits cost 1000 of the 1200 gold. Three would cost 1500, and that refusal leaves the gold
// whole for the purchase of two.
test('kits are bought with gold, all or none', async () => {
  const server = await testServer();
  const me = server.login({ goldCoin: 1200 });
  const buy = (count: number) =>
    me.send('POST', 'api/check/point/buy/tips', { type: 7, gameType: 1, count, scene: 13 });
  expect(await buy(3)).toMatchObject({ msg: '金币不足' });
  expect((await buy(-1)).code).not.toBe(1);
  expect(await buy(2)).toMatchObject({ result: { coin: 200, tips: 2 } });
  expect(await me.get('api/game/silkBag')).toEqual({ count: 2 });
});
