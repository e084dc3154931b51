/*
 * Plays through the competitions as clients do: players sign up and pay over HTTP, join their
 * games over the socket, and the tests read states, pairings and rankings back. Each test has a
 * server of its own and moves its clock by hand, so a round of ten minutes needs no real waiting.
 * The order matters: players sign up first, then the clock is advanced to open the round, and only
 * then do they join. The helpers at the top cover these steps and walk through the paged lists.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { BOTH_ABSENT, BYE, DMatchState } from '#protocol/competitions.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { AgainstPage, AgainstRow, MatchRow, RankPage, StatusRow } from '#protocol/replies/competitions.ts';
import { CardType } from '#protocol/replies/profile.ts';
import { Athletes } from '../athletes/athletes.ts';
import { MINUTE } from '../calendar.ts';
import { Lottery } from '../events/lottery.ts';
import { GameStore } from '../game/store.ts';
import { Players } from '../players/players.ts';
import { RealNames } from '../real-name/real-names.ts';
import { Hub } from '../socket/hub.ts';
import type { PlayerCaller } from '../testing/caller.ts';
import { GameClient } from '../testing/games.ts';
import type { Harness } from '../testing/harness.ts';
import { testServer } from '../testing/server.ts';
import { Editions } from './editions.ts';
import { Entries } from './entries.ts';
import { Pairings } from './pairings.ts';
import { PLANS, planOf, YOUTH_SERIES } from './plans.ts';

/**
 * Gives the edition that is current at the time of the call. A test that advances past the end of
 * a competition has to keep the first code, as a second call can give another.
 */
const codeOf = (server: Harness, key: string) => server.service(Editions).current(planOf(key)).code;
const statusOf = (me: PlayerCaller, code: string) => me.get<StatusRow>('api/match/status', { code });
/**
 * Looks the number up in the enum to get its name, so that a failed check shows a word and not a
 * figure.
 */
const stateOf = async (me: PlayerCaller, code: string) => DMatchState[(await statusOf(me, code)).s];
/**
 * Uses send, which gives back the whole answer with its code and msg, so that refusals can be
 * checked as well. The forms travel as JSON text inside the body, and are left undefined if there
 * are none.
 */
const sign = (me: PlayerCaller, competitionCode: string, forms?: object[]) =>
  me.send<{ orderNo: string }>('POST', 'api/match/new_sign', {
    competitionCode,
    forms: forms && JSON.stringify(forms),
  });

async function entrant(server: Harness, key: string) {
  const code = codeOf(server, key);
  const me = await GameClient.enter(server, planOf(key).kind);
  await sign(me.api, code);
  return { me, code };
}

/**
 * The join names the competition through gameId. The same field later stands for the game itself,
 * so the code has to be set again before each join.
 */
async function enterGame(me: GameClient, code: string, op = GameOp.JOIN_MATCH_ARRANGE) {
  me.gameId = code;
  await me.send(op);
  return me.take(op);
}

/** Every row of a round, page by page, as the app asks for them. */
async function rowsOf(me: PlayerCaller, code: string, rotation: number, group_num = 1): Promise<AgainstRow[]> {
  const rows: AgainstRow[] = [];
  for (;;) {
    // The last row fetched is the cursor for the next page; the first request has none.
    const query = { competition_code: code, rotation, group_num, size: 5, older: rows.at(-1)?.tn };
    const { gameInfoVo: own, gameInfoVoList: page = [] } = await me.get<AgainstPage>('api/against/list', query);
    // The player's own row comes beside the list, with every page, so it is added once at the end.
    // Were it added for each page, expectRecount would count its points several times.
    if (page.length === 0) return own ? [own, ...rows] : rows;
    rows.push(...page);
  }
}

/**
 * Adds up the points from the pairings and compares them with the ranking after each of three
 * rounds. The rows pile up over the rounds, as a ranking counts all rounds so far: with 2, 0 and 2
 * points a player must stand at 2, 2 and 4.
 */
async function expectRecount(server: Harness, me: PlayerCaller, code: string, group = 1): Promise<AgainstRow[]> {
  const rows: AgainstRow[] = [];
  for (const rotation of [1, 2, 3]) {
    rows.push(...(await rowsOf(me, code, rotation, group)));
    const { rs = [] } = await me.get<RankPage>('api/match/rank', { competitionCode: code, rotation, group });
    const seats = rows.flatMap(({ pp = [] }) => pp);
    const recount = (id?: string) =>
      seats.reduce((sum, seat) => sum + (seat.playerId === id ? (seat.score ?? 0) : 0), 0);
    // Players marked forbid are left out of the check of the order, though their totals were
    // recounted in the line above it with everyone else's.
    const totals = rs.filter(({ forbid }) => !forbid).map(({ totalScore = 0 }) => totalScore);
    expect(rs.map(({ totalScore }) => totalScore)).toEqual(rs.map(({ p }) => recount(p)));
    expect(totals).toEqual(totals.toSorted((a, b) => b - a));
    // Keeps the checks above from passing on nothing: an empty ranking, or one with zeros alone,
    // would satisfy them but fails here.
    expect(totals[0]).toBeGreaterThan(0);
  }
  // Byes and pairings where both stayed away are skipped. Behind every other row there must be a
  // stored game that has a result.
  for (const { id, rh } of rows)
    if (rh !== BYE && rh !== BOTH_ABSENT) expect(server.service(GameStore).get(id ?? '').result).toBeDefined();
  return rows;
}

test('the lists end in an empty page, and only the series has a code of 21 characters', async () => {
  const me = (await testServer()).login();
  const rows: MatchRow[] = [];
  // The page is undefined at first, which is not a length of 0, so the loop starts. It ends after
  // the first empty page, whose push adds nothing.
  for (let page: MatchRow[] | undefined; page?.length !== 0; rows.push(...page)) {
    page = await me.get<MatchRow[]>('api/match/competition/search', { title: '', size: 3, older: rows.at(-1)?.num });
  }
  expect(new Set(rows.map(({ c }) => c)).size).toBe(PLANS.length + 1);
  // The rows are not freed of duplicates here, so this also shows that the series is listed just
  // once.
  expect(rows.filter(({ c }) => c?.length === 21).map(({ c }) => c)).toEqual([YOUTH_SERIES.key]);
});

test.each(['cchess-autumn', 'sudoku-autumn'])(
  'the rankings of %s can be recounted from its pairings',
  async (key) => {
    const server = await testServer();
    // He only looks on and never signs up, and the clock is not advanced: three finished rounds
    // must be there as soon as the server is up.
    const [me, code] = [server.login(), codeOf(server, key)];
    const rows = await expectRecount(server, me, code);
    await expectRecount(server, me, code, 2);
    // Makes sure that the data contains the case which expectRecount skips.
    expect(rows.map(({ rh }) => rh)).toContain(BOTH_ABSENT);
    // Sorting makes the key of a pairing the same whichever side comes first: 3 against 1 and 1
    // against 3 both give 1,3. If the set below is as large as the list, no two have met twice.
    const meetings = rows
      .filter(({ pp }) => pp?.length === 2)
      .map(({ pp }) =>
        pp
          ?.map(({ s }) => s)
          .sort()
          .join(),
      );
    expect(new Set(meetings).size).toBe(meetings.length);
    const { list } = await me.get<{ list: unknown[] }>('api/competition/certificate/page', {
      competitionCode: code,
      page: 2,
    });
    expect(list).toHaveLength(9);
  },
  30_000,
);

test('a tournament goes on after a restart in mid-round, and absence loses a round', async () => {
  // The restart needs a folder on disk to find its data again. The removal is registered at once,
  // so it also happens if the test fails.
  const dataDir = mkdtempSync(join(tmpdir(), 'pinglan-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const server = await testServer({ dataDir });
  let { me, code } = await entrant(server, 'checkers-small');
  expect(await statusOf(me.api, code)).toMatchObject({ s: DMatchState.UNSTART, st: 60, rotation: 1 });
  server.advance(MINUTE);
  expect(await sign(server.login(), code)).toMatchObject({ msg: '报名已截止' });
  expect(await me.api.get('api/match/watch')).toBeNull();
  await enterGame(me, code);
  await me.send(GameOp.RESIGN);

  // The restart falls between two games: the first has just been given up, and the second arrives
  // 30 seconds later without the player asking for it. The server can know of it only from what it
  // has stored.
  await server.restart();
  me = await me.reconnect(server);
  expect(await stateOf(me.api, code)).toBe('AGAINSTING');
  server.advance(30_000);
  expect(await me.take(GameOp.JOIN_MATCH_ARRANGE)).toMatchObject({ gn: 2 });
  await me.send(GameOp.RESIGN);
  expect(await statusOf(me.api, code)).toMatchObject({ s: DMatchState.UNSTART, st: 20, rotation: 2 });

  // He stays away from the two rounds that are left. Each takes a pause of 20 seconds and the 10
  // minutes after which an absent player loses, 20 minutes and 40 seconds in all.
  server.advance(2 * (20_000 + 10 * MINUTE));
  expect(await stateOf(me.api, code)).toBe('ENDED');
  await expectRecount(server, me.api, code);
  expect((await me.api.get<RankPage>('api/match/rank', { competitionCode: code })).m).toMatchObject({ totalScore: 0 });
  // Here codeOf is asked anew and gives the next edition, which is already open for signing up.
  expect(await stateOf(me.api, codeOf(server, 'checkers-small'))).toBe('SIGN');
}, 30_000);

test('of two people at one table, the second can still enter the game that the first has seated', async () => {
  const server = await testServer();
  const { me, code } = await entrant(server, 'gobang-double');
  const { me: rival } = await entrant(server, 'gobang-double');
  server.advance(MINUTE);
  const { id } = await enterGame(me, code);
  // The first to join is in the game, while the second still has to be shown that he can start.
  // His join must then lead to the same game, not to a new one.
  expect([await stateOf(me.api, code), await stateOf(rival.api, code)]).toEqual(['AGAINSTING', 'START']);
  expect(await enterGame(rival, code)).toMatchObject({ id });
});

test.each([9, 10])(
  'a player who is in another game while his rival waits loses by absence after 10 minutes, not after %i',
  async (minutes) => {
    const server = await testServer();
    const { me, code } = await entrant(server, 'gobang-double');
    const { me: rival } = await entrant(server, 'gobang-double');
    server.advance(MINUTE);
    // A quick game, sought before the round's game is joined, keeps the rival busy when his table
    // is opened.
    await rival.seek();
    await enterGame(me, code);
    server.advance(5000);
    await rival.take(GameOp.QUICK_JOIN);
    // The 5 seconds that the quick game took to begin are part of the wait, so the clock stands at
    // exactly 9 or 10 minutes after the first player came in.
    server.advance(minutes * MINUTE - 5000);
    if (minutes === 10) {
      const scores = (await rowsOf(me.api, code, 1)).flatMap(({ pp = [] }) =>
        pp.filter(({ playerId }) => playerId === me.playerId),
      );
      // Absence loses the whole round and not only the game that was waited for: the player has 2
      // points from each of the two games.
      expect(scores.map(({ score }) => score)).toEqual([2, 2]);
      expect((await me.next(GameOp.GAME_END)).json).toMatchObject({ rr: expect.stringContaining('对手缺席') });
      return;
    }
    // At 9 minutes the rival is still in time, but has to end his other game before he can join
    // this one.
    await rival.send(GameOp.RESIGN);
    const [first, second] = (await enterGame(rival, code)).pp ?? [];
    // The two values are equal when the rival comes in, and a second later only the second has
    // gone down, by one. The nine minutes of waiting must have left no trace in them.
    expect(first?.t).toBe(second?.t);
    server.advance(1000);
    const running = (await me.ask(GameOp.SNAPSHOT, { stp: 0 })).json.pp;
    expect(running).toMatchObject([{ t: first?.t }, { t: Number(first?.t) - 1 }]);
  },
);

// The points tell the two cases apart in the body: undefined means that the rival comes and the
// round is still running, a pair means that he never does and the round is over.
test.each([
  ['comes four minutes later, and plays game 2', 4 * MINUTE, 'AGAINSTING', undefined],
  ['never comes', 9 * MINUTE + 45_000, 'UNSTART', [2, 2]],
])('who gives up game 1 while he waits alone has a game 2 all the same: his rival %s', async (_, ms, state, points) => {
  const server = await testServer();
  const { me, code } = await entrant(server, 'gobang-double');
  const { me: rival } = await entrant(server, 'gobang-double');
  server.advance(MINUTE);
  await enterGame(me, code);
  // If the rival never comes, the player waits 9 minutes and 45 seconds, gives up, and the last 15
  // seconds complete the 10 minutes. Otherwise he gives up at once and the 4 minutes pass
  // afterwards.
  server.advance(points ? ms : 0);
  await me.send(GameOp.RESIGN);
  server.advance(points ? 15_000 : ms);
  expect(await me.take(GameOp.JOIN_MATCH_ARRANGE)).toMatchObject({ gn: 2 });
  if (!points) await enterGame(rival, code);
  expect([await stateOf(me.api, code), await stateOf(rival.api, code)]).toEqual([state, state]);
  expect(server.service(Pairings).ofPlayer(code, 1, me.playerId)).toMatchObject([
    { gameIds: [expect.anything(), expect.anything()] },
  ]);
  // The player gave up the first game, yet gets 2 points for it too if his rival stays away for
  // the whole time.
  expect(server.service(Pairings).ofPlayer(code, 1, me.playerId)[0]?.points).toEqual(points);
});

test('a game that is sought in the last seconds of a queue counts', async () => {
  const server = await testServer();
  const { me, code } = await entrant(server, 'chess-arena');
  // He joins at 20:57 and the next step leads to 21:02, so the end of the queue falls between the
  // join and the check.
  server.advance(21 * MINUTE - 3000);
  me.gameId = code;
  await me.send(GameOp.JOIN_MATCH);
  server.advance(5000);
  expect(await stateOf(me.api, code)).toBe('AGAINSTING');
});

test('a game that its queue could not note has not begun', async () => {
  const server = await testServer();
  const { me, code } = await entrant(server, 'chess-arena');
  server.advance(MINUTE);
  // Makes every insert into the table of pairings fail, so that the error strikes just when the
  // queue has found a game and wants to note it.
  server.ctx.db.schema(`CREATE TRIGGER full BEFORE INSERT ON competition_pairings
    BEGIN SELECT RAISE(ABORT, 'the disk is full'); END`);
  me.gameId = code;
  await me.send(GameOp.JOIN_MATCH);
  server.advance(5000);
  // Taking the fault with splice also empties the list, so the expected error does not stay behind
  // in it.
  expect(server.ctx.faults.splice(0)[0]).toMatch('the disk is full');
  // The game and its pairing must stand or fall together: with the note refused, no game of this
  // player may be in the store.
  expect(server.service(GameStore).list({ kind: GameKind.chess, playerIds: [me.playerId], limit: 1 })).toEqual([]);
});

test('whoever has tried a puzzle in vain ranks before whoever has stayed away', async () => {
  const server = await testServer();
  // Both sign up, but only the second chooses a level and joins. He solves nothing and gives up
  // after a minute, so the attempt alone separates the two.
  const [{ me: absentee }, { me, code }] = [
    await entrant(server, 'sudoku-arena'),
    await entrant(server, 'sudoku-arena'),
  ];
  await me.api.post('api/match/choice', { competitiomCode: code, count: 1 });
  server.advance(MINUTE);
  await enterGame(me, code, GameOp.SUDO_SPEED_JOIN);
  server.advance(MINUTE);
  await me.send(GameOp.RESIGN);
  server.advance(10 * MINUTE);
  const placeOf = async ({ api }: GameClient) =>
    (await api.get<RankPage>('api/match/rank', { competitionCode: code, rotation: 1 })).m?.pc;
  // If the absentee had no place at all, the fallback of 0 would make the check fail, as no place
  // is below it.
  expect(await placeOf(me)).toBeLessThan((await placeOf(absentee)) ?? 0);
});

test('a queue takes only entrants, and each for three games', async () => {
  const server = await testServer();
  const { me, code } = await entrant(server, 'chess-arena');
  server.advance(MINUTE);
  // He plays the right kind of game but has not signed up, so it is the missing entry that gets
  // him refused.
  const stranger = await GameClient.enter(server, GameKind.chess);
  stranger.gameId = code;
  expect(await stranger.ask(GameOp.JOIN_MATCH)).toMatchObject({ msg: '本轮没有您的对局' });
  for (let game = 0; game < 3; game++) {
    expect(await stateOf(me.api, code)).toBe('START');
    me.gameId = code;
    await me.send(GameOp.JOIN_MATCH);
    server.advance(5000);
    await me.take(GameOp.JOIN_MATCH);
    await me.send(GameOp.RESIGN);
  }
  // Only a minute and 15 seconds have passed by the server's clock, so it is the third game that
  // ends the competition for him, not the end of the queue.
  expect(await stateOf(me.api, code)).toBe('ENDED');
  expect(await me.api.get('api/against/history', { code })).toHaveLength(3);
});

test('a player who waits for his real name to pass is told when it has', async () => {
  const server = await testServer();
  const { me, code } = await entrant(server, 'go-nine');
  const person = { cardType: CardType.mainland, name: '林青', idCard: '110101199003074573', photos: [] };
  server.service(RealNames).submit(me.api.player, person, true);
  expect(await stateOf(me.api, code)).toBe('AUTH_WAIT');
  server.advance(2 * MINUTE + 5000);
  // The message comes without his asking: he has sent nothing since the state was AUTH_WAIT.
  expect(await me.take(GameOp.MATCH_STATUS)).toEqual({ state: DMatchState.UNSTART, competitionCode: code });
});

test('a level is chosen once, and those of one level get the same puzzles', async () => {
  const server = await testServer();
  const players = [];
  // The first and the third player share level 1 and are compared below. The second, on level 2,
  // shows that the level makes a difference: he gets two puzzles instead of three.
  for (const count of [1, 2, 1]) {
    const { me, code } = await entrant(server, 'sudoku-arena');
    await me.api.post('api/match/choice', { competitiomCode: code, count });
    expect(await me.api.send('POST', 'api/match/choice', { competitiomCode: code, count: 3 })).toMatchObject({
      code: 60038,
    });
    players.push({ me, code });
  }
  server.advance(MINUTE);
  const books = [];
  for (const { me, code } of players) books.push((await enterGame(me, code, GameOp.SUDO_SPEED_JOIN)).books?.split(','));
  expect(books.map((puzzles) => puzzles?.length)).toEqual([3, 2, 3]);
  expect(books[2]).toEqual(books[0]);
  expect(await players[0]?.me.api.get('api/match/watch')).toMatchObject({ mode: 1, difficulty: 1 });
});

test('an entrant sees nothing of the others’ puzzles and answers before he has handed in', async () => {
  const server = await testServer();
  // The stranger has the right kind of game but no entry in this competition, so he is the measure
  // for what anyone outside it may see.
  const [rival, me, stranger] = [
    await entrant(server, 'sudoku-arena'),
    await entrant(server, 'sudoku-arena'),
    { me: await GameClient.enter(server, GameKind.sudoku) },
  ].map((player) => player.me);
  if (!rival || !me || !stranger) throw new Error('Nobody has entered');
  const code = codeOf(server, 'sudoku-arena');
  const play = async (player: GameClient) => {
    await player.api.post('api/match/choice', { competitiomCode: code, count: 2 });
    await enterGame(player, code, GameOp.SUDO_SPEED_JOIN);
  };
  server.advance(MINUTE);
  await play(rival);
  const { gameId } = rival;

  /** The ways to look that he is not refused. */
  const looks = async (player: GameClient) => {
    // The client names a game through gameId, so the rival's is put in for these requests and his
    // own put back afterwards. Without that, the later RESIGN would be sent for the wrong game.
    const own = player.gameId;
    player.gameId = gameId;
    await player.send(GameOp.SUDO_WATCH);
    const watches = server.service(Hub).groups.has(gameId, player.playerId);
    const answers = [
      await player.ask(GameOp.GAME),
      await player.ask(GameOp.VIEW_COUNT),
      await player.api.send('GET', 'api/game_record/find', { gameId }),
    ];
    player.gameId = own;
    // Gives four flags: whether he was let into the group of watchers, and for each of three
    // requests whether it escaped the refusal that asks him to hand in first.
    return [watches, ...answers.map(({ msg }) => msg !== '交卷后可查看本轮其他对局')];
  };
  const [nothing, everything] = [false, true].map((seen) => Array(4).fill(seen));
  expect(await looks(me)).toEqual(nothing);
  await play(me);
  expect(await looks(me)).toEqual(nothing);
  expect(await looks(stranger)).toEqual(everything);
  await rival.send(GameOp.RESIGN);
  // That the rival has finished changes nothing. Only after the player's own RESIGN, which hands
  // in his puzzles, are all four ways open to him.
  expect(await looks(me)).toEqual(nothing);
  await me.send(GameOp.RESIGN);
  expect(await looks(me)).toEqual(everything);
});

test('a gold fee is taken once, and not after round 1 has begun', async () => {
  const server = await testServer();
  const code = codeOf(server, 'chess-gold');
  // The fee is 200, as the first player's 500 turn into 300. The second has 199 and is one coin
  // short.
  const [me, poor, late] = [
    server.login({ goldCoin: 500 }),
    server.login({ goldCoin: 199 }),
    server.login({ goldCoin: 500 }),
  ];
  for (const player of [me, poor, late]) await sign(player, code);
  // Fetches the order number now but returns the payment as a function, so that the late player
  // can pay an order from before the round after it has begun.
  const payment = async (player: PlayerCaller) => {
    const { orderNo: orderNumber } = await statusOf(player, code);
    return () => player.send('POST', 'api/match/pay/gold', { orderNumber });
  };
  const [pay, payLate] = [await payment(me), await payment(late)];
  expect(await (await payment(poor))()).toMatchObject({ code: 31502 });
  // The entries of the array are awaited one after the other, so the second payment meets an order
  // that is already paid. The balance of 300 below shows that the fee was taken once.
  expect([(await pay()).code, (await pay()).msg]).toEqual([1, '订单已支付']);
  server.advance(MINUTE);
  expect(await payLate()).toMatchObject({ msg: '订单已取消' });
  expect([me, poor, late].map(({ player }) => player.goldCoin)).toEqual([300, 199, 500]);
  expect([await stateOf(me, code), await stateOf(late, code)]).toEqual(['START', 'SIGN_ENDED']);
});

test('a money fee cannot be paid in gold, lapses, and admits when the service reports it', async () => {
  const server = await testServer();
  const [me, code] = [server.login({ goldCoin: 500 }), codeOf(server, 'checkers-egret')];
  // This first order is left unpaid for 15 minutes. Signing up again must then work and give a new
  // order.
  const lapsed = (await sign(me, code)).result.orderNo;
  expect(await me.send('POST', 'api/match/pay/gold', { orderNumber: lapsed })).toMatchObject({ msg: '订单不存在' });
  server.advance(15 * MINUTE);
  const orderNumber = (await sign(me, code)).result.orderNo;
  const { orderString } = await me.post<{ orderString: string }>('api/match/jilu/pay', { orderNumber, channel: 1 });
  // Asking for the payment only yields the text for the payment service. The player is admitted
  // when the service reports that text as settled.
  expect(await stateOf(me, code)).toBe('PAY_WAIT');
  await server.guest.send('POST', 'local/pay/settle', orderString);
  expect(await stateOf(me, code)).toBe('UNSTART');
});

test('an unpaid entrant is told of the nearer end of his time to pay, and earns a spin only by paying', async () => {
  const server = await testServer();
  const code = codeOf(server, 'chess-gold');
  const [me, rival] = [await GameClient.enter(server), server.login({ goldCoin: 500 })];
  const spin = (player: PlayerCaller) => player.get('api/lottery/getSpins', { code, way: 1 });
  const orders = [];
  for (const player of [me.api, rival]) {
    await sign(player, code);
    orders.push(await statusOf(player, code));
    expect(await spin(player)).toBe(0);
  }
  expect(orders).toMatchObject([{ st: 900 }, { st: 900 }]);
  await rival.post('api/match/pay/gold', { orderNumber: orders[1]?.orderNo });
  expect(await me.take(GameOp.MATCH_STATUS)).toMatchObject({ state: DMatchState.PAY_WAIT });
  // The rival's payment brings the start within a minute, which is nearer than the 15 minutes of
  // the order. So the figure falls from 900 to 60, and a minute later the unpaid entry is out.
  expect((await statusOf(me.api, code)).st).toBe(60);
  server.advance(MINUTE);
  expect(await me.take(GameOp.MATCH_STATUS)).toMatchObject({ state: DMatchState.SIGN_ENDED });
  expect([me.api, rival].map(({ playerId }) => server.service(Lottery).spinsOf(playerId).left)).toEqual([0, 1]);
});

test('forms are checked, and dropped with the account', async () => {
  const server = await testServer();
  const me = server.login();
  const photo = await me.post<string>('api/picture/uploadByBase64', { imgStr: 'iVBORw0KGgo=' });
  const good = {
    name: '林青',
    sex: '1',
    idCard: '110101199003074573',
    mobile: '13800000000',
    city: '浙江省',
    photo,
    invite: '8888',
  };
  const send = (key: string, changes: object) => {
    const texts = Object.entries({ ...good, ...changes }).map(([name, inputContent]) => ({ name, inputContent }));
    return sign(me, codeOf(server, key), [...texts, { name: 'consent', consent: true }]);
  };
  // Most cases change one field of the good form, and the name made of invisible characters must
  // count as empty. The wrong id card differs only in its last digit, the check digit. The two
  // youth cases send the good form as it is and fail on age and sex. The last one passes, so the
  // refusals before it have not blocked the competition for him.
  const cases: [string, object, object][] = [
    ['gobang-city', { name: ' ' }, { msg: '请完善姓名' }],
    ['gobang-city', { name: '\u202e\u3164' }, { msg: '请完善姓名' }],
    ['gobang-city', { idCard: '110101199003074574' }, { msg: '请填写正确的身份证号' }],
    ['gobang-city', { photo: '/etc/passwd' }, { msg: '图片不存在，请重新上传' }],
    ['gobang-city', { invite: '8888，1234' }, { code: 9100 }],
    ['youth-u10', {}, { code: 9100, msg: '您的年龄不符合本组别的要求' }],
    ['youth-gobang', {}, { code: 9100, msg: '您的性别不符合本组别的要求' }],
    ['gobang-city', {}, { code: 1 }],
  ];
  for (const [key, changes, reply] of cases) expect(await send(key, changes)).toMatchObject(reply);
  server.service(Players).deleted.fire(me.playerId);
  // The whole entry is searched as text, so the number must not survive in any field of it.
  expect(JSON.stringify(server.service(Entries).ofPlayer(me.playerId))).not.toContain(good.idCard);
});

test('a form that comes after the sign-up admits its player once it is complete', async () => {
  const server = await testServer();
  const [me, competitionCode] = [server.login(), codeOf(server, 'chess-campus')];
  await sign(me, competitionCode);
  const states = [await stateOf(me, competitionCode)];
  // The first form comes with an empty name and must leave him waiting, the second is complete and
  // admits him.
  for (const name of ['', '林青']) {
    const texts = Object.entries({ name, mobile: '13800000000' });
    const forms = JSON.stringify(texts.map(([field, inputContent]) => ({ name: field, inputContent })));
    await me.send('POST', 'api/match/authrntic', { competitionCode, forms });
    states.push(await stateOf(me, competitionCode));
  }
  expect(states).toEqual(['INFO_WAIT', 'INFO_WAIT', 'UNSTART']);
});

test('an athlete is admitted once registered, and the partner page enters its player and ranks him', async () => {
  const server = await testServer();
  const [me, code] = [server.login(), codeOf(server, 'sudoku-athlete')];
  await sign(me, code);
  expect(await stateOf(me, code)).toBe('AUTH_ATHLETE_WAIT');
  // Applying alone does not admit him: the state stays the same until the review has gone through.
  server.service(Athletes).apply(me.playerId, GameKind.sudoku, { name: '林青山', level: 0 });
  expect(await stateOf(me, code)).toBe('AUTH_ATHLETE_WAIT');
  await server.control('review-athlete', { playerId: me.playerId });
  expect(await stateOf(me, code)).toBe('UNSTART');
  // The page is called without the player's login and knows him by his uid alone. He never signs
  // up for this competition himself, yet is found to be entered.
  await fetch(`${server.url}/local/competitions/partner?cpuid=${me.player.uid}&zoneType=3`, { method: 'POST' });
  const partners = await me.get<string>('api/veku/competition/code', { zoneType: 3 });
  expect(await stateOf(me, partners)).toBe('UNSTART');
  server.advance(40 * MINUTE);
  expect(await stateOf(me, partners)).toBe('ENDED');
  const ranking = await me.post('api/veku/competition/rank', {
    zoneType: 3,
    currentStage: 3,
    pageNum: 1,
    pageSize: 20,
  });
  expect(ranking).toContainEqual({ rank: 8, nickName: me.player.nickName, rankValue1: 3, rankValue2: 0 });
});
