/*
 * Takes players through competitions: finding one, meeting what it asks for, entering, playing the
 * rounds and reading the results. The lobby or a search leads to a detail screen, and from there
 * the text of the bottom button shows the next step, which `expectStatus` waits for before a tap.
 * Time to the rounds is skipped by moving the clock, and approvals of a name or an athlete are
 * made directly on the server's services.
 */
import { lobbyEndpoints } from '#protocol/endpoints/lobby.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CardType } from '#protocol/replies/profile.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { EGong } from '#protocol/sudoku-kinds.ts';
import { Athletes } from '#server/athletes/athletes.ts';
import { Games } from '#server/game/games.ts';
import { Players } from '#server/players/players.ts';
import { RealNames } from '#server/real-name/real-names.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { expectResult, resign } from '../support/board-game.ts';
import { formOf } from '../support/forms.ts';
import { answerSheet } from '../support/pay-sheet.ts';
import { expectToast, tapIn } from '../support/steps.ts';
import { expectPlayable, recordOf, typeDigit } from '../support/sudoku.ts';

const SPINS = lobbyEndpoints.reqLotteryGetSpins.path;

const cell = (me: Player, screen: string, title: string) =>
  me.screen(screen).getByTestId('item_competition').filter({ hasText: title });
/**
 * A string has to match the whole text of the button, a pattern only a part of it, which suits a
 * running countdown.
 */
const expectStatus = (me: Player, text: string | RegExp) => expect(me.control('btn_bottom')).toHaveText(text);

async function enterLobby(me: Player): Promise<void> {
  await me.screen('HallScene').getByRole('button', { name: '赛事' }).click();
  await expect(me.screen('preloadUI')).not.toBeAttached();
  await expect(cell(me, 'HallCompetition', '冬季象棋公开赛')).toBeVisible();
}

/** The spin that an entry earns would lead away to the wheel after a few seconds. Gives the claims that it kept back. */
async function holdSpins(me: Player): Promise<Record<string, string>[]> {
  const claims: Record<string, string>[] = [];
  // The request is answered here with a result of 0 and does not reach the server. The list is
  // returned at once, still empty, and fills as the page asks.
  await me.page.route(`**/${SPINS}*`, (route) => {
    claims.push(Object.fromEntries(new URL(route.request().url()).searchParams));
    return route.fulfill({ json: { code: 1, result: 0 } });
  });
  return claims;
}

/**
 * Ends on the detail screen of the first hit, or on a notice that lies over it. The spin is held
 * back first, because an entry made later may earn one.
 */
async function find(me: Player, title: string): Promise<void> {
  await holdSpins(me);
  await enterLobby(me);
  await tapIn(me, 'HallCompetition', 'btn_search');
  await me.control('input_search').fill(title);
  await tapIn(me, 'CompetitionSearch', 'btn_search');
  await cell(me, 'CompetitionSearch', title).first().click();
}

async function choose(me: Player, dropDown: string, option: string): Promise<void> {
  await me.tap(dropDown);
  await me.page.getByRole('option', { name: option }).click();
}

/** Resigns, and taps a change of rank away. */
async function lose(me: Player): Promise<void> {
  await resign(me);
  // Either box may come first, and `isVisible` does not wait, so one of them must be there before
  // it is asked. `first` keeps the check valid when both are shown.
  await expect(me.control('box_rank').or(me.control('box_result')).first()).toBeVisible();
  if (await me.control('box_rank').isVisible()) await me.tap('box_rank');
  await expectResult(me, '失败');
}

test('alone from the lobby through three rounds to a certificate', async ({ newPlayer, advance, shot }) => {
  // Triples the time allowed, as three games are played in one test.
  test.slow();
  const me = await newPlayer({ record: { nickName: '青山' } });
  const claims = await holdSpins(me);
  const openDetail = async () => {
    await enterLobby(me);
    await shot('lobby');
    await cell(me, 'HallCompetition', '冬季象棋公开赛').click();
  };
  await openDetail();
  // Because of this tick the notice does not come up again when the detail is opened after round
  // 2.
  await me.text('不再提醒').click();
  await tapIn(me, 'CompetitionNotice', 'btn_ok');
  await expectStatus(me, '立即报名');
  await me.settle();
  await me.tap('btn_bottom');
  // The confirm button takes its final text only after a short wait, which this skips.
  await advance(3000);
  await expect(me.control('btn_confirm')).toHaveText('确认签署');
  await formOf(me, 'UICompetitionCnf').tapFor('btn_confirm', '请先勾选知情同意');
  await me.text('我已知晓并同意').click();
  await me.tap('btn_confirm');
  await me.tap('btn_bottom');
  await expectToast(me, '报名成功');
  await expect.poll(() => claims).toHaveLength(1);
  // The kept claim is now sent outside the page, and the server grants its one spin.
  expect(await me.api.get(SPINS, claims[0])).toBe(1);
  // Less than two minutes are left: the minutes read 00 or 01.
  await expectStatus(me, /第1轮开赛 00:0[01]:/);
  await shot('countdown');

  for (const round of [1, 2, 3]) {
    // On a slow machine the pause between two rounds may be over by now.
    await expectStatus(me, new RegExp(`第${round}轮开赛|开始对局`));
    // A minute covers the wait for the first round, and 20 seconds cover the pause before each
    // later one.
    await advance(round === 1 ? 60_000 : 20_000);
    await expectStatus(me, '开始对局');
    await me.settle();
    await me.tap('btn_bottom');
    await expect(me.screen('CChessGame')).toContainText(`第${round}轮`);
    if (round === 2) {
      // The game has to survive a reload. The detail screen beneath it does not, so it is opened
      // again from the lobby at the end of this round.
      await me.page.reload();
      await me.tap('btn_ok');
    }
    await lose(me);
    await shot('result');
    await me.page.keyboard.press('Escape');
    await expect(me.screen('CChessGame')).not.toBeAttached();
    if (round === 2) await openDetail();
  }
  await expectStatus(me, '已结束');

  await me.tap('btn_rank');
  await expect(me.control('panel_list').getByRole('button').first()).toContainText('青山');
  await shot('ranking');
  await tapIn(me, 'CompetitionRank', 'btn_back');
  await me.tap('btn_certificate');
  await me.control('item_certificate').filter({ hasText: '青山' }).click();
  // The event is awaited before the tap, or a fast download could be missed.
  const [download] = await Promise.all([me.page.waitForEvent('download'), me.tap('btn_download')]);
  expect(download.suggestedFilename()).toMatch(/^cer_\d+\./);
  await tapIn(me, 'CompetitionCertificateDownload', 'btn_back');
  await tapIn(me, 'CompetitionCertificate', 'btn_back');
  await me.tap('btn_compGameRecord');
  await me.control('item_record').first().click();
  await expect(me.screen('CChessGame')).toContainText('第3轮');
});

test('a gold fee leads a short player to the shop, and is paid once he has enough', async ({ newPlayer, server }) => {
  // The fee is 200, so 150 is short. The 100 credited later make 250, of which 50 remain.
  const me = await newPlayer({ record: { goldCoin: 150 } });
  await find(me, '金马杯');
  await expectStatus(me, '立即报名');
  await me.tap('btn_bottom');
  const tip = formOf(me, 'UISystemMessage');
  await expect(tip.screen).toContainText('确定消耗200金币报名比赛？');
  await me.settle();
  await tip.tap('btn_ok');
  await expect(tip.screen).toContainText('金币不足，去商城充值吧');
  await tip.tap('btn_ok');
  await tapIn(me, 'Mall', 'btn_back');
  server.service(Players).credit(me.playerId, 'goldCoin', 100, { type: DMallSignType.OTHER });
  await me.tap('btn_bottom');
  await tip.tap('btn_ok');
  await expectStatus(me, /第1轮开赛/);
  expect(me.api.player.goldCoin).toBe(50);
});

for (const channel of ['box_zfb', 'box_wx']) {
  test(`a money fee is cancelled and then paid through ${channel}`, async ({ newPlayer, shot }) => {
    const me = await newPlayer({ phone: {} });
    await find(me, '霁鹭杯');
    await expectStatus(me, '立即报名');
    await me.settle();
    await me.tap('btn_bottom');
    const pay = formOf(me, 'UICompetitionPay');
    await expect(pay.control('label_money')).toHaveText('¥20.00');
    await pay.tap(channel);
    await pay.tap('btn_pay');
    // A cancelled payment is shown as awaiting confirmation, not as failed. The left button then
    // asks for payment again, and once it is paid the same button leads to the order.
    await answerSheet(me, '取消支付');
    await expect(pay.control('box_result')).toHaveText('支付确认中');
    await shot('confirming');
    await pay.tap('btn_left');
    await answerSheet(me, '确认支付');
    await expect(pay.control('box_result')).toHaveText('支付成功');
    await pay.tap('btn_left');
    await expect(pay.control('label_order')).toContainText(channel === 'box_wx' ? '微信' : '支付宝');
    await shot('order');
    await pay.tap('btn_right');
    await expectStatus(me, /第1轮开赛/);
  });
}

test('the form of a series finds the age group', async ({ newPlayer, shot }) => {
  const me = await newPlayer();
  await find(me, '青苗系列赛');
  await tapIn(me, 'CompetitionNotice', 'btn_ok');
  await me.tap('img_click');
  await me.control('item_group').filter({ hasText: '数独少年组' }).click();
  // An array demands exactly as many matches as it has entries, so no other group may be listed.
  await expect(me.screen('CompetitionFamily').getByTestId('label_name')).toHaveText(['青苗系列赛 数独少年组']);
  await shot('series');
  await me.tap('btn_apply');
  const form = formOf(me, 'CompetitionApply');
  await form.tapFor('btn_apply', '请选择棋类');
  await choose(me, 'combo_kind', '数独');
  await choose(me, 'combo_group', '数独儿童组');
  // The last digit is a check digit: the weighted sum of the first 17 is 218, which leaves 9 when
  // divided by 11 and calls for a 3, not a 4. The number is checked when the field is left, so a
  // tap on the name is enough.
  await form.fill({ input_idCard: '110101199003074574' });
  await form.tapFor('input_name', '请填写正确的身份证号');
  await form.fill({ input_idCard: '110101199003074573' });
  // The number is valid now, but its birth date in 1990 does not suit the children's group.
  // Agreeing to the dialog moves the entry to the adults.
  await form.tap('input_name');
  await tapIn(me, 'UICommonSelectorBox', 'btn_agree');
  await expect(form.control('combo_group')).toHaveText('数独成人组');
  await form.fill({ input_idCard: '110101199003074573', input_name: '林青' });
  await form.tapFor('btn_apply', '未添加 参赛照片');
  await form.addPhoto(0);
  await shot('form');
  await form.tapFor('btn_apply', '报名成功');
  await expect(me.screen('CompetitionDetail')).toContainText('数独成人组');
  await expectStatus(me, /第1轮开赛/);
});

test('a level is chosen, awaited in the arena and solved', async ({ newPlayer, server, advance, shot }) => {
  test.slow();
  const me = await newPlayer();
  await find(me, '数独竞技场');
  await expectStatus(me, '立即报名');
  await me.tap('btn_bottom');
  await expectStatus(me, /第1轮开赛/);
  await me.tap('btn_bottom');
  await me.control('btn_details').first().click();
  await shot('levels');
  await me.control('btn_level').filter({ hasText: '(共三题)' }).click();
  await expect(me.control('clip_waitTime')).toHaveText(/^[1-6]\d$/);
  await advance(60_000);
  await expectPlayable(me);
  // Only the first of the three puzzles is filled in. The two taps on next lead past the second to
  // the third, both left open, and handing in then asks for a confirmation.
  for (const cmd of answerKey(recordOf(server, me).b, EGong.Four).right) await typeDigit(me, cmd);
  await me.tap('btn_next');
  await me.tap('btn_next');
  await me.tap('btn_answer');
  await tapIn(me, 'UICommonSelectorBox', 'btn_agree');
  await expect(me.control('box_gold')).toHaveText('总积分:+5');
  await me.page.keyboard.press('Escape');
  await me.tap('btn_compGameRecord');
  await expect(me.control('item_own')).toContainText('完成');
  await shot('puzzle-record');
  await me.control('item_record').filter({ hasText: '完成' }).first().click();
  await expect(me.screen('SudokuGame')).toContainText('答对');
  await shot('puzzle-replay');
});

test('go asks for a rank and a real name, and offers the next game', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer();
  await find(me, '九路围棋');
  await expectStatus(me, '立即报名');
  await me.tap('btn_bottom');
  await me.control('list_level').getByText('17K').click();
  await tapIn(me, 'GOModifyLevel', 'btn_confirm');
  await me.tap('btn_bottom');
  await expectStatus(me, '实名认证');
  await me.tap('btn_bottom');
  await expect(me.screen('UICommonSelectorBox')).toContainText('本赛事需要认证，是否去认证？');
  await tapIn(me, 'UICommonSelectorBox', 'btn_agree');
  await expect(me.screen('Auth')).toBeVisible();
  const names = server.service(RealNames);
  // Submitted and approved on the server while the form is open in the app, so neither pictures
  // nor typing are needed.
  names.submit(
    me.api.player,
    { cardType: CardType.mainland, name: '林青', idCard: '110101199003074573', photos: [] },
    true,
  );
  names.decide(me.playerId);
  await me
    .screen('Auth')
    .getByTestId(/^btn_(back|pass)$/)
    .first()
    .click();

  await expectStatus(me, /第1轮开赛/);
  server.advance(60_000);
  await expectStatus(me, '开始对局');
  await me.tap('btn_bottom');
  await expect(me.screen('MatchFight')).toBeVisible();
  // Each try moves the server one second on, so that the pairing gets ahead without a real wait.
  // Until a game begins the chain gives undefined, and the test goes on once it gives 9.
  await expect
    .poll(
      () => {
        server.advance(1000);
        return server.service(Games).playing(me.playerId)?.game.terms.setup.bs;
      },
      { intervals: [100] },
    )
    .toBe(9);
  await expect(me.screen('GoGame')).toBeVisible();
  // Ended by agreement from the server's side, which spares playing it out.
  const table = server.service(Games).playing(me.playerId);
  table?.finish({ cause: 'agreed' });
  await expect(me.control('box_rank').or(me.control('box_result')).first()).toBeVisible();
  if (await me.control('box_rank').isVisible()) await me.tap('box_rank');
  await shot('go-result');
  await me.text('下一局').click();
  await expect(me.screen('MatchFight')).toBeVisible();
});

test('an athlete is admitted while he waits on the detail screen', async ({ newPlayer, server }) => {
  const me = await newPlayer();
  await find(me, '运动员积分赛');
  await expectStatus(me, '立即报名');
  await me.tap('btn_bottom');
  await expectStatus(me, '运动员认证');
  await me.tap('btn_bottom');
  await expect(me.screen('UICommonSelectorBox')).toContainText('本赛事需要运动员认证，是否去认证？');
  await tapIn(me, 'UICommonSelectorBox', 'btn_agree');
  await tapIn(me, 'AthleteAuth', 'btn_back');
  const athletes = server.service(Athletes);
  athletes.apply(me.playerId, GameKind.sudoku, { name: '林青山', level: 0 });
  await me.tap('btn_bottom');
  await expect(me.screen('AthleteAuthResult')).toContainText('审核中');
  await tapIn(me, 'AthleteAuthResult', 'btn_back');
  // No tap follows the approval: the waiting detail screen has to notice it and complete the
  // entry, for which the server's clock is moved five seconds on.
  athletes.decide(me.playerId, GameKind.sudoku);
  server.advance(5000);
  await expectStatus(me, /第1轮开赛/);
});

test('a finished competition has its rounds, groups, teams and records', async ({ newPlayer, shot }) => {
  const me = await newPlayer();
  await find(me, '金秋象棋');
  await expect(me.control('btn_bottom')).toBeDisabled();
  await me.tap('btn_rank');
  const rank = formOf(me, 'CompetitionRank');
  await expect(rank.screen.getByRole('tab', { name: '第3轮' })).toHaveAttribute('aria-selected', 'true');
  await expect(rank.control('img_forbid')).toBeAttached();
  await rank.tap('btn_right');
  await expect(rank.screen.getByText('单位')).toBeInViewport();
  await rank.tap('btn_team');
  await expect(rank.control('item_team')).toHaveCount(6);
  // The text is kept to compare with another round and group, since both have six teams and the
  // count alone would not tell them apart.
  const teams = await rank.control('panel_team_list').innerText();
  await rank.screen.getByRole('tab', { name: '第1轮' }).click();
  await choose(me, 'btn_box', '第2组');
  await expect(rank.control('item_team')).toHaveCount(6);
  expect(await rank.control('panel_team_list').innerText()).not.toBe(teams);
  await shot('teams');
  await rank.tap('btn_one');
  await expect(rank.control('item_rank')).toHaveCount(15);
  // The mark seen in round 3 is tied to that round, and must not show in round 1.
  await expect(rank.control('img_forbid')).not.toBeAttached();
  await rank.control('item_rank').first().click();
  await expect(me.screen('CompetitionPlayerRecord').getByTestId('item_record')).toContainText('本轮得分 2');
  await tapIn(me, 'CompetitionPlayerRecord', 'btn_back');
  await rank.tap('btn_back');
  await me.tap('btn_compGameRecord');
  // A round without an opponent has no game to open, so the record answers with a message.
  await me.control('item_record').filter({ hasText: '轮空' }).click();
  await expectToast(me, '本轮轮空');
});

test('the partner platform signs a player up on its own page, and ranks him', async ({ newPlayer, server }) => {
  const me = await newPlayer({ record: { nickName: '青山' } });
  await find(me, '联谊赛');
  await expectStatus(me, '立即报名');
  await me.settle();
  // The partner's page opens as a new one in the same context, and waiting for it starts before
  // the tap.
  const [page] = await Promise.all([me.page.context().waitForEvent('page'), me.tap('btn_bottom')]);
  await page.getByRole('button', { name: '确认报名' }).click();
  await expect(page.getByRole('heading')).toHaveText('报名成功');
  await page.close();
  // The detail screen learns of the entry made elsewhere without a tap of its own.
  await expectStatus(me, /第1轮开赛/);
  server.advance(60_000);
  await me.tap('btn_rank');
  await expect(me.screen('UIVekuRank')).toContainText('青山');
});
