/*
 * Tests the daily questions through the server's own routes: which answers are accepted, how tries
 * are counted, and who becomes champion and is paid. `solver` gives a fresh player with short
 * calls for one game, and several solvers on one server compete with each other. Time is moved by
 * `advance`, so solving times and day changes are exact. Question ids run on from day to day,
 * three a day: `easy` to `easy + 2` are today's and `easy + 3` is tomorrow's.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import {
  DAILY_KINDS,
  type DailyChampion,
  type DailyDay,
  type DailyKind,
  type DailySolution,
} from '#protocol/replies/daily.ts';
import { DAY, dayOf } from '../calendar.ts';
import { Players } from '../players/players.ts';
import { movesOfAnswer } from '../puzzles/answer.ts';
import type { Fields } from '../testing/caller.ts';
import { testServer } from '../testing/server.ts';
import { easiestOf, questionOf, questionsOf } from './questions.ts';

type Server = Awaited<ReturnType<typeof testServer>>;

/**
 * The 700 gold coins matter to later checks: they pay for one extra try but not two, and the award
 * is added to them.
 */
function solver(server: Server, type: DailyKind = GameKind.cchess) {
  const me = server.login({ goldCoin: 700 });
  // A token does not last until the next day.
  const session = () => server.loginAs(me.playerId);
  // Gives the whole reply, so that a refusal's `code` and `msg` can be checked. `get` takes the
  // result alone.
  const ask = <T>(path: string, fields?: Fields) =>
    session().send<T>('GET', `api/daily/question/${path}`, { type, ...fields });
  const get = async <T>(path: string, fields?: Fields) => (await ask<T>(path, fields)).result;
  const start = (questionId: number) => ask('answer/start', { questionId });
  // Status 1 claims a win and 0 reports a loss. Unless an answer is passed, the puzzle's own
  // solution is sent.
  const submit = (questionId: number, status: number, submitAnswer = questionOf(type, questionId).puzzle.solution) =>
    session().send(
      'POST',
      'api/daily/question/answer/submit',
      JSON.stringify({ questionId, status, submitAnswer, type }),
    );
  // The clock moves between start and submit, so the solve takes exactly `seconds`, provided that
  // this is the player's first look at the question.
  async function solve(questionId: number, seconds: number) {
    await start(questionId);
    server.advance(1000 * seconds);
    expect(await submit(questionId, 1)).toMatchObject({ code: 1 });
  }
  // Worked out once, when the solver is made. It keeps meaning that day's question after the clock
  // moves on.
  const easy = easiestOf(type, dayOf(server.ctx.clock.now())).id;
  return { me, id: me.playerId, easy, ask, get, start, submit, solve };
}

test.each(DAILY_KINDS)('game %i takes only a win that replays, and shows it as the champion’s', async (type) => {
  const { id, easy, get, start, submit, solve } = solver(await testServer(), type);
  const { puzzle } = questionOf(type, easy);
  expect(await submit(easy, 1)).toMatchObject({ msg: '该题目尚未开始' });
  expect((await start(easy)).result).not.toHaveProperty('submitAnswer');
  // The puzzle's own starting record is sent as an answer, to show that a claimed win is replayed
  // and not believed.
  expect(await submit(easy, 1, puzzle.fields.chessBook)).toMatchObject({ msg: '答案不正确' });
  // The clock has stood still since the first start above, so the time is still exactly 20
  // seconds. That beats the house player, whose time is at least 120.
  await solve(easy, 20);
  const champion = await get<DailyChampion>('champion');
  expect(champion).toMatchObject({ playerId: id, timeSpent: 20 });
  // Its length alone is shown before a try.
  const movesOf = (text = '') => (type === GameKind.gobang ? text.match(/;[BW]\[\w*]/g) : movesOfAnswer(text)) ?? [];
  const shown = movesOf(champion.submitAnswer);
  expect(shown).toHaveLength(movesOf(puzzle.solution).length);
  // The length agrees, but the first move of the solution must not be readable.
  expect(shown).not.toContain(movesOf(puzzle.solution)[0]);
  const solution = await get<DailySolution>('championSolution', { id: champion.id });
  expect(solution).toMatchObject({ ...puzzle.fields, questionId: easy, submitAnswer: puzzle.solution });
});

test('three tries a day are free, a solved question costs none, and a bought one keeps, also over a restart', async () => {
  // The data is kept in a directory so that it outlives `server.restart()`. The directory is
  // removed even when the test fails.
  const dataDir = mkdtempSync(join(tmpdir(), 'daily-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const server = await testServer({ dataDir });
  const { me, easy, ask, get, start, submit, solve } = solver(server);
  const other = { questionId: easy + 1 };
  await solve(easy, 5);
  // Starting a solved question again must leave the number of free tries as it is.
  await start(easy);
  await submit(easy, 0);
  await ask('freeNum', other);
  await start(easy + 1);
  await submit(easy + 1, 0);
  const day = await get<DailyDay>('day');
  // The solve took one try, and `freeNum` with the start after it took one more between them,
  // which leaves 1 of 3. The statuses are 2 for the solved question, 1 for the one tried and lost,
  // and 0 for the untouched one.
  expect([day.freeNum, day.dailyQuestions.map((question) => question?.currentStatus)]).toEqual([1, [2, 1, 0]]);
  expect(await get('list', { status: 1 })).toMatchObject({ list: [{ questionId: easy }] });
  expect(await get('list', { status: 0 })).toMatchObject({ list: [other] });

  // Uses the third and last free try. It has no answer yet when the server restarts, so starting
  // again must not cost another.
  await start(easy + 1);
  await server.restart();
  // Its answer may have been lost.
  expect((await start(easy + 1)).code).toBe(1);
  await submit(easy + 1, 0);
  for (const path of ['freeNum', 'answer/start']) expect((await ask(path, other)).msg).toBe('今日免费次数已用完');
  await ask('coinBuy', other);
  // The first purchase took 500 of the 700 coins. The second is refused for want of coins and must
  // leave the 200 alone.
  expect([(await ask('coinBuy', other)).msg, me.player.goldCoin]).toEqual(['金币不足', 200]);
  // This question belongs to tomorrow, so it does not exist yet.
  expect((await start(easy + 3)).msg).toBe('题目不存在');

  server.advance(DAY);
  const codes = [];
  // Each round loses, so each start needs a new try. The new day gives three free ones and the
  // bought try from the day before is the fourth, so the fifth start fails.
  for (let count = 0; count < 5; count++) {
    codes.push((await start(easy + 3)).code === 1);
    await submit(easy + 3, 0);
  }
  expect(codes).toEqual([true, true, true, true, false]);
});

test('neither a copied answer nor weak replies of one’s own invention make a champion', async () => {
  const server = await testServer();
  const { id, easy, get, solve } = solver(server, GameKind.gobang);
  await solve(easy, 20);
  const champion = async () => get<DailyChampion>('champion');
  const copyist = solver(server, GameKind.gobang);
  // Asking for the solution records that this player has seen the answer. The solve in 1 second
  // below is accepted, but it cannot lead the day.
  await copyist.get('championSolution', { id: (await champion()).id });
  await copyist.solve(easy, 1);
  expect((await champion()).playerId).toBe(id);

  const cheat = solver(server, GameKind.gobang);
  /** The opponent leaves open the point where his first stone had to go. */
  const weakened = (solution: string) => solution.replace(/(;[BW])(\[\w\w])(;[BW])(\[\w\w]).*/, '$1$2$3[aa]$1$4)');
  // Looks for a puzzle that still counts as won, in two moves, after the opponent's reply is
  // weakened. For example, `;B[hh];W[hi];B[hj])` becomes `;B[hh];W[aa];B[hi])`.
  const quickest = questionsOf(GameKind.gobang, dayOf(server.ctx.clock.now())).find(
    ({ puzzle }) => puzzle.judge(weakened(puzzle.solution)) === 2,
  );
  // Without such a puzzle the check below would prove nothing, so the test fails loudly.
  if (!quickest) throw new Error('No puzzle of the day can be shortened');
  await cheat.start(quickest.id);
  // The shortened answer is accepted, but `Champions.enter` counts at least the puzzle's own
  // number of moves. Five minutes then cannot beat the 20 seconds of the first solver.
  server.advance(300_000);
  expect(await cheat.submit(quickest.id, 1, weakened(quickest.puzzle.solution))).toMatchObject({ code: 1 });
  expect((await champion()).playerId).toBe(id);
});

test('the time runs from the first look at a puzzle, and no puzzle can be looked at before its day', async () => {
  const server = await testServer();
  const { easy, get, start, submit, solve } = solver(server);
  const honest = solver(server);
  await start(easy);
  await submit(easy, 0);
  server.advance(60_000);
  await honest.solve(easy, 50);
  // Only 1 second after this start, but 60 + 50 + 1 = 111 seconds after the first look, so the 50
  // seconds of the other player stay ahead.
  await solve(easy, 1);
  expect(await get('champion')).toMatchObject({ playerId: honest.id, timeSpent: 50 });

  const { id } = await get<DailyChampion>('champion');
  // The puzzles repeat after 90 ids, so the old question holds the very puzzle that comes
  // tomorrow. Starting it today would let a player study that one in advance.
  const [tomorrows, aRoundBefore] = [easy + 3, easy + 3 - 90];
  expect(questionOf(GameKind.cchess, aRoundBefore).puzzle).toBe(questionOf(GameKind.cchess, tomorrows).puzzle);
  expect((await start(aRoundBefore)).msg).toBe('题目不存在');
  // Its refusal would offer a try for gold.
  expect((await honest.ask('freeNum', { questionId: aRoundBefore })).code).toBe(1);
  // Two days on, the champion's solution is no longer given out, while the question itself can
  // still be started.
  server.advance(2 * DAY);
  expect((await honest.ask('championSolution', { id })).msg).toBe('棋谱不存在');
  expect((await start(easy)).code).toBe(1);
});

test('the best first solve of a day is paid once, the day after, and goes with its account', async () => {
  const server = await testServer();
  const [first, second] = [solver(server), solver(server)];
  const { easy } = first;
  const champion = async () => (await first.get<DailyChampion>('champion')).playerId;
  const house = await champion();
  // One second on a harder question does not beat the house player, because the number of moves is
  // compared before the time.
  await first.solve(easy + 2, 1);
  expect(await champion()).toBe(house);
  await first.solve(easy, 30);
  await second.solve(easy, 20);
  // Faster than the 20 seconds of the other player, but no longer a first solve, so it does not
  // count.
  await first.solve(easy, 1);
  expect(await champion()).toBe(second.id);
  // The day is not over and the lead could still change, so there is no award yet.
  expect((await second.ask('checkChampion')).code).not.toBe(1);

  server.advance(DAY);
  // A solve of yesterday's question must not change a day that has ended, however quick it is.
  await solver(server).solve(easy, 1);
  // This player led for a while but was overtaken, and only the last lead of a day is paid.
  expect((await first.ask('receiveAward')).code).not.toBe(1);
  expect(await second.get('checkChampion')).toMatchObject({ num: 1000 });
  await second.ask('receiveAward');
  // The second request must add nothing: 700 + 1000 gives 1700, not 2700.
  await second.ask('receiveAward');
  expect(second.me.player.goldCoin).toBe(1700);

  await second.solve(easy + 3, 1);
  // Fires the deletion hook directly. The player's leads go with the account, so the day needs
  // another champion.
  server.service(Players).deleted.fire(second.id);
  expect(await champion()).not.toBe(second.id);
});
