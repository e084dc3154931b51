/*
 * Takes the app's socket client through login, heartbeats, token renewal, lost connections and
 * dismissal by the server. Each test calls setUp, directly or through online(), to start a server,
 * point CSocket at it and put spies in place of the dialogs. Time runs on two tracks: network
 * traffic is awaited in real time with until(), while the client's timeouts and beats come due
 * only through advance(). CSocket and the credentials are shared by all the tests, so setUp sets
 * them afresh and closes the socket when the test ends.
 */
import { afterEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { WebSocket } from 'ws';
import { Dispatcher, SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { LogLevel, config as logConfig } from '#core/log/log.ts';
import { serverNow } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { clock } from '#engine/clock.ts';
import { Owner } from '#engine/owner.ts';
import { netPorts } from '#net/ports.ts';
import { credentials } from '#net/session/credentials.ts';
import { CSocket } from '#net/socket/socket.ts';
import { socketStatus } from '#net/socket/transport.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import { Sessions } from '#server/accounts/sessions.ts';
import { Secrets } from '#server/secrets.ts';
import { Hub } from '#server/socket/hub.ts';
import type { SocketRequest } from '#server/socket/message.ts';
import { testServer } from '#server/testing/server.ts';
import { SocketClient } from '#server/testing/socket-client.ts';
import { uicenter } from '#ui/uicenter.ts';

// The app's own socket against the local server, over a real connection. Only the client's clock is fake.

const owner = new Owner();
logConfig.logLevel = LogLevel.LOG;
vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance', 'Date'] });

/**
 * Polls on setImmediate, which is not among the faked timers, so that each round lets real socket
 * traffic in while the client's time stands still. It has no limit of its own: a condition that
 * never comes true shows up as the test's timeout.
 */
async function until(condition: () => unknown): Promise<void> {
  while (!condition()) await new Promise((resolve) => setImmediate(resolve));
}

const loggedIn = () => until(() => !CSocket.checkLoginOff());
const closed = () => until(() => CSocket.status === socketStatus.CLOSED);

/**
 * Due timers run first, then the engine's clock ticks once, however large `ms` is. A test that
 * needs several beats has to call this several times.
 */
function advance(ms: number): void {
  vi.advanceTimersByTime(ms);
  clock.tick();
}

async function setUp() {
  const server = await testServer();
  const player = server.login();
  // Tests flip `onLine` on this very object later, and the stubbed navigator shows the change
  // because it is the same object.
  const network = { onLine: true };
  const connections: WebSocket[] = [];
  vi.stubGlobal('PINGLAN_LOCAL', server.service(Secrets).shared);
  vi.stubGlobal('navigator', network);
  vi.stubGlobal(
    'WebSocket',
    class extends WebSocket {
      /**
       * Keeps each connection that the client opens, in order, so that tests can count the
       * reconnects and feed frames into the first one.
       */
      constructor(url: string) {
        super(url);
        connections.push(this);
      }
    },
  );
  const boxes = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  const tips = vi.spyOn(uicenter, 'showSystemTip').mockImplementation(() => {});
  vi.spyOn(netPorts, 'isLoggedIn').mockReturnValue(true);
  DUser.playerId = player.playerId;
  credentials.accessToken = player.tokens.access_token;
  Object.assign(CSocket, { Url: `${server.url.replace('http', 'ws')}/chat`, pause: false });
  onTestFinished(() => CSocket.forceClose());
  return {
    server,
    player,
    network,
    connections,
    hub: server.service(Hub),
    boxes: () => boxes.mock.calls.map(([text]) => text),
    tip: () => tips.mock.lastCall?.[0],
  };
}

async function online() {
  const scene = await setUp();
  CSocket.initialize();
  await loggedIn();
  return scene;
}

afterEach(() => owner.release());

describe('a session', () => {
  it('drops requests until it has exchanged a key and logged in, then carries them both ways', async () => {
    const { hub, player } = await setUp();
    const asked: SocketRequest[] = [];
    hub.handle(GameOp.AIGO, (request) => {
      asked.push(request);
      request.reply({ text: '枰澜' });
    });
    const [onLogin, onReply] = [vi.fn(), vi.fn()];
    owner.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, onLogin);
    owner.listen(CSocket, FConst.gameEvent.get(GameOp.AIGO), onReply);

    CSocket.initialize();
    // The handshake cannot have finished in the same turn, so this request is dropped and gets an
    // empty id. The check of `asked` below allows exactly one entry, which proves that it was not
    // queued for later either.
    expect(CSocket.send(22000, { lost: true })).toBe('');
    await loggedIn();
    const id = CSocket.send(22000, { r: 3 }, 'game', 'rival');
    await until(() => onReply.mock.lastCall);

    expect(onLogin).toHaveBeenCalledOnce();
    expect(id).toMatch(/^\d{13}[a-z]pc$/);
    expect(asked).toMatchObject([{ playerId: player.playerId, body: { r: 3 }, groupId: 'game', toId: ['rival'] }]);
    const reply = expect.objectContaining({ op: 22000, request_id: id, body: '{"text":"枰澜"}' });
    expect(onReply).toHaveBeenCalledExactlyOnceWith(reply, GameKind.cchess);
  });

  it("measures the ping by its heartbeats, tells the server's time, and survives garbled frames", async () => {
    const { connections, server } = await online();
    const onPing = vi.fn();
    owner.listen(Dispatcher, UI_EVENT.PING_CHANGE, onPing);
    // Each frame breaks at another point: text that is not JSON, a body that does not decode, a
    // missing body, an unknown operation, and an object that throws when turned into a string
    // because its toString is not a function.
    for (const frame of [
      '<html>',
      '{"op":201,"body":"@@"}',
      '{"op":7,"body":"AAAA"}',
      '{"op":7}',
      '{"op":999}',
      '{"op":203,"to_id":[{"toString":0}]}',
    ]) {
      connections[0]?.emit('message', Buffer.from(frame), false);
    }
    advance(3000);
    // No reply can be read between the two synchronous calls, so the heartbeat sent by the first
    // sees 700 ms pass before its answer. The ping is half the round trip: 700 / 2 = 350.
    advance(700);
    await until(() => onPing.mock.lastCall);
    expect(onPing).toHaveBeenCalledExactlyOnceWith({ ping: 350, num: 1 });
    expect(Math.round(serverNow())).toBe(server.ctx.clock.now());
    expect(CSocket.checkLoginOff()).toBe(false);
  });

  it('holds a second move back until a move arrives or five seconds have passed', async () => {
    const { boxes } = await online();
    // Nothing leaves: what matters is what the guard lets through.
    vi.spyOn(WebSocket.prototype, 'send').mockImplementation(() => {});
    const move = () => CSocket.reqMove({ cmd: 'h2e2' }, GameKind.cchess, 'game') !== '';
    expect([move(), move()]).toEqual([true, false]);
    expect(boxes()).toEqual(['请等待上一手走子']);
    // An arriving move opens the guard without any time passing; after the next pair, only the
    // five seconds can open it.
    CSocket.handlerMessage({ op: 21006, code: 1 });
    expect([move(), move()]).toEqual([true, false]);
    advance(5000);
    expect(move()).toBe(true);
  });

  it('logs in again on "not logged in" without telling the listeners', async () => {
    await online();
    const onGame = vi.fn();
    owner.listen(CSocket, FConst.gameEvent.get(GameOp.GAME), onGame);
    // Fed in directly, so the login state has fallen by the time the call returns, while the new
    // login still needs an exchange with the server.
    CSocket.handlerMessage({ op: 21007, code: 1006 });
    expect(CSocket.checkLoginOff()).toBe(true);
    await loggedIn();
    expect(onGame).not.toHaveBeenCalled();
  });
});

describe('an expired token', () => {
  it('is renewed, and the login follows by itself', async () => {
    const { server, player } = await setUp();
    server.service(Sessions).expireAccess(player.playerId);
    vi.spyOn(netPorts, 'renewToken').mockImplementation(async () => {
      // The new token has to be in the credentials before this resolves to true, because the login
      // that follows takes it from there.
      credentials.accessToken = server.service(Sessions).refresh(player.tokens.refresh_token).access_token;
      return true;
    });
    CSocket.initialize();
    await loggedIn();
  });

  it('is tried again only once when the new one is refused too, and then on a new connection', async () => {
    const { player } = await setUp();
    credentials.accessToken = 'refused';
    // Claims success but leaves the refused token in place, so the second login fails like the
    // first.
    const renew = vi.spyOn(netPorts, 'renewToken').mockResolvedValue(true);
    CSocket.initialize();
    await until(() => renew.mock.calls.length === 2);
    // Watched only from here on, after both refused logins, so a single further call would be one
    // too many. The ping below shows that a beat has passed on a connection that is still alive.
    const login = vi.spyOn(CSocket, 'requestLogin');
    const onPing = vi.fn();
    owner.listen(Dispatcher, UI_EVENT.PING_CHANGE, onPing);
    advance(3000);
    await until(() => onPing.mock.lastCall);
    expect(renew).toHaveBeenCalledTimes(2);
    expect(login).not.toHaveBeenCalled();

    credentials.accessToken = player.tokens.access_token;
    for (let beat = 0; beat < 3; beat++) advance(3000);
    await loggedIn();
  });
});

describe('a lost connection', () => {
  it('is retried three times, then left to the player', async () => {
    const { hub, player, boxes, tip, connections } = await online();
    // Refusing comes before dropping, or the first retry would get through.
    hub.accepting = false;
    hub.drop(player.playerId);
    for (let tick = 0; tick < 6; tick++) {
      // Each attempt must have failed before time moves on. The first connection and three retries
      // make the four counted below.
      await closed();
      advance(3000);
    }
    expect(boxes()).toEqual(['(1/3)自动重连中...', '(2/3)自动重连中...', '(3/3)自动重连中...']);
    expect(connections).toHaveLength(4);
    expect(tip()).toMatchObject({ tip: '网络连接已断开,请检查网络设置', okTxt: '重新连接' });

    hub.accepting = true;
    tip()?.okCall?.();
    await loggedIn();
  });

  it('gets a new key when the server has meanwhile given one to another device', async () => {
    const { server, player, hub } = await online();
    hub.drop(player.playerId);
    await closed();
    // The other device logs in and leaves again before the app's three seconds are up, so the app
    // returns with a key that no longer holds.
    await (await SocketClient.loggedIn(server, player)).close();
    advance(3000);
    await loggedIn();
  });

  it('follows the network going and coming back', async () => {
    const { network } = await online();
    const onRecover = vi.fn();
    owner.listen(stageBus, UI_EVENT.NET_RECOVER, onRecover);
    // Only the flag changes and no browser event is sent, so the client finds out on a tick: one
    // to close, one to announce the recovery, one more to connect.
    network.onLine = false;
    advance(1000);
    expect(CSocket.status).toBe(socketStatus.CLOSED);
    network.onLine = true;
    advance(1000);
    expect(onRecover).toHaveBeenCalledOnce();
    advance(1000);
    await loggedIn();
  });
});

describe('being sent away', () => {
  it('by another device waits for the player, who can take the session back', async () => {
    const { server, player, tip, connections } = await online();
    const other = await SocketClient.loggedIn(server, player);
    await closed();
    advance(9000);
    expect(connections).toHaveLength(1);
    expect(tip()?.tip).toBe('您的账号在另一个设备被登录');

    const exit = vi.spyOn(netPorts, 'exitLogin');
    // The first attempt gives no answer, which must bring up a new dialog rather than log the
    // player out. The second starts the socket again.
    vi.spyOn(netPorts, 'loginAgain')
      .mockResolvedValueOnce(undefined)
      .mockImplementation(async () => {
        CSocket.initialize();
        return true;
      });
    const unanswered = tip();
    unanswered?.okCall?.();
    await until(() => tip() !== unanswered);
    expect(exit).not.toHaveBeenCalled();
    tip()?.okCall?.();
    // The roles are now reversed: the other device is the one told to go offline.
    await other.next(GameOp.OFFLINE);
    expect(CSocket.pause).toBe(false);
  });

  it('for maintenance keeps the socket closed, whatever is sent', async () => {
    const { server, tip, connections, boxes } = await online();
    await server.control('maintenance', { status: 2 });
    await closed();
    expect(CSocket.reqQuickJoin(GameKind.go, 1)).toBe('');
    advance(9000);
    expect(tip()).toMatchObject({ tip: '游戏正在进行服务器维护', onlyConfirm: true });
    expect([connections.length, boxes()]).toEqual([1, []]);
  });
});
