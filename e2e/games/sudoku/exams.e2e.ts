/*
 * Takes sudoku exams from registration or payment to the certificate, along with the reviews of
 * ranks that players claim. The right digits are worked out from the paper that the server holds
 * for the running exam, so a question can only be filled once the sitting has begun. The shared
 * helpers fill questions, hand in and resume after a reload. Time is moved forward where a review
 * or the start of an exam has to come due, and other reviews are decided through the server's
 * control calls.
 */
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { EGong } from '#protocol/sudoku-kinds.ts';
import { GradedExam } from '#server/exams/sudoku/graded.ts';
import { LevelExam } from '#server/exams/sudoku/level.ts';
import { MockExam } from '#server/exams/sudoku/mock.ts';
import type { SudokuExam } from '#server/exams/sudoku/sitting.ts';
import { register } from '#server/exams/testing/keys.ts';
import { REVIEW_MS } from '#server/review.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import { expect, type Player, test } from '../../fixtures.ts';
import { formOf } from '../../support/forms.ts';
import { Link } from '../../support/network/link.ts';
import { answerSheet } from '../../support/pay-sheet.ts';
import { expectToast } from '../../support/steps.ts';
import { cellOf, enterSudokuHall } from '../../support/sudoku.ts';

const GAME = 'SudoExamGame';
/**
 * The same name and identity number serve every form that asks who holds the certificate.
 */
const HOLDER = { input_name: '林青山', input_idcard: '330102201403071234' };

// These runs cross many screens, and a single wait for a question may already take 20 seconds.
test.setTimeout(120_000);

/**
 * Numbers count from 1 as on the screen, while keyOf counts from 0: question 1 is num 0.
 */
const expectQuestion = (me: Player, number: number) =>
  expect(me.screen(GAME)).toContainText(`（第${number}/3题）`, { timeout: 20_000 });
/**
 * An entry starts with its digit, so by default the first character is what the cell must show.
 * Pass an empty string for a cell that has to be blank.
 */
const expectCell = (me: Player, cmd: string, digit: string | RegExp = cmd.charAt(0)) =>
  expect(cellOf(me, cmd, GAME)).toHaveText(digit);

/**
 * Reads the question from the sitting on the server and returns its right entries. The sitting
 * must be running: without one, subject, gong and specialMode are all undefined.
 */
function keyOf(me: Player, exam: SudokuExam, num: number): string[] {
  const { subject, gong, specialMode } = exam.running(me.playerId)?.paper.questions[num] ?? {};
  return answerKey(subject, gong, specialMode).right;
}

async function fill(me: Player, entries: readonly string[]): Promise<void> {
  // The cell is chosen before the digit, and the digit's button is named after the first character
  // of the entry.
  for (const cmd of entries) {
    await me.press(cellOf(me, cmd, GAME));
    await me.tap(`opt_${cmd.charAt(0)}`);
  }
}

/**
 * Expects a pass, so enough right answers must be in place before it is called.
 */
async function handIn(me: Player): Promise<void> {
  await me.tap('btn_submit');
  await expect(me.text('是否确认提交？')).toBeVisible();
  await me.tap('btn_agree');
  await expect(me.screen('SudoExamOver')).toContainText('已通过');
}

/** Two of the three questions are enough. */
async function pass(me: Player, exam: SudokuExam): Promise<void> {
  for (const num of [0, 1]) {
    // Waiting for the question keeps digits from landing on the previous one. After the second
    // round btn_next leads to question 3, which is handed in blank.
    await expectQuestion(me, num + 1);
    await fill(me, keyOf(me, exam, num));
    await me.tap('btn_next');
  }
  await handIn(me);
}

/**
 * Comes back through the offer to enter the running game, and expects question 1 whichever
 * question was open before.
 */
async function reloadAndResume(me: Player): Promise<void> {
  await me.page.reload();
  await me.page.getByRole('button', { name: '进入对局' }).click();
  await expectQuestion(me, 1);
}

test.describe('on a server that remembers', () => {
  // The sitting must be stored on disk, or the restart further down would lose it.
  test.use({ onDisk: true });

  test('a mock exam keeps exactly its digits through everything, and is reviewed', async ({
    newPlayer,
    server,
    shot,
    allowProblem,
  }) => {
    // Cutting the link and restarting the server make the browser report connection errors, which
    // are expected in this test.
    allowProblem(/WebSocket|ERR_CONNECTION/);
    // The link has to be attached while the player is prepared, so that it can later break the
    // page's connection on demand.
    const link = new Link(server.url);
    const me = await newPlayer({ record: { goldCoin: 500 }, prepare: link.attach });
    await enterSudokuHall(me);
    await me.tap('btn_simulation');
    await me.tap('btn_rank31');
    await me.tap('btn_type1');
    await expect(me.text('需支付200金币解锁')).toBeVisible();
    // The suite costs 200 of the 500 coins and is marked as bought. The next tap on it starts the
    // exam instead of asking again.
    await formOf(me, 'SudoExamPay').tapFor('btn_agree', '解锁成功');
    await expect(me.control('label_type1')).toHaveText('已购买');
    await me.tap('btn_type1');
    await expectQuestion(me, 1);

    // The entries of the first question meet different fates: one stays, one is erased, one is
    // entered while the connection breaks, and the rest follow after the restart.
    const [kept = '', erased = '', offline = '', ...rest] = keyOf(me, server.service(MockExam), 0);
    await fill(me, [kept, erased]);
    // Acts on the cell filled last, which is the one meant to be erased.
    await me.tap('btn_clear');
    // Leaving the question and returning has it drawn again, so the checks below see what was kept
    // and not just what was typed.
    await me.tap('btn_next');
    await expectQuestion(me, 2);
    await shot('sudoku-exam-question', me);
    await me.tap('btn_previous');
    await expectQuestion(me, 1);
    await expectCell(me, kept);
    await expectCell(me, erased, '');

    // The break is tied to the update message that this digit causes, so the connection fails at
    // the very moment of saving.
    await link.catching(
      'toServer',
      GameOp.SUDO_UPDATE_INFO,
      () => link.cut(),
      () => fill(me, [offline]),
    );
    link.restore();
    const savedMoves = () => server.service(MockExam).running(me.playerId)?.paper.questions[0]?.operation;
    // The server must hold the digit before it restarts. Without this wait the restart could come
    // first, and the check after it would prove nothing.
    await expect.poll(savedMoves, { timeout: 20_000 }).toContain(offline);
    await server.restart();
    await reloadAndResume(me);
    for (const cmd of [kept, offline]) await expectCell(me, cmd);

    // The kept and the offline digit are already in place, so only the others are missing.
    await fill(me, [erased, ...rest]);
    await me.tap('btn_next');
    await expectQuestion(me, 2);
    const second = keyOf(me, server.service(MockExam), 1);
    await fill(me, second);
    const [stray = ''] = second;
    // Puts a wrong digit into a cell that is already right: an entry starting with 5 becomes one
    // starting with 1, and one starting with 1 gets a 2, so the digit always differs. The cell
    // then shows both, and the paper must still pass.
    await fill(me, [stray.replace(/^./, (digit) => (digit === '1' ? '2' : '1'))]);
    await expectCell(me, stray, /^\d{2}$/);
    await me.tap('btn_next');
    await handIn(me);
    await me.page.keyboard.press('Escape');
    await expect(me.screen(GAME)).not.toBeAttached();

    await me.tap('btn_sudoku');
    await me.tap('btn_simulation');
    await me.tap('btn_play_history');
    // The suites count from 0 in the button names, so btn_type1 is recorded as the second one.
    await expect(me.control('box_record')).toContainText('粉一段第2套成功');
    await shot('sudoku-exam-history', me);
    await me.tap('btn_look');
    // A board has as many cells as its side squared.
    await expect(me.screen(GAME).getByTestId(/^cell_/)).toHaveCount(EGong.Four ** 2);
    // The review opens with the first question complete. The last entry of rest was typed last
    // there, so one step back has to remove exactly that digit.
    await expectCell(me, rest.at(-1) ?? '');
    await formOf(me, GAME).tap('btn_left');
    await expectCell(me, rest.at(-1) ?? '', '');
    await shot('sudoku-exam-review', me);
  });
});

test("a certificate's audit opens the yellow suites", async ({ newPlayer, server }) => {
  const me = await newPlayer();
  await enterSudokuHall(me);
  await me.tap('btn_simulation');
  await me.tap('btn_rank2');
  // The second yellow rank stays closed until the first is done, and a certificate is the way
  // round the first.
  await expectToast(me, '请先完成黄一段模拟题');
  await me.tap('btn_rank1');
  const form = formOf(me, 'SudoExamRank');
  await form.fill(HOLDER);
  // Without a photo the application is refused. The same form goes through once one is added.
  await form.tapFor('btn_apply', '请上传证书');
  await form.addPhoto(0);
  await form.tapFor('btn_apply', '提交成功');
  await me.settle();
  await me.tap('btn_rank1');
  await expect(me.page.getByText('您已提交审核')).toBeVisible();
  await me.tap('btn_refuse');
  await formOf(me, 'SimulationHall').tap('btn_back');

  // Moves the server past the review period, so the audit is decided without a control call. The
  // player learns of it when he opens the hall again.
  server.advance(REVIEW_MS);
  await me.tap('btn_simulation');
  await expect(me.page.getByText('恭喜您')).toBeVisible();
  await me.tap('btn_agree');
  await me.tap('btn_rank1');
  await expect(me.control('label_type0')).toHaveText('免费');
});

test('a level exam, from the contact form to the paper certificate', async ({ newPlayer, server, advance, shot }) => {
  const me = await newPlayer({ phone: { os: 'android' } });
  const exams = server.service(LevelExam);
  await enterSudokuHall(me);
  // The first visit asks for contact details. Once these are sent, the same button leads into the
  // exam hall.
  await me.tap('btn_exam_level');
  const contact = formOf(me, 'UIExamContact');
  await contact.fill({ input_name: '林青山', input_phone: '13812345678', input_id: HOLDER.input_idcard });
  await contact.tap('btn_apply');
  await expect(contact.screen).not.toBeAttached();
  await me.tap('btn_exam_level');

  const hall = formOf(me, 'SudoExamLevelHall');
  await hall.tap('btn_buy');
  // One tap raises the purchase to two sittings for 79.8元, which is why two are left after payment
  // and one after registering.
  await me.tap('btn_add');
  await expect(me.control('label_text')).toHaveText('79.8元');
  await me.tap('btn_right');
  await answerSheet(me, '确认支付');
  await expect(me.text('剩余考核次数：2')).toBeVisible();

  // Seven minutes are 420,000 ms. Exams starting sooner are passed over to leave time for the
  // registration below.
  const soonest = server.ctx.clock.now() + 7 * 60_000;
  // At some hours the only open exam of the lowest rank is a free one.
  const [{ name = '', startAt = 0 } = {}] = exams
    .list(me.playerId)
    .filter((exam) => exam.fee > 0 && exam.stage === 1 && exam.startAt > soonest)
    .sort((a, b) => a.rank - b.rank);
  // The locator is evaluated afresh at each use and goes by the exam's name, so it still finds the
  // entry when its label changes from open to registered.
  const entry = hall.control('btn_exam').filter({ hasText: name }).first();
  await entry.filter({ hasText: '预报名' }).click();
  await me.tap('btn_register');
  // Confirming without an exam venue is refused, so one is picked next.
  await formOf(me, 'UISudoExamPot').tapFor('btn_confirm', '请选择所属考级点');
  await me.tap('btn_venues');
  await shot('sudoku-exam-venues', me);
  await me.control('btn_venue').first().click();
  await me.tap('btn_confirm');
  await me.page.getByRole('button', { name: '确定', exact: true }).click();
  await expectToast(me, '报名成功');
  await expect(me.control('btn_register')).toContainText('1次');
  await formOf(me, 'UISudoExamLevelInfo').tap('btn_back');
  await expect(entry).toContainText('已报名');

  // Stops 20 seconds before the start, when the entry opens the waiting screen. The 22 seconds
  // below then carry the player 2 seconds past the start and into the paper.
  server.advance(startAt - server.ctx.clock.now() - 20_000);
  await entry.click();
  await expect(me.control('box_ready')).toBeVisible();
  await shot('sudoku-exam-ready', me);
  await advance(22_000);
  await pass(me, exams);
  await me.tap('btn_leave');
  // Which rank is earned depends on the exam that was found at this hour, so several are accepted.
  await expect(hall.control('label_rank')).toHaveText(/当前段位：(业余|粉带)[一二]段/);
  await hall.tap('btn_certificates');
  await me.tap('btn_certificate');
  await expect(me.control('img_certificate').locator('img')).toBeVisible();
  await shot('sudoku-exam-level-certificate', me);

  // The paper certificate is a separate order, with an address and a payment. It must then be
  // listed as in progress.
  await me.tap('btn_apply');
  const delivery = formOf(me, 'ApplyInformation');
  await delivery.fill({ input_name: '林青山', input_phone: '13812345678', input_address: '听雨巷8号' });
  await delivery.tap('btn_apply');
  await formOf(me, 'ApplyPay').tap('btn_pay');
  await answerSheet(me, '确认支付');
  await me.tap('btn_done');
  await formOf(me, 'SudoExamLevelCertificateList').tap('btn_history');
  await expect(me.control('box_record')).toContainText(/[一二]段.*办理中/);
  await shot('sudoku-certificate-applications', me);
});

test('a rank from elsewhere is refused, uploaded again and held', async ({ newPlayer, server }) => {
  const me = await newPlayer();
  // Registering on the server takes the place of the contact form, so the exam button leads
  // straight to the hall.
  register(server, me.playerId, GameKind.sudoku);
  const [hall, form] = [formOf(me, 'SudoExamLevelHall'), formOf(me, 'SudoExamLevelAuth')];
  // Sends the form and has the claim decided: a reason means refusal, none means approval. The
  // hall is left before the decision and entered again after it, so that it shows the new state.
  const uploadAndReopen = async (reason?: string) => {
    await form.fill(HOLDER);
    await form.tapFor('btn_apply', '请上传证书');
    await form.tap('cb_outside');
    await form.tap('box_rank');
    await me.page.getByRole('option', { name: '黄带一段' }).click();
    await form.addPhoto(0);
    await form.tapFor('btn_apply', '提交成功');
    await hall.tap('btn_back');
    await server.control('review-sudoku-rank', { playerId: me.playerId, reason });
    await me.tap('btn_exam_level');
  };
  // Used before the first upload and after the refusal. In both cases no rank may have been
  // granted yet.
  const tapAuth = async () => {
    await expect(hall.control('label_rank')).toHaveText('当前段位：无等级');
    await me.settle();
    await hall.tap('btn_auth');
  };
  await enterSudokuHall(me);
  await me.tap('btn_exam_level');
  await tapAuth();
  await uploadAndReopen('照片不清晰');
  await tapAuth();
  await expect(me.control('label_reason')).toHaveText('原因：照片不清晰');
  // Leads from the reason for the refusal back to the form, which is then filled in completely
  // again.
  await me.tap('btn_action');
  await uploadAndReopen();
  await expect(hall.control('label_rank')).toHaveText('当前段位：黄带一段');
});

test('a graded exam is paid once, resumed from the lobby, and its certificate saved', async ({ newPlayer, server }) => {
  const me = await newPlayer({ sample: 'SudoExamHall', phone: { os: 'android' } });
  await me.tap('btn_type0');
  await expect(me.text('考核需支付30元')).toBeVisible();
  await me.tap('btn_agree');
  await answerSheet(me, '确认支付');
  // Leaves without starting. The next tap on the same exam has to offer the start and no longer
  // ask for the 30元, which shows that the payment was kept.
  await me.tap('btn_left');
  await me.settle();
  await me.tap('btn_type0');
  await expect(me.text('粉一段考核即将开始')).toBeVisible();
  await expect(me.text('考核时间：15分钟，共3题')).toBeVisible();
  await me.tap('btn_right');
  await expectQuestion(me, 1);

  await me.page.reload();
  await me.page.getByRole('button', { name: '进入对局' }).click();
  // The resumed exam stands at question 1, which is where pass begins.
  await pass(me, server.service(GradedExam));
  await me.tap('btn_certificate');
  await expect(me.control('box_certificate')).toContainText('粉一段');
  await expect(me.screen(GAME)).not.toBeAttached();
  await formOf(me, 'Certificate').tapFor('btn_save', '下载成功!');
});

test('a browser downloads the certificate that it has drawn', async ({ newPlayer }) => {
  const me = await newPlayer({ sample: 'Certificate' });
  // The wait is set up before the tap, since a download that starts earlier would be missed.
  const download = me.page.waitForEvent('download');
  await me.tap('btn_save');
  expect((await download).suggestedFilename()).toMatch(/^林青山粉一段\d+/);
});

test('a player becomes an athlete, and is refused a change of rank', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer();
  const chooseRank = async (rank: string) => {
    await me.tap('box_rank');
    await me.page.getByRole('option', { name: rank }).click();
  };
  const result = formOf(me, 'AthleteAuthResult');
  // Leaves the result, decides the pending request and opens it again. With a reason the request
  // is refused, without one it is approved.
  const reopenAfterReview = async (reason?: string) => {
    await result.tap('btn_back');
    await server.control('review-athlete', { playerId: me.playerId, reason });
    await me.tap('btn_athlete');
  };
  await enterSudokuHall(me);
  await me.tap('btn_athlete');
  const form = formOf(me, 'AthleteAuth');
  await me.settle();
  await form.fill({ input_name: '林青山', input_idCard: HOLDER.input_idcard, input_phone: '13812345678' });
  await expect(form.control('button_code')).toHaveText('获取验证码');
  await form.enterCode(server, '13812345678');
  // The form names one missing item at a time: first the city, then the consent, then the photo.
  // The steps follow that order, so each refusal is seen once before its cause is removed.
  await form.tapFor('btn_commit', '请选择城市');
  await form.tap('box_location');
  await me.screen('ScrollViewCity').getByRole('button', { name: /确/ }).click();
  await form.tapFor('btn_commit', '请阅读并且同意隐私政策');
  await form.control('check_private').check();
  await chooseRank('黄二段');
  await form.tapFor('btn_commit', '请上传段位图片');
  await form.addPhoto(0);
  await shot('athlete-form', me);
  await form.tap('btn_commit');
  await expect(result.control('label_state')).toHaveText('审核中');

  await reopenAfterReview();
  await expect(result.control('label_state')).toHaveText('已认证');
  // A change of rank is a new request with its own photo, and goes through review like the first.
  await result.tap('btn_edit');
  await chooseRank('蓝一段');
  await formOf(me, 'AthleteAuthEdit').addPhoto(0);
  await me.tap('btn_commit');
  await expect(result.control('btn_check')).toContainText('审核中');

  await reopenAfterReview('证书照片不清晰');
  await expect(result.control('btn_check')).toContainText('审核未通过');
  await result.tap('btn_check');
  await expect(me.control('label_reason')).toContainText('证书照片不清晰');
  await formOf(me, 'AthleteAuthCheck').tap('btn_back');
  await result.tap('btn_back');
  // Several screens may carry this header, and the one on top comes last.
  await me.page.getByTestId('view_header').last().click();
  // The refused change leaves the earlier rank in force, so the card still says 黄二段 and not the
  // blue rank asked for.
  await expect(me.control('box_details')).toContainText('认证等级PL100001运动员等级黄二段');
});
