/*
 * Drives the app in a browser through passwords, logins, switching of accounts, the profile and
 * the real name. The tests act through forms found by their screen names, then check what the
 * screen shows or ask the server's own services. Waits that would take real time are skipped with
 * `advance`. Each longer test is one story in which later steps rest on the account, photo or code
 * that earlier ones left, so the order of the steps matters.
 */
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { Sessions } from '#server/accounts/sessions.ts';
import { RealNames } from '#server/real-name/real-names.ts';
import { Inventory } from '#server/shop/inventory.ts';
import { Hub } from '#server/socket/hub.ts';
import { pairUp } from '#server/testing/games.ts';
import type { Harness } from '#server/testing/harness.ts';
import { CONSENTED, type Device, expect, test } from '../fixtures.ts';
import { formOf, openFromMenu, openSetting } from '../support/forms.ts';
import { expectToast } from '../support/steps.ts';

const MOBILE = '13812345678';
const OTHER_MOBILE = '13787654321';
const ID_NUMBER = '11010119900307001X';

const expectLobbyOf = (device: Device, nickName: string) =>
  expect(formOf(device, 'HallScene').control('label_name')).toHaveText(nickName);

/**
 * Starts from the login screen and ends once it is gone, so the caller can go on in the app. The
 * agreement box has to be checked before the tap.
 */
async function logInByCode(device: Device, server: Harness, mobile: string): Promise<void> {
  const login = formOf(device, 'UILogin');
  await login.fill({ input_phone: mobile });
  await login.enterCode(server, mobile);
  await login.control('checkbox_rule').check();
  await login.tap('button_login');
  await expect(login.screen).not.toBeAttached();
}

test('a password is set, forgotten, reset and used', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer({ record: { mobile: MOBILE, nickName: '青山' }, phone: {} });
  await openSetting(me, 'btn_account_security');
  const setting = formOf(me, 'SettingPwd');
  await setting.fill({ input_pwd: 'first_1' });
  await shot('set-password');
  await setting.tapFor('btn_confirm', '设置账号密码成功,请用新密码重新登陆');

  await me.tap('label_pwd_login');
  const login = formOf(me, 'PasswordLogin');
  await expect(login.control('button_login')).toBeDisabled();
  await login.fill({ input_phone: MOBILE, input_pwd: 'wrong' });
  await shot('password-login');
  // The agreement is asked for before the password is judged, so the same wrong entry brings two
  // different messages.
  await login.tapFor('button_login', '请查看并同意用户协议与隐私政策!');
  await login.control('checkbox_rule').check();
  await login.tapFor('button_login', '账号或密码错误');

  await login.tap('label_forget_pwd');
  const reset = formOf(me, 'FindPwd');
  await reset.tapFor('button_code', '请先输入账号');
  // Five characters are one too few, but the button is disabled because the code is still missing.
  // With the code entered it can be tapped, and then the length is refused.
  await reset.fill({ input_account: MOBILE, input_newPwd: 'short' });
  await expect(reset.control('button_commit')).toBeDisabled();
  await reset.enterCode(server, MOBILE);
  await shot('reset');
  await reset.tapFor('button_commit', '请输入6-18位字符的新密码');
  // `&`, `=` and the space have meanings of their own in a URL-encoded body. The login below uses
  // the same password, so it has to survive both requests alike.
  await reset.fill({ input_newPwd: 'p&ss w=rd' });
  await reset.tapFor('button_commit', '新密码设置成功');
  await shot('reset-done');
  await formOf(me, 'CommitSuccess').tap('button_login');

  await expect(login.control('input_phone')).toHaveValue('');
  await login.fill({ input_phone: MOBILE, input_pwd: 'p&ss w=rd' });
  await login.tap('button_login');
  await expectLobbyOf(me, '青山');
});

test('accounts are added, switched, removed and deleted', async ({ newDevice, server, advance, shot }) => {
  const first = server.login({ mobile: MOBILE, nickName: '青山' });
  const second = server.login({ mobile: OTHER_MOBILE, nickName: '听雨' });
  const app = await newDevice({ storage: CONSENTED });
  const online = () => [first, second].map(({ playerId }) => server.service(Hub).isOnline(playerId));
  const accounts = formOf(app, 'ChangeAccount');
  const feedback = formOf(app, 'Complain');
  await logInByCode(app, server, MOBILE);
  await openFromMenu(app, 'btn_feedback');
  // The photo is left in an unsent form; the next account must not find it there.
  await feedback.addPhoto(0);
  await feedback.tap('btn_back');

  await openSetting(app, 'btn_switch_account');
  await accounts.tap('btn_add_account');
  await logInByCode(app, server, OTHER_MOBILE);
  await expectLobbyOf(app, '听雨');
  await expect.poll(online).toEqual([false, true]);
  await openFromMenu(app, 'btn_feedback');
  // The form has to be up before the count, or zero would be found on a screen that is still
  // empty.
  await expect(feedback.control('btn_commit')).toBeVisible();
  await expect(feedback.control('btn_remove')).toHaveCount(0);
  await feedback.tap('btn_back');

  await openSetting(app, 'btn_switch_account');
  await accounts.tapFor('box_drag', '切换成功');
  await expectLobbyOf(app, '青山');
  await expect.poll(online).toEqual([true, false]);
  await app.page.reload();
  await expectLobbyOf(app, '青山');

  // The next tap on this account meets a session that the server has ended, and leads to the login
  // screen instead of the lobby.
  server.service(Sessions).revoke(second.playerId);
  await openSetting(app, 'btn_switch_account');
  await accounts.tapFor('box_drag', '该账号已失效，请跳转到登陆页');
  await formOf(app, 'UILogin').tap('btn_back');
  // A tap on the row would try to switch again, so it is dragged by hand: pressed, moved to a
  // point 100 pixels into its row and released, which makes the delete button available.
  await accounts.control('box_drag').hover();
  await app.page.mouse.down();
  await accounts.control('Account_Item').hover({ position: { x: 100, y: 30 } });
  await app.page.mouse.up();
  await shot('accounts');
  await accounts.tap('delete_btn');
  await app.tap('btn_agree');
  await expect(accounts.control('Account_Item')).toHaveCount(0);
  await app.page.reload();
  await logInByCode(app, server, MOBILE);
  await expectLobbyOf(app, '青山');

  await openSetting(app, 'btn_delete_account');
  const deletion = formOf(app, 'Logout');
  await expect(deletion.control('label_content')).toContainText('不可撤销');
  await expect(deletion.control('btn_logout')).toBeDisabled();
  await shot('deletion');
  // The button opens only after a wait, and 16 seconds are enough for it. From then on the
  // unchecked agreement is what stops the deletion.
  await advance(16_000);
  await deletion.tapFor('btn_logout', '请勾选同意账号注销协议！');
  await deletion.control('checkbox_rule').check();
  await deletion.tap('btn_logout');
  await formOf(app, 'UISystemMessage').tapFor('btn_ok', '注销成功!');
  await expect(app.screen('UILogin')).toBeVisible();
  expect(first.player.mobile).toBe('');
  await logInByCode(app, server, OTHER_MOBILE);
  await openSetting(app, 'btn_switch_account');
  // The current account is awaited first, so the empty list of others belongs to a loaded screen.
  // The deleted account must not be in it.
  await expect(accounts.control('view_current_account')).toContainText('听雨');
  await expect(accounts.control('Account_Item')).toHaveCount(0);
});

test('the game of an account that was logged out does not follow the next one', async ({ newPlayer, server }) => {
  const { first } = await pairUp(server, GameKind.cchess, GameGt.FAST);
  const next = server.login({ mobile: MOBILE, nickName: '青山' });
  const app = await newPlayer({ playerId: first.playerId });
  await app.page.getByRole('button', { name: '进入对局' }).click();
  await expect(app.screen('CChessGame')).toBeVisible();
  // The sessions end before the socket is dropped, since a client that reconnects with a valid
  // session could just go back to the game.
  server.service(Sessions).revoke(first.playerId);
  server.service(Hub).drop(first.playerId);
  await expect(app.screen('UILogin')).toBeVisible();

  await logInByCode(app, server, MOBILE);
  await expect.poll(() => server.service(Hub).isOnline(next.playerId)).toBe(true);
  // Opening another screen gives a game that wrongly follows the time to show up; without it the
  // two checks for absence could pass too early.
  await openSetting(app, 'btn_about');
  await expect(app.control('label_version')).toBeVisible();
  expect(server.service(Hub).groups.has(first.gameId, next.playerId)).toBe(false);
  await expect(app.screen('CChessGame')).toHaveCount(0);
});

test('an expired token is renewed once, unnoticed', async ({ newPlayer, server }) => {
  const me = await newPlayer({ sample: 'Setting' });
  await expect(me.screen('Setting')).toBeVisible();
  // The lobby's own requests must not be the ones to meet the expiry.
  await me.settle();
  const asked: string[] = [];
  // `match` without the `g` flag gives the one matched part, and a URL that does not match adds
  // nothing, so the list holds entries such as `about/us` in the order asked.
  me.page.on('request', (request) => asked.push(...(request.url().match(/auth\/refresh|about\/us/) ?? [])));
  server.service(Sessions).expireAccess(me.playerId);
  await me.tap('btn_delete_account');
  await expect(me.control('label_content')).toContainText('不可撤销');
  // The first request is refused, the token is renewed, and the request is sent again. A second
  // renewal or a further repeat would lengthen the list.
  expect(asked).toEqual(['about/us', 'auth/refresh', 'about/us']);
});

test.describe('with a data file', () => {
  // The restart further down needs the data in a file that outlives the server's memory.
  test.use({ onDisk: true });

  test('every part of the profile is edited and kept', async ({ newPlayer, server, advance, shot }) => {
    const me = await newPlayer({ record: { mobile: '', avatar: '' }, phone: {} });
    server.service(Inventory).add(me.playerId, 403);
    const profile = formOf(me, 'MineMessage');
    const choose = async (...options: string[]) => {
      for (const name of options) await me.page.getByRole('option', { name, exact: true }).click();
    };
    await me.tap('view_header');

    await profile.tap('btn_modify');
    const rename = formOf(me, 'ChangeNickName');
    // Three characters are within the range, so it is the `@` that is refused. The underscore in
    // the next name is allowed.
    await rename.fill({ input_name: 'a@b' });
    await rename.tapFor('btn_confirm', '请输入2-6位字符');
    await shot('rename');
    await rename.fill({ input_name: '棋手_01' });
    await rename.tapFor('btn_confirm', '昵称已更新');
    await profile.tap('sex');
    await shot('sex');
    await profile.tap('btn_female');

    await profile.tap('birthday');
    // `parseInt` stops at the `年`, so `2000年` gives 2000. The later choices count back from the
    // year that the picker has selected at first.
    const year = Number.parseInt(
      await me.control('panel_year').getByRole('option', { selected: true }).innerText(),
      10,
    );
    await choose(`${year - 2}年`);
    const yearOption = (back: number) => me.page.getByRole('option', { name: `${year - back}年` });
    // The wheel stands at two years back. Dragging the row of three back onto the row of one back
    // moves it two rows, which selects four years back: from 2000, first 1998 and then 1996.
    await yearOption(3).dragTo(yearOption(1));
    await expect(yearOption(4)).toHaveAttribute('aria-selected', 'true');
    await shot('date');
    await me.tap('btn_confirm');
    await expect(me.screen('ScrollViewBirthday')).not.toBeAttached();
    await profile.tap('address');
    await choose('河北省', '唐山市');
    await shot('region');
    await me.tap('btn_confirm');

    await profile.tap('view_header');
    const heads = formOf(me, 'SelectHeads');
    await heads.control('SelectHeads_Item').nth(2).click();
    await expectToast(me, '头像已更新');
    await shot('avatars');
    await heads.screen.getByRole('tab', { name: '头像框' }).click();
    await heads.screen.getByLabel('丹砂头像框').click();
    await expectToast(me, '头像框已更新');
    await shot('frames');
    await heads.tap('btn_back');

    await profile.tap('mobile');
    await shot('unbound');
    await me.tap('btn_bind_phone');
    const binding = formOf(me, 'BindPhoneMessage');
    // Eleven digits, but the first is not a 1.
    await binding.fill({ input_phone: '23812345678' });
    await binding.tapFor('button_code', '手机号码不正确');
    await binding.fill({ input_phone: MOBILE });
    await binding.enterCode(server, MOBILE);
    await binding.tap('btn_back');
    // The form is left and opened again 61 seconds later. It still holds the number and the code,
    // so the commit works without new input, and its button shows a running count.
    await advance(61_000);
    await me.tap('btn_bind_phone');
    await expect(binding.control('button_code')).toHaveText(/^\d+S$/);
    await binding.tap('btn_commit');
    await expect(me.text(`您绑定的密保手机为：${MOBILE}`)).toBeVisible();
    await formOf(me, 'BindPhoneSuccess').tap('btn_back');
    await formOf(me, 'BindPhone').tap('btn_back');

    await profile.tap('mobile');
    await me.tap('btn_change_bind_phone');
    const rebinding = formOf(me, 'ChangeBindPhoneMsg');
    await rebinding.enterCode(server, MOBILE);
    await rebinding.fill({ input_new_phone: OTHER_MOBILE });
    // The code of the old number alone is not enough. The new number has to prove itself with its
    // own, for which the form has a second button and field.
    await expect(rebinding.control('btn_commit')).toBeDisabled();
    await rebinding.enterCode(server, OTHER_MOBILE, 'btn_new_code', 'input_new_code');
    await shot('rebind');
    await rebinding.tap('btn_commit');
    await formOf(me, 'BindPhoneSuccess').tap('btn_back');

    await profile.tap('jlcode');
    const entry = formOf(me, 'UIJLCommitCode');
    await entry.tapFor('btn_commit', '手机号码不正确');
    await entry.fill({ input_phone: MOBILE, input_code: 'JL2048' });
    await entry.tapFor('btn_commit', '提交成功');
    await entry.tap('btn_back');
    await profile.tap('btn_back');
    await expectLobbyOf(me, '棋手_01');

    // The page is led away before the restart, so that it neither reconnects nor asks for anything
    // meanwhile. Its address is read first, because `about:blank` replaces it.
    const address = me.page.url();
    await me.page.goto('about:blank');
    await server.restart();
    await me.page.goto(address);
    await expectLobbyOf(me, '棋手_01');
    await me.tap('view_header');
    for (const text of ['女', `${year - 4}-`, OTHER_MOBILE, '河北省-唐山市'])
      await expect(profile.screen).toContainText(text);
    await shot('profile');
    await profile.tap('view_header');
    await expect(heads.control('SelectHeads_Item').nth(2)).toHaveAttribute('aria-pressed', 'true');
    await heads.screen.getByRole('tab', { name: '头像框' }).click();
    await expect(heads.screen.getByLabel('丹砂头像框')).toHaveAttribute('aria-pressed', 'true');
    await heads.tap('btn_back');
    await profile.tap('btn_exit');
    await expect(me.screen('UILogin')).toBeVisible();
    await expect.poll(() => server.service(Hub).isOnline(me.playerId)).toBe(false);
  });
});

test('a real name is submitted, rejected, appealed and verified', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer();
  const [form, result, appeal] = [formOf(me, 'Auth'), formOf(me, 'AuthResult'), formOf(me, 'AuthFeedBack')];
  const sent: string[] = [];
  me.page.on('request', (request) => request.url().includes('valid_id') && sent.push(request.postData() ?? ''));
  await openFromMenu(me, 'btn_real');
  await form.tap('box_card_type');
  await form.tap('btn_other');
  await form.tapFor('btn_commit', '请输入姓名');
  await form.fill({ input_realname: '林青山', input_id_num: 'H1234567(8)' });
  await form.tapFor('btn_commit', '请阅读并且同意隐私政策');
  await form.control('check_private').check();
  await form.addPhoto(0);
  await form.tapFor('btn_commit', '请上传身份证反面照');
  await shot('real-name');
  await form.addPhoto(1);
  await form.tap('btn_commit');
  await expect(result.control('label_desc')).toHaveText('审核中');
  await result.tap('btn_pass');
  await expect(form.screen).not.toBeAttached();

  // A remark makes the review a rejection; without one, as further down, it is an approval. The
  // second call makes the identity check refuse this number.
  await server.control('review-real-name', { playerId: me.playerId, remark: '照片不清晰' });
  await server.control('refuse-identity', { idCard: ID_NUMBER });
  await openFromMenu(me, 'btn_real');
  await expect(result.control('label_desc')).toHaveText('审核未通过');
  await expect(result.control('label_fail_result')).toHaveText('照片不清晰');
  await shot('rejected');
  await result.tap('btn_reverify');
  await form.fill({ input_realname: '林青山', input_id_num: ID_NUMBER });
  await form.tap('btn_commit');
  await me.screen('UISystemMessage').getByRole('button', { name: '反馈' }).click();
  // The first card was sent with its pictures and the second by number alone.
  expect(sent.map((body) => body.includes('cardFrontImg'))).toEqual([true, false]);

  await appeal.fill({ input_contact: MOBILE, input_id_num: ID_NUMBER });
  await appeal.tapFor('btn_commit', '请上传身份证正面照');
  await appeal.addPhoto(0);
  await appeal.addPhoto(1);
  await shot('appeal');
  await appeal.tap('btn_commit');
  await expect(appeal.control('box_result')).toBeVisible();
  expect(server.service(RealNames).appealOf(me.playerId)).toMatchObject({ contact: MOBILE, idCard: ID_NUMBER });
  await appeal.tap('btn_pass');

  // Differs from the refused number in its last character only, which is enough to make it another
  // identity.
  await form.fill({ input_id_num: '110101199003070011' });
  await form.tap('btn_commit');
  await expect(result.control('label_desc')).toHaveText('审核中');
  await server.control('review-real-name', { playerId: me.playerId });
  await me.page.reload();
  await openFromMenu(me, 'btn_real');
  await expect(result.control('label_desc')).toHaveText('已实名');
});

// On this form Escape does not lead back to the screen before it, but ends the login.
test('the back key on the real-name form logs out', async ({ newPlayer }) => {
  const me = await newPlayer({ sample: 'Auth' });
  await expect(me.screen('Auth')).toBeVisible();
  await me.page.keyboard.press('Escape');
  await expect(me.screen('UILogin')).toBeVisible();
});
