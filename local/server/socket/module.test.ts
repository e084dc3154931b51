/*
 * Runs game chat, private messages and announcements end to end: a test server, socket clients
 * that log in, and HTTP calls beside them. Each test starts its own server, so groups, chat
 * history and notices do not leak from one to the next. `ask` waits for the answer to a request,
 * while `next` waits for a pushed frame of an operation, so a push that fails to come fails the
 * test.
 */
import { describe, expect, it } from 'vitest';
import { ChatType } from '#protocol/chat.ts';
import { GameOp } from '#protocol/operations.ts';
import type { HallNotice } from '#protocol/replies/notices.ts';
import { testServer } from '../testing/server.ts';
import { SocketClient } from '../testing/socket-client.ts';
import { Chat } from './chat.ts';
import { Hub } from './hub.ts';

/**
 * All three are logged in, but only the speaker and the listener join the group. No real game is
 * started: being in the group `game` is all that these tests need.
 */
async function gameOfTwoAndAnOutsider() {
  const server = await testServer();
  const speaker = await SocketClient.loggedIn(server, server.login({ nickName: '听松' }));
  const [listener, outsider] = await Promise.all([SocketClient.loggedIn(server), SocketClient.loggedIn(server)]);
  for (const { playerId } of [speaker, listener]) server.service(Hub).groups.join('game', playerId);
  return { server, speaker, listener, outsider };
}

describe('chat', () => {
  // The name `n` and the time `d` are forged on purpose: the server has to put its own in their
  // place.
  const hello = { groupId: 'game', body: { c: ChatType.PUBLIC, ct: '承让', n: '冒名', d: 1 } };

  it("stays inside the game, under the speaker's real name", async () => {
    const { server, speaker, listener, outsider } = await gameOfTwoAndAnOutsider();
    expect((await outsider.ask(GameOp.MSG, hello)).msg).toBe('您不在该对局中');
    const echo = await speaker.ask(GameOp.MSG, hello);
    // This matches only while the test clock stands still between the answer and this line.
    const json = { ct: '承让', n: '听松', d: String(server.ctx.clock.now()) };
    expect(echo).toMatchObject({ from_id: speaker.playerId, group_id: 'game', json });
    // The whole frame is compared, so the listener gets the same ids and timestamp as the speaker.
    expect(await listener.next(GameOp.MSG)).toEqual(echo);
    // An empty inbox proves something only after frames still under way have had time to arrive.
    await outsider.settle();
    expect(outsider.inbox).toEqual([]);
    // The array must match in length too, so this also shows that the outsider's refused message
    // was not kept.
    expect(server.service(Chat).history('game')).toMatchObject([{ content: '承让' }]);
  });

  it('is closed to a player who is banned from it', async () => {
    const server = await testServer();
    const client = await SocketClient.loggedIn(server, server.login({ noComment: server.ctx.clock.now() + 1000 }));
    // He is in the group, so the refusal can only come from the ban.
    server.service(Hub).groups.join('game', client.playerId);
    expect((await client.ask(GameOp.MSG, hello)).msg).toBe('您已被禁言');
  });

  it('delivers a private message to both ends', async () => {
    const { server, speaker, listener } = await gameOfTwoAndAnOutsider();
    // The nickname is not passed in, so the one expected below must have been added by the server.
    server.service(Chat).pushPrivate(speaker.playerId, listener.playerId, { id: 7, content: '再来一局？' });
    const expected = { from_id: speaker.playerId, to_id: [listener.playerId], json: { id: 7, nickName: '听松' } };
    for (const client of [speaker, listener]) expect(await client.next(GameOp.PRIVATE_MSG)).toMatchObject(expected);
  });
});

describe('announcements', () => {
  it('tell of maintenance by push and by HTTP, latecomers included, and send everyone out once it begins', async () => {
    const server = await testServer();
    const early = await SocketClient.loggedIn(server);
    await server.control('maintenance', { status: 1 });
    const announced = await server.guest.get('api/announcementStopServer/getAnnouncement');
    expect(announced).toMatchObject({ status: 1, preTip: expect.any(String) });
    // This login comes after the notice was pushed, so the client must be told on its own.
    const late = await SocketClient.loggedIn(server);
    for (const client of [early, late]) expect((await client.next(GameOp.STOP_SERVER_NOTICE)).json).toEqual(announced);

    await server.control('maintenance', { status: 2 });
    await Promise.all([early.next(GameOp.OUT), late.next(GameOp.OUT)]);
  });

  it('give a rewritten lobby announcement a later time under the same id', async () => {
    const server = await testServer();
    const publish = async (title: string) => {
      await server.control('hall-notice', { title, content: '正文' });
      return server.login().get<HallNotice>('api/announcement/getAnnouncement');
    };
    const first = await publish('初稿');
    const second = await publish('修订');
    expect(second).toMatchObject({ msgId: first.msgId, createAt: first.createAt, title: '修订' });
    // Nothing is greater than `NaN`, so a missing `createAt` fails here instead of passing
    // unnoticed.
    expect(second.updateAt).toBeGreaterThan(first.createAt ?? Number.NaN);
  });
});
