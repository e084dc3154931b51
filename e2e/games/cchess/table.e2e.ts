/*
 * Covers what surrounds the moves of a game: searching for an opponent, talking at the table,
 * giving presents and buying kits. The clock is moved by advance, so a minute's wait takes no real
 * minute, while exact seconds can't be relied on. Chat, reports and coins are checked twice, on
 * the pages of those concerned and in the server's own data. The purchase test holds the price
 * request itself, to see the screen before the price is known.
 */
import type { Page, Route } from '@playwright/test';
import { Reports } from '#server/players/reports.ts';
import { expect, test } from '../../fixtures.ts';
import { quickGame } from '../../support/board-game.ts';
import { enterCChessHall } from '../../support/cchess.ts';
import { expectGlimpse } from '../../support/glimpses.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

// A lone search must stay unanswered here, and the house would otherwise be able to take the seat.
test.beforeEach(({ server }) => server.control('game/house', { joins: false }));

test('a player waits, the counter runs, and the next one to search is his opponent', async ({
  newPlayer,
  advance,
  shot,
}) => {
  const [first, second] = await Promise.all([enterCChessHall(newPlayer()), enterCChessHall(newPlayer())]);
  await first.tap('btn_fast_fight');
  await expect(first.control('label_right_name')).toHaveText('匹配中...');
  await expect(first.control('label_rule')).toContainText('局时：');
  await advance(3000);
  // Real time runs on during the advance, so any count from 3 upwards will do: 3s and 12s pass, 2s
  // fails.
  await expect(first.control('clip_wait_time')).toHaveText(/^([3-9]|\d\d)s$/);
  await shot('matching', first);

  await second.tap('btn_fast_fight');
  await expect(first.screen('CChessGame')).toContainText(second.nickName);
  await expect(second.screen('CChessGame')).toContainText(first.nickName);
  await expect(first.screen('MatchFight')).not.toBeAttached();
});

test('a lone player cancels his search, and is reminded when a minute brings nobody', async ({
  newPlayer,
  advance,
  shot,
}) => {
  const me = await enterCChessHall(newPlayer());
  await me.tap('btn_fast_fight');
  await me.tap('btn_cancel_matching');
  await expect(me.screen('MatchFight')).not.toBeAttached();

  await me.tap('btn_fast_fight');
  // The search has to be under way before the clock moves, or the minute would be over before it
  // began.
  await expect(me.screen('MatchFight')).toBeAttached();
  await advance(61_000);
  await expect(me.screen('MatchFight')).not.toBeAttached();
  await expect(me.screen('RemindDialog')).toContainText('找不到合适的对手，请再试试');
  await shot('reminder', me);
  await tapIn(me, 'RemindDialog', 'btn_confirm');
  await expect(me.screen('RemindDialog')).not.toBeAttached();
});

test('players and a watcher chat, one reports a line, and a gift is paid for', async ({ newPlayer, server, shot }) => {
  const [one, other, watcher] = await Promise.all([
    enterCChessHall(newPlayer()),
    enterCChessHall(newPlayer()),
    enterCChessHall(newPlayer()),
  ]);
  const [red, black] = await quickGame(one, other, 'CChessGame');
  // Past the opening's short step time, so that nobody loses on time while they talk.
  const moves = ['H2-E2', 'H9-G7', 'H0-G2', 'I9-H9', 'I0-H0', 'B9-C7'];
  await server.control('game/moves', { playerId: red.playerId, moves });
  await watcher.tap('btn_watch_fight');
  await watcher.control('live_item').filter({ hasText: red.nickName }).click();
  await expect(watcher.screen('CChessGame')).toContainText(black.nickName);

  await tapIn(red, 'CChessGame', 'btn_message');
  // Nothing has been typed yet, so this tap must bring the reminder and send no line.
  await red.tap('btn_send');
  await expectToast(red, '请输入想说的话！');
  await red.tap('btn_fast_chat');
  await shot('phrases', red);
  await red.text('不要走，决战到天亮！').click();
  await expect(black.control('view_chat_up')).toHaveText('不要走，决战到天亮！');

  await tapIn(black, 'CChessGame', 'btn_message');
  await black.tap('btn_emoji');
  await shot('emoji', black);
  await black.tap('emoji_7');
  await black.tap('btn_send');
  // The emoji is the second line of the chat and is drawn as a picture, which is why its text is
  // empty in the list below.
  await expect(red.control('label_content').nth(1).locator('svg')).toBeVisible();

  const markup = '<b>好棋</b> & <img src=x>';
  await tapIn(watcher, 'CChessGame', 'btn_message');
  await watcher.control('input_chat').fill(markup);
  await watcher.control('input_chat').press('Enter');
  for (const player of [red, black, watcher]) {
    // The list fixes number and order as well: all three see the same three lines, and the markup
    // stays plain text.
    await expect(player.screen('GameChat').getByTestId('label_content')).toHaveText([
      '不要走，决战到天亮！',
      '',
      markup,
    ]);
  }

  // The last line is the watcher's, so the report must be filed against him with the exact text he
  // typed.
  await red.control('btn_choose').last().click();
  await shot('chat', red);
  await red.tap('box_report');
  await red.screen('UISystemMessage').getByRole('button', { name: '举报' }).click();
  await expect(red.screen('UISystemMessage')).toContainText('举报已受理');
  expect(server.service(Reports).against(watcher.playerId)).toMatchObject([{ content: markup }]);

  // The balance is read before the present is given. It must fall by 50, the price shown on the
  // present.
  const gold = black.api.player.goldCoin;
  await tapIn(black, 'GameChat', 'btn_close');
  await black.tap('view_top_header');
  await expect(black.screen('UIGiftHead')).toContainText(red.nickName);
  await expect(black.control('gift_5')).toContainText('50');
  await shot('gifts', black);
  await black.tap('gift_5');
  // Both pages have to show the present before the balance is compared, because that comparison
  // doesn't retry.
  for (const player of [black, watcher]) await expectGlimpse(player, 'gift', '香茶');
  expect(black.api.player.goldCoin).toBe(gold - 50);
});

test('kits are bought at the price that the server names', async ({ newPlayer, shot }) => {
  const held: Route[] = [];
  // The request is kept without an answer until the test lets it go. void drops the number that
  // push returns, so the handler returns nothing.
  const prepare = (page: Page) => page.route('**/check/point/silk/bag*', (route) => void held.push(route));
  const me = await newPlayer({ record: { goldCoin: 6000 }, sample: 'UIBuyKit', prepare });
  await expect.poll(() => held.length).toBe(1);
  // Buying is barred as long as the price is unknown.
  await expect(me.screen('UIBuyKit').getByTestId('btn_agree')).toBeDisabled();
  await held[0]?.continue();
  // The decrease leaves the count at 1, and ten more make 11 kits. At 500 each that is 5500 of the
  // 6000 coins, so a second purchase fails on the remaining 500.
  await me.tap('btn_decrease');
  await me.tap('btn_add_10');
  await expect(me.control('lable_price_total')).toHaveText('5500');
  await shot('kit', me);
  await tapIn(me, 'UIBuyKit', 'btn_agree');
  await expectToast(me, '购买成功');
  await tapIn(me, 'UIBuyKit', 'btn_agree');
  await expectToast(me, '金币不足');
  // The count is still 11, so the refused purchase added nothing.
  expect(await me.api.get('api/game/silkBag')).toEqual({ count: 11 });
});
