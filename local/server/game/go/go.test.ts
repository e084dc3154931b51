/*
 * Plays go through a test server with real client messages: ordinary games, counting, the computer
 * opponent, paid estimates, problem contests and relays. Most tests open a 9-line game with
 * `room`, feed it moves through `playInTurn`, and check what the other side receives. Time passes
 * only where a test advances the server's clock, so the timed cases depend on exact sums of clock
 * settings and waits.
 */
import { expect, it } from 'vitest';
import { type GameSetup, ServerColor } from '#protocol/game.ts';
import type { SolveGameInfo } from '#protocol/go-contest.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { DAY } from '../../calendar.ts';
import { Players } from '../../players/players.ts';
import { KIT } from '../../shop/catalogue.ts';
import { Inventory } from '../../shop/inventory.ts';
import { GameClient, pairUp, playInTurn } from '../../testing/games.ts';
import { testServer } from '../../testing/server.ts';
import type { Received } from '../../testing/socket-client.ts';
import { Games } from '../games.ts';
import { seedGames } from '../seed.ts';
import plugin from './plugin.ts';
import { JOIN_RULES } from './setup.ts';
import type { GoState } from './state.ts';

/**
 * Black takes the even places: "e1 f1" becomes "play black e1" and "play white f1".
 */
const moves = (points: string) => points.split(' ').map((at, i) => `play ${i % 2 ? 'white' : 'black'} ${at}`);

/** Black walls off five columns, and white four; a white stone is left inside. */
const WALLS = moves('e1 f1 e2 f2 e3 f3 e4 f4 e5 f5 e6 f6 e7 f7 e8 f8 e9 f9 b5 a1 b2 h5 b8');

/**
 * Black creates the game and white joins it by id. `setup` is spread last, so a test can replace
 * any of the default terms.
 */
async function room(setup: GameSetup = {}) {
  const server = await testServer();
  const black = await GameClient.enter(server, GameKind.go);
  const white = await GameClient.enter(server, GameKind.go);
  await black.send(GameOp.NEW, { bs: 9, km: 7.5, ha: 0, c: 0, tm: 300, tms: 3, byo: 30, ...setup });
  white.gameId = (await black.take(GameOp.NEW)).id ?? '';
  await white.send(GameOp.START);
  return { server, black, white, record: await white.take(GameOp.START) };
}

it('refuses illegal moves, lets a ko be retaken after a pass, and writes passes', async () => {
  const { black, white } = await room();
  // Black's last move, c2, captures the white stone on b2 and leaves a ko.
  await playInTurn(black, white, moves('b1 c1 a2 d2 b3 c3 pass b2 c2'));
  // In turn: retaking the ko, an occupied point, a point without liberties, the wrong side, a
  // point off the board, and no point at all.
  for (const cmd of ['white b2', 'white c2', 'white a1', 'black e5', 'white z9', 'white']) {
    expect((await white.ask(GameOp.MOVE, { cmd: `play ${cmd}`, s: 10 })).code, cmd).toBe(3);
  }
  // The refused moves have left no trace. A pass is written as `tt`, and c3 on 9 lines becomes
  // `cg`, since rows are lettered from the top.
  expect((await white.ask(GameOp.GAME)).json.b).toMatch(/;W\[cg];B\[tt];W\[bh];B\[ch]\)$/);
  // The exchange of a pass and e5 lifts the ko ban, so b2 is accepted as move 12.
  await playInTurn(white, black, ['play white pass', 'play black e5', 'play white b2']);
  expect((await white.ask(GameOp.GAME)).json.stp).toBe(12);
});

it('lets white begin a handicap game, ends it after the byo-yomi, and keeps the sides in the rematch', async () => {
  const { server, black, white, record } = await room({ bs: 19, ha: 2, km: 2 });
  expect(record).toMatchObject({ b: expect.not.stringContaining('AB'), c: 0, tms: 3 });
  // Refused although white is to move, because a handicap stone stands there; the record itself
  // does not list these stones.
  expect((await white.ask(GameOp.MOVE, { cmd: 'play white q16' })).code).toBe(3);
  // White uses up the 300 seconds of main time, one period of 30 and 5 seconds of the next. That
  // leaves two periods, and the current one is full again after the move.
  server.advance(335_000);
  await white.send(GameOp.MOVE, { cmd: 'play white q4', s: 1 });
  expect((await black.next(GameOp.MOVE)).json).toEqual({ cmd: 'play white q4', s: 1, tp: 2, t: 30, tms: 2 });
  // All of black's time: 300 seconds and three periods of 30.
  server.advance(390_000);
  expect((await black.next(GameOp.GAME_END)).json).toMatchObject({ rs: 'W+T', rt: 2 });
  await black.send(GameOp.AGAIN);
  await white.send(GameOp.CNF_AGAIN, { a: true });
  expect((await white.take(GameOp.START)).pp?.map(({ c }) => c)).toEqual([ServerColor.Black, ServerColor.White]);
});

it('counts when both agree, and plays on when one does not', async () => {
  const { server, black, white } = await room();
  await playInTurn(black, white, WALLS);
  // `WALLS` has 23 moves, so black has just played and may not ask for a count.
  expect((await black.ask(GameOp.COUNTING)).msg).toBe('待对方落子后发起');
  const agreeToCount = async () => {
    await white.send(GameOp.COUNTING);
    await black.send(GameOp.CNF_COUNTING, { a: true });
    return (await black.next(GameOp.NEED_CNF_COUNTING)).json;
  };
  const count = await agreeToCount();
  // Black holds five columns of nine points and white four. Half the difference after komi is (45
  // - 36 - 7.5) / 2 = 0.75.
  expect(count).toMatchObject({ b: 45, w: 36, r: 'B+0.75' });
  // The white stone on a1, inside black's wall, counted as dead.
  expect(count.t).toContain(-3);
  await white.send(GameOp.NEED_CNF_COUNTING, { a: true });
  // Black says nothing. Once the wait for an answer is over, his silence goes to white as a
  // refusal, and the game continues.
  server.advance(16_000);
  expect(await white.next(GameOp.CNF_NEED_CNF_COUNTING)).toMatchObject({ from_id: black.playerId, json: { a: false } });

  await agreeToCount();
  for (const player of [black, white]) await player.send(GameOp.NEED_CNF_COUNTING, { a: true });
  expect((await white.next(GameOp.GAME_END)).json).toMatchObject({ s: 8, rs: 'B+0.75', rt: 0 });
});

it('counts after two passes, and the third time without asking', async () => {
  const { black, white } = await room();
  await playInTurn(black, white, WALLS);
  for (let round = 0; round < 3; round++) {
    // White passes first because black made the last move of `WALLS`. After both passes white is
    // on turn again, so each round can begin the same way.
    await playInTurn(white, black, ['play white pass', 'play black pass']);
    await white.next(GameOp.FORCE_COUNTING);
    // Two counts are refused. The third gets no answer from either player, and the game must still
    // end.
    if (round < 2) await white.send(GameOp.NEED_CNF_COUNTING, { a: false });
  }
  expect((await white.next(GameOp.GAME_END)).json.rs).toBe('B+0.75');
});

it('plays a whole game as the computer', async () => {
  const server = await testServer();
  const me = await GameClient.enter(server, GameKind.go);
  // Five handicap stones are too many for 9 lines, and the refusal leaves the player free to ask
  // again.
  expect((await me.ask(GameOp.SERVER_AI, { bs: 9, ha: 5, lv: 13 })).msg).toBe('该棋盘不支持此让子数');
  await me.send(GameOp.SERVER_AI, { bs: 9, km: 7.5, ha: 0, c: 0, lv: 13, gt: 11 });
  expect((await me.take(GameOp.SERVER_AI)).pp?.[1]).toMatchObject({ nn: '枰澜围棋棋童', c: 1 });
  const table = server.service(Games).get(me.gameId);
  const seat = table.seatOf(me.playerId);
  // The player's own moves come from the same engine, through `think`. Each 700 ms lets the
  // computer answer, and the loop ends when nobody is on turn because counting has begun.
  while (seat && table.rules.turn() !== undefined) {
    await me.send(GameOp.MOVE, { cmd: table.rules.think(seat) });
    server.advance(700);
  }
  const { r } = (await me.next(GameOp.NEED_CNF_COUNTING)).json;
  await me.send(GameOp.NEED_CNF_COUNTING, { a: true });
  // Gives the computer time to accept the count as well.
  server.advance(700);
  expect((await me.next(GameOp.GAME_END)).json.rs).toBe(r);
}, 30_000);

it("keeps a game against the computer for a day of its player's absence", async () => {
  const server = await testServer();
  const me = await GameClient.enter(server, GameKind.go);
  await me.send(GameOp.SERVER_AI, { bs: 9, km: 7.5, ha: 0, c: 0, lv: 13, gt: 11 });
  await me.take(GameOp.SERVER_AI);
  const { game } = server.service(Games).get(me.gameId);
  await server.control('socket/drop', { playerId: me.playerId });
  // One millisecond short of the limit the game must still be open; the next one ends it.
  server.advance(DAY - 1);
  expect(game.result).toBeUndefined();
  server.advance(1);
  expect(game.result?.cause).toBe('offline');
});

it('gives three estimates a day, then takes kits, but none for the same position again', async () => {
  const { server, black, white } = await room();
  await playInTurn(black, white, WALLS);
  const { t } = (await black.ask(GameOp.TERRITORY, { s: WALLS.length })).json;
  expect(t).toEqual(expect.arrayContaining([2, -2, -3]));
  // An id without a game behind it: the estimates below send their own record, so no table is
  // looked up.
  black.gameId = '1';
  const byRecord = (point: string) => black.ask(GameOp.TERRITORY, { bk: `(;SZ[13]KM[0];B[${point}])` });
  expect((await byRecord('gg')).json.t).toHaveLength(169);
  // One estimate by step and one by record have been used, and asking for the allowance does not
  // count as a use.
  expect(await black.api.get('api/situation/find')).toEqual({ state: '0', number: 3, count: 2 });
  server.service(Inventory).add(black.playerId, KIT.productId);
  const codes = [];
  // The first `cc` is the third free estimate, the second takes the only kit, and the third is the
  // position just paid for. `ee` is new, and no kit is left.
  for (let asked = 0; asked < 3; asked++) codes.push((await byRecord('cc')).code);
  expect([...codes, (await byRecord('ee')).msg]).toEqual([1, 1, 1, '锦囊不足']);
});

it('keeps a shared variation', async () => {
  const { black, white } = await room();
  const id = await black.api.post('api/chessbook/upload_try', { game_id: black.gameId, step: 1, content: '(;B[aa])' });
  expect(await white.api.get('api/chessbook/get_try', { book_id: String(id) })).toMatchObject({ content: '(;B[aa])' });
});

it('runs a problem contest to its stakes', async () => {
  const server = await testServer();
  const enter = () => GameClient.enter(server, GameKind.go, server.login({ goldCoin: 1000 }));
  const [quick, slow] = [await enter(), await enter()];
  const rule = JOIN_RULES.find(({ gt }) => gt === GameGt.SOLVE);
  // Both must be seeking before either can be paired, so the replies are taken in a loop of their
  // own.
  for (const player of [quick, slow]) await player.seek(GameGt.SOLVE, rule?.id);
  for (const player of [quick, slow]) await player.take(GameOp.QUICK_JOIN);
  // The solutions are read from the server's state, since the clients are not sent them.
  const stored: GoState = JSON.parse(JSON.stringify(server.service(Games).get(quick.gameId).game.state));
  const problems = stored.contest?.problems ?? [];
  for (const { line, size } of problems) {
    for (const [index, { color, pt }] of line.entries()) {
      const move = { cmd: encodeGoMove(color, pt, size), s: index + 1 };
      // The even places of a line are the solver's moves and the odd ones the server's replies.
      // Both arrive under the solver's own id, so one check serves for both.
      if (index % 2 === 0) await quick.send(GameOp.MOVE, move);
      expect(await quick.next(GameOp.MOVE)).toMatchObject({ from_id: quick.playerId, json: move });
    }
  }
  const seen: SolveGameInfo = JSON.parse(String((await slow.ask(GameOp.GAME)).json.b));
  // The quick player has solved the first problem, while the slow one is still at it and sees an
  // entry for his own answer only.
  expect(seen.subject[0]).toMatchObject({ status: { [quick.playerId]: 2, [slow.playerId]: 1 } });
  expect(seen.subject[0]?.opt).toEqual({ [slow.playerId]: '' });

  for (const { color, size } of problems.slice(0, 1)) {
    // A wrong answer to the first problem, which starts a rest.
    await slow.send(GameOp.MOVE, { cmd: encodeGoMove(color, { x: 5, y: 5 }, size), s: 1 });
  }
  // Long enough for the 5-second rest and the whole time of the second problem. The notices are
  // therefore the wrong answer, the step to problem index 1, and the time-out there.
  server.advance(65_000);
  const isOwn = ({ json }: Received) => json.playerId === slow.playerId;
  for (const notice of [{ type: 1 }, { type: 4, data: { ci: 1 } }, { type: 3 }]) {
    expect((await slow.socket.next(GameOp.SOLVE_TIME_OUT, isOwn)).json).toMatchObject(notice);
  }
  // Covers the remaining problems, each with its time and a rest, after which every one of the
  // slow player's states is Failed.
  server.advance(4 * 65_000);
  const rp = JSON.stringify({ [quick.playerId]: [2, 2, 2, 2, 2], [slow.playerId]: [4, 4, 4, 4, 4] });
  expect((await slow.next(GameOp.GAME_END)).json).toMatchObject({ rs: '0', sc: '200,-200', rp });
  // Both paid a fee of 50 and staked 200. The winner ends at 1000 - 50 + 200, the loser at 1000 -
  // 50 - 200.
  expect([quick.api.player.goldCoin, slow.api.player.goldCoin]).toEqual([1150, 750]);
  const filed = ({ api }: GameClient, type: number) => api.get('api/game/getGoSolveWrongRecord', { type });
  expect([await filed(quick, 0), await filed(slow, 0), await filed(slow, 1)]).toMatchObject(
    [5, 0, 5].map((length) => ({ length })),
  );
});

// The length of the solution line stands for difficulty. One strong player raises the second
// problem to three moves, but the last gets to five only when both are strong.
it.each([
  { scores: [-9000, -9000], second: 1, last: 3 },
  { scores: [-9000, 9000], second: 3, last: 3 },
  { scores: [9000, 9000], second: 3, last: 5 },
])('poses problems by both ranks: $scores', async ({ scores, second, last }) => {
  const server = await testServer();
  const rule = JOIN_RULES.find(({ gt }) => gt === GameGt.SOLVE);
  const clients: GameClient[] = [];
  for (const score of scores) {
    const client = await GameClient.enter(server, GameKind.go, server.login({ goldCoin: 1000 }));
    // The score is pushed far to one end of the ladder, so the cases do not depend on where the
    // ranks begin.
    server.service(Players).addScore(client.playerId, GameKind.go, 'ability', score);
    await client.seek(GameGt.SOLVE, rule?.id);
    clients.push(client);
  }
  // Both clients receive the same game, so the first record is enough to find it.
  const [record] = await Promise.all(clients.map((client) => client.take(GameOp.QUICK_JOIN)));
  const stored: GoState = JSON.parse(JSON.stringify(server.service(Games).get(record?.id ?? '').game.state));
  const lengths = stored.contest?.problems.map(({ line }) => line.length);
  expect([lengths?.length, lengths?.[1], lengths?.[4]]).toEqual([5, second, last]);
});

it('pairs on 19 lines, seeds its samples, and relays an electronic board', async () => {
  const server = await testServer();
  const { first, record } = await pairUp(server, GameKind.go);
  expect(record).toMatchObject({ bs: 19, km: 7.5, tm: 600, byo: 30, tms: 3 });
  // Nothing is checked about the samples themselves: the test fails here only if seeding throws.
  seedGames(server.ctx, plugin);
  const { gameId } = await server.control<{ gameId: string }>('game/relay/start', { kind: GameKind.go });
  await first.watch(gameId);
  await server.control('game/relay/push', { gameId, moves: ['play black q16'] });
  // The point q16 is `pd` in the record: the board's letters skip I, and rows count down from the
  // top.
  expect((await first.next(GameOp.LIVE)).json.chessBooks).toEqual([
    { book: expect.stringContaining(';B[pd]'), step: 1 },
  ]);
});
