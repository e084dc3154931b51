/*
 * Tests play at the table through real clients: moves, clocks, draws, rematches, results, and what
 * survives a restart. As a rule two clients are paired on a server of their own, time is moved by
 * hand, and pushes are compared with what the sender, the rival and a watcher should each see. The
 * tests that restart the server give it a data directory, which is removed afterwards. Several
 * figures are sums of the earlier advances, so changing one of those steps shifts the later
 * expectations.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished, vi } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp, svrToLocalOp } from '#protocol/operations.ts';
import { Players } from '../players/players.ts';
import { GameClient, pairUp, playInTurn } from '../testing/games.ts';
import { testServer } from '../testing/server.ts';
import { type GameEnded, Games } from './games.ts';
import { HOUSE_JOIN_DELAY } from './house.ts';

/**
 * Red mates with both cannons on the E file: the one on E6 is the screen for the one on E4. A
 * piece put between E6 and the king would only become a screen for the front cannon.
 */
const SHORT_MATE = ['B2-E2', 'A6-A5', 'E2-E6', 'A5-A4', 'H2-H4', 'I6-I5', 'H4-E4'];

/**
 * Empties the inbox, so each call reports only what has come since the last one, and nothing read
 * here can be found again with next.
 */
async function opsOf({ socket }: GameClient): Promise<GameOp[]> {
  await socket.settle();
  return socket.inbox.splice(0).map(({ op }) => svrToLocalOp(op).op);
}

it('plays from the queue to mate before a watcher, and settles once', async () => {
  const server = await testServer();
  const ends: GameEnded[] = [];
  server.service(Games).ended.add((event) => ends.push(event));
  const { first: red, second: black, record } = await pairUp(server, GameKind.cchess, GameGt.RANK);
  expect(record).toMatchObject({ s: 2, gt: 1, pp: [{ id: red.playerId, c: 1, t: 900, stl: 120 }, { c: 0 }] });
  const watcher = await GameClient.enter(server);
  await watcher.watch(red.gameId);
  expect((await red.next(GameOp.VIEW_COUNT)).json).toEqual({ vc: 1 });
  expect((await watcher.ask(GameOp.VIEW_COUNT)).json).toEqual({ vc: 1 });

  // Red's clock runs from the start, so his first move shows 900 - 7 = 893.
  server.advance(7000);
  await playInTurn(red, black, SHORT_MATE);
  expect(await watcher.next(GameOp.MOVE)).toMatchObject({
    from_id: red.playerId,
    json: { cmd: 'B2-E2', s: 1, c: 0, t: 893, tp: 1 },
  });
  // The score puts black's change first: -10 for him and 10 for red, although red has the first
  // seat.
  expect((await watcher.next(GameOp.GAME_END)).json).toMatchObject({ s: 8, rs: '1-0', rr: '绝杀，红胜', sc: '-10,10' });
  // Has to come before opsOf, which clears the inbox. The check after it fixes the order: the
  // promotion arrives between the mating move and the end.
  expect(red.socket.inbox.find(({ json }) => json.up)?.json).toEqual({ r: '业1-2', up: 1 });
  expect((await opsOf(red)).slice(-3)).toEqual([GameOp.MOVE, GameOp.LEVEL_UP, GameOp.GAME_END]);
  expect(await watcher.watch(red.gameId)).toMatchObject({
    rh: '红胜',
    b: '[Game "Chinese Chess"]\n1. B2-E2 A6-A5\n2. E2-E6 A5-A4\n3. H2-H4 I6-I5\n4. H4-E4',
  });

  expect((await black.ask(GameOp.RESIGN)).code).toBe(GameRespCode.FAIL);
  // One event for the whole game shows that the resignation tried after the mate settled nothing a
  // second time.
  expect(ends.map(({ players }) => players.map(({ outcome }) => outcome))).toEqual([['win', 'loss']]);
  expect(black.api.player.ratings[GameKind.cchess]).toEqual({ ability: -10, position: 0 });
});

it('refuses bad moves and outsiders, and changes nothing', async () => {
  const server = await testServer();
  const { first: red, second: black } = await pairUp(server);
  const watcher = await GameClient.enter(server);
  await watcher.watch(red.gameId);
  // After three moves it is black's turn and a red cannon on E6 faces the king on E9 with nothing
  // between. F9-E8 is a proper advisor's move, but it would give that cannon its screen. The
  // watcher's A5-A4 would be legal for black, so he is refused for who he is.
  await playInTurn(red, black, SHORT_MATE.slice(0, 3));
  for (const [who, cmd, msg] of [
    [red, 'A0-A1', '还没轮到您走棋'],
    [black, 'A9-B5', '非法走棋'],
    [black, 'A0-A1', '非法走棋'],
    [black, 'nonsense', '非法走棋'],
    [black, 'F9-E8', '落子会送将，请变招'],
    [watcher, 'A5-A4', '您不在该对局中'],
  ] as const) {
    expect((await who.ask(GameOp.MOVE, { cmd })).msg).toBe(msg);
  }
  expect((await watcher.ask(GameOp.RESIGN)).msg).toBe('您不在该对局中');
  // A client that already has all three moves gets an empty reply. One that knows of two is behind
  // and gets the news.
  expect((await black.ask(GameOp.SNAPSHOT, { stp: 3 })).body).toBeUndefined();
  expect((await black.ask(GameOp.SNAPSHOT, { stp: 2 })).json).toMatchObject({ s: 2, stp: 3 });
});

it('stops the clock for a draw offer, lets it lapse, and ends the game on time', async () => {
  const server = await testServer();
  const { first: red, second: black } = await pairUp(server);
  server.advance(10_000);
  await red.send(GameOp.DRAW);
  // A page that has missed the offer would count on.
  expect((await red.ask(GameOp.SNAPSHOT, { stp: 0 })).json).toMatchObject({ pp: [{ t: 590 }, {}] });
  // Nobody can accept his own offer.
  expect((await red.ask(GameOp.CNF_DRAW, { a: true })).code).toBe(GameRespCode.FAIL);
  // The time that an offer stays open. It lapses into a refusal that is sent in black's name.
  server.advance(16_000);
  expect(await red.next(GameOp.CNF_DRAW)).toMatchObject({ from_id: black.playerId, json: { a: false } });
  // The 16 seconds of the offer do not count: 10 + 109 = 119 are used, which leaves 600 - 119 =
  // 481 on the clock and 1 of the 120 for this move. One second more loses the game.
  server.advance(109_000);
  expect((await red.watch(red.gameId)).pp?.[0]).toMatchObject({ t: 481, stl: 1 });
  server.advance(1000);
  expect((await black.next(GameOp.GAME_END)).json).toMatchObject({ rs: '0-1', rt: 2 });
});

it('agrees a draw and a rematch without asking the watchers', async () => {
  const server = await testServer();
  const { first: red, second: black, record } = await pairUp(server);
  const watcher = await GameClient.enter(server);
  await watcher.watch(red.gameId);
  await red.send(GameOp.DRAW);
  await black.send(GameOp.CNF_DRAW, { a: true });
  // The watcher hears of the draw only once it is agreed, as the end of the game.
  expect((await watcher.next(GameOp.CNF_DRAW)).json).toMatchObject({ a: true, s: 8, rs: '1/2-1/2', sc: '0,0' });

  await black.send(GameOp.AGAIN);
  await red.send(GameOp.CNF_AGAIN, { a: true });
  const again = await red.take(GameOp.START);
  // The players keep their seats but change sides, and the rematch is a game with an id of its
  // own.
  expect(again).toMatchObject({ s: 2, tt: record.tt, pp: [{ id: red.playerId, c: 0 }, { c: 1 }] });
  expect(again.id).not.toBe(record.id);
  // Only the view count is left over, so neither the draw offer nor anything about the rematch
  // went to the watcher.
  expect(await opsOf(watcher)).toEqual([GameOp.VIEW_COUNT]);

  await red.send(GameOp.RESIGN);
  // Looking for another game takes black away from the table, so red has nobody left to ask.
  await black.seek();
  expect((await red.ask(GameOp.AGAIN)).msg).toBe('对方已离开');
});

it('tells a player who was cut off how the game ended', async () => {
  const server = await testServer();
  const { first: red, second: black } = await pairUp(server);
  // While the game runs there is no end to report, and the reply is empty.
  expect((await black.ask(GameOp.CHECK_GAME_END)).body).toBeUndefined();
  await server.control('socket/drop', { playerId: black.playerId });
  expect((await red.next(GameOp.ONLINE_TIP)).body).toContain(`{"p":"${black.playerId}","o":1}`);
  expect(await black.api.get('api/game/getGaming')).toMatchObject({ type: 2, gameId: red.gameId });
  await red.send(GameOp.RESIGN);

  const back = await black.reconnect(server);
  expect((await back.ask(GameOp.CHECK_GAME_END)).json).toMatchObject({ rs: '0-1' });
  expect(await back.api.get('api/game/getGaming')).toEqual({});
});

it('seats a house player, who carries on after a restart with the clocks as they were', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'games-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const server = await testServer({ dataDir });
  const player = await GameClient.enter(server);
  await player.seek();
  server.advance(HOUSE_JOIN_DELAY);
  await player.take(GameOp.QUICK_JOIN);
  // Uses 8 seconds of the player's 600, which gives the 592 that must still be there after the
  // restart.
  server.advance(8000);
  await player.send(GameOp.MOVE, { cmd: 'H2-E2' });

  await server.restart();
  // For an hour it is the house player's turn and nobody is at the table. He must not move, and no
  // clock may run, until the player is back.
  server.advance(3_600_000);
  const back = await player.reconnect(server);
  expect(await back.watch(player.gameId)).toMatchObject({ s: 2, stp: 1, pp: [{ t: 592 }, { t: 600 }] });
  server.advance(3000);
  expect((await back.next(GameOp.MOVE)).json).toMatchObject({ s: 2 });

  await back.send(GameOp.DRAW);
  server.advance(2000);
  expect((await back.next(GameOp.CNF_DRAW)).json).toMatchObject({ a: true });
  await back.send(GameOp.AGAIN);
  // Long enough for the house player to agree, which takes him 1.5 seconds, and to move: the sides
  // have changed, so he opens the new game.
  server.advance(5000);
  expect((await back.take(GameOp.START)).s).toBe(2);
  expect((await back.next(GameOp.MOVE)).json).toMatchObject({ s: 1 });
});

it('a game whose end cannot be stored is over for nobody, and goes on when the server has begun anew', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'games-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const onFailure = vi.fn();
  const server = await testServer({ dataDir, onFailure });
  const { first: red, second: black } = await pairUp(server, GameKind.cchess, GameGt.RANK);
  const ratings = () => [red, black].map(({ playerId }) => server.service(Players).get(playerId).ratings[2].ability);
  const before = ratings();
  // Clears black's inbox, so that the empty list further down proves he was not told of a
  // resignation that failed.
  await opsOf(black);
  // Makes storing the seats of a finished game fail. A temporary trigger goes with its database
  // connection, so the restart removes it and the second resignation gets through.
  server.ctx.db.schema(`CREATE TEMP TRIGGER full BEFORE INSERT ON game_seats BEGIN SELECT RAISE(ABORT, 'full'); END`);
  expect(await red.ask(GameOp.RESIGN)).toMatchObject({ msg: '服务器开小差了，请稍后再试' });
  expect(await opsOf(black)).toEqual([]);
  expect(server.ctx.faults.splice(0)).toEqual([expect.stringContaining('full')]);
  expect(onFailure).toHaveBeenCalledOnce();

  await server.restart();
  const back = await red.reconnect(server);
  expect(await back.watch(red.gameId)).toMatchObject({ s: 2 });
  // Neither score may have moved, because the whole settlement was given up with the failed
  // insert.
  expect(ratings()).toEqual(before);
  await back.send(GameOp.RESIGN);
  expect(ratings()).not.toEqual(before);
});

it('lets an invited house player come also after a restart, once the host is back', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'games-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const server = await testServer({ dataDir });
  const host = await GameClient.enter(server);
  await host.send(GameOp.NEW, { friendId: server.service(Players).house()[0]?.playerId });
  // The restart comes before the house player is due, so his visit has to be planned again from
  // what was stored.
  await server.restart();
  server.advance(HOUSE_JOIN_DELAY);
  const back = await host.reconnect(server);
  // The first delay passed while the host was away. The house player comes in this second one,
  // when the host can hear the start.
  server.advance(HOUSE_JOIN_DELAY);
  expect((await back.take(GameOp.START)).pp).toHaveLength(2);
});
