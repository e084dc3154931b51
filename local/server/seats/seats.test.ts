/*
 * Plays the sudoku rooms through real client messages against a test server, and checks both the
 * pushes and the room's own state. Each test calls openRoom for a fresh server and one room, then
 * visit for each player, who logs in with a given number of coins and joins that room. The helpers
 * send and ask add the room's ruleId, so the tests mostly name only a desk or a player. Time
 * passes by server.advance where a delay matters.
 */
import { expect, test } from 'vitest';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp, svrToLocalOp } from '#protocol/operations.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { HOUSE_JOIN_DELAY } from '../game/house.ts';
import { pluginOf } from '../game/plugins.ts';
import { Players } from '../players/players.ts';
import { GameClient } from '../testing/games.ts';
import { testServer } from '../testing/server.ts';
import { SEAT_KEPT_MS, Seats } from './seats.ts';

const kind = GameKind.sudoku;

async function openRoom({ gt = GameGt.GOLD, si = 1, house = false } = {}) {
  const server = await testServer();
  // House players stay away unless a test wants them; otherwise one could take the free seat
  // beside a waiting player.
  await server.control('game/house', { joins: house });
  const ruleId = pluginOf(kind).joinRules.find((rule) => rule.gt === gt && rule.si === si)?.id ?? 0;
  const room = server.service(Seats).room(ruleId);
  const visit = async (goldCoin = 5000) => {
    const client = await GameClient.enter(server, kind, server.login({ goldCoin }));
    // The body is spread last, so a test can still name another room with a ruleId of its own.
    const send = (op: GameOp, body = {}) => client.send(op, { ruleId, ...body });
    const ask = (op: GameOp, body = {}) => client.ask(op, { ruleId, ...body });
    const sitReady = async (deskId: number) => {
      await send(GameOp.JOIN_TABLE, { deskId });
      await send(GameOp.PLAYER_READY, { deskId, isReady: 1 });
    };
    // Waits for the reply, so the player is a member before the test goes on; most of the
    // operations are refused to others.
    await ask(GameOp.JOIN_ROOM);
    return { client, id: client.playerId, send, ask, sitReady };
  };
  const seated = (deskId: number) => room.desk(deskId).sitters.map(({ playerId }) => playerId);
  return { server, room, visit, seated };
}

test('two ready players play for the stake, and keep their seats afterwards', async () => {
  const { room, visit, seated } = await openRoom();
  const [one, other, third] = [await visit(), await visit(), await visit()];
  await one.sitReady(2);
  await other.sitReady(2);
  const { id } = await one.client.take(GameOp.GAME_START);
  expect(await other.client.take(GameOp.GAME_START)).toMatchObject({ id, t: kind, gt: GameGt.GOLD, deskId: 2 });
  // The condition is needed because this onlooker is also sent a DESK_CHANGE for each sitting down
  // and each ready flag before the game.
  await third.client.socket.next(GameOp.DESK_CHANGE, ({ json }) => json.state === 2 && json.gameId === id);
  expect(await third.ask(GameOp.JOIN_TABLE, { deskId: 2 })).toMatchObject({ msg: '该桌已坐满', to_id: [third.id] });
  expect((await one.ask(GameOp.LEAVE_TABLE)).msg).toBe('对局进行中，不能离开座位');

  await one.client.send(GameOp.RESIGN);
  // Both began with 5000. The score moves 500 from one to the other, and each ends 100 lower
  // besides: 5000 - 500 - 100 = 4400 and 5000 + 500 - 100 = 5400.
  expect([one, other].map(({ client }) => client.api.player.goldCoin)).toEqual([4400, 5400]);
  expect(seated(2)).toEqual([one.id, other.id]);
  // The seats stay but the ready flags do not: setGame has reset them, and without a gameId the
  // state is 0.
  expect(room.deskRecord(room.desk(2))).toMatchObject({ state: 0, playerDTOList: [{ status: 0 }, { status: 0 }] });
  // The count was set to 0 when the second player sat down, and the end of the game raised it to
  // 1.
  expect(await one.client.api.get('api/sudoku/find_number', { ruleId: room.rule.id, deskId: 2 })).toEqual({
    number: 1,
  });
  // The game was of type GOLD and carried a desk id, so it counts as a desk win and not as an
  // ordinary one.
  expect(await other.client.api.get('api/player/information', { type: kind })).toMatchObject({
    moWinRate: '100%',
    deskWinGame: 1,
    ordinaryWinGame: 0,
  });
  expect(await one.client.api.get('api/game/history', { type: kind })).toMatchObject([
    { pp: [{ score: -500, correctCount: 0 }, { score: 500 }] },
  ]);
});

test.each([
  [GameGt.GOLD, 1, '金币不足1000，无法入座'],
  [GameGt.FAST, 3, '积分未达到本场次的要求'],
])('a player below the band of room %i/%i only looks on', async (gt, si, msg) => {
  const { visit } = await openRoom({ gt, si });
  // In the GOLD room 999 coins are one short of the 1000 asked for. The FAST room refuses by
  // rating, so there the message is the other one.
  const me = await visit(999);
  expect(await me.ask(GameOp.TABLE_FAST_START)).toMatchObject({ msg, to_id: [me.id] });
});

test('no game starts for a ready player who has spent his coins meanwhile', async () => {
  const { server, room, visit } = await openRoom();
  const [one, other] = [await visit(), await visit()];
  await one.sitReady(1);
  // Leaves 5000 - 4500 = 500 coins, below the 1000 of this room, after he was already seated and
  // ready.
  server.service(Players).debit(one.id, 'goldCoin', 4500, { type: DMallSignType.OTHER });
  await other.sitReady(1);
  await one.client.socket.next(GameOp.PLAYER_READY, ({ msg }) => msg === '金币不足1000，无法入座');
  // Only the one who cannot pay loses his ready flag; the other goes on waiting as he was.
  expect(room.desk(1)).toMatchObject({ sitters: [{ ready: false }, { ready: true }] });
});

test('a quick start finds the waiting player, and the room grows when every desk is taken', async () => {
  const { server, room, visit, seated } = await openRoom();
  const [one, other, third] = [await visit(), await visit(), await visit()];
  await one.send(GameOp.JOIN_TABLE, { deskId: 1 });
  await one.send(GameOp.CHANGE_TABLE, { deskId: 1, replaceDeskId: 5 });
  await other.send(GameOp.TABLE_FAST_START);
  // Changing desks has emptied desk 1, and the quick start preferred the waiting player at desk 5
  // to the empty desks before it.
  expect([seated(1), seated(5)]).toEqual([[], [one.id, other.id]]);

  // Seats fresh logins directly in the room, past the checks in Seats. Desk 5 already has two
  // sitters, so the inner loop skips it.
  for (const desk of room.desks) while (desk.sitters.length < 2) room.seat(server.login().playerId, desk);
  expect((await third.ask(GameOp.TABLE_FAST_START)).json.deskId).toBe(9);
  expect((await one.client.next(GameOp.DESK_LIST_REFRESH)).json.deskDtoList).toHaveLength(9);
});

test('an invitation seats both, is answered once, and cannot be made up', async () => {
  const { visit, seated } = await openRoom();
  const [host, guest] = [await visit(), await visit()];
  const accept = { playerId: host.id, code: 1 };
  await host.send(GameOp.ROOM_INVITE, { playerId: guest.id });
  expect(await guest.client.next(GameOp.ROOM_INVITE)).toMatchObject({ to_id: [guest.id], json: { playerId: host.id } });
  await guest.send(GameOp.ROOM_INVITE_CNF, { playerId: host.id, code: 0 });
  expect((await host.client.next(GameOp.ROOM_INVITE_CNF)).json).toMatchObject({ playerId: guest.id, code: 0 });
  // The refusal has used up the invitation, so a later yes to the same host finds nothing open.
  expect((await guest.ask(GameOp.ROOM_INVITE_CNF, accept)).msg).toBe('邀请已失效');

  await host.send(GameOp.ROOM_INVITE, { playerId: guest.id });
  await guest.send(GameOp.ROOM_INVITE_CNF, accept);
  // Neither had a seat, so both go to the first empty desk, the host first.
  expect(seated(1)).toEqual([host.id, guest.id]);
});

test('an invitation is told again only in its room, and while it is fresh', async () => {
  const { server, room, visit } = await openRoom();
  const [host, guest] = [await visit(), await visit()];
  const comesBack = async (ruleId = room.rule.id) => {
    await guest.send(GameOp.LEAVE_ROOM);
    await guest.client.ask(GameOp.JOIN_ROOM, { ruleId });
    await guest.client.socket.settle();
    // Taking everything out of the inbox leaves the next call only what arrives after this one.
    return guest.client.socket.inbox.splice(0).some(({ op }) => svrToLocalOp(op).op === GameOp.ROOM_INVITE);
  };
  await host.send(GameOp.ROOM_INVITE, { playerId: guest.id });
  expect(await comesBack()).toBe(true);
  const other = pluginOf(kind).joinRules.find(({ gt, si }) => gt === GameGt.GOLD && si === 2)?.id;
  // The host moves along, so only the room for which the invitation was made can keep it from
  // being told again.
  await host.client.ask(GameOp.JOIN_ROOM, { ruleId: other });
  expect(await comesBack(other)).toBe(false);
  await host.ask(GameOp.JOIN_ROOM);
  await host.send(GameOp.ROOM_INVITE, { playerId: guest.id });
  // An invitation exactly SEAT_KEPT_MS old would still be told, so one more millisecond is needed.
  server.advance(SEAT_KEPT_MS + 1);
  expect(await comesBack()).toBe(false);
});

test('a lost connection keeps the seat for a while, unready, and the lobby offers it', async () => {
  const { server, room, visit, seated } = await openRoom();
  const [me, other] = [await visit(), await visit()];
  await me.sitReady(4);
  await me.client.socket.close();
  await other.client.socket.next(GameOp.ROOM_CHANGE, ({ json }) => json.playerId === me.id && json.online === 1);
  expect(room.desk(4).sitters).toMatchObject([{ ready: false }]);
  // The desk comes as JSON text inside the reply, hence the match on a piece of a string.
  expect(await me.client.api.get('api/game/getGaming')).toMatchObject({
    deskInfo: expect.stringContaining('"deskId":4'),
  });
  // He is back in the lobby, but not at his desk.
  await me.client.reconnect(server);
  // Reconnecting without joining the room does not save the seat; it is given up once this time
  // has passed.
  server.advance(SEAT_KEPT_MS);
  expect(seated(4)).toEqual([]);
});

test('a house player joins one who waits ready, and leaves with him', async () => {
  const { server, visit, seated } = await openRoom({ house: true });
  const me = await visit();
  await me.sitReady(1);
  // A house player is ready as soon as he sits, so the game starts with no further message.
  server.advance(HOUSE_JOIN_DELAY);
  await me.client.take(GameOp.GAME_START);
  await me.client.send(GameOp.RESIGN);
  await me.send(GameOp.LEAVE_ROOM);
  expect(seated(1)).toEqual([]);
});

test('a game begun elsewhere takes the player from his seat', async () => {
  const { visit, seated } = await openRoom();
  const [me, other] = [await visit(), await visit()];
  await me.sitReady(1);
  // Both look for an opponent outside the room, which brings them together in a game there.
  for (const { client } of [me, other]) await client.seek();
  // He receives the notice of his own leaving, because unseat sends it before it removes him.
  expect(await me.client.next(GameOp.LEAVE_TABLE)).toMatchObject({ from_id: me.id });
  expect(seated(1)).toEqual([]);
});
