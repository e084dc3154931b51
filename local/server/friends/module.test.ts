/*
 * Drives the friend, message and report routes through a test server with logged-in players, and
 * reaches into the services only to set up states or to fire events. The tests cover the life of a
 * request, the welcome friend, the search, the delivery of messages, and the refusals for
 * strangers and banned players.
 */
import { expect, test } from 'vitest';
import { GameOp } from '#protocol/operations.ts';
import { PRIVATE_CHAT_REPORT } from '#protocol/replies/friends.ts';
import { Players } from '../players/players.ts';
import { testServer } from '../testing/server.ts';
import { SocketClient } from '../testing/socket-client.ts';
import { Friends } from './friends.ts';

/**
 * Befriends the two directly, without a request, so no application is waiting at the start. The
 * stranger has no tie to either.
 */
async function twoFriendsAndAStranger() {
  const server = await testServer();
  const me = server.login({ nickName: '我' });
  const friend = server.login({ nickName: '友' });
  server.service(Friends).befriend(me.playerId, friend.playerId);
  return { server, me, friend, stranger: server.login() };
}

test('only a waiting request can be accepted, and a deletion parts both sides', async () => {
  const { server, me, friend, stranger } = await twoFriendsAndAStranger();
  const accept = () => me.send('GET', 'api/friends/save', { friend_id: stranger.playerId });
  const ask = () => stranger.get('api/friends/add', { friend_id: me.playerId });
  await ask();
  expect(await me.get('api/friends/applyList')).toMatchObject([{ playerId: stranger.playerId }]);
  // Refusing removes the request, so the acceptance that follows must find nothing to accept.
  await me.get('api/friends/refuse', { friend_id: stranger.playerId });
  expect(await accept()).toMatchObject({ msg: '该好友申请已失效' });

  await ask();
  await accept();
  // The open socket is what makes the stranger count as online. He then comes before the friend,
  // although that friendship is older.
  await SocketClient.loggedIn(server, stranger);
  expect(await me.get('api/friends/list')).toMatchObject({
    list: [
      { playerId: stranger.playerId, online: 1, onGaming: 0 },
      { playerId: friend.playerId, online: 0 },
    ],
  });

  // Deleted from the stranger's side, to show that the link on the other side goes as well.
  await stranger.get('api/friends/delete', { friend_id: me.playerId });
  // Fires the deletion event by itself, which is enough for the friendship records to be dropped.
  // The list then stays empty because an earlier call already used up the welcome.
  server.service(Players).deleted.fire(friend.playerId);
  expect(await me.get('api/friends/list')).toEqual({ list: [] });
});

test('a newcomer is given a house friend once', async () => {
  const server = await testServer();
  const me = server.login();
  // The welcome takes the first house player, so the same one is expected here.
  const friend_id = server.service(Players).house()[0]?.playerId;
  expect(await me.get('api/friends/list')).toMatchObject({ list: [{ playerId: friend_id, online: 1 }] });
  // The second list is empty rather than refilled, as the welcome is given once only.
  await me.get('api/friends/delete', { friend_id });
  expect(await me.get('api/friends/list')).toEqual({ list: [] });
});

test('a search finds part of a name, page by page', async () => {
  const { server, me, friend } = await twoFriendsAndAStranger();
  // Three names match in differing case and position. With two to a page, page 2 holds the third
  // and page 3 is empty.
  for (const nickName of ['Tiger一', 'tiger二', '老TIGER']) server.login({ nickName });
  const search = (name: string, pageNum = 1) => me.get('api/friends/search_friend', { name, pageNum, size: 2 });
  expect(await search('tiger', 2)).toMatchObject({ list: [{ nickName: '老TIGER', friend: false }] });
  expect(await search('tiger', 3)).toEqual({ list: [] });
  // The second match is another player whose name also contains this character, and who is no
  // friend.
  expect(await search('友')).toMatchObject({ list: [{ nickName: '友', friend: true }, { friend: false }] });
  // Only nicknames are searched, so a uid finds nobody.
  expect(await search(friend.player.uid)).toEqual({ list: [] });
});

test('a message is pushed to both, and handed out until it is marked read', async () => {
  const { server, me, friend, stranger } = await twoFriendsAndAStranger();
  // Both sockets must be open before anything is sent, or the pushes would have no one to reach.
  const sockets = await Promise.all([me, friend].map((player) => SocketClient.loggedIn(server, player)));
  for (const content of ['一', '二']) await friend.get('api/friends/sendmsg', { friendsId: me.playerId, content });
  for (const socket of sockets) expect((await socket.next(GameOp.PRIVATE_MSG)).json).toMatchObject({ content: '一' });

  expect(await me.get('api/friends/news_number')).toEqual({ count: 2 });
  // Two messages from one sender make a single conversation that shows the later one.
  expect(await me.get('api/friends/news_list')).toMatchObject([{ nickName: '友', content: '二', count: 2 }]);
  // The sender sees the same conversation under the receiver's name, with nothing unread, because
  // he only wrote.
  expect(await friend.get('api/friends/news_list')).toMatchObject([{ nickName: '我', count: 0 }]);
  const unread = () => me.get('api/friends/find_news', { friendsId: friend.playerId });
  // Fetched twice to show that fetching does not mark anything as read.
  for (const _time of [1, 2]) expect(await unread()).toMatchObject([{ content: '一' }, { content: '二' }]);
  await me.get('api/friends/find', { friendsId: friend.playerId });
  expect(await unread()).toEqual([]);

  await stranger.get('api/friends/add', { friend_id: me.playerId });
  // All messages are read by now, so the one counted is the stranger's request.
  expect(await me.get('api/friends/news_number')).toEqual({ count: 1 });
});

test('strangers and banned players cannot write, and only the receiver can report', async () => {
  const { server, me, friend, stranger } = await twoFriendsAndAStranger();
  const message = { friendsId: me.playerId, content: '你好' };
  expect(await stranger.send('GET', 'api/friends/sendmsg', message)).toMatchObject({ msg: '对方不是您的好友' });
  await friend.get('api/friends/sendmsg', message);

  // The stranger's refused message was not stored, so the friend's is the first and has id 1.
  const report = { type: PRIVATE_CHAT_REPORT, msgId: 1 };
  expect(await stranger.send('POST', 'api/report/send', report)).toMatchObject({ msg: '该消息不存在' });
  expect(await friend.send('POST', 'api/report/send', report)).toMatchObject({ msg: '不能举报自己的消息' });
  await me.post('api/report/send', report);
  expect(await me.get('api/report/getViolationId', { playerId: friend.playerId })).toEqual([1]);
  // The ids are those that the asking player reported himself, so the stranger sees none of them.
  expect(await stranger.get('api/report/getViolationId', { playerId: friend.playerId })).toEqual([]);

  // The ban is given as the time at which it ends, here a second ahead of the server's clock.
  server.service(Players).update(friend.playerId, { noComment: server.ctx.clock.now() + 1000 });
  expect(await friend.send('GET', 'api/friends/sendmsg', message)).toMatchObject({ msg: '您已被禁言' });
});
