/*
 * Covers the ways into an account and out of it: SMS code, another app, adding a second account,
 * and a session ended by the server. Pages are driven as a user would, while some tests reach into
 * the running server through Sessions and Hub to end a login or to see who is connected. Devices
 * created with CONSENTED skip the consent question; the first test goes through it. Time is moved
 * by advance, so countdowns and heartbeats need no real waiting.
 */
import { Sessions } from '#server/accounts/sessions.ts';
import { Hub } from '#server/socket/hub.ts';
import { CONSENTED, type Device, expect, test } from '../fixtures.ts';
import { expectToast } from '../support/steps.ts';

/**
 * Eleven digits beginning with 1, the form that the login accepts. The faulty numbers below each
 * break one of these two properties.
 */
const MOBILE = '13812345678';

async function tapAndExpect(device: Device, control: string, text: string): Promise<void> {
  await device.tap(control);
  await expectToast(device, text);
}

test.describe('with a data file', () => {
  // The login has to outlive server.restart, which needs the server's data to be kept in a file.
  test.use({ onDisk: true });

  test('a newcomer logs in by SMS code, and stays logged in', async ({ newDevice, server, shot }) => {
    const app = await newDevice();
    await app.tap('btn_agree');
    await expect(app.screen('UILogin')).toBeVisible();
    await shot('login');

    await app.control('input_phone').fill(MOBILE);
    await app.tap('button_code');
    // The code is read from the message shown on the page itself, so the test depends on no real
    // SMS.
    const code = await app.control('sms_code').innerText();
    await app.control('input_code').fill(code);
    await shot('login-code');
    // Number and code are already right here, so the unticked box is the only thing that can stop
    // the login. The same code still works afterwards, so the refusal does not use it up.
    await tapAndExpect(app, 'button_login', '请查看并同意用户协议与隐私政策!');
    await app.control('checkbox_rule').check();
    await app.tap('button_login');
    await expect(app.screen('HallScene')).toBeAttached();
    await expect(app.control('sms_notification')).toBeHidden();
    // Not its visible text: the real-name form may cover the lobby by now.
    const id = (await app.control('label_id').textContent()) ?? '';

    // Leaving the app before the restart makes the next visit a fresh start, which has only the
    // stored login to go by.
    await app.page.goto('about:blank');
    await server.restart();
    await app.page.goto('/');
    await expect(app.control('label_id')).toHaveText(id);
  });
});

test('faulty input is named, and the code button counts down', async ({ newDevice, advance }) => {
  const app = await newDevice({ storage: CONSENTED });
  const [phone, code, button] = [app.control('input_phone'), app.control('input_code'), app.control('button_code')];
  await tapAndExpect(app, 'button_code', '请先输入手机号');
  // Ten digits, one too few.
  await phone.fill('1381234567');
  await tapAndExpect(app, 'button_login', '请输入正确的手机号');
  // The length is right this time, but the first digit is 2.
  await phone.fill('23812345678');
  await tapAndExpect(app, 'button_code', '手机号码不正确');
  // The button still has its first label, so the refused requests have not started the countdown.
  await expect(button).toHaveText('点击获取');

  await phone.fill(MOBILE);
  await tapAndExpect(app, 'button_login', '请先输入验证码');
  // Seven digits are refused before the rules box is even looked at. The code 12 below gets past
  // this check and is answered as a wrong code instead.
  await code.fill('1234567');
  await tapAndExpect(app, 'button_login', '请输入正确的验证码');
  await app.tap('button_code');
  // Two digits are expected, which holds while at least ten seconds are left.
  await expect(button).toHaveText(/^\d\dS$/);
  await expect(button).toBeDisabled();
  await code.fill('12');
  await app.control('checkbox_rule').check();
  await tapAndExpect(app, 'button_login', '验证码错误');
  await expect(phone).toHaveValue(MOBILE);

  // A minute is enough to end the countdown. The label then differs from the first one, and
  // another tap locks the button again.
  await advance(60_000);
  await expect(button).toHaveText('重新发送');
  await app.tap('button_code');
  await expect(button).toBeDisabled();
});

test('a phone logs in through another app', async ({ newDevice, shot }) => {
  const app = await newDevice({ phone: { os: 'ios' }, storage: CONSENTED });
  await expect(app.control('btn_apple')).toBeVisible();
  await shot('login-ios');
  // The rules must be accepted before the other app is opened at all.
  await tapAndExpect(app, 'btn_wechat', '请查看并同意用户协议与隐私政策!');
  await app.control('checkbox_rule').check();
  await app.tap('btn_wechat');
  await app.page.getByRole('button', { name: '拒绝' }).click();
  await expectToast(app, '登录取消');
  // A refusal in the other app leaves the login screen usable, and the ticked box need not be
  // ticked again.
  await app.tap('btn_wechat');
  await app.page.getByRole('button', { name: '允许' }).click();
  await expect(app.control('label_name')).toHaveText('微信棋友');
  await app.page.reload();
  await expect(app.control('label_name')).toHaveText('微信棋友');
});

test('an added account takes over the lobby and the socket', async ({ newPlayer, server, shot }) => {
  const player = await newPlayer();
  // The account already exists under this number, so the SMS login must find it. A newly made
  // account would not have this nickname.
  const other = server.login({ nickName: '第二个账号', mobile: MOBILE });
  await player.page.goto('/gallery.html?screen=UILogin');
  await expect(player.text('添加账号')).toBeVisible();
  // With somebody logged in, the screen is for adding an account and leaves out the combo_line.
  await expect(player.control('combo_line')).toBeHidden();
  await shot('login-add');
  await player.control('input_phone').fill(MOBILE);
  await player.tap('button_code');
  await player.control('input_code').fill(await player.control('sms_code').innerText());
  await player.control('checkbox_rule').check();
  await player.tap('button_login');
  await expect(player.control('label_name')).toHaveText('第二个账号');
  // The lobby can show the new name before the sockets have changed over, hence the poll. The
  // result keeps the order of the array: the old player offline, the new one online.
  const online = () => [player, other].map(({ playerId }) => server.service(Hub).isOnline(playerId));
  await expect.poll(online).toEqual([false, true]);
});

test('a session that the server has ended leads to the login screen', async ({ newPlayer, server }) => {
  const player = await newPlayer();
  server.service(Sessions).revoke(player.playerId);
  // The server hangs up, and the next heartbeat's reconnection finds the tokens dead.
  await expectToast(player, '用户认证已过期，请重新登录');
  await expect(player.screen('UILogin')).toBeVisible();
  await expect(player.screen('HallScene')).not.toBeAttached();
  // A fresh start must not revive the ended session from anything the page has stored.
  await player.page.reload();
  await expect(player.screen('UILogin')).toBeVisible();
});

test('players on every platform stay connected while time passes', async ({ newPlayer, server, advance }) => {
  const players = await Promise.all([newPlayer(), newPlayer({ phone: {} }), newPlayer({ phone: { os: 'ios' } })]);
  const dropped: string[] = [];
  // The listener is set before time moves, and it collects every disconnection, even one that a
  // quick reconnection would hide from the page.
  server.service(Hub).onDisconnect((playerId) => dropped.push(playerId));
  const before = server.ctx.clock.now();
  await advance(60_000);
  expect(dropped).toEqual([]);
  for (const player of players) {
    await expect(player.control('label_name')).toHaveText(player.nickName);
    // The page's clock must have moved along with the server's. It is compared with one second of
    // slack: 60 seconds pass, and more than 59 are required.
    expect(await player.page.evaluate(() => Date.now())).toBeGreaterThan(before + 59_000);
  }
});
