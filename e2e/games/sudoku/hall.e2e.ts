/*
 * Covers the sudoku hall: random matches, the coin room with its desks, challenges to friends, and
 * the side screens. Several players usually act at once, and a move or a seat taken by one is
 * checked on the page of another. Digits that must be right are computed from the game the server
 * holds, which exists only after play has begun. Time is moved forward where an invitation has to
 * lapse or a replay has to be long enough.
 */
import { COMPETITION_AD, type GameAd } from '#protocol/replies/sudoku-hall.ts';
import { Friends } from '#server/friends/friends.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import { expect, test } from '../../fixtures.ts';
import { expectResult } from '../../support/board-game.ts';
import type { Device } from '../../support/stage.ts';
import { expectToast, tapIn } from '../../support/steps.ts';
import { enterSudokuHall, expectDigit, expectPlayable, giveUp, recordOf, typeDigit } from '../../support/sudoku.ts';

/**
 * Coins for the players who sit down in the coin room or challenge a friend.
 */
const RICH = { goldCoin: 5000 };

/**
 * Returns only when a desk is visible, so callers can click a seat straight away.
 */
async function enterCoinRoom(player: Device): Promise<void> {
  await enterSudokuHall(player);
  await player.tap('btn_gold_fight');
  await player.tap('btn_primary');
  await expect(player.control('desk_1')).toBeVisible();
}

test('a random match is played, listed in the records, replayed and collected', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  // Keeps house players from joining, so that the two search for a match and find each other.
  await server.control('game/house', { joins: false });
  const [me, rival] = await Promise.all([newPlayer({ phone: {} }), newPlayer()]);
  await Promise.all([me, rival].map(enterSudokuHall));
  await expect(me.screen('SudokuHall').getByTestId('label_id')).toHaveText('初入江湖(0)');
  await shot('hall', me);
  await shot('hall-short', rival);
  for (const player of [me, rival]) await player.tap('btn_fast_fight');
  await expect(me.control('btn_middle')).toContainText('题库难度:3-4级 · 800-2199分');
  await shot('fast', me);
  for (const player of [me, rival]) await player.tap('btn_random');
  await Promise.all([me, rival].map(expectPlayable));
  // One right entry is enough here: it is the single correct digit that the record shows later.
  const [digit] = answerKey(recordOf(server, me).b).right;
  await typeDigit(me, digit);
  await expectDigit(rival, digit);
  await me.tap('btn_question');
  await expect(me.control('box_message_show')).toHaveText(/^对局规则局时：\d+分钟$/);
  await me.tap('box_message_show');
  await expect(me.control('box_message_show')).not.toBeAttached();
  // The replay takes as long as the game, and must not be over before it is paused.
  await advance(30_000);
  // The rival's resignation brings the 10 points that lift the hall's label from 0 to 10.
  await giveUp(rival);
  await expect(me.control('box_gold')).toHaveText('积分:+10');
  await tapIn(me, 'SudokuResult', 'btn_back');
  await tapIn(me, 'SudokuFastFight', 'btn_back');
  await expect(me.screen('SudokuHall').getByTestId('label_id')).toHaveText('初入江湖(10)');

  await me.tap('btn_go_manual');
  await expect(me.control('record_item')).toContainText(`${me.nickName}正确数:1`);
  await expect(me.control('img_result')).toHaveText('胜');
  await shot('records', me);
  await me.tap('record_item');
  // The replay is stopped first, because its end would get in the way of the menu used for
  // collecting.
  await me.tap('btn_pause');
  await me.tap('btn_rMore');
  await me.tap('box_collect');
  await expectToast(me, '收藏成功');
  await me.tap('btn_exit');
  await me.tap('label_collect');
  await expect(me.control('list_collect').getByTestId('record_item')).toContainText(`${me.nickName}正确数:1`);

  // The rival drops his finished game for a new search. With the house players kept out nobody
  // turns up, so the search screen stays.
  await rival.tap('btn_change_rival');
  await expect(rival.screen('MatchGame')).toBeVisible();
  await expect(rival.screen('SudokuGame')).not.toBeAttached();
});

test('an invited player sits down and plays, a third watches, and the desk is kept', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  await server.control('game/house', { joins: false });
  const [host, guest, watcher] = await Promise.all([
    newPlayer({ record: RICH, phone: {} }),
    newPlayer({ record: RICH }),
    newPlayer(),
  ]);
  await Promise.all([host, guest, watcher].map(enterCoinRoom));
  await host.control('desk_1').getByTestId('box_seat1').click();
  // A player holds one seat at a time: sitting down at desk 2 has to free the one at desk 1, and
  // the watcher must see both changes.
  await host.control('desk_2').getByTestId('box_seat1').click();
  await expect(watcher.control('desk_2').getByTestId('box_seat0')).toContainText(host.nickName);
  await expect(watcher.control('desk_1')).not.toContainText(host.nickName);

  const invite = async () => {
    await host.tap('btn_player_list');
    // The guest and the watcher can both be invited, hence two buttons.
    await expect(host.control('btn_invite')).toHaveCount(2);
    await shot('players', host);
    await host.control('player_item').filter({ hasText: guest.nickName }).getByTestId('btn_invite').click();
    // Clicks near the corner of the mask, away from the list lying over its middle, to close the
    // list.
    await host.control('btn_mask').click({ position: { x: 10, y: 10 } });
    await expect(guest.screen('UISudoSeatInviteTip')).toContainText(`${host.nickName}正在邀请你对局`);
  };
  await invite();
  await shot('invitation', guest);
  // An invitation left unanswered for 30 seconds counts as a refusal. The host has to close that
  // message before he can invite again.
  await advance(30_000);
  await expect(host.screen('UICommonSelectorBox')).toContainText('拒绝了你的对局请求?');
  await tapIn(host, 'UICommonSelectorBox', 'btn_agree');
  await invite();
  await tapIn(guest, 'UISudoSeatInviteTip', 'btn_agree');
  await guest.tap('btn_ready');
  // The guest's readiness must show at the desk before the host follows, since the game starts
  // once both are ready.
  await expect(host.control('desk_2').getByTestId('img_ready')).toBeVisible();
  await host.tap('btn_ready');
  await Promise.all([host, guest].map(expectPlayable));

  await expect(watcher.control('desk_2')).toContainText('对局中');
  await shot('desk-in-play', watcher);
  // At a desk in play, a click on a seat opens the game for watching instead of taking the seat.
  await watcher.control('desk_2').getByTestId('box_seat0').click();
  await expect(watcher.text('观战：1')).toBeVisible();
  const [digit] = answerKey(recordOf(server, guest).b).right;
  await typeDigit(guest, digit);
  await expectDigit(watcher, digit);
  await giveUp(guest);
  await expectResult(host, '胜利');
  await expect(host.control('box_gold')).toHaveText('金币:+500');
  await expect(watcher.screen('GoGameOverBox')).toContainText('认输');
  // The two return to the desk in different ways. Playing again leaves the host marked as ready,
  // while the guest goes back by hand and still has to declare himself.
  await host.tap('btn_fight_again');
  await expect(host.control('desk_2').getByTestId('btn_cancel_ready')).toBeVisible();
  await tapIn(guest, 'SudokuResult', 'btn_back');
  await guest.tap('btn_ready');
  await Promise.all([host, guest].map(expectPlayable));
  // The end of a short replay would cover its exit button.
  await advance(30_000);
  await giveUp(host);
  await tapIn(guest, 'SudokuResult', 'btn_review');
  await expect(guest.control('view_lookTitle')).toHaveText(/胜$/);
  await guest.tap('btn_exit');
  // Leaving by way of the replay also gives up the guest's seat, which the host sees once he is
  // back at the desk.
  await expect(guest.control('btn_leave')).not.toBeAttached();
  await tapIn(host, 'SudokuResult', 'btn_back');
  await expect(host.control('desk_2')).not.toContainText(guest.nickName);
});

test('a seat and its game outlast a reload, and a quick start finds a house player', async ({ newPlayer, shot }) => {
  const me = await newPlayer({ record: RICH, phone: {} });
  await enterCoinRoom(me);
  await me.control('desk_4').getByTestId('box_seat0').click();
  await expect(me.control('btn_ready')).toBeVisible();
  await shot('seats', me);
  await me.page.reload();
  // After a reload the player is told of his place and returns to it through this message.
  await tapIn(me, 'UISystemMessage', 'btn_ok');
  await expect(me.control('desk_4').getByTestId('btn_ready')).toBeVisible();
  // The seat is given up first, then the quick start looks for an opponent by itself.
  await me.tap('btn_leave');
  await me.tap('btn_fast_start');
  // Opposite a house player who was waiting.
  await expectPlayable(me);

  await me.page.reload();
  // The same message leads back into a running game. Resigning there proves that the game is still
  // alive.
  await tapIn(me, 'UISystemMessage', 'btn_ok');
  await giveUp(me);
  await me.tap('btn_fight_again');
  await expectPlayable(me);
});

test('a challenged friend refuses, then accepts', async ({ newPlayer, server, advance }) => {
  const [me, friend] = await Promise.all([newPlayer({ record: RICH }), newPlayer({ record: RICH })]);
  // The friendship is made directly on the server, as only the challenge is under test.
  server.service(Friends).befriend(me.playerId, friend.playerId);
  await tapIn(me, 'HallScene', 'btn_more');
  await me.tap('btn_friends');
  // Sends the challenge from the list of friends, waits until it is pending, and answers on the
  // friend's page through the button with the given label.
  const challenge = async (answer: string) => {
    await me.control('Friends_Item').filter({ hasText: friend.nickName }).getByTestId('btn_fight').click();
    await me.tap('btn_fight_sudoku');
    await me.tap('btn_create');
    await expect(me.control('box_wait')).toBeVisible();
    await friend.page.getByRole('button', { name: answer }).click();
  };
  await challenge('拒绝');
  await expectToast(me, '好友已拒绝');
  await expect(me.screen('SudokuGame')).not.toBeAttached();
  // Past the set-up screen's guard against a double tap.
  await advance(2000);
  await challenge('接受');
  // Accepting opens a confirmation first, and the game starts only after that.
  await tapIn(friend, 'ConfirmJoin', 'btn_agree');
  await Promise.all([me, friend].map(expectPlayable));
});

test('the side entries: ranking, card, watching, rules and a priced video', async ({ newPlayer, shot }) => {
  const me = await newPlayer({ record: { goldCoin: 500 }, phone: {} });
  await enterSudokuHall(me);
  await me.tap('btn_rank');
  await expect(me.control('label_my_rank')).toContainText(/我的排名: \d+/);
  await me.tap('img_young');
  await expect(me.control('rank_item').first()).toBeVisible();
  await expect(me.control('label_my_rank')).toContainText(/我的排名: \d+/);
  await shot('ranking', me);
  await me.tap('img_adult');
  await me.tap('label_friends_rank');
  await expect(me.control('label_friends_rank')).toHaveText('好友排行');
  // This player has made no friends, so the list holds only himself.
  await expect(me.control('rank_item')).toHaveCount(1);
  await me.tap('btn_close');

  await tapIn(me, 'SudokuHall', 'view_header');
  await expect(me.control('img_adult')).toHaveText('成人');
  await expect(me.control('label_level')).toHaveText('初入江湖');
  await shot('card', me);
  await me.tap('img_copy');
  await expectToast(me, '复制成功');
  await me.tap('btn_cancel');

  for (const [name, screen] of [
    ['btn_message', 'CommonMessage'],
    ['btn_setting', 'SudokuSetting'],
    ['btn_hallrule', 'UIGameRule'],
  ] as const) {
    await tapIn(me, 'SudokuHall', 'btn_more');
    await me.tap(name);
    await expect(me.screen(screen)).toBeVisible();
    // The screens name their closing button differently, so either label is taken.
    await me
      .screen(screen)
      .getByRole('button', { name: /^(返回|关闭)$/ })
      .click();
  }

  await me.tap('btn_package');
  await expect(me.screen('Package')).toContainText('经典');
  await shot('backpack', me);
  await me.page.keyboard.press('Escape');

  await me.tap('btn_teach');
  // A locked video shows its price. Unlocking takes 200 of the 500 coins, and the hall must show
  // 300 in the end.
  await expect(me.text('200金币解锁')).toBeVisible();
  await shot('teach', me);
  await me.text('唯一余数法').click();
  await expect(me.text('是否花费200金币解锁视频')).toBeVisible();
  await me.tap('btn_ok');
  // The width is known only once the video's metadata has loaded, so this proves that it can be
  // read and not just that the element exists.
  await expect(me.page.locator('video')).toHaveJSProperty('videoWidth', 640);
  await shot('video', me);
  await expect(me.text('200金币解锁')).not.toBeAttached();
  await expect(me.screen('SudokuHall').getByTestId('box_coin')).toHaveText('300');
});

test('in a browser a banner opens its page, a video plays in the page, and a running game is watched from the list', async ({
  newPlayer,
  shot,
}) => {
  const me = await newPlayer();
  // The slides turn by themselves, and the last leads to a competition.
  const pages = (await me.api.get<GameAd[]>('api/sudoku/game_ad')).filter(({ type }) => type !== COMPETITION_AD);
  // The page gets the filtered list instead of the server's, so whichever slide is showing at the
  // moment of the tap opens a page of the expected kind.
  await me.page.route('**/api/sudoku/game_ad*', (route) => route.fulfill({ json: { code: 1, result: pages } }));
  await enterSudokuHall(me);
  // Waiting and tapping start together, because the new page could open before a later wait began.
  const [page] = await Promise.all([me.page.context().waitForEvent('page'), me.tap('panel_ad')]);
  await expect(page.getByRole('heading')).toHaveText(/抢填对战|入座争胜/);
  await page.close();
  await me.tap('btn_teach');
  // This lesson plays at once, with no unlocking step.
  await me.text('排除法').click();
  await expect(me.screen('UISudokuTeach').locator('video')).toHaveJSProperty('videoWidth', 640);
  await me.tap('btn_close');
  await tapIn(me, 'UISudokuTeach', 'btn_back');

  await me.tap('btn_watch_fight');
  // The player is alone in this test, so the three games on the list are already being played on
  // the server without him.
  await expect(me.control('live_item')).toHaveCount(3);
  await shot('watch', me);
  await me.control('live_item').first().click();
  await expect(me.text('观战：1')).toBeVisible();
});
