/*
 * Tests the hub over socket connections to a test server. The first group follows a connection
 * through key exchange, login, change of device and loss. The next case moves the server's clock
 * by hand to see a silent connection dropped. The last group registers handlers of its own and
 * checks how requests are routed, answered and refused, down to frames that cannot be read.
 */
import forge from 'node-forge';
import { describe, expect, it, vi } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import { GameRequest } from '#protocol/envelope.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Sessions } from '../accounts/sessions.ts';
import { refuse } from '../reply.ts';
import { testServer } from '../testing/server.ts';
import { SocketClient } from '../testing/socket-client.ts';
import { HEARTBEAT_MS, Hub } from './hub.ts';

/**
 * Builds a public key of any size, with all bits of both numbers set, as base64 of its DER form.
 * 128 modulus bytes make 1024 bits. Only the size matters, as nothing is ever decrypted with it.
 */
function publicKeyOf(modulusBytes: number, exponentBytes: number): string {
  const { asn1, jsbn, pki, util } = forge;
  const numberOf = (bytes: number) => new jsbn.BigInteger('ff'.repeat(bytes), 16);
  const key = pki.setRsaPublicKey(numberOf(modulusBytes), numberOf(exponentBytes));
  return util.encode64(asn1.toDer(pki.publicKeyToAsn1(key)).getBytes());
}

describe('logging in', () => {
  it('gives one key to each connection, and lets nothing but heartbeats through before the login', async () => {
    const server = await testServer();
    const [client, other] = await Promise.all([SocketClient.connect(server), SocketClient.connect(server)]);
    // The first client asks twice without waiting, so the two requests may overlap and must still
    // yield one key.
    const [first, second, others] = await Promise.all([
      client.exchangeKey(),
      client.exchangeKey(),
      other.exchangeKey(),
    ]);
    expect(second.json.ak).toBe(first.json.ak);
    expect(others.json.ak).not.toBe(first.json.ak);

    // Both requests are sent before the login: the heartbeat is answered, the move is told to log
    // in.
    expect(await client.ask(GameOp.HEART)).toMatchObject({ code: GameRespCode.SUCCESS });
    const early = await client.ask(GameOp.MOVE, { kind: GameKind.cchess });
    expect(early).toMatchObject({ op: 21006, code: GameRespCode.PLAYER_LOGIN });
  });

  it('takes the player from the token, and refuses a token that is unknown or expired', async () => {
    const server = await testServer();
    const [player, victim] = [server.login(), server.login()];
    const client = await SocketClient.connect(server);
    await client.exchangeKey();
    expect((await client.logIn(player.playerId, 'made up')).code).toBe(GameRespCode.TOKEN_EXPIRED);

    // The login names `victim` but carries the token of `player`, and it is `player` who comes
    // online.
    await client.logIn(victim.playerId, player.tokens.access_token);
    expect(server.service(Hub).onlinePlayers).toEqual([player.playerId]);

    server.service(Sessions).expireAccess(player.playerId);
    expect((await client.logIn(player.playerId, player.tokens.access_token)).code).toBe(GameRespCode.TOKEN_EXPIRED);
    // The connection was logged in before; after the refused login it no longer counts as online.
    expect(server.service(Hub).onlinePlayers).toEqual([]);
  });

  it('remembers the key for the next connection, and asks for a new one when it cannot read the login', async () => {
    const server = await testServer();
    const player = server.login();
    const first = await SocketClient.loggedIn(server, player);
    const stranger = await SocketClient.loggedIn(server);
    await first.close();

    const again = await SocketClient.connect(server);
    // With another connection's key the server cannot read the login, and its answer has no body.
    again.cipher = stranger.cipher;
    const refused = await again.logIn(player.playerId, player.tokens.access_token);
    expect(refused).toMatchObject({ code: GameRespCode.RELOAD_AES_KEY, body: undefined });
    // The key of the closed connection works on the new one without another exchange.
    again.cipher = first.cipher;
    expect((await again.logIn(player.playerId, player.tokens.access_token)).code).toBe(GameRespCode.SUCCESS);
  });

  it('does not outlast a change of password', async () => {
    const server = await testServer();
    const player = server.login();
    // A second login of the same player, whose connection is open when the password changes.
    const intruder = await SocketClient.loggedIn(server, server.loginAs(player.playerId));
    await player.post('api/player/setAccountAndPassword', { password: 'second_2', rePassword: 'second_2' });
    expect(server.service(Hub).isOnline(player.playerId)).toBe(false);
    // Being offline in the hub is not enough: the socket itself must close too.
    await intruder.closed;
  });

  it('hands the session to the second device without reporting a disconnection', async () => {
    const server = await testServer();
    const events: string[] = [];
    server.service(Hub).onLogin(() => events.push('login'));
    server.service(Hub).onDisconnect(() => events.push('disconnect'));
    const player = server.login();
    const first = await SocketClient.loggedIn(server, player);
    const second = await SocketClient.loggedIn(server, server.loginAs(player.playerId));
    // The first device is told that it is offline before its connection closes.
    await first.next(GameOp.OFFLINE);
    await first.closed;
    // Logging in again on the same connection must raise no further event.
    await second.logIn(player.playerId, player.tokens.access_token);
    expect(events).toEqual(['login', 'login']);

    await second.close();
    // The server learns of the closing only after a while, so the test polls for up to 30 seconds.
    await vi.waitFor(() => expect(events).toEqual(['login', 'login', 'disconnect']), 30_000);
  });
});

it('a connection on which three pings and heartbeats are missed is taken for dead', async () => {
  const server = await testServer();
  const hub = server.service(Hub);
  hub.awaitHeartbeats();
  const [alive, dead] = [await SocketClient.loggedIn(server), await SocketClient.loggedIn(server)];
  // A paused socket reads nothing and so answers no ping, though its connection stays open.
  dead.socket.pause();
  // The clock moves four times. Both players are still online after three beats, and the silent
  // one is gone after the fourth.
  for (let beat = 0; beat <= 3; beat++) {
    expect(hub.onlinePlayers).toEqual([alive.playerId, dead.playerId]);
    server.advance(HEARTBEAT_MS);
    // Lets the living connection answer before the clock moves on; otherwise it would miss its
    // beats too.
    await alive.settle();
  }
  expect(hub.onlinePlayers).toEqual([alive.playerId]);
});

describe('requests', () => {
  it("go to their kind's handler, and are answered under their own ids", async () => {
    const server = await testServer();
    const hub = server.service(Hub);
    // A handler registered without kinds serves those kinds that have none of their own: here
    // chess falls to it, while go has its own.
    hub.handle(GameOp.AIGO, (request) => request.reply({ by: 'any', n: request.params.int('n') }));
    hub.handle(GameOp.AIGO, (request) => request.reply({ by: 'go' }), [GameKind.go]);
    const client = await SocketClient.loggedIn(server);

    expect((await client.ask(GameOp.AIGO, { kind: GameKind.go })).json).toEqual({ by: 'go' });
    expect(await client.ask(GameOp.AIGO, { kind: GameKind.chess, groupId: 'g', body: { n: 4 } })).toMatchObject({
      op: 32000,
      code: GameRespCode.SUCCESS,
      from_id: client.playerId,
      group_id: 'g',
      json: { by: 'any', n: 4 },
    });
  });

  it('fail loudly: a refusal with its text, a crash or an unknown operation as a fault of the server', async () => {
    const server = await testServer();
    server.service(Hub).handle(GameOp.AIGO, () => refuse('金币不足', 31501));
    server.service(Hub).handle(GameOp.SYNC_DATA, () => Promise.reject(new Error('broken')));
    const client = await SocketClient.loggedIn(server);

    expect(await client.ask(GameOp.AIGO)).toMatchObject({ code: 31501, msg: '金币不足' });
    expect((await client.ask(GameOp.SYNC_DATA)).code).toBe(GameRespCode.FAIL);
    expect((await client.ask(GameOp.NONE)).code).toBe(GameRespCode.FAIL);
    // The refusal is not among the faults; only the crash and the unknown operation are.
    // `splice(0)` empties the list as it reads it.
    expect(server.ctx.faults.splice(0)).toEqual([expect.stringContaining('broken'), expect.stringContaining('1052')]);
  });

  it('that are garbled or oversized get an error, and the server stays up', async () => {
    const server = await testServer();
    const client = await SocketClient.loggedIn(server);
    // In turn: a text frame, bytes that are no message, a body not sealed with the session key,
    // and key exchanges with a `pk` that is no key, too small at 88 bits, or with a huge exponent
    // or modulus.
    const garbled = [
      'text',
      Uint8Array.of(0xff, 0xff, 0xff),
      GameRequest.encode({ op: GameOp.MSG, body: 'not sealed' }),
      ...['no key', publicKeyOf(11, 3), publicKeyOf(128, 5000), publicKeyOf(50_000, 3)].map((pk) =>
        GameRequest.encode({ op: GameOp.WS, body: JSON.stringify({ pk }) }),
      ),
    ];
    // Each answer is awaited before the next frame goes out, so every frame is shown to get its
    // own error and to leave the connection open.
    for (const frame of garbled) {
      client.socket.send(frame);
      expect((await client.take(() => true)).code).toBe(GameRespCode.FAIL);
    }
    // One mebibyte is over the limit: this closes the connection instead of being answered.
    client.socket.send(new Uint8Array(1 << 20));
    await client.closed;
    // A fresh login shows that the server still works for others.
    await (await SocketClient.loggedIn(server)).settle();
  });
});
