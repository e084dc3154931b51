/*
 * Sends the server input that a normal page would not send and checks that it is refused, bounded
 * or ignored. The cases go from raw request bodies and byte ranges through connections and
 * accounts to the rules of games. Most run against a real test server over HTTP or its socket, and
 * where time matters they move the server's clock forward instead of waiting.
 */
import { once } from 'node:events';
import { get } from 'node:http';
import { describe, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { ChatType } from '#protocol/chat.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { LOCAL_SETTINGS_PATH } from '#protocol/deployment.ts';
import { GameRequest } from '#protocol/envelope.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Accounts } from './accounts/accounts.ts';
import { Games } from './game/games.ts';
import { usualTerms } from './game/join-rules.ts';
import { OFFER_WAIT } from './game/offers.ts';
import { pluginOf } from './game/plugins.ts';
import { serveBytes } from './ranges.ts';
import { Hub, SOCKET_PATH } from './socket/hub.ts';
import { GameClient, pairUp } from './testing/games.ts';
import { testServer } from './testing/server.ts';
import { SocketClient } from './testing/socket-client.ts';

describe('bodies', () => {
  // Yields a JSON list of count + 1 zeros, about two bytes for each, so 200,000 make some 400 KB.
  const zeros = (count: number) => `[${'0,'.repeat(count)}0]`;

  // The guest is told to log in although his body is about 8 MB, so the login is checked before
  // the size. Limits differ by path: the picture upload gets past the size check with bodies of 2
  // and 4 MB and fails on the number of values.
  test('a stranger’s is never read, and a player’s is bounded in size, depth and number of values', async () => {
    const server = await testServer();
    const me = server.login();
    const msgOf = async (path: string, body: string) => (await me.send('POST', path, body)).msg;
    expect(await server.guest.send('POST', 'api/feedback', zeros(4e6))).toMatchObject({ msg: '请先登录' });
    expect(await msgOf('api/feedback', zeros(200_000))).toBe('请求内容过大');
    expect(await msgOf('local/monitor', `type=error&message=${'x'.repeat(70_000)}`)).toBe('请求内容过大');
    // About 40 KB, less than the 70 KB refused for size just before, so it is the nesting that
    // fails here.
    const deep = `{"type":"behavior","a":${'['.repeat(20_000)}${']'.repeat(20_000)}}`;
    expect(await msgOf('local/monitor', deep)).toBe('请求格式错误');
    for (const body of [zeros(1e6), 'a=1&'.repeat(1e6), '{"imgStr":{"toString":1}}']) {
      expect(await msgOf('api/picture/uploadByBase64', body)).toBe('请求格式错误');
    }
  });

  test('a list arrives as a list, and brackets in a text are only text', async () => {
    const server = await testServer();
    server.routes.control('list', (params) => params.items().map((item) => item.text('book', 100_000)));
    // Each repeat holds a quote, two opening brackets and a backslash. A depth check that counted
    // brackets inside texts would see 20,000 levels, and one that misread the escapes would lose
    // track of where the text ends.
    const book = '"[{\\'.repeat(10_000);
    expect(await server.control('list', [{ book }, { book: 'b' }])).toEqual([book, 'b']);
    // An object with the key 0 resembles a list but must not pass for one.
    await expect(server.control('list', { 0: { book } })).rejects.toThrow('参数错误');
  });

  // A line break in the message is kept but marked with a bar, so the second line cannot pass for
  // an entry of its own. The carriage return and the escape character, which could overwrite or
  // clear the screen, each become a question mark.
  test('a report cannot forge a line in the terminal', async () => {
    const printed: string[] = [];
    const server = await testServer({ print: (text) => printed.push(text) });
    await server.guest.post('local/monitor', { type: 'error', message: 'x\nERROR forged\r\u001b[2J' });
    expect(printed).toEqual(['Page error: x\n  | ERROR forged??[2J']);
  });
});

// The body has ten bytes, numbered 0 to 9. An end past the last byte is cut back to 9, and -2
// means the last two. A start at 10 or a backward range gives 416 with the full size, and a
// request for two ranges gets the whole body with 200.
test.each([
  ['bytes=2-4', 206, 'bytes 2-4/10', '234'],
  ['bytes=7-', 206, 'bytes 7-9/10', '789'],
  ['bytes=8-99', 206, 'bytes 8-9/10', '89'],
  ['bytes=-2', 206, 'bytes 8-9/10', '89'],
  ['bytes=900000-5', 416, 'bytes */10', ''],
  ['bytes=10-', 416, 'bytes */10', ''],
  ['bytes=0-1,4-5', 200, null, '0123456789'],
])('Range: %s is answered %i', async (Range, ...expected) => {
  const request = new Request('http://localhost/', { headers: { Range } });
  const response = serveBytes(request, new TextEncoder().encode('0123456789'), 'text/plain');
  expect([response.status, response.headers.get('Content-Range'), await response.text()]).toEqual(expected);
});

// Unlike serveBytes above, which answers 416, files of the app are sent with their content when
// the range runs backward.
test('a backward range in a file of the app is no fault', async () => {
  const server = await testServer({ appDir: 'docs' });
  const response = await fetch(`${server.url}/architecture.md`, { headers: { Range: 'bytes=900000-5' } });
  expect(await response.text()).toContain('# Architecture');
});

describe('connections', () => {
  // The columns are whether the server is open to the network, the headers sent, the HTTP status,
  // and whether the socket opens. A foreign Host is refused outright. A foreign Origin still gets
  // the page but no socket, since browsers do not hold WebSocket connections to the same-origin
  // rule and the server has to check. Two ports of localhost count as the same side.
  test.each([
    [false, { host: 'localhost:1', origin: 'http://localhost:2' }, 200, true],
    [false, { host: 'localhost.evil.example' }, 403, false],
    [false, { origin: 'https://evil.example' }, 200, false],
    [false, { origin: 'null' }, 200, false],
    [true, { host: '192.168.1.5:1', origin: 'http://192.168.1.5:1' }, 200, true],
    [true, { host: '192.168.1.5:1', origin: 'https://evil.example' }, 200, false],
  ])('open to the network: %s, headers %j', async (openToNetwork, headers, status, upgraded) => {
    const { url } = await testServer({ openToNetwork });
    const [response] = await once(get(url + LOCAL_SETTINGS_PATH, { headers }), 'response');
    expect(response.statusCode).toBe(status);
    const socket = new WebSocket(url.replace('http', 'ws') + SOCKET_PATH, { headers });
    // The promise from once rejects if the socket emits an error first, which here stands for a
    // refused connection.
    expect(await once(socket, 'open').then(Boolean, () => false)).toBe(upgraded);
  });

  test('a long id is not echoed, and a client that never reads is cut off', async () => {
    const server = await testServer();
    const client = await SocketClient.loggedIn(server);
    client.socket.send(GameRequest.encode({ op: GameOp.HEART, requestId: 'x'.repeat(250_000) }));
    await client.settle();
    // The answer comes without a request_id, so 250,000 characters sent do not cause as many to be
    // sent back.
    expect(client.inbox).toMatchObject([{ msg: '无法识别的消息', request_id: undefined }]);

    const hub = server.service(Hub);
    // A paused client stops reading, so about 50 MB of messages pile up on the way to it until the
    // hub drops the connection. That happens in real time, hence the polling.
    client.socket.pause();
    for (let sent = 0; sent < 200; sent++) hub.push(client.playerId, { op: GameOp.HEART, msg: 'x'.repeat(250_000) });
    await expect.poll(() => hub.isOnline(client.playerId), { timeout: 20_000 }).toBe(false);
  });
});

describe('accounts', () => {
  test('what the old password proved opens no session after a change', async () => {
    const server = await testServer();
    const accounts = server.service(Accounts);
    const { playerId } = accounts.provide('player01', 'secret1');
    // The identity is obtained while the old password is valid and redeemed after the change, when
    // it must no longer count.
    const identity = accounts.byPassword('player01', 'secret1');
    const change = { oldPassword: 'secret1', password: 'secret2', rePassword: 'secret2' };
    await server.loginAs(playerId).post('api/player/setAccountAndPassword', change);
    expect(() => accounts.redeem(identity)).toThrow('登录已失效');
  });

  // The message was written before the account was deleted, so the name has to be replaced in chat
  // that already exists.
  test('a deleted account’s name leaves the games’ chat', async () => {
    const server = await testServer();
    const { first, second } = await pairUp(server);
    await first.ask(GameOp.MSG, { ct: '你好', c: ChatType.PUBLIC });
    await first.api.post('api/player/logoff');
    expect(await second.api.get('api/im/game', { gameId: first.gameId })).toMatchObject([{ nickname: '已注销用户' }]);
  });
});

describe('games', () => {
  // Rule 815 with tm 1 fails on the time, 811 is not accepted for a room, and 816 asks for more
  // than the 12,000 gold at hand.
  test('a wagered room takes only a room rule, an offered time and a creator with the minimum', async () => {
    const server = await testServer();
    const me = await GameClient.enter(server, GameKind.sudoku, server.login({ goldCoin: 12_000 }));
    const msgOf = async (body: object) => (await me.ask(GameOp.NEW, body)).msg;
    expect(await msgOf({ ruleId: 815, tm: 1 })).toBe('参数错误：tm');
    expect(await msgOf({ ruleId: 811, tm: 600 })).toBe('对局规则不存在');
    expect(await msgOf({ ruleId: 816, tm: 600 })).toBe('金币不足');
    // Of the setup sent, tm is kept because it is among the offered times. The values of st, byo
    // and le are replaced by others.
    await me.ask(GameOp.NEW, { ruleId: 815, tm: 900, st: 1, byo: 1, le: '1' });
    const room = server.service(Games).waitingRoomOf(me.playerId);
    expect(room?.game.terms.setup).toMatchObject({ tm: 900, st: 0, byo: 0, le: '[[3,4]]' });
  });

  // The rows vary the rule r and the game type gt for a newly entered player. The first two are
  // answered as if the rule did not exist, the third names the missing points.
  test.each([
    ['a quick rule as a rated game', GameKind.checkers, { r: 701, gt: GameGt.RANK }, '对局规则不存在'],
    ['a room rule', GameKind.sudoku, { r: 813, gt: GameGt.FAST }, '对局规则不存在'],
    ['a tier above one’s level', GameKind.sudoku, { r: 804, gt: GameGt.FAST }, '积分未达到本场次的要求'],
  ])('the queue refuses %s', async (_, kind, body, msg) => {
    const me = await GameClient.enter(await testServer(), kind);
    expect(await me.ask(GameOp.QUICK_JOIN, body)).toMatchObject({ code: GameRespCode.FAIL, msg });
  });

  // Each round asks for a count and then lets the offer lapse. If asking held the clock for good,
  // the loop would stop after 60 rounds with no result. Black moves first in go, so it is Black's
  // time that runs out and White who wins.
  test('asking to count again and again does not keep a clock from running out', async () => {
    const server = await testServer();
    const { first } = await pairUp(server, GameKind.go);
    const table = server.service(Games).get(first.gameId);
    for (let asked = 0; asked < 60 && table.isPlaying; asked++) {
      await first.send(GameOp.COUNTING);
      server.advance(OFFER_WAIT);
    }
    expect(table.game.result).toMatchObject({ cause: 'time', winner: ServerColor.White });
  });

  // The empty setup leaves the game without clocks, so absence has to decide it. The away player
  // has logged in but never opened a socket, and the five minutes match the wait set in visits.ts.
  test('a player who is away from the start of a game without clocks loses it', async () => {
    const server = await testServer();
    const [present, away] = [await GameClient.enter(server), server.login()];
    const terms = { ...usualTerms(pluginOf(GameKind.cchess), GameGt.FRIEND), setup: {} };
    const sitters = [
      { playerId: present.playerId, color: ServerColor.Black },
      { playerId: away.playerId, color: ServerColor.White },
    ];
    const { game } = server.service(Games).start(terms, sitters, GameOp.START);
    server.advance(5 * 60_000);
    expect(game.result).toMatchObject({ cause: 'offline', winner: ServerColor.Black });
  });

  // Creating a room for a friend counts as an invitation too. Of the first creation and ten
  // further invitations three arrive, and a new room is then refused, so the count does not start
  // afresh with the room. A minute later it is accepted again.
  test('one player’s invitations reach another only a few times a minute, from new rooms too', async () => {
    const server = await testServer();
    const [host, guest] = [await GameClient.enter(server), await GameClient.enter(server)];
    const create = () => host.ask(GameOp.NEW, { friendId: guest.playerId });
    host.gameId = (await create()).group_id ?? '';
    for (let sent = 0; sent < 10; sent++) await host.send(GameOp.FIGHT_INVITE);
    expect((await create()).msg).toBe('邀请过于频繁，请稍后再试');
    await guest.socket.settle();
    expect(guest.socket.inbox).toHaveLength(3);
    server.advance(60_000);
    expect((await create()).code).toBe(GameRespCode.SUCCESS);
  });
});
