/*
 * Checks friend rooms when people come and go: the creator's five minutes of grace, restarts,
 * repeated invitations and house friends. Each test gets a server of its own from `roomFor`, with
 * two clients and a room already made, and moves the server's clock by hand instead of waiting.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ServerOptions } from '../context.ts';
import { Players } from '../players/players.ts';
import { GameClient } from '../testing/games.ts';
import { testServer } from '../testing/server.ts';
import { Games } from './games.ts';
import { HOUSE_JOIN_DELAY } from './house.ts';

const ROOM = { t: GameKind.cchess, gt: GameGt.FRIEND, tm: 600, st: 60, pst: 30 };
/**
 * The same code and words come back as the refusal of a request and in the push that closes a
 * room, so one pattern serves for both.
 */
const GONE = { code: GameRespCode.GAME_GONE, msg: '对方已离开' };
const MINUTE = 60_000;

/**
 * `friendOf` chooses whom the room invites: the second client, a house player, or nobody. `look`
 * comes by room code and `agree` by group id, as these take different paths through `Rooms`.
 * `room` is a function because the answer changes as time passes.
 */
async function roomFor(friendOf: (friend: GameClient, house: string) => string | undefined, options?: ServerOptions) {
  const server = await testServer(options);
  const [creator, friend] = [await GameClient.enter(server), await GameClient.enter(server)];
  const house = server.service(Players).house()[0]?.playerId ?? '';
  await creator.send(GameOp.NEW, { ...ROOM, friendId: friendOf(friend, house) });
  const { ri } = await creator.take(GameOp.NEW);
  const room = () => server.service(Games).waitingRoomOf(creator.playerId);
  const look = () => friend.ask(GameOp.GAME, { ri });
  const agree = () => friend.socket.ask(GameOp.START, { kind: friend.kind, groupId: creator.gameId });
  return { server, creator, friend, room, look, agree };
}

it('begins no game without the creator, whose room waits some minutes for him, and leads its visitor back in the end', async () => {
  const { server, creator, friend, room, look, agree } = await roomFor(() => undefined);
  expect((await look()).code).toBe(GameRespCode.SUCCESS);
  await server.control('socket/drop', { playerId: creator.playerId });
  expect(await agree()).toMatchObject(GONE);
  expect(await look()).toMatchObject(GONE);

  // Four minutes are within the five. The two minutes after the return then carry the clock past
  // the first deadline, which must not close the room any more.
  server.advance(4 * MINUTE);
  const back = await creator.reconnect(server);
  expect((await look()).code).toBe(GameRespCode.SUCCESS);
  server.advance(2 * MINUTE);
  await server.control('socket/drop', { playerId: back.playerId });
  // The second absence gets a full five minutes of its own: after four the room stands, after one
  // more it is gone.
  server.advance(4 * MINUTE);
  expect(room()).toBeDefined();
  server.advance(MINUTE);
  expect(room()).toBeUndefined();
  expect(await friend.next(GameOp.START)).toMatchObject(GONE);
});

it('ends a room whose creator does not come back after a restart', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'rooms-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const { server, room } = await roomFor(() => undefined, { dataDir });
  // No one is dropped by hand here. After the restart the wait has to come from the constructor of
  // `Rooms`, which goes through the games that exist.
  await server.restart();
  expect(room()).toBeDefined();
  server.advance(5 * MINUTE);
  expect(room()).toBeUndefined();
});

it('calls a friend only while the creator is there, and again when he is back', async () => {
  const { server, creator, friend } = await roomFor(({ playerId }) => playerId);
  // Takes the first invitation out of the way, so that the one at the end can only be a new one.
  await friend.next(GameOp.FIGHT_INVITE);
  await server.control('socket/drop', { playerId: friend.playerId });
  await server.control('socket/drop', { playerId: creator.playerId });
  const guest = await friend.reconnect(server);
  // Gives a wrongly sent invitation time to arrive, as an empty inbox would otherwise prove
  // little.
  await guest.socket.settle();
  expect(guest.socket.inbox).toEqual([]);
  await creator.reconnect(server);
  expect((await guest.next(GameOp.FIGHT_INVITE)).group_id).toBe(creator.gameId);
});

it('lets a house friend agree only to a creator who is there', async () => {
  const { server, creator } = await roomFor((_, house) => house);
  await server.control('socket/drop', { playerId: creator.playerId });
  server.advance(HOUSE_JOIN_DELAY);
  expect(server.service(Games).playing(creator.playerId)).toBeUndefined();
  // The first wait ran out while the creator was away and began nothing. His login calls the
  // friend again, which starts another wait of the same length.
  const back = await creator.reconnect(server);
  server.advance(HOUSE_JOIN_DELAY);
  expect((await back.take(GameOp.START)).pp).toHaveLength(2);
});
