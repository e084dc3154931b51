/*
 * Tests how games come about and who is turned away: queues, direct starts, friend rooms and
 * arranged matches. Each test sets up its own server and moves time by hand with server.advance,
 * so waits of minutes cost nothing. Clients act with send or ask, then read what was pushed to
 * them with take, which yields the content, or next, which yields the whole message. The order of
 * these steps matters, since a delay only counts from what was sent before it.
 */
import { expect, it } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Players } from '../players/players.ts';
import { GameClient, pairUp, playInTurn } from '../testing/games.ts';
import type { Harness } from '../testing/harness.ts';
import { testServer } from '../testing/server.ts';
import { SAMPLES } from './cchess/samples.ts';
import { Games } from './games.ts';
import { HOUSE_JOIN_DELAY } from './house.ts';
import { usualTerms } from './join-rules.ts';
import { pluginOf } from './plugins.ts';

/**
 * Nobody is invited by these terms; the invitation test spreads them and adds a friendId.
 */
const ROOM = { t: GameKind.cchess, gt: GameGt.FRIEND, tm: 600, st: 60, pst: 30 };

/**
 * Tests that need only two players leave the third out when they destructure the result.
 */
function threePlayers(server: Harness) {
  return Promise.all([GameClient.enter(server), GameClient.enter(server), GameClient.enter(server)]);
}

it('keeps queues apart, and pairs nobody who cancelled or went away', async () => {
  const server = await testServer();
  // House players would otherwise sit down with whoever waits, and the queues could not be seen to
  // stay empty.
  await server.control('game/house', { joins: false });
  const [a, b, c] = await threePlayers(server);
  expect((await a.ask(GameOp.CANCEL, { id: await a.seek() })).code).toBe(GameRespCode.SUCCESS);
  await b.seek();
  await server.control('socket/drop', { playerId: b.playerId });
  const id = await c.seek();
  // By now c waits alone in the usual queue. This puts a into the rank queue, so a minute later
  // there must still be no game.
  await a.seek(GameGt.RANK);
  server.advance(60_000);
  expect(server.service(Games).all()).toEqual([]);

  // Now a asks for the same as c, and the two are paired with c, who was waiting, in the first
  // seat.
  await a.seek();
  expect((await c.take(GameOp.QUICK_JOIN)).pp?.map(({ id }) => id)).toEqual([c.playerId, a.playerId]);
  // The id is that of c's earlier request, which has become a game in the meantime.
  expect((await c.ask(GameOp.CANCEL, { id })).code).toBe(GameRespCode.TOO_LATE_TO_CANCEL);
  expect((await c.ask(GameOp.NEW, ROOM)).msg).toBe('您有尚未结束的对局');
});

// Each pays 10 + 100 of his 150 coins and keeps 40. The winner then gets both stakes, 40 + 200 =
// 240, while the loser's 40 cannot cover another 110.
it('takes ticket and stake at the start, pays the winner, and refuses a rematch that the loser cannot afford', async () => {
  const server = await testServer();
  const winner = await GameClient.enter(server, GameKind.cchess, server.login({ goldCoin: 150 }));
  const loser = await GameClient.enter(server, GameKind.cchess, server.login({ goldCoin: 150 }));
  const terms = { ...usualTerms(pluginOf(GameKind.cchess), GameGt.GOLD), wager: { ticket: 10, stake: 100 } };
  const sitters = [
    { playerId: winner.playerId, color: ServerColor.White },
    { playerId: loser.playerId, color: ServerColor.Black },
  ];
  // Starts the game without a queue, since the wager is made up here. The operation given is the
  // one under which the players hear of the start.
  server.service(Games).start(terms, sitters, GameOp.QUICK_JOIN);
  await loser.take(GameOp.QUICK_JOIN);
  await loser.send(GameOp.RESIGN);
  expect([winner.api.player.goldCoin, loser.api.player.goldCoin]).toEqual([240, 40]);
  expect((await loser.ask(GameOp.AGAIN)).code).toBe(GameRespCode.TOO_FEW_COINS);
});

it('starts a friend room when a visitor agrees, and sends later ones to watch', async () => {
  const server = await testServer();
  const [creator, friend, late] = await threePlayers(server);
  await creator.send(GameOp.NEW, ROOM);
  const { ri, id } = await creator.take(GameOp.NEW);
  expect(ri).toMatch(/^\d{6}$/);
  // A room with one player in it cannot start, not even at its creator's wish.
  expect((await creator.ask(GameOp.START)).code).toBe(GameRespCode.FAIL);
  expect((await friend.ask(GameOp.GAME, { ri: '000000', gt: 4 })).code).toBe(GameRespCode.GAME_GONE);

  const joined = await friend.ask(GameOp.GAME, { ri, gt: 4 });
  // The reply to a visitor names no group, so the test must set friend.gameId itself before he can
  // act in the room.
  expect(joined.group_id).toBeUndefined();
  expect(joined.json).toMatchObject({ s: 0, crb: creator.playerId, pp: [{ c: 1 }, { id: friend.playerId, c: 0 }] });
  friend.gameId = creator.gameId;
  // The visitor may not delete the room, and further down the creator may not either, once the
  // game is running.
  expect((await friend.ask(GameOp.DEL)).code).toBe(GameRespCode.FAIL);
  await friend.send(GameOp.START);
  for (const player of [creator, friend]) expect(await player.take(GameOp.START)).toMatchObject({ id, s: 2, tm: 600 });

  // Both seats are taken, so the same request that showed the friend a seat now sends this player
  // to the running game as a watcher.
  expect(await late.ask(GameOp.GAME, { ri, gt: 4 })).toMatchObject({ code: GameRespCode.WATCH_ONLY, group_id: id });
  expect((await creator.ask(GameOp.DEL)).code).toBe(GameRespCode.FAIL);
  await friend.send(GameOp.RESIGN);
  // The creator has white and wins by the resignation, but a friend game leaves both scores alone,
  // hence "0,0".
  expect((await creator.next(GameOp.RESIGN)).json).toMatchObject({ rs: '1-0', sc: '0,0' });
});

it('carries an invitation and its refusal, deletes the room, and lets an invited house player accept', async () => {
  const server = await testServer();
  const [creator, friend] = await threePlayers(server);
  await creator.send(GameOp.NEW, { ...ROOM, friendId: friend.playerId });
  const { ri } = await creator.take(GameOp.NEW);
  expect(await friend.take(GameOp.FIGHT_INVITE)).toEqual({ name: creator.api.player.nickName, type: 2, roomId: ri });
  await friend.send(GameOp.REFUSE_INVITE);
  // The refusal reaches the creator under his room's id. The room itself stays open, which is why
  // he can still delete it next.
  expect((await creator.next(GameOp.REFUSE_INVITE)).group_id).toBe(creator.gameId);
  await creator.send(GameOp.DEL);
  expect((await creator.next(GameOp.DEL)).code).toBe(GameRespCode.SUCCESS);
  expect((await friend.ask(GameOp.START)).code).toBe(GameRespCode.GAME_GONE);

  // The deleted room no longer counts against the creator, so he may open another at once.
  await creator.send(GameOp.NEW, { ...ROOM, friendId: server.service(Players).house()[0]?.playerId });
  server.advance(HOUSE_JOIN_DELAY);
  expect((await creator.take(GameOp.START)).pp).toHaveLength(2);
});

// Runs twice, with a house player and with a real friend as the guest, because the house player
// comes by a timer and the friend by START. Both ways must notice that the host's coins are gone.
it('closes a wagered room whose creator has spent his coins before a friend comes, and tells both', async () => {
  const server = await testServer();
  const { sudoku } = GameKind;
  const [host, friend] = [
    await GameClient.enter(server, sudoku, server.login({ goldCoin: 300 })),
    await GameClient.enter(server, sudoku, server.login({ goldCoin: 300 })),
  ];
  const ruleId = pluginOf(sudoku).joinRules.find(({ gt }) => gt === GameGt.FRIEND)?.id;
  const [house] = server.service(Players).house();
  for (const guest of [house, friend.api.player]) {
    // The previous pass left the host with 50 coins, too few to open the next room.
    server.service(Players).update(host.playerId, { goldCoin: 300 });
    await host.send(GameOp.NEW, { ruleId, tm: 600, friendId: guest?.playerId });
    await host.take(GameOp.NEW);
    // The coins go after the room is open, so the check made when opening it cannot catch this.
    server.service(Players).update(host.playerId, { goldCoin: 50 });
    friend.gameId = host.gameId;
    if (guest === house) server.advance(HOUSE_JOIN_DELAY);
    else await friend.send(GameOp.START);
    // A house player has no client to read from, so in that pass only the host is asked what he
    // heard.
    for (const player of guest === house ? [host] : [host, friend]) {
      const closed = { code: GameRespCode.ROOM_CLOSED, msg: '房主金币不足，房间已解散' };
      expect(await player.next(GameOp.START)).toMatchObject(closed);
    }
    expect((await host.next(GameOp.DEL)).group_id).toBe(host.gameId);
    // The room must be gone for good, or the host could not open the one of the second pass.
    expect(server.service(Games).waitingRoomOf(host.playerId)).toBeUndefined();
  }
});

// The room is opened without any times, so no clock can end the game. Five minutes of absence do
// it instead, and the player who stayed wins.
it('ends a game without clocks when a player stays away', async () => {
  const server = await testServer();
  const [creator, friend] = await threePlayers(server);
  await creator.send(GameOp.NEW, { t: GameKind.cchess });
  expect((await creator.take(GameOp.NEW)).pp).toMatchObject([{ tp: 0 }]);
  friend.gameId = creator.gameId;
  await friend.send(GameOp.START);
  await server.control('socket/drop', { playerId: friend.playerId });
  server.advance(5 * 60_000);
  expect((await creator.next(GameOp.FLEE)).json).toMatchObject({ rs: '1-0', rt: 4 });
});

it('runs an arranged two-game match, with the judge and appeals', async () => {
  const server = await testServer();
  const [red, black, outsider] = await threePlayers(server);
  const seats = { white: red.playerId, black: black.playerId };
  await server.control('game/competition', {
    kind: 2,
    code: 'CUP',
    ...seats,
    notice: '请勿离席',
    extra: { gameRule: 2 },
  });
  // Ten minutes pass before anybody sits down. They cost red nothing, as his clock further down
  // shows.
  server.advance(600_000);
  expect(await red.api.get('api/match/watch')).toMatchObject({ roomCode: 'CUP', showLayout: 1 });
  for (const player of [red, black]) {
    player.gameId = 'CUP';
    await player.send(GameOp.JOIN_MATCH_ARRANGE);
    expect(await player.take(GameOp.JOIN_MATCH_ARRANGE)).toMatchObject({ s: 2, gt: 3, rc: 'CUP', gn: 1 });
  }
  // Keeps the first game's id, which the appeals and both watches below go on using after that
  // game is over.
  const { gameId } = red;
  expect(await red.api.get('api/competition/announcement/detail', { gameId })).toEqual({ content: '请勿离席' });

  await red.send(GameOp.JUDGE, { needReferee: 1 });
  // The call for the judge holds the clocks for 120 of these 140 seconds. The other 20 run on
  // red's clock, so his first move leaves him 600 - 20 = 580.
  server.advance(140_000);
  await playInTurn(red, black, SAMPLES[0]?.moves ?? []);
  expect((await red.next(GameOp.MOVE)).json).toMatchObject({ s: 1, t: 580 });
  expect((await red.ask(GameOp.SMART_JUDGE)).code).toBe(GameRespCode.SUCCESS);
  expect((await red.ask(GameOp.SMART_JUDGE)).code).toBe(GameRespCode.ALREADY_APPEALED);

  await red.send(GameOp.RESIGN);
  // The second game is due 30 seconds after the first. Ten seconds later the countdown must read
  // 20, and after 20 more the game starts.
  expect((await black.next(GameOp.RESIGN)).json.cdt).toBe(30);
  await red.api.post('api/appeal/create', { gameId, content: '对方长时间离席' });
  await expect(outsider.api.post('api/appeal/create', { gameId, content: '不服' })).rejects.toThrow('自己的对局');
  server.advance(10_000);
  // The same id shows a player the coming game, with the sides changed and the last result, while
  // the outsider in the next check still sees the finished one.
  expect(await red.watch(gameId)).toMatchObject({ s: 0, gn: 2, cdt: 20, lg: { rs: '0-1' }, pp: [{ c: 0 }, { c: 1 }] });
  expect(await outsider.watch(gameId)).toMatchObject({ s: 8, gn: 1 });
  server.advance(20_000);
  expect(await red.take(GameOp.JOIN_MATCH_ARRANGE)).toMatchObject({ gn: 2, pp: [{ id: red.playerId, c: 0 }, {}] });
});

// Calling the referee holds both clocks for 120 seconds. Neither an offer, which has a hold of its
// own, nor a move may shorten that wait.
it('stops both clocks until the referee has come, whatever is played or offered meanwhile', async () => {
  const server = await testServer();
  const [white, black] = await threePlayers(server);
  const seats = { white: white.playerId, black: black.playerId };
  const { gameId } = await server.control<{ gameId: string }>('game/competition', { kind: GameKind.cchess, ...seats });
  for (const player of [white, black]) await player.watch(gameId);
  const clocks = async () => (await black.watch(gameId)).pp?.map(({ t }) => t);
  await white.send(GameOp.JUDGE, { needReferee: 1 });
  await white.send(GameOp.DRAW);
  // Turning the offer down ends the offer's hold, and the players are told anew how long the
  // referee's wait lasts. No time has passed, so it is 120000 again.
  await black.send(GameOp.CNF_DRAW, { a: false });
  server.advance(60_000);
  await white.send(GameOp.MOVE, { cmd: 'B2-E2' });
  // Waits until the pushes have arrived, since the inbox is then read as it stands.
  await black.socket.settle();
  // The operation number of a push carries more than the operation, which sits in its last four
  // digits.
  const waits = black.socket.inbox.filter(({ op }) => op % 10_000 === GameOp.JUDGE).map(({ json }) => json.time);
  expect(waits).toEqual([120_000, 120_000, 60_000]);
  server.advance(60_000);
  // The two minutes are just over and nothing has been used. White has moved, so the next 10
  // seconds come off black's clock alone.
  expect(await clocks()).toEqual([600, 600]);
  server.advance(10_000);
  expect(await clocks()).toEqual([600, 590]);
});

it('tells a player at the start that his rival is not there', async () => {
  const server = await testServer();
  const [white, black] = await threePlayers(server);
  const seats = { white: white.playerId, black: black.playerId };
  await server.control('game/competition', { kind: GameKind.cchess, ...seats, extra: { gameRule: 2 } });
  await server.control('socket/drop', { playerId: black.playerId });
  // Ends the first game from inside the server, so that the second one starts 30 seconds later
  // while black is still away.
  server.service(Games).playing(white.playerId)?.finish({ cause: 'agreed' });
  server.advance(30_000);
  await white.take(GameOp.JOIN_MATCH_ARRANGE);
  // Matches the group too, because a tip about the first game would name the same player.
  const { body } = await white.socket.next(GameOp.ONLINE_TIP, ({ group_id }) => group_id === white.gameId);
  expect(body).toContain(`{"p":"${black.playerId}","o":1}`);
});

// The first player has red in the game that pairUp makes. He is again the first to seek and keeps
// the first seat, but now gets black.
it('gives a player the two sides in turn', async () => {
  const server = await testServer();
  const { first, second } = await pairUp(server);
  await first.send(GameOp.RESIGN);
  await first.seek();
  await second.seek();
  expect((await first.take(GameOp.QUICK_JOIN)).pp).toMatchObject([{ id: first.playerId, c: ServerColor.Black }, {}]);
});
