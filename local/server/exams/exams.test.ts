/*
 * Plays the exams through a test server, with HTTP calls for orders, codes and state, a socket for
 * the exam itself, and a clock that the tests push forward. `examinee` prepares a player and
 * returns helpers that share one attempt; `begin` has to come first, because the others use the
 * attempt and the group id that it creates. Two tests need no server and compare the shipped
 * questions and tasks with the rules code.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import { CHECKERS_EXAM_RANKS, GOBANG_EXAM_RANKS, NO_TRIES } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ExamState, TriesOrder } from '#protocol/replies/exams.ts';
import type { ck_move } from '#rules/checkers/model.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { gobangOpponent } from '#rules/gobang/engine/opponent.ts';
import { encodeGobangMove } from '#rules/gobang/gtp.ts';
import { judgeFoul } from '#rules/gobang/judge.ts';
import { FoulVerdict, GobangColor, GobangRule } from '#rules/gobang/model.ts';
import { CENTRE_POINT } from '#rules/gobang/opening.ts';
import { endingOf, readGobangMove } from '#rules/gobang/play.ts';
import { DAY, MINUTE } from '../calendar.ts';
import { HOUSE_ENV } from '../game/chance.ts';
import { Unfinished } from '../game/unfinished.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { pairUp } from '../testing/games.ts';
import type { Harness } from '../testing/harness.ts';
import { testServer } from '../testing/server.ts';
import { SocketClient } from '../testing/socket-client.ts';
import type { BoardExam } from './board-exam.ts';
import { CheckersExam, type CheckersItem } from './checkers/exam.ts';
import { POSITIONS as CHECKERS_POSITIONS } from './checkers/positions.ts';
import { rightMoves } from './checkers/tasks.ts';
import { GobangGradedExam, type GobangItem, GobangMockExam, theoryItem } from './gobang/exam.ts';
import { POSITIONS as GOBANG_POSITIONS } from './gobang/positions.ts';
import { meetsTask, stonesOf } from './gobang/tasks.ts';
import { THEORY } from './gobang/theory.ts';
import { checkersAnswer, gobangAnswer, register } from './testing/keys.ts';

/** An examinee of both games with the invitation and ten tries of each, at one kind of exam. */
async function examinee<Item extends object, Game>(
  server: Harness,
  exam: BoardExam<Item, Game>,
  answerOf: (item: Item, isRight: boolean) => string,
) {
  const me = server.login();
  const { playerId } = me;
  for (const game of [GameKind.gobang, GameKind.checkers] as const) register(server, playerId, game);
  for (const cipher of ['WZQ2026C', 'TQ2026C']) await me.post('api/examine/card/record', { cipher });
  await me.post('api/gobang/simulation/invite', { code: 'MONI2026' });
  const socket = await SocketClient.loggedIn(server, me);
  // Shared by the helpers: `begin` sets it and `ask` reads it at each call, so messages go to the
  // attempt begun last.
  let groupId = '';
  const ask = (op: GameOp, body: object = {}) => socket.ask(op, { kind: exam.kind, groupId, body });
  // Fetched anew on each call, because the stored attempt changes with answers and moves.
  const attempt = () => exam.running(playerId) ?? expect.unreachable('no exam is running');
  const answer = (num: number, isRight = true) => {
    const submitAnswer = answerOf(attempt().paper.items[num] ?? expect.unreachable(), isRight);
    // A theory answer is a single letter and a move is longer, so the length tells which operation
    // to send.
    return ask(submitAnswer.length === 1 ? GameOp.EXAM_THEORY_SUBMIT : GameOp.EXAM_MOVE, { num, submitAnswer });
  };
  return {
    me,
    socket,
    ask,
    attempt,
    answer,
    async begin(rank: number) {
      const reply = await ask(GameOp.EXAM_BEGIN, { rank });
      groupId = String(reply.json.recordId);
      return reply;
    },
    async answerAll(wrong = 0) {
      // The first `wrong` questions are missed and the rest are right: with 3, numbers 0, 1 and 2
      // fail.
      for (const num of attempt().paper.items.keys()) await answer(num, num >= wrong);
    },
    // The clock has to move before the wait, since the closing message is only sent once enough
    // time has passed.
    async end(after: number) {
      server.advance(after);
      return (await socket.next(GameOp.EXAM_END)).json;
    },
    async opponentsMove() {
      server.advance(1000);
      return (await socket.next(GameOp.MOVE)).json;
    },
    /** Sits each of the items, first with a right answer and then with a wrong one. Gives the points of each. */
    async pointsFor(items: readonly Item[]) {
      const points: unknown[] = [];
      for (const item of items) {
        for (const isRight of [true, false]) {
          // The paper is replaced by one with just this item, so number 0 is open again. Without
          // this, the wrong answer would be refused because the question had already been
          // answered.
          exam.save({ ...attempt(), paper: { items: [item], endsInGame: true } });
          points.push((await answer(0, isRight)).json.score);
        }
      }
      return points;
    },
  };
}

const gobang = (server: Harness) => examinee(server, server.service(GobangGradedExam), gobangAnswer);
const mock = (server: Harness) => examinee(server, server.service(GobangMockExam), gobangAnswer);
const draughts = (server: Harness) => examinee(server, server.service(CheckersExam), checkersAnswer);
/**
 * Shortens a state to the tries left and one status digit per rank: `[4, '21111']` means four
 * tries, status 2 for the first rank listed and 1 for the others. A state without `data` gives an
 * empty string of digits.
 */
const statuses = ({ count, data = [] }: ExamState) => [count, data.map(({ status }) => status).join('')];

test('every shipped question scores for its key, and not for another legal answer', async () => {
  const server = await testServer();
  // Theory rows pass through `theoryItem`, as they do in a real paper, while positions are stored
  // as items already.
  const stones: GobangItem[] = GOBANG_EXAM_RANKS.flatMap((rank) => [
    ...THEORY[rank].map(theoryItem),
    ...(GOBANG_POSITIONS[rank] ?? []),
  ]);
  const men: CheckersItem[] = CHECKERS_EXAM_RANKS.flatMap((rank) => CHECKERS_POSITIONS[rank] ?? []);
  const [one, other] = [await mock(server), await draughts(server)];
  await one.begin(10);
  await other.begin(15);
  // A hundred gobang questions, each sat right and then wrong, give 200 scores that alternate 10
  // and 0. The count is fixed here, so adding or removing a question means changing it.
  expect(await one.pointsFor(stones)).toEqual(Array(100).fill([10, 0]).flat());
  expect(await other.pointsFor(men)).toEqual(Array(80).fill([10, 0]).flat());
}, 60_000);

test('the tasks mean what they say', () => {
  for (const item of Object.values(GOBANG_POSITIONS)
    .flat()
    .filter(({ task }) => task === 'five')) {
    const key = readGobangMove(gobangAnswer(item)) ?? expect.unreachable();
    // The referee's own `endingOf` confirms the key, so this doesn't depend on `meetsTask` being
    // right about itself.
    expect(endingOf(stonesOf(item.moves), key, GobangRule.competition)).toEqual({ winner: key.color, reason: 'five' });
  }
  const [fourThree, doubleFour] = [
    stonesOf('eh dh fh kk gh dk hf kd hg dd'),
    stonesOf('eh dh fh hd gh kk he dk hf kd hg dd'),
  ];
  // At the centre, black extends eh, fh, gh to a four and hf, hg to a three. One point to the
  // side, the four remains but the column gains nothing, so the task isn't met.
  expect([CENTRE_POINT, { x: 8, y: 7 }].map((pt) => meetsTask('fourThree', fourThree, pt))).toEqual([true, false]);
  // Here the centre would complete two fours at once, which is a foul for black. The `foul` task
  // is met by the neighbouring point that avoids it, not by the fouling move.
  expect([CENTRE_POINT, { x: 8, y: 7 }].map((pt) => meetsTask('foul', doubleFour, pt))).toEqual([false, true]);

  const keysOf = (...args: Parameters<typeof rightMoves>) => rightMoves(...args).map(({ cmd }) => cmd);
  // The man on 36 could take one piece, on 31, but 32 takes both 28 and 19. The rule of taking the
  // most leaves only the longer capture.
  expect(keysOf('capture', 'W:W32,36:B28,19,31')).toEqual(['32x23x14']);
  // Black's 23 threatens to jump over 28 and land on 32. White can move 28 away or fill 32, and
  // both answers count.
  expect(keysOf('rescue', 'W:W28,38,50:B23,19')).toEqual(['28-22', '38-32']);
});

test('the diagrams about fouls agree with the referee', () => {
  // The keys are the option texts of the questions. A four-three is no foul, so it stands for a
  // successful move.
  const verdicts = {
    三三禁手: FoulVerdict.three_t,
    四四禁手: FoulVerdict.four_f,
    长连禁手: FoulVerdict.cl,
    四三: FoulVerdict.success,
  };
  const asked = Object.values(THEORY)
    .flat()
    .filter(([text]) => text.includes('若下在天元'));
  // The right option is written first in the theory table, so the text before the first bar is the
  // expected verdict. A text without an entry in `verdicts` gives undefined and fails the
  // comparison.
  expect(asked.map(([, , diagram = '']) => judgeFoul(stonesOf(diagram), CENTRE_POINT))).toEqual(
    asked.map(([, options]) => Reflect.get(verdicts, options.split('|')[0] ?? '')),
  );
});

test('tries are priced at the pay request and delivered once; a code counts once', async () => {
  const server = await testServer();
  const me = server.login();
  const tip = () => me.send('GET', 'api/gobang/examine/tip', { rank: 10 });
  expect(await tip()).toMatchObject({ msg: '请先填写考生信息' });
  register(server, me.playerId, GameKind.gobang);
  expect(await tip()).toMatchObject({ code: NO_TRIES });

  // This first order is never paid. It is there to show up with status 6 at the end of the list.
  await me.post('api/gobang/examine/order');
  const { orderNo } = await me.post<TriesOrder>('api/gobang/examine/order');
  const pay = (cardNum: number) =>
    me.get<{ orderString: string }>('api/gobang/examine/pay', { orderNo, payType: 0, cardNum });
  const settle = ({ orderString }: { orderString: string }) =>
    fetch(`${server.url}/local/pay/settle`, { method: 'POST', body: orderString });
  // Both requests are for the same order, and the second one sets its quantity and price anew.
  // Settling the first payment string must therefore leave the order unpaid.
  const [cheap, dear] = [await pay(1), await pay(3)];
  await settle(cheap);
  expect(await me.send('GET', 'api/gobang/examine/order/detail', { orderNo })).toMatchObject({ msg: '订单尚未支付' });
  await settle(dear);
  // The same payment is reported twice on purpose; the count of tries at the end shows that it was
  // delivered once.
  await settle(dear);
  server.advance(16 * MINUTE);
  expect(await me.get('api/gobang/examine/order/list')).toMatchObject({
    list: [{ status: 2, quantity: 3, orderAmount: 180 }, { status: 6 }],
  });

  const exchange = async (cipher: string) =>
    (await me.send('POST', 'api/gobang/examine/card/exchange', { cipher })).msg;
  // The lower-case spelling goes first, so the second call also proves that letter case doesn't
  // make a new code. The third is a card of the other game.
  expect([await exchange('wzq2026a'), await exchange('WZQ2026A'), await exchange('TQ2026A')]).toEqual([
    '成功',
    '该激活码已使用',
    '该激活码不适用于本项目',
  ]);
  // Three tries paid for and one from the card make four.
  expect(statuses(await me.get('api/gobang/examine/currentState'))).toEqual([4, '21111']);
});

test('an attempt keeps its try and its answers over a restart, and ends when its time is up', async () => {
  // The restarted server has to find its data on disk, so this test brings a directory of its own
  // and removes it afterwards.
  const dataDir = mkdtempSync(join(tmpdir(), 'exams-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const server = await testServer({ dataDir });
  const { me, begin, answer } = await gobang(server);
  expect(await begin(9)).toMatchObject({ msg: '请先通过之前级别的考核' });
  const { recordId } = (await begin(10)).json;
  await answer(0);
  // The refused second answer must not touch the first one, whose ten points are expected at the
  // end.
  expect(await answer(0, false)).toMatchObject({ msg: '本题已经作答' });
  server.advance(MINUTE);
  await server.restart();

  const back = server.loginAs(me.playerId);
  const socket = await SocketClient.loggedIn(server, back);
  // The one body serves several operations: beginning needs `rank` and asking for a question needs
  // `num`.
  const ask = (op: GameOp) =>
    socket.ask(op, { kind: GameKind.gobang_exam, groupId: String(recordId), body: { rank: 10, num: 1 } });
  // The running attempt hasn't cost its try yet: the count is still 10 here and drops to 9 once
  // the attempt is over.
  expect(statuses(await back.get('api/gobang/examine/currentState'))).toEqual([10, '21111']);
  expect(server.service(Unfinished).of(me.playerId)).toEqual({ type: GameKind.gobang_exam, rank: 10 });
  // Beginning again resumes the same record at question 1, as 0 is answered. The total of 8 is
  // seven questions and the game.
  expect((await ask(GameOp.EXAM_BEGIN)).json).toMatchObject({ recordId, num: 1, total: 8 });
  expect((await ask(GameOp.EXAM_QUESTION)).json).not.toHaveProperty('answer');

  // One minute had gone before the restart, so thirty more pass the deadline, which was fixed when
  // the paper was issued.
  server.advance(30 * MINUTE);
  expect((await socket.next(GameOp.EXAM_END)).json).toEqual({ adopt: 0, rank: 10, score: 10 });
  expect(await ask(GameOp.EXAM_RECONNECTION)).toMatchObject({ code: GameRespCode.EXAM_OVER });
  expect(await back.get('api/player/examine/end/info', { recordId: Number(recordId), gameType: 701 })).toMatchObject({
    state: 2,
    score: 10,
  });
  expect(statuses(await back.get('api/gobang/examine/currentState'))).toEqual([9, '41111']);
});

test('a won gobang game gives thirty points, and the certificate goes with the account', async () => {
  const server = await testServer();
  const { me, begin, ask, attempt, answerAll, opponentsMove, end } = await gobang(server);
  await begin(10);
  // Four of seven questions are right, which makes 40 points; the 30 for a won game then reach the
  // pass mark of 70 exactly.
  await answerAll(3);
  await ask(GameOp.EXAM_CREATE_AI);
  // The house engine plays black for the examinee, under the rule without fouls that applies to
  // rank 10. `stones` is taken before the move is sent, so `endingOf` judges the new stone against
  // the position before it. A winning move has to leave the loop, because no reply follows it.
  for (;;) {
    const stones = attempt().paper.game?.plays ?? [];
    const color = GobangColor.BLACK;
    const pt = gobangOpponent({ stones, color, rule: GobangRule.public, level: 4 }, HOUSE_ENV) ?? CENTRE_POINT;
    await ask(GameOp.MOVE, { cmd: encodeGobangMove(color, pt) });
    if (endingOf(stones, { pt, color }, GobangRule.public)) break;
    await opponentsMove();
  }
  expect(await end(2000)).toEqual({ adopt: 1, rank: 10, score: 70 });
  expect(statuses(await me.get('api/gobang/examine/currentState'))).toEqual([9, '32111']);

  const address = await me.get<string>('api/examine/call/certificate/download', { rank: 10, type: 7 });
  expect(await (await fetch(server.url + address)).text()).toContain('林青山');
  // Fires the hook of a deleted account directly. The certificate's picture and the examinee's
  // details must both be gone afterwards.
  server.service(Players).deleted.fire(me.playerId);
  expect(server.service(Pictures).find(address.split('/').at(-1) ?? '')).toBeUndefined();
  expect(await me.post('api/org/user/info', { type: 7 })).toBeNull();
}, 60_000);

test('a top gobang group opens by the competition rule, without a swap', async () => {
  const { begin, ask, opponentsMove } = await mock(await testServer());
  // The invitation opens all ranks of the mock exam, so rank 6 needs no earlier passes.
  await begin(6);
  expect((await ask(GameOp.EXAM_CREATE_AI)).json).toMatchObject({ gr: 1, b: expect.stringContaining('BH[0]') });
  expect(await ask(GameOp.MOVE, { cmd: 'play black aa' })).toMatchObject({ msg: '请在方框内落子' });
  // The examinee places all three opening stones, the white one included, and then declares how
  // many fifth moves will be offered.
  for (const cmd of ['play black hh', 'play white ih', 'play black if']) await ask(GameOp.MOVE, { cmd });
  await ask(GameOp.HIT_COUNT, { hitCount: 2 });
  // The fourth stone belongs to the house, so the examinee may not place it, although white's
  // second stone was theirs.
  expect(await ask(GameOp.MOVE, { cmd: 'play white aa' })).toMatchObject({ msg: '还没轮到您走棋' });
  expect(await opponentsMove()).toMatchObject({ s: 4 });
  expect(await ask(GameOp.HIT_POINT, { dotPosition: 'cc' })).toMatchObject({ msg: '请打2子' });
  await ask(GameOp.HIT_POINT, { dotPosition: 'cc,bd' });
  // Two messages follow in this order: the house keeps one of the offered points as black's fifth
  // stone, and then plays the sixth as white.
  expect([await opponentsMove(), await opponentsMove()]).toMatchObject([{ s: 5, cmd: 'play black bd' }, { s: 6 }]);
});

/** A beginner who looks one move ahead, leaves nothing hanging and stays near home. */
function careful({ game }: FCheckersPlayControl): string | undefined {
  const moves = game.getCKMoves().reverse();
  const isSafe = ({ ckmove }: ck_move) => {
    game.do_move(ckmove);
    // Captures are compulsory, so looking at one reply is enough: if it captures nothing, no
    // capture is possible.
    const [reply] = game.getCKMoves();
    game.undo_move(ckmove);
    return !reply?.captured;
  };
  // When every move hangs something, the first of the reversed list is played; with no moves at
  // all the result is undefined.
  return (moves.find(isSafe) ?? moves[0])?.cmd;
}

test('draughts: the pass mark, the wait between levels, and the game of a top level', async () => {
  const server = await testServer();
  const { me, begin, ask, attempt, answerAll, opponentsMove, end } = await draughts(server);
  // Three wrong answers fail and two pass, which pins the mark between them. The failed try comes
  // first so that the pass leads on to rank 14.
  for (const [wrong, adopt] of [
    [3, 0],
    [2, 1],
  ]) {
    await begin(15);
    await answerAll(wrong);
    expect(await end(2000)).toMatchObject({ adopt });
  }
  expect(await me.get('api/checkers/examine/records')).toMatchObject({
    list: [{ examineType: 1 }, { examineType: 0 }],
  });
  expect((await begin(14)).msg).toContain('还需等待7天');
  server.advance(7 * DAY);
  await begin(14);
  await answerAll();
  // Seven days go by here at once, which lets the exam end and also covers the wait before rank
  // 13.
  await end(7 * DAY);

  const playGame = async (choose: (control: FCheckersPlayControl) => string | undefined) => {
    expect((await begin(13)).json).toMatchObject({ aiStatus: 1, total: 10 });
    await answerAll(1);
    await ask(GameOp.EXAM_CREATE_AI);
    // Once the game has started the questions are closed, even one that was answered wrongly.
    expect(await ask(GameOp.EXAM_MOVE, { num: 0, submitAnswer: '32-28' })).toMatchObject({ msg: '实战已经开始' });
    // `s` is the number of the move being made, so the first must be 1. The two refused moves
    // leave the game untouched, and the loop below starts from the opening position.
    expect(await ask(GameOp.MOVE, { cmd: '32-28', s: 3 })).toMatchObject({ code: GameRespCode.OUT_OF_STEP });
    expect(await ask(GameOp.MOVE, { cmd: '32-23', s: 1 })).toMatchObject({ msg: '非法走棋' });
    while (server.service(CheckersExam).running(me.playerId)) {
      const moves = attempt().paper.game?.moves ?? [];
      // The position is rebuilt from the stored moves on each turn, so the chooser sees the
      // server's game and not a copy that could drift.
      const echo = await ask(GameOp.MOVE, { cmd: choose(new FCheckersPlayControl({}, moves)), s: moves.length + 1 });
      // With a precision of -2, `closeTo` accepts a clock less than 50 away from 600.
      expect(echo).toMatchObject({ from_id: me.playerId, json: { t: expect.closeTo(600, -2) } });
      await opponentsMove();
    }
    return end(2000);
  };
  // Nine questions with one miss give 80 either way. Playing the first legal move adds nothing and
  // fails, while the careful player earns ten more and passes.
  expect(await playGame((control) => control.getMoves()[0]?.cmd)).toMatchObject({ adopt: 0, score: 80 });
  expect(await playGame(careful)).toMatchObject({ adopt: 1, score: 90 });
});

test('an exam that was left running does not hide a game', async () => {
  const server = await testServer();
  const { first } = await pairUp(server);
  await first.api.post('api/gobang/simulation/invite', { code: 'MONI2026' });
  await first.socket.ask(GameOp.EXAM_BEGIN, { kind: GameKind.gobang_simulation, body: { rank: 10 } });
  // Both a game and an exam are open now, and the game is reported. The exam only shows once the
  // game has been resigned.
  expect(await first.api.get('api/game/getGaming')).toMatchObject({ gameId: first.gameId });
  await first.send(GameOp.RESIGN);
  expect(await first.api.get('api/game/getGaming')).toEqual({ type: GameKind.gobang_simulation, rank: 10 });
});
