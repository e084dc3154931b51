/*
 * Checks what the lobby does between starting the app and playing: guide, reward, pop-ups,
 * maintenance notices and the way back into a running game. Notices, adverts, pop-up order and
 * maintenance state are set through server.control, and page reloads stand for new starts of the
 * app. Because several screens wait for the one before them to be closed, the order of taps in
 * each test is part of what it checks.
 */
import { EHallWindow } from '#protocol/replies/lobby.ts';
import { MaintenanceStatus } from '#protocol/replies/notices.ts';
import { type Device, expect, test } from '../fixtures.ts';
import { closeRealNameForm, expectStep, quickGame } from '../support/board-game.ts';
import { enterCChessHall } from '../support/cchess.ts';
import { move, pieceAt, playInTurn } from '../support/pieces.ts';
import { expectToast, tapIn } from '../support/steps.ts';

/** Taps a control that opens a web page, and answers that page's title. */
async function titleOpenedBy(player: Device, control: string): Promise<string> {
  // The wait for the new page has to be started before the tap. Awaiting the tap first could let
  // the page event pass unheard.
  const [page] = await Promise.all([player.page.context().waitForEvent('page'), player.tap(control)]);
  await page.waitForLoadState();
  const title = await page.title();
  // Closing the page keeps the context's page count at one, which the check on the banner relies
  // on later.
  await page.close();
  return title;
}

test('a newcomer is guided, rewarded at the next start, and meets the pop-ups at the third', async ({
  newPlayer,
  server,
  shot,
}) => {
  // The notice and adverts exist before the player does, so their absence during the first two
  // starts comes from the app's own order and not from missing content.
  await server.control('hall-notice', { title: '开枰大吉', content: '欢迎各位棋友' });
  await server.control('floating-advert', { title: '第一则', link: '/local/lobby/gifts.html' });
  await server.control('floating-advert', { title: '第二则' });
  const me = await newPlayer({ record: { guideState: 0, goldCoin: 0 } });
  // The real-name form can lie over the lobby, so it goes before the guide is used.
  await closeRealNameForm(me);
  await expect(me.text('请选择一种棋类立即开始对弈吧~')).toBeVisible();
  await shot('guide');
  await me.tap('guide_btn_cchess');
  await expect(me.screen('HallCChess').getByTestId('guidance')).toBeVisible();

  await me.page.reload();
  await expect(me.screen('GetItem')).toContainText('10000金币');
  await shot('reward');
  await me.tap('btn_get');
  // The purse began at 0, and 10000 coins are written as 1万.
  await expect(me.control('box_coin')).toHaveText('1万');
  await expect(me.screen('Notice')).not.toBeAttached();

  await me.page.reload();
  await expect(me.screen('Notice')).toContainText('开枰大吉');
  await tapIn(me, 'Notice', 'btn_close');
  await expect(me.control('img_advertising')).toHaveAccessibleName('第一则');
  await shot('advert');
  expect(await titleOpenedBy(me, 'img_advertising')).toBe('天天有礼');
  // Following the first advert also uses it up, and the second takes its place without a reload.
  await expect(me.control('img_advertising')).toHaveAccessibleName('第二则');
  await me.tap('box_btn');
  await shot('lobby');
  await me.tap('panel_banner');
  // Whichever slide is showing: a page, or the competition.
  await expect
    .poll(async () => me.page.context().pages().length + (await me.screen('CompetitionDetail').count()))
    .toBe(2);
});

test('skipping the guide ends it for good and starts the pop-ups', async ({ newPlayer, server }) => {
  await server.control('hall-notice', { title: '开枰大吉', content: '欢迎各位棋友' });
  const me = await newPlayer({ record: { guideState: 0 } });
  await closeRealNameForm(me);
  await me.tap('btn_jump');
  await expect(me.screen('Notice')).toContainText('开枰大吉');
  // This is read once, without polling, so the new state must already be recorded when the first
  // pop-up is up.
  expect(me.api.player.guideState).toBe(2);
});

test('the announcement shows once and again after an update; the messages keep theirs', async ({
  newPlayer,
  server,
  shot,
}) => {
  // With the notice sorted first, the appearance of UIChildrenSign means that the notice's turn is
  // over.
  await server.control('popup-order', { sortList: [EHallWindow.NOTICE, EHallWindow.ACTIVITY] });
  await server.control('hall-notice', { title: '公告', content: '第一版' });
  const me = await newPlayer({ phone: {} });
  await tapIn(me, 'Notice', 'btn_close');
  await expect(me.screen('UIChildrenSign')).toBeAttached();

  await me.page.reload();
  // Waiting for UIChildrenSign and closing it gives the check that follows its meaning: the notice
  // had its turn and was passed over, not merely delayed.
  await tapIn(me, 'UIChildrenSign', 'btn_close');
  await expect(me.screen('Notice')).not.toBeAttached();
  await expect(me.control('btn_more').getByTestId('badge')).toHaveText('2');
  await shot('lobby-phone');
  await me.tap('btn_more');
  await me.tap('btn_message');
  await me.screen('Message').getByText('请尊重对手').click();
  // Messages open in the same Notice screen as the announcement, so only the text tells the two
  // apart.
  await expect(me.screen('Notice')).toContainText('文明对弈公约');

  await server.control('hall-notice', { title: '公告', content: '第二版' });
  await me.page.reload();
  // The title is unchanged and only the content differs, which is enough for the announcement to
  // be shown again.
  await expect(me.screen('Notice')).toContainText('第二版');
  await expect(me.control('btn_more').getByTestId('badge')).not.toBeAttached();
});

test('coming maintenance lets no match start, and the stop leads to its notice', async ({ newPlayer, server }) => {
  const me = await newPlayer({ record: { goldCoin: 5000 } });
  await server.control('maintenance', { status: MaintenanceStatus.coming });
  await enterCChessHall(me);
  await me.tap('btn_fast_fight');
  await expect(me.screen('UISystemMessage')).toContainText('服务器即将停服维护');
  await me.tap('btn_ok');
  // The server is asked directly, since a dialog on the page would not prove that no match was
  // started behind it. An empty object means no running game.
  expect(await me.api.get('api/game/getGaming')).toEqual({});

  await server.control('maintenance', { status: MaintenanceStatus.stopped });
  await expect(me.screen('UISystemMessage')).toContainText('游戏正在进行服务器维护');
  await me.tap('btn_ok');
  await expect(me.screen('Notice')).toContainText('停服维护公告');
  // Without a close button the player cannot leave the notice for the lobby while the server is
  // stopped.
  await expect(me.screen('Notice').getByTestId('btn_close')).not.toBeAttached();
});

test('a reload in mid-game leads back to the same position and clocks', async ({ newPlayer, server, advance }) => {
  await server.control('game/house', { joins: false });
  const [one, other] = await Promise.all([newPlayer(), newPlayer()]);
  await Promise.all([one, other].map(enterCChessHall));
  const [red, black] = await quickGame(one, other, 'CChessGame');
  // These ten seconds run on red's clock, as red has not moved yet. From ten minutes that leaves
  // at most 09:50.
  await advance(10_000);
  await playInTurn(red, black, ['H2-E2', 'H9-G7', 'H0-G2']);
  await expectStep(black, 3);

  // After three half-moves it is black's turn, so red can reload without owing a move.
  await red.page.reload();
  await expect(red.text('您在象棋-10分钟场有正在进行中的对局，点击进入对局')).toBeVisible();
  await red.tap('btn_ok');
  await expect(pieceAt(red, 'G2')).toHaveAttribute('data-piece', 'N');
  // The pattern accepts 09:00 to 09:50. A clock started afresh by the reload would read 10:00 or
  // just below it and fail.
  await expect(red.control('box_player_bottom')).toContainText(/09:[0-4]\d|09:50/);
  // Black never reloaded, so a further move from each side shows that both pages are still in the
  // same game, now at step 5.
  await move(black, 'I9-H9');
  await move(red, 'I0-H0');
  await expectStep(black, 5);
});

test('an old shell is offered no courses, but has the wallet', async ({ newPlayer }) => {
  // This is an older version than the 3.0.12 that the settings test reads from a phone with
  // default values.
  const me = await newPlayer({ phone: { version: '3.0.5' } });
  await me.tap('btn_more');
  await me.tap('btn_wallet');
  await me.screen('WalletHall').getByTestId('btn_back').click();
  const back = me.page.getByRole('button', { name: '手机返回键' });
  await back.click();
  // The first press of the phone's back key only folds the menu away. With nothing left to close,
  // the next one asks for confirmation before leaving the game.
  await expect(me.control('view_more')).toBeHidden();
  await back.click();
  await expectToast(me, '再次点击返回键退出游戏！');
  // toBeHidden also passes while nothing has been drawn, so a button that must be there is awaited
  // before the missing one is checked.
  await expect(me.control('btn_news')).toBeVisible();
  await expect(me.control('btn_teaching')).toBeHidden();
});
