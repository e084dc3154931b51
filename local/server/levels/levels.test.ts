/*
 * Plays the level challenge through its routes, on xiangqi levels whose solutions are known, and
 * moves the server's clock by hand. The tests follow a level from being handed out to its pass or
 * failure, and check what that does to life points, gold, ranks and hint bags. They share one
 * setup, which logs a player in with 1200 gold and some levels already passed.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import type { DEndgameGame, DEndgameLevel, DEndgameRank, DEndgameType } from '#protocol/replies/levels.ts';
import { DAY } from '../calendar.ts';
import { Players } from '../players/players.ts';
import { cchessBank } from '../puzzles/cchess/bank.ts';
import type { Fields } from '../testing/caller.ts';
import { testServer } from '../testing/server.ts';
import { Levels } from './levels.ts';
import { REFILL_MS } from './lives.ts';
import { climb, solutionOf } from './testing/climb.ts';

const type = GameKind.cchess;

/**
 * `passed` is how many levels of the first chapter the player has behind them: with 1, level A2 is
 * the next one open.
 */
async function setUp(passed = 0, options?: Parameters<typeof testServer>[0]) {
  const server = await testServer(options);
  const me = server.login({ nickName: '青山', goldCoin: 1200 });
  climb(server.service(Levels), me.player.playerId, type, cchessBank, passed);
  const ask = <T>(path: string, fields?: Fields) =>
    me.send<T>('GET', `api/check/point/${path}`, { type, passType: 0, ...fields });
  const get = async <T>(path: string, fields?: Fields) => (await ask<T>(path, fields)).result;
  const report = (code: string, fields: object) =>
    me.send('POST', 'api/check/point/pass/point', JSON.stringify({ code, type, passType: 0, ...fields }));
  return {
    server,
    me,
    ask,
    get,
    report,
    enter: (code: string) => ask<DEndgameGame>('info', { code }),
    // Sends the solution for a level of chapter A without asking for the level first, so a test
    // has to call `enter` before it.
    win: (level: number) => report(`A${level}`, { submitAnswer: solutionOf(cchessBank, level) }),
    life: async () => (await get<{ currentHealth: number }>('health')).currentHealth,
  };
}

test('a level costs a life, runs until its time is over, resumes for nothing, and takes a late pass', async () => {
  const { server, get, enter, win, life } = await setUp();
  expect((await enter('A1')).result.countDown).toBe(600);
  // Asking again at once resumes the level. The answer is 599 and not 600, since the full time
  // would mean a fresh start.
  expect((await enter('A1')).result.countDown).toBe(599);
  server.advance(200_000);
  // After 200 of 600 seconds 400 are left, and two resumptions have cost no more than the one
  // life, 5 to 4.
  expect([await get('getRushGaming'), (await enter('A1')).result.countDown, await life()]).toEqual(['A1', 400, 4]);
  server.advance(400_000);
  expect(await get('getRushGaming')).toBeNull();
  // The time ran out at 600 seconds, so the level no longer runs, but its pass still counts and
  // gives the life back.
  expect((await win(1)).result).toMatchObject({ nextPoint: '2', passTime: 600 });
  expect(await life()).toBe(5);
});

test('only a winning answer to the open level that was handed out passes', async () => {
  const { enter, win, report, life } = await setUp(1);
  // With one level passed, A3 is too far ahead. A31 is beyond the 30 levels, A0 and A02 are not
  // level numbers, and E1 and Z1 name no open chapter.
  const refusals = await Promise.all(['A3', 'A31', 'A0', 'A02', 'E1', 'Z1'].map(enter));
  expect(refusals.map(({ msg }) => msg)).toEqual(['请先通过前面的关卡', ...Array(5).fill('关卡不存在')]);
  expect((await win(2)).msg).toBe('该关卡尚未开始');
  await enter('A2');
  // A wrong answer leaves the level open. Only the reported failure below ends it, so the right
  // answer then comes too late and the life stays lost.
  expect((await report('A2', { submitAnswer: solutionOf(cchessBank, 1) })).msg).toBe('答案不正确');
  expect((await report('A2', { result: 0 })).code).toBe(1);
  expect([(await win(2)).msg, await life()]).toEqual(['该关卡尚未开始', 4]);
});

test('a reward is paid once, a repeated report gets the same answer, and a replay only betters the time', async () => {
  const { server, me, get, enter, win, life } = await setUp(9);
  // Index 9 is level 10, the first one that pays gold here.
  const reward = async () => (await get<DEndgameLevel>('samll/point', { code: 'A' })).smallPoints[9]?.statusReward;
  const myTime = async () => {
    const { rankList } = await get<DEndgameRank>('small/rank', { bigCode: 'A', smallCode: 10 });
    return rankList.find(({ nickName }) => nickName === '青山')?.time;
  };
  expect(await reward()).toBe(1);
  await enter('A10');
  server.advance(9000);
  const first = await win(10);
  expect(first.result).toMatchObject({ rewardType: 0, reward: 500, rank: 1 });
  expect(await win(10)).toEqual(first);
  // The replay of 4 seconds betters the 9 of the first pass, and the one of 7 doesn't. Neither
  // answer names a reward.
  for (const ms of [4000, 7000]) {
    await enter('A10');
    server.advance(ms);
    expect((await win(10)).result).toEqual({ nextPoint: '11', passTime: ms / 1000, rank: 1 });
  }
  // 1200 gold and one reward of 500 make 1700. Each pass has given back the life that its entry
  // took, so five are left.
  expect([me.player.goldCoin, await life(), await reward(), await myTime()]).toEqual([1700, 5, 0, 4000]);
});

test('life points run out, grow back up to five, and are sold for gold', async () => {
  const { server, ask, enter, report, life } = await setUp();
  // Each round costs a life for good, as a failure gives none back.
  for (let tries = 0; tries < 5; tries++) {
    await enter('A1');
    await report('A1', { result: 0 });
  }
  expect((await enter('A1')).msg).toBe('生命值不足');
  // One and a half refill times bring back one whole life and leave the next one half grown.
  server.advance(1.5 * REFILL_MS);
  expect([(await ask('purchases', { count: 3 })).msg, await life()]).toEqual(['金币不足', 1]);
  // 1200 gold is enough for two life points but not for three. The two are added to the one that
  // had grown back.
  expect([(await ask('purchases', { count: 2 })).result, await life()]).toEqual([200, 3]);
  // The half that was under way before the purchase still counts, so another half completes a
  // life.
  server.advance(REFILL_MS / 2);
  expect(await life()).toBe(4);
  server.advance(9 * REFILL_MS);
  expect(await life()).toBe(5);
});

test("a life that was spent while the machine's clock was ahead has grown back", async () => {
  const { server, enter, life } = await setUp();
  await enter('A1');
  // Setting the clock back a day puts the moment of spending in the future.
  server.advance(-DAY);
  expect(await life()).toBe(5);
});

test('a cleared chapter names its last level and its pages none, until the account is deleted', async () => {
  const { server, me, get } = await setUp(30);
  const [chapter] = await get<DEndgameType[]>('list');
  expect(chapter).toMatchObject({ pointStatus: 1, currentPoint: 'A30', totalCount: 30 });
  const pages = await Promise.all(
    [{}, { page: 3, size: 10 }, { page: 4, size: 10 }].map((page) =>
      get<DEndgameLevel>('samll/point', { code: 'A', ...page }),
    ),
  );
  // Without a page all 30 levels come. Page 3 of ten holds the last ten and page 4 is empty, not
  // an error.
  expect(pages.map(({ smallPoints, currentPoint }) => [smallPoints.length, currentPoint])).toEqual([
    [30, undefined],
    [10, undefined],
    [0, undefined],
  ]);
  expect(await get('big/rank', { bigCode: 'A' })).toMatchObject({ myPlace: 1 });

  server.service(Players).deleted.fire(me.player.playerId);
  const [forgotten] = await get<DEndgameType[]>('list');
  // Compared with the earlier count, less one, because the chapter counts other players too.
  expect(forgotten).toMatchObject({ currentPoint: 'A1', stopCount: Number(chapter?.stopCount) - 1 });
});

test('a share earns hint bags three times a day, and a hint needs one', async () => {
  const { server, me, get } = await setUp();
  const hint = () => me.send('POST', 'api/check/point/use/help', { type: 7, gameType: type, level: 'A1', passType: 0 });
  const share = () => get('add/tips', { type: 7, gameType: GameKind.sudoku });
  expect((await hint()).msg).toBe('锦囊不足');
  await Promise.all([share(), share(), share(), share()]);
  await hint();
  // Three of the four shares earned two bags each and the hint took one, which leaves 5. The share
  // made here is over the limit and adds none.
  expect(await share()).toEqual({ remaining: -1, tips: 5 });
  server.advance(DAY);
  expect(await server.loginAs(me.player.playerId).get('api/check/point/add/tips', { type: 7 })).toEqual({
    remaining: 2,
    tips: 7,
  });
});

test('progress, life points and the running level survive a restart', async () => {
  // The data lies in a directory on disk, so that the restarted server can find it again.
  const dataDir = mkdtempSync(join(tmpdir(), 'levels-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const { server, get, enter, win, life } = await setUp(2, { dataDir });
  await enter('A3');
  await server.restart();
  expect([await get('getRushGaming'), await life()]).toEqual(['A3', 4]);
  expect((await win(3)).result).toMatchObject({ nextPoint: '4' });
});
