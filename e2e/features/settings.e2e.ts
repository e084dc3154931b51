/*
 * Exercises the forms behind the lobby's menu: settings, feedback, scanning a code, About and
 * customer service. The form helpers tie each tap to one screen, and outcomes are checked twice
 * where possible, by the message on the page and by what the server's Feedback and Friends
 * services hold. Reloads separate what is stored from what is only on display.
 */
import { Feedback } from '#server/feedback/module.ts';
import { Friends } from '#server/friends/friends.ts';
import { expect, test } from '../fixtures.ts';
import { formOf, openFromMenu, openSetting } from '../support/forms.ts';
import { expectGlimpse } from '../support/glimpses.ts';
import { expectToast } from '../support/steps.ts';

test('the switches survive a reload, and cleaning the cache does not', async ({ newPlayer, shot }) => {
  const me = await newPlayer();
  // The form is described before it is open, and the same object serves again after the reload.
  const settings = formOf(me, 'Setting');
  await openSetting(me, 'btn_bgm');
  await settings.tap('btn_always');
  await expect(settings.control('btn_always')).not.toBeChecked();
  await me.page.reload();
  await openFromMenu(me, 'btn_setting');
  // The two switches are left in opposite positions, so a reload that put both on, or both off,
  // would be noticed.
  await expect(settings.control('btn_bgm')).toBeChecked();
  await expect(settings.control('btn_always')).not.toBeChecked();
  await shot('settings');

  await settings.tap('btn_clean');
  await formOf(me, 'CleanCache').tapFor('btn_confirm', '清理成功');
  await me.page.reload();
  // Cleaning removes the consent as well as the login, so the question about it comes first and
  // the login screen after it.
  await me.tap('btn_agree');
  await expect(me.screen('UILogin')).toBeVisible();
});

test('feedback is sent with its photos, each uploaded once', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer();
  let uploads = 0;
  // Only upload requests raise the counter, for the total checked after both attempts to send.
  me.page.on('request', (request) => request.url().includes('uploadByBase64') && uploads++);
  const form = formOf(me, 'Complain');
  await openFromMenu(me, 'btn_feedback');
  // The type is checked before the content, so each refusal names the first thing that is absent.
  await form.tapFor('btn_commit', '请选择类型!');
  await form.tap('box_type');
  await shot('feedback-type');
  await me.tap('btn_confirm');
  await expect(form.control('label_type')).toHaveText('国际跳棋');
  await form.tapFor('btn_commit', '提交内容不能为空');
  await form.fill({ input_content: '棋盘 & 棋子很好看' });
  // The spaces and the ampersand count as well: 2 + 3 + 5 = 10 characters.
  await expect(form.control('label_number')).toHaveText('10/200');

  await form.addPhoto(0);
  // The text is valid base64 but no image, so the refusal comes from the content and not from the
  // encoding.
  await form.addPhoto(1, btoa('no picture'));
  await form.tapFor('btn_commit', '图片上传错误');
  // One bad picture holds back the whole feedback, and nothing is stored in part.
  expect(server.service(Feedback).of(me.playerId)).toEqual([]);
  await form.control('btn_remove').last().click();
  await form.addPhoto(1);
  await shot('feedback');
  await form.tapFor('btn_commit', '反馈成功');
  const [stored] = server.service(Feedback).of(me.playerId);
  expect(stored).toMatchObject({ gameType: 6, content: '棋盘 & 棋子很好看', pictures: { length: 2 } });
  // The first attempt uploads both pictures, the second only the replacement. Sending the good one
  // again would make it four.
  expect(uploads).toBe(3);
  expect((await me.page.request.get(stored?.pictures[0] ?? '')).headers()['content-type']).toBe('image/png');

  await openFromMenu(me, 'btn_feedback');
  // After a successful sending the form opens empty, with neither the type nor the photos of the
  // last one.
  await expect(form.control('label_type')).toHaveText('请选择类型');
  await expect(form.control('btn_remove')).toHaveCount(0);
});

test('a phone picks a photo, scans a friend, reads About and calls customer service', async ({
  newPlayer,
  server,
  shot,
}) => {
  // For an account with this channel the settings have no btn_account_security, as is checked
  // further down.
  const me = await newPlayer({ phone: {}, record: { channel: 'WEIXIN' } });
  const other = server.login({ nickName: '听雨' });
  const settings = formOf(me, 'Setting');
  const feedback = formOf(me, 'Complain');
  await openFromMenu(me, 'btn_feedback');
  await feedback.screen.getByRole('button', { name: '添加图片' }).click();
  await me.page.getByRole('button', { name: '夜月' }).click();
  await expect(feedback.screen.locator('img[src^="data:image/png"]')).toBeVisible();
  await feedback.tap('btn_back');

  await openSetting(me, 'btn_scan');
  await expect(settings.control('btn_account_security')).toHaveCount(0);
  // The friend's code holds an address on this server, and the player's id in its path decides
  // whom the question names.
  await me.page.getByLabel('二维码内容').fill(`${server.url}/friend/${other.playerId}.html`);
  await me.page.getByRole('button', { name: '识别' }).click();
  await expect(me.text('是否申请添加听雨为好友?')).toBeVisible();
  await me.tap('btn_agree');
  await expectToast(me, '申请发送成功！');
  // Scanning only applies for friendship: the request waits with the other player, who has not
  // answered yet.
  expect(server.service(Friends).applicants(other.playerId)).toEqual([me.playerId]);

  await settings.tap('btn_about');
  const about = formOf(me, 'AboutPingLan');
  await expect(about.control('label_version')).toHaveText('当前版本: V3.0.12');
  await expect(about.control('box_call')).toContainText('400-000-0000');
  await shot('about');
  await about.tap('btn_back');

  await settings.tap('btn_service');
  await expect(me.text(`账号ID：${me.api.player.uid}`)).toBeVisible();
  await shot('service');
  await me.tap('btn_service_call');
  await me.tap('btn_call');
  // The number being called must be the one that About shows.
  await expectGlimpse(me, 'phoneToast', '正在呼叫 400-000-0000');
});
