/*
 * Checks the app inside a simulated phone, whose shell passes on links, pushes, channel logins and
 * the back key. Most tests follow one pattern: the shell delivers something, the clock is moved
 * past the delay before it is handled, and the prompt that results is answered. Others watch what
 * has to come first, such as consent or a login, and what a partner's channel changes.
 */
import { GameKind } from '#protocol/kinds.ts';
import { Editions } from '#server/competitions/editions.ts';
import { planOf } from '#server/competitions/plans.ts';
import type {} from '../../local/shell/phone.ts';
import { CONSENTED, expect, test } from '../fixtures.ts';
import { openGameLink } from '../support/board-game.ts';
import { expectToast } from '../support/steps.ts';

test('on iOS a push waits for a channel login, whose token the shell keeps', async ({ newDevice, shot }) => {
  const device = await newDevice({ phone: { os: 'ios' }, storage: CONSENTED });
  const { page } = device;
  await device.tap('checkbox_rule');
  // Delivered before anyone is logged in; its question is expected only after the channel login
  // below.
  await page.evaluate(() => window.phone.push({ t: '22', i: 'C1' }));
  await device.tap('label_privacy');
  await expect(page.frameLocator('iframe').getByRole('heading').first()).toContainText('隐私政策');
  await shot('web');
  await page.getByRole('button', { name: '关闭' }).click();

  const wechat = device.control('box_third').getByRole('button', { name: /微信/ });
  // The first try is refused, to show that the login can be started again afterwards.
  await wechat.click();
  await page.getByRole('button', { name: '拒绝' }).click();
  await expectToast(device, '登录取消');
  await wechat.click();
  await page.getByLabel('昵称').fill('听雨客');
  await shot('channel');
  await page.getByRole('button', { name: '允许' }).click();
  await expect(device.text('你有一个赛事即将开始，是否立即前往？')).toBeAttached();

  await page.reload();
  await expect(device.screen('HallScene')).toContainText('听雨客');
  // The reload has just logged in again, yet the page's own storage holds no refresh token: the
  // shell supplies it.
  expect(await page.evaluate(() => localStorage.getItem('refreshToken'))).toBeFalsy();
});

test('a friend link prompts after two seconds: the back key closes the prompt, agreeing sends a request', async ({
  server,
  newPlayer,
  advance,
  shot,
}) => {
  // Markup in a nickname shows whether the prompt treats it as text.
  const friend = server.login({ nickName: '<b>半山</b>' });
  const player = await newPlayer({ phone: {} });
  const { page } = player;
  await page.getByRole('button', { name: '模拟手机', exact: true }).click();
  // A bare plus sign between two fields is not valid JSON, so the prompt below also shows that the
  // app copes with one in a link.
  await page.getByLabel('链接').fill(`pinglan://?param=${encodeURIComponent(`{"t":"5",+"n":"${friend.playerId}"}`)}`);
  await shot('controls');
  await page.getByRole('button', { name: '打开' }).click();
  await advance(2000);
  // The tags are part of the expected text: had they been read as markup, they would be missing
  // from it.
  await expect(player.screen('UISystemMessage')).toContainText('<b>半山</b>\n请求添加您为好友，是否同意？');
  await shot('friend-link');
  await page.getByRole('button', { name: '手机返回键' }).click();
  await expect(player.screen('UISystemMessage')).not.toBeAttached();

  // The same link again, this time unencoded and straight from the shell. The prompt closed by the
  // back key must not keep it from being asked once more.
  await page.evaluate((n) => window.phone.openLink(`pinglan://?param={"t":"5","n":"${n}"}`), friend.playerId);
  await advance(2000);
  await page.getByRole('button', { name: '添加' }).click();
  await expectToast(player, '申请发送成功!');
  // The server's own list proves that the request arrived, which the toast alone does not.
  expect(await friend.get('api/friends/applyList')).toMatchObject([{ playerId: player.playerId }]);
});

test('a link that starts an edition without a lobby opens over its hall', async ({ server, newDevice, advance }) => {
  const friend = server.login({ nickName: '半山' });
  const device = await newDevice({ phone: { channel: 'veku-checkers-tv' } });
  const allow = device.page.getByRole('button', { name: '允许' });
  await expect(allow).toBeVisible();
  // A link is lost on a page whose scripts are still loading, so the test waits until the network
  // is quiet.
  await device.page.waitForLoadState('networkidle');
  await device.page.evaluate((n) => window.phone.openLink(`pinglan://?param={"t":"5","n":"${n}"}`), friend.playerId);
  await advance(2500);
  // The link came before this consent. It has to be kept through the login and shown once the hall
  // is open.
  await allow.click();
  await expect(device.screen('CheckersHall')).toBeAttached();
  await advance(2500);
  await expect(device.screen('UISystemMessage')).toContainText('半山\n请求添加您为好友');
});

test('a link that opens a new installation waits behind the privacy question and the login', async ({
  server,
  newDevice,
  advance,
}) => {
  const friend = server.login({ nickName: '半山' });
  const device = await newDevice({ phone: {} });
  const { page } = device;
  await expect(device.screen('Agreement')).toBeVisible();
  // The code that takes links has to be in.
  await page.waitForLoadState('networkidle');
  await page.evaluate((n) => window.phone.openLink(`pinglan://?param={"t":"5","n":"${n}"}`), friend.playerId);
  // Time passes without consent, so the link has every chance to open too early; the agreement
  // must still be there to be tapped.
  await advance(2500);
  await device.settle();
  await device.tap('btn_agree');
  await device.tap('checkbox_rule');
  await device.control('box_third').getByRole('button', { name: /微信/ }).click();
  await page.getByRole('button', { name: '允许' }).click();
  // The lobby is checked as well, since the prompt has to stand over it and not replace it.
  await expect(device.screen('UISystemMessage')).toContainText('半山\n请求添加您为好友');
  await expect(device.screen('HallScene')).toBeAttached();
});

test('a card invitation leads to the competitions, and a push to the one that begins', async ({
  server,
  newPlayer,
  advance,
}) => {
  const inviter = server.login({ nickName: '半山' });
  const me = await newPlayer({ phone: {} });
  // Names the inviter by the id the server has just given out, so the invitation has a real player
  // behind it.
  const link = `pinglan://?param={"t":"11","n":"${inviter.playerId}","c":"1"}`;
  await me.page.evaluate((url) => window.phone.openLink(url), link);
  await advance(2000);
  await me.page.getByRole('button', { name: '去参赛' }).click();
  await expectToast(me, '受邀成功');
  await expect(me.screen('HallCompetition')).toBeVisible();
  await expect(me.screen('preloadUI')).not.toBeAttached();

  const plan = planOf('gobang-city');
  // The code is asked from the server at this moment, as the push has to name the edition that is
  // current now.
  await me.page.evaluate((i) => window.phone.push({ t: '22', i }), server.service(Editions).current(plan).code);
  await me.page.getByRole('button', { name: '是', exact: true }).click();
  await expect(me.screen('CompetitionDetail')).toContainText(plan.title);
});

test('a link with a room’s number opens its invitation', async ({ newPlayer, advance }) => {
  const [host, guest] = await Promise.all([
    newPlayer({ sample: 'CChessCreateRoomParamter' }),
    newPlayer({ phone: {} }),
  ]);
  await host.tap('btn_middle');
  // The number is read off the host's screen, so host and guest meet in the room that was really
  // created.
  await openGameLink(guest, GameKind.cchess, (await host.control('clip_room_code').textContent()) ?? '');
  await advance(2000);
  await expect(guest.screen('UICCConfimJoin')).toContainText(new RegExp(`${host.nickName}.+邀请你对战`));
});

test('a partner edition goes straight to the partner’s own login', async ({ newDevice }) => {
  const device = await newDevice({ phone: { channel: 'veku-cnchess' } });
  // No consent or login screen of the app is answered here: the partner's permission alone has to
  // lead to the lobby.
  await device.page.getByRole('button', { name: '允许' }).click();
  await expect(device.screen('HallScene')).toBeAttached();
});

test('the focus follows a screen in and out, and Escape closes a web page before the app hears it', async ({
  newPlayer,
}) => {
  const me = await newPlayer({ phone: {} });
  const entry = me.control('btn_news');
  await entry.press('Enter');
  // A locator is evaluated anew at each use, so this means whichever screen is last in the page at
  // that time.
  const news = me.page.locator('[data-screen]').last();
  await expect(news).toBeFocused();
  await news.getByText('六艺同枰：枰澜冬季棋会今日开幕').last().click();
  await expect(me.page.locator('iframe')).toBeVisible();
  await me.page.keyboard.press('Escape');
  await expect(me.page.locator('iframe')).toHaveCount(0);
  // The first Escape took away the web page only. The news screen still covers the button, and it
  // takes a second Escape to close it and give the focus back.
  await expect(entry).toBeHidden();
  await me.page.keyboard.press('Escape');
  await expect(entry).toBeFocused();
});
