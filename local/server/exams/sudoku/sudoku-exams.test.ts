/*
 * Plays the three sudoku exams through a test server, over HTTP and the socket as a page would.
 * `desk` logs a player in on a socket, remembers the sitting he began and can solve and hand in a
 * paper. Permits, payments and time are driven from the server side, by controls, settled orders
 * and clock steps. The cases cover the ladder, permits, payment, the timetable, and sleep with a
 * restart.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { ExamProgress, ExamResult } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { ESudoExamLevelStage, ExamOutcome, MOCK_LADDER, Permit, type SudokuQuestion } from '#protocol/sudoku-exams.ts';
import { GRIDS } from '#rules/sudoku/grid.ts';
import { readCommand } from '#rules/sudoku/notation.ts';
import { MINUTE } from '../../calendar.ts';
import { Payments } from '../../payments/payments.ts';
import { REVIEW_MS } from '../../review.ts';
import { Hub } from '../../socket/hub.ts';
import type { PlayerCaller } from '../../testing/caller.ts';
import type { Harness } from '../../testing/harness.ts';
import { testServer } from '../../testing/server.ts';
import { SocketClient } from '../../testing/socket-client.ts';
import { answerKey } from '../../testing/sudoku.ts';
import { register } from '../testing/keys.ts';
import { LevelExam } from './level.ts';
import { MockExam, SUITES } from './mock.ts';
import { stageAt, timetable, VENUES } from './timetable.ts';

const { sudokuSimulation: MOCK, sudokuExam: GRADED, sudokuExamLevel: LEVEL } = GameKind;
/**
 * Enough for the whole climb: over fifteen steps the paid suites cost 13,500 coins and 135
 * diamonds.
 */
const RICH = { goldCoin: 100_000, diamond: 1000 };

async function desk(server: Harness, me: PlayerCaller, kind: GameKind) {
  const socket = await SocketClient.loggedIn(server, me);
  // Empty until `begin` stores the record id; later requests send it to name the sitting.
  let groupId = '';
  const send = (op: GameOp, body?: object) => socket.ask(op, { kind, body, groupId });
  // Fails the test on any refusal. Cases that expect one use `send` and look at `msg`.
  const ask = async <Body>(op: GameOp, body?: object): Promise<Body> => {
    const reply = await send(op, body);
    expect(reply.msg).toBeUndefined();
    return JSON.parse(reply.body ?? 'null');
  };
  return {
    send,
    ask,
    hasEnded: () => socket.next(GameOp.EXAM_END),
    async begin(body: object): Promise<ExamProgress> {
      const progress = await ask<ExamProgress>(GameOp.EXAM_BEGIN, body);
      groupId = String(progress.recordId);
      return progress;
    },
    /** Hands the paper in with that many questions solved. */
    async handIn(solved: number, seen = new Set<string>()): Promise<ExamResult> {
      // Solves questions from number 0 upwards and leaves the rest without a report, so
      // `handIn(0)` submits an untouched paper.
      for (let num = 0; num < solved; num++) {
        const { subject, gong, specialMode } = await ask<SudokuQuestion>(GameOp.EXAM_QUESTION, { num });
        seen.add(`${gong}:${specialMode}`);
        const { right, answer } = answerKey(subject, gong, specialMode);
        // The server compares the last move with the reported point and digit, so both must come
        // from the same final command.
        const { digit: number = 0, ...point } = readCommand(right.at(-1) ?? '') ?? {};
        const operation = right.map((cmd) => `0${cmd}N`).join();
        await ask(GameOp.SUDO_UPDATE_INFO, { ...point, number, num, operation, answer });
      }
      return ask(GameOp.EXAM_SUBMIT);
    },
  };
}

/**
 * The picture is uploaded first because the form carries the string which that call returns.
 */
async function certificateForm(me: PlayerCaller, rank: number) {
  const pic = await me.post<string>('api/picture/uploadByBase64', { imgStr: 'iVBORw0KGgoAAAAB' });
  return { rank, pic, name: '林青山', idCard: '330102201403071234' };
}

function payLatestOrder(server: Harness, { playerId }: PlayerCaller): void {
  const payments = server.service(Payments);
  // With no orders the slice is empty and nothing is settled.
  for (const order of payments.ordersOf(playerId).slice(-1)) payments.settle(order);
}

test("the solver's answers pass every suite on the way up the ladder, and an empty paper fails", async () => {
  const server = await testServer();
  const me = server.login(RICH);
  const exam = await desk(server, me, MOCK);
  const grids = new Set<string>();
  for (const { level, step, suiteNo, suiteCode, price } of SUITES) {
    // A permit covers all suites of its level, so one audit before the first suite is enough. The
    // pink steps 0 to 2 need none. The suites run in ladder order, so the rank below has been
    // answered by then.
    if (step >= 3 && suiteNo === 1) {
      await me.post('api/sudoku/simulation/toExamine', await certificateForm(me, level));
      // Decides the audit now, without waiting for the review time.
      await server.control('review-sudoku-permit', { playerId: me.playerId });
    }
    // Free suites are skipped, as `buy` would refuse them as already owned.
    if (price) await me.post('api/sudoku/simulation/buy', { suiteCode });
    await exam.begin({ rank: level, suiteCode });
    expect(await exam.handIn(3, grids)).toEqual({ adopt: 1, rank: level, score: 100 });
  }
  // The climb must have met every kind of grid, so a grid missing from the papers fails here.
  expect(grids.size).toBe(GRIDS.length);
  // One solved question is still below the two needed.
  for (const solved of [0, 1]) {
    await exam.begin({ suiteCode: 3101 });
    expect(await exam.handIn(solved)).toMatchObject({ adopt: 0 });
  }
}, 60_000);

test('a suite is begun only with its permit and purchase, and an audit is announced once', async () => {
  const server = await testServer();
  const me = server.login({ goldCoin: 250 });
  const exam = await desk(server, me, MOCK);
  // The fourth and fifth steps, the first two above pink.
  const yellow = async () =>
    (await me.get<NonNullable<ReplyOf<'reqSudokuSimulationLevelPermit'>>>('api/sudoku/simulation/level/permit')).slice(
      3,
      5,
    );
  // The rank is open to all, so the missing purchase is what stops this suite. The next one fails
  // earlier, at the permit.
  expect((await exam.send(GameOp.EXAM_BEGIN, { suiteCode: 3102 })).msg).toBe('请先解锁该套模拟题');
  expect((await exam.send(GameOp.EXAM_BEGIN, { suiteCode: 101 })).msg).toBe('请先通过段位审核');
  await me.post('api/sudoku/simulation/buy', { suiteCode: 3102 });
  await expect(me.post('api/sudoku/simulation/buy', { suiteCode: 3102 })).rejects.toThrow('已拥有');
  // 250 less the 200 for suite 3102; the refused second purchase took nothing.
  expect(me.player.goldCoin).toBe(50);

  const form = await certificateForm(me, MOCK_LADDER[3] ?? 0);
  await me.post('api/sudoku/simulation/toExamine', form);
  // The reason makes this a refusal.
  await server.control('review-sudoku-permit', { playerId: me.playerId, reason: '照片不清晰' });
  // After the refusal the player may apply again. The next step stays locked because he has
  // answered no suite of the step below it.
  expect(await yellow()).toMatchObject([{ permit: Permit.none, hasTip: true }, { permit: Permit.locked }]);
  expect(await yellow()).toMatchObject([{ hasTip: false }, {}]);
  await me.post('api/sudoku/simulation/toExamine', form);
  // Applying again while waiting is allowed and adds a record of its own.
  await me.post('api/sudoku/simulation/toExamine', form);
  server.advance(REVIEW_MS);
  // Newest first: the last request passed with 1, while the request it replaced and the first,
  // refused one have 2.
  expect(await me.get('api/sudoku/simulation/audit/record')).toMatchObject([
    { status: 1 },
    { status: 2 },
    { status: 2 },
  ]);
});

test('each graded sitting takes a payment of its own, and the next exam opens after a rest', async () => {
  const server = await testServer();
  const me = server.login();
  const exam = await desk(server, me, GRADED);
  const info = () => me.get('api/sudoku/examine/info');
  const order = () => me.post('api/sudoku/examine/order', { rank: 31 });
  // Asking twice before paying returns the same order, so a repeated tap does not pile up orders.
  expect(await order()).toEqual(await order());
  expect((await exam.send(GameOp.EXAM_BEGIN, { rank: 31 })).msg).toBe('请先支付考核费用');
  payLatestOrder(server, me);
  await exam.begin({ rank: 31 });
  await exam.handIn(0);
  // Handing in ends the sitting, so none is running.
  expect(await me.get('api/sudoku/examine/examine')).toBeFalsy();
  // After the failure rank 31 opens again in five minutes, while rank 32 has no time at all.
  expect(await info()).toMatchObject({ 31: { state: 1, activeTime: 5 * MINUTE }, 32: { activeTime: null } });
  await order();
  payLatestOrder(server, me);
  // The new payment is there, yet the rest is not over: paying does not shorten it.
  expect((await exam.send(GameOp.EXAM_BEGIN, { rank: 31 })).msg).toBe('考核未开启！');
  await expect(me.get('api/sudoku/examine/certificate', { rank: 31 })).rejects.toThrow('还没有');
});

test('at any time the timetable has every public stage, and an exam to register for and sit within ten minutes', () => {
  // Steps of 70 seconds over 14 hours give 720 moments, which fall at changing seconds within the
  // minute.
  for (let now = Date.UTC(2026, 4, 16); now < Date.UTC(2026, 4, 16, 14); now += 70_000) {
    const exams = timetable(now);
    const open = exams.filter((exam) => stageAt(now, exam, false) === ESudoExamLevelStage.Pre);
    expect(new Set(exams.map((exam) => stageAt(now, exam, false))).size).toBe(5);
    // Without an open exam the difference is NaN, which fails the comparison, so a gap in the
    // timetable cannot pass unnoticed.
    expect((open[0]?.startAt ?? Number.NaN) - now).toBeLessThanOrEqual(10 * MINUTE);
  }
});

test('a level exam takes one try at its one registration, and shows no question before it opens', async () => {
  const server = await testServer();
  const me = server.login();
  const now = server.ctx.clock.now();
  const [{ examId, area, startAt, rank } = timetable(now)[0] ?? expect.unreachable()] = timetable(now).filter(
    (exam) => !exam.isFree && stageAt(now, exam, false) === ESudoExamLevelStage.Pre,
  );
  const signUp = () => me.get('api/sudoku/exam/register', { examId, orgId: VENUES[area][0]?.orgId });
  register(server, me.playerId, GameKind.sudoku);
  // Orders two tries but does not pay yet, so the registration that follows must find none.
  await me.post('api/sudoku/exam/pay', { channel: 0, num: 2, payType: 0 });
  await expect(signUp()).rejects.toThrow('次数不足');
  payLatestOrder(server, me);
  await signUp();
  await expect(signUp()).rejects.toThrow('已报名');

  // One minute before the start: the player can enter, and the state is 0 with the wait as its
  // time.
  server.advance(startAt - now - MINUTE);
  const early = await desk(server, me, LEVEL);
  expect(await early.begin({ suiteCode: examId })).toMatchObject({ state: 0, examineTime: MINUTE });
  expect((await early.send(GameOp.EXAM_QUESTION, { num: 0 })).msg).toBe('考级尚未开始');
  server.advance(MINUTE);
  // A new desk begins the same exam again after the opening and now finds it running.
  const exam = await desk(server, me, LEVEL);
  expect(await exam.begin({ suiteCode: examId })).toMatchObject({ state: 1 });
  // Two of three questions are just enough to pass.
  await exam.handIn(2);
  expect((await exam.send(GameOp.EXAM_BEGIN, { suiteCode: examId })).msg).toBe('你已考核完毕');
  // Of two tries bought, one is left; the refused second registration took none.
  expect(await me.get('api/sudoku/exam/info')).toMatchObject({ num: 1, rank, area, notice: 1 });
  expect(await me.get('api/examine/call/certificate/download', { rank, type: 8 })).toMatch(/\.svg$/);

  await me.post('api/sudoku/exam/rank/authentication', { ...(await certificateForm(me, 43)), area: 0 });
  // The review time alone settles the audit, and the rank it proves then replaces the one just
  // won.
  server.advance(REVIEW_MS);
  expect(await me.get('api/sudoku/exam/info')).toMatchObject({ rank: 43, area: 0, auditStatus: 1, notice: 0 });
});

test('a sleep and a restart take no time from an exam, but a level exam keeps its timetable', async () => {
  // Just `Date` is faked, so real timers still run and the sockets keep working.
  vi.useFakeTimers({ toFake: ['Date'] });
  const dataDir = mkdtempSync(join(tmpdir(), 'exams-'));
  onTestFinished(() => {
    vi.useRealTimers();
    rmSync(dataDir, { recursive: true });
  });
  // The server reads the faked date through its own clock, which a manual clock would bypass.
  const server = await testServer({ dataDir, manualClock: false });
  const me = server.login();
  const { playerId } = me;
  const now = server.ctx.clock.now();
  const { examId, area, startAt } =
    timetable(now).find((exam) => exam.isFree && stageAt(now, exam, false) === ESudoExamLevelStage.Pre) ??
    expect.unreachable();
  register(server, playerId, GameKind.sudoku);
  await me.get('api/sudoku/exam/register', { examId, orgId: VENUES[area][0]?.orgId });
  server.advance(startAt - now);
  // Moves the date without running anything, as when a computer sleeps.
  const sleep = async (minutes = 60) => void vi.setSystemTime(Date.now() + minutes * MINUTE);
  const exam = await desk(server, server.loginAs(playerId), LEVEL);
  await exam.begin({ suiteCode: examId });
  // An hour is longer than any limit in `minutesAt`, which reaches 55 at the top step, so the
  // level exam is over on waking.
  await sleep();
  server.advance(0);
  await exam.hasEnded();
  expect(server.service(LevelExam).recordRows(playerId)).toMatchObject([{ result: ExamOutcome.failed }]);

  const mock = await desk(server, server.loginAs(playerId), MOCK);
  const { examineTime } = await mock.begin({ suiteCode: 3101 });
  server.advance(MINUTE);
  // Neither a jump forward nor one back may touch the time left: just the minute of `advance`
  // counts.
  for (const minutes of [60, -90]) {
    await sleep(minutes);
    expect(server.service(MockExam).resume(playerId)).toMatchObject({ state: 1, examineTime: examineTime - MINUTE });
  }
  server.advance(MINUTE);
  // His page logs in again, and asks for the time.
  expect(server.service(Hub).isOnline(playerId)).toBe(false);
  await server.restart(sleep);
  // Two minutes have been used in all; the restart itself costs nothing.
  expect(server.service(MockExam).runningState(playerId)).toEqual({ state: 1, examineTime: examineTime - 2 * MINUTE });
  server.advance(examineTime);
  // The clock moves past the deadline, but the time spent stops at the full limit: 900 seconds at
  // step 0.
  expect(server.service(MockExam).answerRows(playerId)).toMatchObject([{ timeSpent: examineTime / 1000 }]);
});
