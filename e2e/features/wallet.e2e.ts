/*
 * Walks money out of the app in two journeys. The first runs from a partner application to a
 * withdrawal of promotion income, which lands in the wallet as a bonus and is then paid out to
 * Alipay. The second starts from a credited balance and an Alipay account under a different name.
 * Taps go through the page, while approvals, credits and record changes are made on the server or
 * through the player's API. The steps depend on their order, since the amount approved in one
 * place is the balance checked in the next.
 */
import { Players } from '#server/players/players.ts';
import { Wallets } from '#server/wallet/wallets.ts';
import { expect, test } from '../fixtures.ts';
import { formOf, openFromMenu } from '../support/forms.ts';
import { expectToast } from '../support/steps.ts';

const VERIFIED = { authStatus: 1, name: '林青山' };

test('a partner applies, saves a poster, and draws his income through the wallet', async ({
  newPlayer,
  server,
  shot,
}) => {
  const me = await newPlayer({ record: VERIFIED });
  await openFromMenu(me, 'btn_promotion');
  const form = formOf(me, 'UIPromotion');
  await form.fill({ input_name: '林青山', input_phone: '13800000000' });
  // This submit goes in without a photo and meets the demand for a certificate. The form stays
  // open, so the photo can be added and the same entries submitted again.
  await form.tapFor('btn_submit', '请上传教学相关资质证书');
  await form.addPhoto(0);
  await form.tap('btn_submit');
  await expect(me.screen('UIPromotionResult')).toContainText('审核中');
  await server.control('review-partner', { playerId: me.playerId });

  // The approval was given on the server, past the page, so the app is loaded anew before the
  // badge and the partner's screen are looked for.
  await me.page.reload();
  await expect(me.control('btn_more').getByTestId('badge')).toBeVisible();
  await openFromMenu(me, 'btn_promotion');
  const centre = formOf(me, 'UIPromotionHall');
  await centre.screen.getByRole('tab', { name: '国际象棋' }).click();
  await expect(centre.control('img_poster')).toBeVisible();
  // The wait for the download starts together with the tap. Awaiting the tap first could let the
  // event pass before there was a listener.
  const [download] = await Promise.all([me.page.waitForEvent('download'), centre.tap('btn_save')]);
  expect(download.suggestedFilename()).toMatch(/^cer_\d+/);
  await shot('poster');

  await centre.tap('btn_center');
  // Read before the withdrawal, because the later check is on the difference and not on a fixed
  // income. The figure must stay below 9000 for the refusal that follows.
  const before = Number(await centre.control('label_withdrawable').textContent());
  await centre.tap('btn_withdraw');
  const dialog = formOf(me, 'UIPromotionWithdrawal');
  await dialog.fill({ input_amount: '9000' });
  await dialog.tapFor('btn_submit', '超出可提现金额');
  await dialog.fill({ input_amount: '' });
  // Typed key by key, so that the input's own handling sees the third decimal arrive: 12.345 has
  // to end as 12.34.
  await dialog.control('input_amount').pressSequentially('12.345');
  await expect(dialog.control('input_amount')).toHaveValue('12.34');
  await dialog.tap('btn_submit');
  await expect(dialog.control('box_success')).toBeVisible();
  await dialog.tap('btn_close');
  // The balance falls at the request, before the review below. A balance of 100 would now read
  // 87.66; `toFixed(2)` keeps floating-point remainders out of the expected text.
  await expect(centre.control('label_withdrawable')).toHaveText((before - 12.34).toFixed(2));
  await shot('centre');
  await server.control('review-withdrawal', { playerId: me.playerId });
  await centre.tap('btn_message');
  await expect(me.control('item_message')).toContainText('申请提现12.34元已入账');
  await formOf(me, 'UIPromotionMessage').tap('btn_back');

  await centre.tap('btn_detail');
  const income = formOf(me, 'UIPromotionDetail');
  await expect(income.control('item_income')).toHaveCount(20);
  await shot('income');
  for (const side of ['btn_start', 'btn_end']) {
    await income.tap(side);
    await me.screen('ScrollViewBirthday').getByRole('button', { name: '确定' }).click();
  }
  await income.tapFor('btn_query', '已查询');
  // `count()` does not wait, so a row is awaited first. That also keeps an empty list from passing
  // as fewer than 20.
  await income.control('item_income').first().waitFor();
  expect(await income.control('item_income').count()).toBeLessThan(20);
  await income.tap('btn_back');
  await centre.tap('btn_back');

  await openFromMenu(me, 'btn_wallet');
  const wallet = formOf(me, 'WalletHall');
  await expect(wallet.control('label_bonus')).toHaveText('12.34');
  await wallet.tapFor('btn_withdraw', '请先绑定支付宝');
  // This player's device was opened without `phone`, so authorising is turned down and the account
  // is typed in by hand. Its name equals the one in `VERIFIED`.
  await formOf(me, 'WalletBindAlipay').tapFor('btn_authorise', '此功能只有在移动设备上开放');
  await me.tap('btn_input');
  await formOf(me, 'WalletInputAlipay').fill({ input_account: 'lin@example.com', input_name: '林青山' });
  await formOf(me, 'WalletInputAlipay').tapFor('btn_bind', '绑定成功!');
  await formOf(me, 'WalletBindScene').tap('btn_back');
  await wallet.tap('btn_withdraw');
  await formOf(me, 'WalletWithdrawTips').tap('btn_confirm');
  await expect(me.control('label_result')).toHaveText('提现成功');
  await formOf(me, 'WalletConfirmTips').tap('btn_ok');
  await expect(wallet.control('label_bonus')).toHaveText('0');
  await wallet.tap('btn_records');
  await expect(me.control('item_record')).toHaveText(/提现成功.*-12.34/);
  await shot('records');
});

test("a payout to another's account is refused, and goes through once Alipay has authorised", async ({
  newPlayer,
  server,
}) => {
  const me = await newPlayer({ phone: { os: 'ios' } });
  server.service(Players).update(me.playerId, VERIFIED);
  server.service(Wallets).credit(me.playerId, 50);
  // The account is bound under a name that differs from the one in `VERIFIED`, and this mismatch
  // is what the payout is refused for.
  await me.api.post('api/player/updateAlipay', { alipayLogonid: 'other@example.com', name: '别人' });
  await openFromMenu(me, 'btn_wallet');
  const wallet = formOf(me, 'WalletHall');
  const dialog = formOf(me, 'WalletWithdrawTips');
  await expect(wallet.control('btn_alipay')).toContainText('other@example.com');
  // The real name has passed since the login.
  await wallet.tap('btn_withdraw');
  await dialog.tap('btn_confirm');
  await expect(me.screen('UISystemMessage')).toContainText('提现人与支付宝实名认证非同一人');
  await me.screen('UISystemMessage').getByRole('button', { name: '取消' }).click();

  await wallet.tap('btn_withdraw');
  await dialog.tap('btn_other');
  await me.tap('btn_authorise');
  await me.page.getByRole('button', { name: '同意授权' }).click();
  await expectToast(me, '绑定成功!');
  await formOf(me, 'WalletBindScene').tap('btn_back');
  // The withdrawal dialog has stayed open beneath the binding screens. Its label must show the new
  // binding before the payout is confirmed.
  await expect(dialog.control('label_way')).toHaveText('快速提现至已绑定支付宝');
  await dialog.tap('btn_confirm');
  await expect(me.control('label_result')).toHaveText('提现成功');
});
