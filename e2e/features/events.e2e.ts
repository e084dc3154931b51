import { GameKind } from '#protocol/kinds.ts';
import { Lottery } from '#server/events/lottery.ts';
import { expect, test } from '../fixtures.ts';
import { inCheckersHall } from '../support/checkers.ts';
import { expectGlimpse } from '../support/glimpses.ts';
import { expectToast, tapIn } from '../support/steps.ts';

test('the daily sign-in pays once and clears its dot', async ({ newPlayer, advance, shot }) => {
  const me = await newPlayer({ record: { goldCoin: 0 } });
  const dot = me.screen('HallScene').getByTestId('btn_sign').getByTestId('badge');
  const sign = async () => {
    await tapIn(me, 'HallScene', 'btn_sign');
    await expect(me.screen('UIDailySign')).toBeAttached();
    await advance(1000);
    await shot('daily');
    await tapIn(me, 'UIDailySign', 'btn_sign');
  };
  await expect(dot).toBeVisible();
  await sign();
  await expect(me.screen('ComClaimReward')).toContainText('金币x100');
  await me.tap('btn_get');
  await expect(me.control('box_coin')).toHaveText('100');
  await expect(dot).not.toBeAttached();
  await sign();
  await expectToast(me, '今日已签到');
});

test('candies are earned and spent', async ({ newPlayer, shot }) => {
  const me = await newPlayer({ record: { goldCoin: 0 } });
  const balance = me.screen('UIChildrenSign').getByTestId('label_gold');
  const dot = me.control('btn_children_sign').getByTestId('img_sign_unread');
  await me.tap('btn_children_sign');
  await tapIn(me, 'UIChildrenSign', 'btn_close');
  await expect(dot).toBeVisible();

  await me.tap('btn_children_sign');
  await expect(balance).toHaveText('糖果：0');
  await shot('candy');
  await me.control('btn_receive').first().click();
  await me.tap('btn_get');
  await expect(balance).toHaveText('糖果：10');

  await me.tap('btn_shop');
  await expect(me.text('我的糖果：10')).toBeVisible();
  await shot('shop');
  await me.control('btn_exchange').first().click();
  await expect(me.text('您确认花费10糖果兑换【金币x200】吗?')).toBeVisible();
  await me.tap('btn_ok');
  await me.tap('btn_get');
  await expect(me.control('shop_item').first()).toContainText('兑换次数:1/5');
  await me.control('btn_exchange').first().click();
  await expectToast(me, '糖果不足');
  await tapIn(me, 'UIChildrenSignShop', 'btn_close');
  await expect(balance).toHaveText('糖果：0');
  await tapIn(me, 'UIChildrenSign', 'btn_close');
  await expect(dot).not.toBeAttached();
  await expect(me.control('box_coin')).toHaveText('200');
});

test('a share earns a spin, whose prize is sent to the address given', async ({ newPlayer, server, advance, shot }) => {
  server.service(Lottery).pick = () => 6;
  const me = await newPlayer();
  const counts: string[] = [];
  me.page.on('response', (response) => response.url().includes('lottery/count') && counts.push(response.url()));
  await me.tap('box_roulette');
  await expect(me.control('btn_start')).toBeDisabled();
  await me.tap('btn_share');
  await me.tap('btn_weixin');
  await expectGlimpse(me, 'grantedSpin', '抽奖X1');
  await shot('spin-granted');
  await advance(3000);
  // Asked at the opening, after the grant, and when the countdown opens the wheel anew.
  await expect.poll(() => counts.length).toBe(3);
  await me.tap('btn_start');
  await expect(me.control('label_count')).toHaveText('您的抽奖次数为：0次');
  await shot('wheel');
  await advance(11_000);
  await expect(me.screen('RouletteGetItem')).toContainText('云子一副');
  await expect(me.control('box_item5')).toHaveAttribute('aria-current', 'true');

  await me.tap('btn_action');
  await me.tap('btn_save');
  await expectToast(me, '请输入收件地址');
  await me.control('input_address').fill('杭州市西湖区听澜路1号');
  await me.control('input_name').fill('青山');
  await me.control('input_phone').fill('13900000000');
  await shot('address');
  await me.tap('btn_save');
  await expectToast(me, '填写成功');
  await me.tap('btn_history');
  await expect(me.control('history_item')).toContainText('云子一副');
  await me.tap('btn_action');
  await expect(me.control('input_name')).toHaveValue('青山');
});

test('the first login pays the board of the chosen game, which the backpack puts into use', async ({
  newPlayer,
  shot,
}) => {
  const me = await newPlayer({ phone: {} });
  await me.tap('btn_work_sign');
  await me.tap('combo_game');
  await shot('choice');
  await me.page.getByRole('option', { name: '国际跳棋' }).click();
  await me.control('btn_card').first().click();
  await expect(me.text('您确认要领取国际跳棋-青瓷跳棋盘吗?')).toBeVisible();
  await me.tap('btn_ok');
  await me.tap('btn_get');
  await expect(me.control('combo_game')).toBeDisabled();
  await expect(me.control('combo_game')).toHaveText('国际跳棋');
  await shot('work');
  await tapIn(me, 'UIWorkSign', 'btn_close');

  await inCheckersHall(me);
  await me.tap('btn_package');
  const board = me.control('package_item').filter({ hasText: '青瓷跳棋盘' });
  await expect(board.getByTestId('label_time')).toHaveText('剩余29天23小时');
  await board.click();
  await expect(board).toContainText('使用中');
  await shot('lent');
  expect(me.api.player.skins[GameKind.checkers].boardNum).toBe('style1');
});
