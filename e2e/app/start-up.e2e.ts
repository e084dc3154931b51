/*
 * Checks everything between opening the app and standing in the lobby: consent, the advertisement,
 * failed downloads, automatic logins, updates and a return after a long absence, and finally the
 * ways back out. Several tests hold a request open by catching its route without answering, which
 * keeps the app in a passing state long enough to be looked at. Where a countdown or delay
 * matters, the page's clock stands still until the test advances it.
 */
import type { Route } from '@playwright/test';
import { Accounts } from '#server/accounts/accounts.ts';
import type {} from '../../local/shell/phone.ts';
import { CONSENTED, expect, test } from '../fixtures.ts';
import { expectToast } from '../support/steps.ts';

const LONG_ABSENCE = '用户长时间未连接，请重新登录';

test('a first start asks for consent; the next logs in by itself, under the stored advertisement', async ({
  server,
  newDevice,
  advance,
  shot,
}) => {
  await server.control('opening-advert', { on: true, link: '/local/lobby/gifts.html' });
  // With the clock still, the countdown of the advertisement stays at a number until the test
  // moves it.
  const device = await newDevice({ stillClock: true });
  const { page } = device;
  await device.tap('btn_cancel');
  await expect(device.screen('UILogin')).toBeVisible();
  await expect(device.screen('OpenAdvertising')).not.toBeAttached();
  // The reload below shows the advertisement from this entry, so the first run must have stored it
  // by then.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('openAdvertosingData'))).toContain('cover');

  // The advertisement shows only if its picture is in before the splash goes on.
  await page.route('**/announcementStopServer/getAnnouncement*', async (route) => {
    const picture = () => Object.assign(new Image(), { src: '/local/opening/cover.svg' }).decode();
    // The page that is being left may be the one that asks.
    await page.evaluate(picture).catch(() => {});
    await route.continue();
  });

  // The refusal was not stored, and the back key is no answer.
  await page.reload();
  await expect(device.screen('Agreement')).toBeVisible();
  await page.keyboard.press('Escape');
  await shot('consent');
  await device.tap('btn_agree');
  await expect(device.control('label_font')).toHaveText('跳过：3');
  await advance(1000);
  await expect(device.control('label_font')).toHaveText('跳过：2');
  // Two seconds were left, so three are enough to end the countdown without a tap.
  await advance(3000);
  await expect(device.screen('OpenAdvertising')).not.toBeAttached();

  await device.control('input_phone').fill('13900000001');
  await device.tap('checkbox_rule');
  await device.tap('button_code');
  // Asked again until the server has a code, since the tap returns before the request is done.
  const smsCode = () => server.control<string>('sms', { mobile: '13900000001' });
  await expect.poll(smsCode).toBeTruthy();
  await device.control('input_code').fill(await smsCode());
  await device.tap('button_login');
  await expect(device.screen('HallScene')).toBeAttached();

  await page.reload();
  await expect(device.control('label_font')).toHaveText('跳过：3');
  await shot('advert');
  // The lobby is ready underneath while the advertisement is still open, so the login did not wait
  // for it.
  await expect(device.screen('HallScene')).toBeAttached();
  await expect(device.screen('SplashScreen')).not.toBeAttached();
  await device.screen('OpenAdvertising').getByTestId('box_btn').click();
  await expect(device.screen('OpenAdvertising')).not.toBeAttached();

  await page.reload();
  // Both waits begin before the click. Started afterwards, they could miss a page or a reply that
  // came quickly.
  const [followed] = await Promise.all([
    page.context().waitForEvent('page'),
    page.waitForResponse('**/api/screen/click*'),
    device.screen('OpenAdvertising').getByTestId('img_advertising').click(),
  ]);
  await expect(followed).toHaveURL(/gifts\.html/);
  await expect(device.screen('OpenAdvertising')).not.toBeAttached();
});

test('files and code that do not arrive can be asked for again', async ({ newDevice, allowProblem, shot }) => {
  // The file is made to fail on purpose, and the problem this raises would otherwise count against
  // the test.
  allowProblem(/second-stage/);
  let breakOff = () => {};
  // The executor runs at once, so breakOff already settles the promise before the device opens.
  const brokenOff = new Promise<void>((resolve) => (breakOff = resolve));
  const device = await newDevice({
    storage: CONSENTED,
    query: { id: '138' },
    async prepare(page) {
      await page.route('**/cfg/releaseVersion*', (route) => route.abort(), { times: 1 });
      // Keeps the request waiting until breakOff is called, so that the loading text can be seen.
      // Both routes fail a single time and let the retry through.
      await page.route('**/second-stage*.js', (route) => brokenOff.then(() => route.abort()), { times: 1 });
    },
  });
  await device.page.getByRole('button', { name: '重试' }).click();
  await expect(device.control('label_tip')).toContainText('拼命加载中');
  await shot('loading');
  breakOff();
  await device.page.getByRole('button', { name: '重新加载' }).click();
  await expect(device.screen('HallScene')).toBeAttached();
});

test('a test login is tried once, and only its failure leads to the login screen', async ({ newDevice, advance }) => {
  const attempts: Route[] = [];
  const device = await newDevice({
    storage: CONSENTED,
    query: { id: '138' },
    stillClock: true,
    // The handler stores the route and does not answer, so the login stays undecided until the
    // test breaks it off.
    prepare: (page) => page.route('**/api/login/loginByVerifyCode*', (route) => attempts.push(route)),
  });
  await expect.poll(() => attempts.length).toBe(1);
  // A pending login is not a failed one: the login screen must not appear just because time
  // passes.
  await advance(900);
  await expect(device.screen('UILogin')).not.toBeAttached();
  await attempts[0]?.abort();
  await expect(device.screen('UILogin')).toBeVisible();
  // Checked after the failure, to show that it did not set off a second try.
  expect(attempts).toHaveLength(1);
});

test('the kiosk logs in from its address, whose password stays out of the console', async ({ server, newDevice }) => {
  // The account has to exist on the server before the page logs in with it.
  const { playerId } = server.service(Accounts).provide('court', 'secret-9');
  const lines: string[] = [];
  const device = await newDevice({
    query: { channel: '1', account: 'court', password: 'secret-9', type: '2' },
    prepare: (page) => page.on('console', (line) => lines.push(line.text())),
  });
  await expect(device.screen('HallCChess')).toBeVisible();
  await expect(device.screen('Agreement')).not.toBeAttached();
  // Finding the player's id proves that the console was really recorded; without it the next check
  // could pass on an empty list.
  expect(lines.join('\n')).toContain(playerId);
  expect(lines.join('\n')).not.toContain('secret-9');
});

test('an optional update can be downloaded or declined; a forced one offers no way on', async ({
  server,
  newDevice,
  shot,
}) => {
  await server.control('app-update', { versionCode: 30013, features: '<p>新增<bread>残局</bread></p><p>更流畅</p>' });
  const device = await newDevice({ phone: {}, storage: CONSENTED });
  // The notes arrive as HTML, here even with an unknown tag, and only their words may show.
  await expect(device.control('label_content')).toHaveText('新增残局更流畅');
  await shot('update');

  await device.page.route('**/*.apk', (route) => route.abort(), { times: 1 });
  await device.tap('btn_update');
  await expectToast(device, '网络异常,下载错误');
  const downloads: Route[] = [];
  // Playwright asks the route added last first, so from here on downloads are held and not
  // aborted.
  await device.page.route('**/*.apk', (route) => downloads.push(route));
  await device.tap('btn_update');
  await expect.poll(() => downloads.length).toBe(1);
  // The shell reports progress by message. Since the real download is held, 45 is the one value
  // the screen can show.
  await device.page.evaluate(() => window.phone.send('downLoadProgress', 45));
  await expect(device.control('label_tip')).toHaveText('45%');
  await shot('download');
  await downloads[0]?.continue();
  await expect(device.screen('DownloadProgress')).not.toBeAttached();
  await device.tap('btn_cancel');
  await expect(device.screen('UILogin')).toBeVisible();

  await server.control('app-update', { versionCode: 30013, forceUpdate: true });
  await device.page.reload();
  await expect(device.control('btn_force_green')).toBeVisible();
  await device.page.evaluate(() => window.phone.back());
  // The back key must not close a forced update, and there is no button to decline it.
  await expect(device.control('btn_force_green')).toBeVisible();
  await expect(device.control('btn_cancel')).not.toBeAttached();

  // The forced update is still set on the server, yet a shell that reports 3.0.13 goes on to the
  // login.
  const current = await newDevice({ phone: { os: 'ios', version: '3.0.13' }, storage: CONSENTED });
  await expect(current.screen('UILogin')).toBeVisible();
});

test('a long absence asks for a new login, a shorter one does not', async ({ newPlayer }) => {
  const { page } = await newPlayer({ phone: {} });
  const awayFor = (seconds: number) =>
    page.evaluate((ms) => {
      // The app's clock stands still meanwhile, so only the wall time has to move.
      const back = Date.now();
      const RealDate = Date;
      // A Date whose now stands at the given time and whose other properties are the real ones.
      const at = (time: number) =>
        new Proxy(RealDate, { get: (target, key) => (key === 'now' ? () => time : Reflect.get(target, key)) });
      // The app is sent away at back minus ms and returns at back, so it measures exactly the
      // wanted absence: 600 seconds give a difference of 600000. The real Date is put back at the
      // end, or the next call would wrap a frozen clock.
      globalThis.Date = at(back - ms);
      window.phone.background();
      globalThis.Date = at(back);
      window.phone.foreground();
      globalThis.Date = RealDate;
    }, seconds * 1000);

  // The limit itself is tested: 600 seconds are still allowed, 601 are too many.
  await awayFor(600);
  await expect(page.getByText(LONG_ABSENCE)).not.toBeAttached();
  await awayFor(601);
  await expect(page.getByText(LONG_ABSENCE)).toBeVisible();
  // The button reloads the page, so the wait for the load event has to start before the click.
  await Promise.all([page.waitForEvent('load'), page.getByRole('button', { name: '重新登录' }).click()]);
  await expect(page.locator('[data-screen="HallScene"]')).toBeVisible();
});

test('Escape and the history’s back are the back key, and errors reach the monitor once', async ({
  server,
  newPlayer,
}) => {
  const player = await newPlayer();
  const { page } = player;
  // Going back is tried twice, as the first time must leave the app with a history entry to catch
  // the second.
  for (const back of [() => page.keyboard.press('Escape'), () => page.goBack(), () => page.goBack()]) {
    await player.tap('btn_news');
    await expect(player.screen('HallNews')).toBeVisible();
    await back();
    await expect(player.screen('HallNews')).not.toBeAttached();
  }

  await page.evaluate(() => console.error('broken'));
  const errors = async () =>
    (await server.control<{ type: string }[]>('monitor-reports')).filter((r) => r.type === 'error');
  // The expected list also fixes the length, so the same error reported twice would not match.
  await expect.poll(errors).toMatchObject([{ message: 'broken', filename: 'app_HallNews', uid: player.playerId }]);

  // With no screen left to close, the first step back only warns; the second leaves for the blank
  // page that the tab began with.
  await page.goBack();
  await expectToast(player, '再次点击返回键退出游戏！');
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});
