/*
 * Browser tests of graded and mock exams for gobang and draughts, from registration and payment to
 * certificates. Each exam is solved with the paper the server holds for the running attempt, so
 * the attempt must have begun before its items are read. Waiting is done by moving the clock in
 * small steps until the page shows what is expected. Longer preconditions, such as earlier levels
 * or a certificate, are written straight into the server's services, and the page then has to
 * reload or reconnect to see them.
 */
import { pointName } from '#play/stones/position.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { readGobangMove } from '#rules/gobang/play.ts';
import { DAY } from '#server/calendar.ts';
import { Certificates } from '#server/exams/certificates.ts';
import { CheckersExam, type CheckersItem } from '#server/exams/checkers/exam.ts';
import { GobangGradedExam, type GobangItem, GobangMockExam } from '#server/exams/gobang/exam.ts';
import { checkersAnswer, gobangAnswer, register } from '#server/exams/testing/keys.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { expectOwnTurn, tapPoints } from '../support/board-game.ts';
import { formOf } from '../support/forms.ts';
import { confirm, inGobangHall, place, stoneAt, takenPoints } from '../support/gobang.ts';
import { answerSheet } from '../support/pay-sheet.ts';
import { expectToast, online } from '../support/steps.ts';
import { atLobby, findWayOut, outwaitingExams } from '../support/way-out.ts';

type Advance = (ms: number) => Promise<void>;

// Whole exams are played through the page, which takes longer than an ordinary test.
test.setTimeout(120_000);

/** Moves time on until the check passes. */
function until(advance: Advance, check: () => Promise<unknown>): Promise<void> {
  // The zero interval repeats without real waiting; each round moves the clock by 700 ms instead.
  // A check answering 0 or false counts as not yet.
  return expect(async () => {
    await advance(700);
    expect(await check()).toBeTruthy();
  }).toPass({ intervals: [0] });
}

const shown = (me: Player, advance: Advance, text: string) => until(advance, () => me.text(text).count());

/**
 * Handles both kinds of question: an answer that reads as a move is placed on the board, any other
 * is the letter of an option. The index starts at 0 while the page counts from 1, so item 3 waits
 * for question 4.
 */
async function answerGobang(me: Player, advance: Advance, item: GobangItem, num: number): Promise<void> {
  await shown(me, advance, `五子棋考核第${num + 1}/8题`);
  const answer = gobangAnswer(item);
  const stone = readGobangMove(answer);
  if (stone) return place(me, pointName(stone.pt, 15));
  // The letter's place in 'ABCD' is the option's index: 'C' gives 2, the third button.
  await me.control('btn_option').nth('ABCD'.indexOf(answer)).click();
  // The first tap hands in the answer and reveals the verdict, the second moves on to the next
  // question.
  await me.tap('btn_theory');
  await expect(me.control('btn_option').and(me.page.locator('[aria-pressed="true"]')).getByLabel('正确')).toBeVisible();
  await me.tap('btn_theory');
}

/** Plays along the edge until the opponent has made five. */
async function loseGobang(me: Player, advance: Advance, result: string): Promise<void> {
  const isOver = () => me.screen(result).count();
  const isOpen = async () => (await me.control('img_board').getAttribute('data-can-move')) === 'true';
  // The points lie on the border, at least three apart, so the player's own stones never form a
  // row and the opponent is free to win.
  for (const point of 'A1 P15 A15 P1 D1 M15 A12 P4 G1 J15 A9 P7 K1 F15 A6 P10'.split(' ')) {
    // Waits for the player's turn or the end of the game; waiting for the turn alone would hang
    // once the opponent has won.
    await until(advance, async () => (await isOpen()) || isOver());
    // The result follows a winning stone after a pause.
    await advance(1600);
    await me.settle();
    if (await isOver()) return;
    // A point the opponent already holds is skipped, since a stone could not be placed there.
    if (!(await takenPoints(me)).includes(point)) await place(me, point);
  }
}

/** Answers whether there was a choice of paths. */
async function answerDraughts(me: Player, item: CheckersItem): Promise<boolean> {
  const cmd = checkersAnswer(item);
  // Keeps only the start and end squares: '32-28' becomes '32 28', and '32x23x14' becomes '32 14',
  // because the greedy part swallows the squares between.
  const ends = (text: string) => text.replace(/[-x](.*x)?/, ' ');
  // Collects the legal moves that share both ends with the answer. With two or more, tapping the
  // ends is ambiguous and the page asks for the path.
  const routes = new FCheckersPlayControl({ fen: item.fen, isExam: true })
    .getMoves()
    .filter((move) => ends(move.cmd) === ends(cmd));
  await expectOwnTurn(me);
  await tapPoints(me, ...ends(cmd).split(' '));
  if (routes.length < 2) return false;
  // Picks the path by its full notation, where the squares in between tell it from the others.
  await me.page.getByRole('radio', { name: cmd, exact: true }).click();
  await me.control('more_select').getByTestId('btn_confirm').click();
  return true;
}

test('a first gobang exam, from buying tries to the posted certificate', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  const me = await inGobangHall(newPlayer({ phone: { os: 'android' } }));
  await me.tap('btn_exam');
  await me.tap('btn_buy');
  await me.tap('btn_add');
  // The price of two tries, which appear as remaining once registration is complete.
  await expect(me.control('label_text')).toHaveText('120.00元');
  await me.tap('btn_right');
  await answerSheet(me, '确认支付');
  await expectToast(me, '购买成功!');

  await me.tap('box_exam');
  await me.tap('box_level11');
  const contact = formOf(me, 'UIExamContact');
  const search = formOf(me, 'FindOrganization');
  await contact.fill({ input_name: '林青山', input_phone: '13812345678', input_id: '330102201403071234' });
  await contact.tap('input_school');
  await expect(search.control('btn_organisation')).toHaveCount(460);
  // The tab has to scroll the long list to the names whose pinyin begins with G, so being in the
  // viewport is checked and not mere presence.
  await search.screen.getByRole('tab', { name: 'G' }).click();
  await expect(me.text('观澜小学')).toBeInViewport();
  await search.fill({ input_find: '听雨实验' });
  await search.tap('btn_find');
  await expect(search.control('btn_organisation')).toHaveCount(2);
  await me.text('听雨实验小学').click();
  // Applying with no school chosen is refused with a message, and the form keeps its other
  // entries.
  await contact.tapFor('btn_apply', '请选择所属单位');
  await contact.tap('input_mechanism');
  await search.tap('btn_other');
  await me.tap('cb_none');
  await me.tap('btn_confirm');
  await contact.tap('btn_apply');
  await expect(contact.screen).not.toBeAttached();
  // Asks the server what was stored: declaring no training organisation is saved as '无', and the
  // province is filled in without having been typed.
  expect(await me.api.post('api/org/user/info', { type: 7 })).toMatchObject({ province: '浙江省', trainOrgName: '无' });

  await expect(me.text('剩余考核次数：2')).toBeVisible();
  await me.tap('box_level11');
  await expect(me.text('五子棋定级组等级考核即将开始')).toBeVisible();
  await me.tap('btn_right');
  await expect(me.control('btn_theory')).toBeVisible();
  await shot('exam-theory', me);
  // Read only after the first question is visible, when the attempt exists on the server.
  const items = server.service(GobangGradedExam).running(me.playerId)?.paper.items ?? [];
  for (const [num, item] of items.entries()) {
    await answerGobang(me, advance, item, num);
    // After the fourth question the page is reloaded, and the exam must go on with the fifth.
    if (num !== 3) continue;
    await shot('exam-move', me);
    await me.page.reload();
    await me.page.getByRole('button', { name: '进入对局' }).click();
  }
  await shown(me, advance, '五子棋考核第8/8题');
  // The last question is a whole game. It is lost on purpose, and the right answers before it are
  // still enough to pass.
  await loseGobang(me, advance, 'GoBangExamOver');
  await expect(me.text('太棒啦！')).toBeVisible();

  await me.tap('btn_certificate');
  await expect(me.control('box_certificate')).toContainText('林青山');
  await formOf(me, 'CertificateCom').tapFor('btn_download', '保存图片成功');
  await me.tap('btn_apply');
  await me.tap('cb_cn');
  await me.tap('btn_pay');
  const delivery = formOf(me, 'ApplyInformation');
  await delivery.fill({ input_name: '林青山', input_phone: '13812345678', input_address: '听雨巷8号' });
  await delivery.tap('btn_apply');
  await formOf(me, 'ApplyPay').tap('btn_pay');
  await answerSheet(me, '确认支付');
  await expect(me.control('box_success')).toBeVisible();
  await me.tap('btn_done');
  await me.tap('btn_leave');

  await inGobangHall(me);
  await me.tap('btn_exam');
  await me.tap('box_find');
  await expect(me.text('定级组证书')).toBeVisible();
  await me.tap('btn_history');
  await expect(me.control('box_record')).toContainText('办理中');
  await formOf(me, 'ApplyCertificateRecord').tap('btn_back');
  // Five minutes on the server take the order from being processed to posted; the record is
  // reopened to show it.
  server.advance(5 * 60_000);
  await me.tap('btn_history');
  await expect(me.control('box_record')).toContainText('已邮寄');
  await shot('exam-applications', me);
  await me.tap('btn_express');
  await expect(me.text('青鸟速递')).toBeVisible();
});

test('an invite code opens the mock exam, whose top group begins by the opening rule', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  const me = await inGobangHall(newPlayer());
  // Registers directly on the server, as the contact form is covered by the test before.
  register(server, me.playerId, GameKind.gobang);
  await me.tap('btn_exam');
  await me.tap('box_simulation');
  await me.tap('box_level7');
  // The 7级组 mock is closed to someone without the 10级组 exam, and the invite code is what opens it.
  await expect(me.text('请先参加10级组考核后 再来参加本次模拟考核')).toBeVisible();
  await me.tap('btn_agree');
  await me.tap('btn_invite_code');
  const invite = formOf(me, 'GoBangExamInviteCode');
  await invite.fill({ input_text: 'MONI2026' });
  await invite.tapFor('btn_right', '兑换成功');
  await invite.tap('btn_left');
  await formOf(me, 'GoBangsimulationHall').tap('btn_back');
  await me.tap('box_simulation');
  await me.tap('box_level7');
  await me.tap('btn_right');

  await expect(me.control('btn_theory')).toBeVisible();
  const items = server.service(GobangMockExam).running(me.playerId)?.paper.items ?? [];
  for (const [num, item] of items.entries()) await answerGobang(me, advance, item, num);
  await shown(me, advance, '五子棋考核第8/8题');
  // The three opening stones are all placed by the player, alternating in colour, so the middle
  // one on J8 is white.
  for (const point of ['H8', 'J8', 'J10']) await place(me, point);
  await expect(stoneAt(me, 'J8', 'white')).toBeAttached();
  await expect(me.screen('GoBangHitCount')).toBeAttached();
  await me.page.keyboard.press('Escape');
  await me.tap('btn_confirm');
  // The opening rule asks for two alternative fifth stones, so C13 and B12 are both offered. B12
  // is then found on the board as the black stone.
  await expectToast(me, '请打2子');
  await confirm(me, 'C13');
  await shot('exam-opening', me);
  await confirm(me, 'B12');
  await expect(stoneAt(me, 'B12', 'black')).toBeAttached();
  await loseGobang(me, advance, 'GoBangSimulationOver');
  await expect(me.text('本次考核成绩：')).toBeVisible();

  await me.page.keyboard.press('Escape');
  await expect(me.screen('GoBangExamGame')).not.toBeAttached();
  await me.tap('btn_exam_history');
  await expect(me.control('box_record')).toContainText('7级组');
  await shot('exam-history', me);
});

test('a draughts exam through a cut connection, and the game of a top level', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  const me = await newPlayer({ sample: 'CheckersExamHall' });
  const exam = server.service(CheckersExam);
  register(server, me.playerId, GameKind.checkers);
  await me.tap('img_fifteen');
  await me.tap('btn_change');
  const codes = formOf(me, 'UIExchangeCode');
  await codes.fill({ input_code: 'TQ2026B' });
  await codes.tapFor('btn_bottom', '兑换成功');
  await expect(me.text('剩余考核次数：3')).toBeVisible();
  await me.tap('btn_exchange_history');
  await expect(me.control('box_record')).toContainText('TQ2026B');
  await shot('exam-codes', me);
  await formOf(me, 'ExamHistory').tap('btn_back');

  await me.tap('img_fifteen');
  await me.tap('btn_right');
  await expect(me.text('第1/10题')).toBeVisible();
  await shot('exam-draughts', me);
  const hadChoice: boolean[] = [];
  for (const [num, item] of (exam.running(me.playerId)?.paper.items ?? []).entries()) {
    await shown(me, advance, `第${num + 1}/10题`);
    hadChoice.push(await answerDraughts(me, item));
    // Waits until the server has recorded the answer, so that cutting the connection below cannot
    // overtake it.
    await expect.poll(() => exam.of(me.playerId)[0]?.paper.items[num]?.answer).toBeTruthy();
    if (num !== 1) continue;
    await server.control('socket/drop', { playerId: me.playerId });
    await online(server, me);
  }
  // At least one question must have offered several paths, or the path dialog would have gone
  // unused without notice.
  expect(hadChoice).toContain(true);
  await shown(me, advance, '国际跳棋15级考核成功');
  await me.tap('btn_leave');
  await expect(me.control('label_fifteen_type')).toHaveText('已通过');

  // The levels between, their waits, and the top level's questions are taken as done.
  for (const passed of exam.of(me.playerId)) {
    const result = { score: 100, passed: true, endTime: passed.createTime - 7 * DAY };
    // Rank 15 keeps its record id and is overwritten, while rank 14 is added under an id of its
    // own. Both end seven days before the original attempt, which puts the waiting time behind
    // them.
    for (const rank of [15, 14]) exam.save({ ...passed, recordId: rank === 15 ? passed.recordId : 99, rank, result });
  }
  await me.page.reload();
  await me.tap('img_thirteen');
  await me.tap('btn_right');
  await expect(me.text('第1/10题')).toBeVisible();
  // Takes the newest attempt, the one just begun, and marks all its questions as answered
  // correctly. The page learns of this only by reconnecting, which is why the connection is
  // dropped next.
  for (const attempt of exam.of(me.playerId).slice(-1)) {
    for (const item of attempt.paper.items) item.answer = { text: checkersAnswer(item), isRight: true };
    exam.save(attempt);
  }
  await server.control('socket/drop', { playerId: me.playerId });
  await online(server, me);
  await shown(me, advance, '在10回合内丢兵少于5即为胜');
  await expectOwnTurn(me);
  // One quiet move is enough to complete a round, and with nothing captured both sides still count
  // 20.
  await tapPoints(me, '32', '28');
  await shown(me, advance, '回合：1');
  await expectOwnTurn(me);
  await expect(me.control('label_count')).toHaveText('当前兵数 ｜ 白方:20 — 黑方:20');
  await shot('exam-draughts-game', me);
});

test('a paper certificate is not ordered before its region is known', async ({ newPlayer, server, allowProblem }) => {
  allowProblem(/city-data|ERR_FAILED/);
  const me = await newPlayer({
    sample: 'ApplyInformation',
    // The route has to be in place before the page loads, since the region data may be requested
    // on opening. Two failures cover the load and one repeat.
    prepare: (page) => page.route('**/city-data*', (route) => route.abort(), { times: 2 }),
  });
  const { playerId } = me;
  register(server, playerId, GameKind.gobang);
  // The order form needs a certificate to order, so one is awarded without sitting an exam.
  server.service(Certificates).award({ playerId, game: GameKind.gobang, rank: 10, level: '定级组' });
  const delivery = formOf(me, 'ApplyInformation');
  await delivery.fill({ input_name: '林青山', input_phone: '13812345678', input_address: '听雨巷8号' });
  await delivery.tapFor('btn_apply', '地区加载失败，请重试');
  // Starts listening before the tap and is awaited after it; listening afterwards could miss the
  // request.
  const order = me.page.waitForRequest('**/api/examine/call/certificate');
  await delivery.tap('btn_apply');
  // The typed street is sent with province, city and district in front, which is why the order had
  // to wait for the region.
  expect((await order).postDataJSON()).toMatchObject({ address: '浙江省-杭州市-上城区-听雨巷8号' });
  await expect(me.screen('ApplyPay')).toBeAttached();
});

for (const sample of ['GoBangExamGame', 'CheckersExamGame'] as const) {
  test(`${sample} lets go of an idle player once its time is up`, async ({ newPlayer, stage, server }) => {
    // The clock stands still until the test moves it, so the question cannot run out while the
    // page is being checked.
    const me = await newPlayer({ sample, stillClock: true });
    await expect(me.control('label_question')).toBeVisible();
    // Nothing is answered here: time is moved on instead, and the player must be able to get back
    // to the lobby.
    expect(await findWayOut(me.page, outwaitingExams(me.page, stage, server), atLobby)).toBe(true);
  });
}
