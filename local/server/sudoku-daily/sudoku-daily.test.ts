/*
 * Tests the daily puzzles through the API on a server whose clock moves only by `advance`, which
 * makes times and ranks exact. `setUp` gives each test a new player and helpers to start, submit
 * and unseal. The last test holds the ordinary stages to the same demands on sealed answers.
 */
import { expect, test } from 'vitest';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { rsaOpen } from '#protocol/rsa.ts';
import { digitsOf, gridOf } from '#rules/sudoku/grid.ts';
import { search } from '#rules/sudoku/solver.ts';
import { DAY, dayText } from '../calendar.ts';
import { Secrets } from '../secrets.ts';
import { testServer } from '../testing/server.ts';
import { answerKey } from '../testing/sudoku.ts';
import { SudokuAttempts } from './attempts.ts';
import { SudokuDays } from './days.ts';

const BASE = 'api/sudoku/daily/question';

const movesOf = (entries: readonly string[]) => entries.map((entry) => `0${entry}N`).join();

/**
 * Looks for up to two solutions, so a puzzle that has a second one fails the comparison with a
 * single answer.
 */
const solutionsOf = (puzzle: string) =>
  search(gridOf(), digitsOf(gridOf(), puzzle), { solutions: 2, guesses: 10_000 }).solutions.map((each) =>
    each.join(''),
  );

async function setUp() {
  const server = await testServer();
  const me = server.login();
  // Read once, so `questions` keeps asking about the same day after the clock has moved.
  const { today } = server.service(SudokuDays);
  const questions = () => server.service(SudokuAttempts).questions(me.player.playerId, today);
  const open = (sealed = '') => rsaOpen(sealed, server.service(Secrets).shared.privateKey);
  const start = (questionNo: unknown) => me.get(`${BASE}/answer/start`, { questionNo: String(questionNo) });
  const submit = (questionNo: unknown, submitAnswer: string, entries: readonly string[]) =>
    me.post(`${BASE}/answer/submit`, {
      questionNo: String(questionNo),
      submitAnswer,
      answerSequence: movesOf(entries),
    });
  return { server, me, today, questions, open, start, submit };
}

test('every daily puzzle has one solution, which its sealed answer holds, and pays its feathers once', async () => {
  const { server, me, questions, open, start, submit } = await setUp();
  for (const { questionNo, subject, answer, awardNum } of questions()) {
    expect(solutionsOf(subject)).toEqual([open(answer)]);
    await start(questionNo);
    await server.advance(3000);
    // Starting again must not reset the time: 3 and 4 seconds add up to the 7 expected below. Rank
    // 1 is certain, as no house player takes less than 100 seconds.
    await start(questionNo);
    await server.advance(4000);
    const verdict = await submit(questionNo, open(answer), answerKey(subject).right);
    expect(verdict).toEqual({ answerCorrect: true, awardNum, timeSpent: 7, rank: 1 });
    // The repeated answer has to match in full, rank included.
    expect(await submit(questionNo, open(answer), answerKey(subject).right)).toEqual(verdict);
  }
  // Splitting gives one more than the number of blanks, which does not matter for comparing. The
  // list equals its sorted set only if each puzzle has more blanks than the one before.
  const blanks = questions().map(({ subject }) => subject.split('0').length);
  expect(blanks).toEqual([...new Set(blanks)].sort((a, b) => a - b));
  // The five awards are 2, 4, 6, 8 and 10. A repeated submission that paid again would exceed
  // their sum.
  expect(me.player.feather).toBe(30);
  const { shared, rsaPrivateKey } = server.service(Secrets);
  expect(shared.privateKey).not.toBe(rsaPrivateKey);
});

test('a right grid needs the moves that lead to it, and a second attempt neither ranks nor earns', async () => {
  const { me, questions, start, submit } = await setUp();
  const [{ questionNo = 0, subject = '' } = {}] = questions();
  const { answer, right } = answerKey(subject);
  await expect(submit(questionNo, answer, right)).rejects.toThrow('尚未开始答题');
  await start(questionNo);
  // The grid is right but one move is missing, so this uses up the first attempt.
  expect(await submit(questionNo, answer, right.slice(1))).toEqual({ answerCorrect: false });
  expect(questions()[0]).toMatchObject({ first: 0, answerStatus: 0 });
  await start(questionNo);
  // The clock has not moved, so the time is raised from 0 to the minimum of 1. There is no rank,
  // and the award is 0.
  expect(await submit(questionNo, answer, right)).toEqual({ answerCorrect: true, awardNum: 0, timeSpent: 1 });
  expect(questions()[0]).toMatchObject({ answerStatus: 1, answerSequence: movesOf(right) });
  expect(await me.get(`${BASE}/rank`, { questionNo })).not.toHaveProperty('place');
  expect(me.player.feather).toBe(0);
});

test("a day is published when it comes, also if the machine's clock was ahead when the server first ran", async () => {
  const { server, me, today, start } = await setUp();
  const day = dayText(today + 1);
  // The two refusals differ because a day goes through `of` and a question number through `get`.
  await expect(me.get(`${BASE}/day`, { day })).rejects.toThrow('尚未发布');
  await expect(start(10 * (today + 1) + 1)).rejects.toThrow('题目不存在');
  await server.advance(DAY);
  expect(await server.login().get(`${BASE}/day`, { day })).toHaveLength(5);
  // One day forward and 200 back makes today - 199 the current day, long before the first day
  // stored at the start. It must have its puzzles all the same.
  await server.advance(-200 * DAY);
  expect(await server.login().get(`${BASE}/day`, { day: dayText(today - 199) })).toHaveLength(5);
});

test.each([...'ABCDEFGHIJ'])('stage %s: its sealed answer passes, also after a wrong digit', async (stage) => {
  const { me, open } = await setUp();
  const level = { code: `${stage}1`, type: GameKind.sudoku, passType: stage > 'G' ? PassType.QUICK : PassType.NORMAL };
  const { chessBook, helpBook } = await me.get<{ chessBook: string; helpBook: string }>('api/check/point/info', level);
  expect(solutionsOf(chessBook)).toEqual([open(helpBook)]);
  const { right, wrong } = answerKey(chessBook);
  const pass = (entries: string[]) =>
    me.post('api/check/point/pass/point', { ...level, submitAnswer: movesOf(entries) });
  // The same wrong entry fails when it comes last and passes when the right ones follow it, so
  // what counts is the grid at the end. The refusal leaves the stage open for the second try.
  await expect(pass([...right, ...wrong.slice(0, 1)])).rejects.toThrow('答案不正确');
  expect(await pass([...wrong.slice(0, 1), ...right])).toMatchObject({ nextPoint: '2' });
});
