/*
 * Drives the Chinese chess hall through browser pages: loading, the guide, computer games, friend
 * rooms, challenges and a coin payout. Most tests walk a new player into the hall with
 * enterCChessHall, tap its entries, and wait for the screen or text that must follow. Both room
 * tests get their room from createRoom, which needs a host already standing in the hall. Where a
 * page can't set the scene, the server fixture does so, through a control call or one of its
 * services. With two or more players, the pages share nothing but the server, so what one does is
 * checked on the other's screen.
 */
import { Refunds } from '#server/halls/module.ts';
import { expect, type Player, test } from '../../fixtures.ts';
import { byTurn, expectStep, loadLot, resign, typeCode } from '../../support/board-game.ts';
import { enterCChessHall } from '../../support/cchess.ts';
import { move, playInTurn } from '../../support/pieces.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/** Opens a ten-minute room from the friend-room choice, and gives its number. */
async function createRoom(host: Player): Promise<string> {
  await host.tap('btn_friends_fight');
  await host.tap('btn_create_room');
  await host.tap('btn_middle');
  // The pattern check retries until six digits stand in the label. textContent reads once without
  // such waiting, so reading it first could give an empty or half-filled label.
  const code = host.screen('CChessCreateRoomSuccess').getByTestId('clip_room_code');
  await expect(code).toHaveText(/^\d{6}$/);
  return (await code.textContent()) ?? '';
}

test('the hall is preloaded, shows the player, and the back key closes one thing at a time', async ({
  newPlayer,
  shot,
}) => {
  const me = await newPlayer({ record: { goldCoin: 12345 } });
  // The check runs while the props request is still held in the route, so the preload screen has
  // to be up before the player's data arrives. Without continue the request would hang and the
  // hall would never fill.
  await me.page.route('**/api/player/query/props*', async (route) => {
    await expect(me.screen('preloadUI')).toContainText('资源加载中');
    await route.continue();
  });
  // The wait is registered before the tap, so a request sent at once by the tap isn't missed.
  await Promise.all([me.page.waitForRequest('**/api/player/query/props*'), me.tap('btn_cchess')]);

  const hall = me.screen('HallCChess');
  await expect(hall.getByTestId('label_username')).toHaveText(me.nickName);
  // 12345 coins are 1.2345 units of 万 and appear with two decimals.
  await expect(hall.getByTestId('box_coin')).toHaveText('1.23万');
  await expect(hall.getByTestId('marquee')).toContainText('欢迎来到枰澜');
  await shot('hall', me);

  await hall.getByTestId('btn_more').click();
  await shot('more', me);
  await me.tap('btn_rule');
  await expect(me.screen('UIGameRule')).toContainText('蹩马腿');
  await shot('rules', me);
  // One Escape closes the rules. Further down, the first Escape closes the service screen and
  // leaves the hall standing, and the next one leaves the hall for HallScene.
  await me.page.keyboard.press('Escape');
  await expect(me.screen('UIGameRule')).toHaveCount(0);

  await me.tap('btn_exam');
  await expect(me.screen('UIService')).toContainText('联系电话：400-000-0000');
  await me.page.keyboard.press('Escape');
  await expect(hall).toBeVisible();
  await me.page.keyboard.press('Escape');
  await expect(me.screen('HallScene')).toBeVisible();
});

test('the guide leads a newcomer into a quick match, which he then finds in his records', async ({
  newPlayer,
  server,
  shot,
}) => {
  // The two players must meet each other, so the house is told not to join before either of them
  // searches.
  await server.control('game/house', { joins: false });
  const [newcomer, other] = await Promise.all([
    newPlayer({ record: { guideState: 0 } }).then(enterCChessHall),
    newPlayer().then(enterCChessHall),
  ]);
  await expect(newcomer.text('点击立即开始对弈')).toBeVisible();
  await shot('guide', newcomer);
  // Both search at the same time, one from the guide and one from the hall's own button, because
  // neither search can end without the other.
  await Promise.all([newcomer.tap('guide_btn_fast_fight'), other.tap('btn_fast_fight')]);
  await expect(newcomer.screen('CChessGame')).toContainText(other.nickName);
  await expect(other.screen('CChessGame')).toContainText(newcomer.nickName);

  // Who moves first isn't settled by who tapped first, so byTurn puts the pair in playing order
  // before the moves are dealt out.
  await playInTurn(...(await byTurn(newcomer, other)), ['H2-E2', 'H7-E7']);
  await expectStep(newcomer, 2);
  await resign(newcomer);
  // The newcomer's prize has to be taken before the result screen can be left, and both come
  // before the records in the hall.
  await expect(newcomer.screen('GetItem')).toContainText('10000金币');
  await tapIn(newcomer, 'GetItem', 'btn_get');
  await tapIn(newcomer, 'CChessResult', 'btn_back');
  await newcomer.tap('btn_go_manual');
  await newcomer.control('record_item').filter({ hasText: other.nickName }).click();
  await expect(newcomer.control('box_review')).toBeVisible();
});

test('the computer entry offers the levels, and later resumes the unfinished game', async ({ newPlayer, shot }) => {
  const me = await newPlayer().then(enterCChessHall);
  // With black the computer opens, and its move saves the game.
  await loadLot(me, 'high');
  await me.tap('btn_ai_fight');
  await shot('levels', me);
  await me.tap('btn_middle');
  await expect(me.screen('CChessGame')).toContainText('中级');
  // Reloading before the save is written would lose the game, so this waits for the stored key. It
  // is matched by its ending, whatever stands in front.
  await me.page.waitForFunction(() => Object.keys(localStorage).some((key) => key.endsWith('cchessLocalData')));

  await me.page.reload();
  await enterCChessHall(me);
  // No level is chosen this time, so the level's name in the game screen can come from the saved
  // game alone.
  await me.tap('btn_ai_fight');
  await expect(me.screen('CChessGame')).toContainText('中级');
});

test('a friend joins a room by its number, and a third player watches', async ({ newPlayer, shot }) => {
  const arrive = () => newPlayer().then(enterCChessHall);
  const [host, guest, watcher] = await Promise.all([arrive(), arrive(), arrive()]);
  const code = await createRoom(host);
  await shot('created', host);

  await guest.tap('btn_friends_fight');
  await shot('friends', guest);
  await guest.tap('btn_join_room');
  // Five digits are refused with a toast and stay entered. For the number 123456 the next call
  // types 67: the 6 completes the number, and the surplus 7 must not spoil it, since the
  // invitation still has to name the host.
  await typeCode(guest, code.slice(0, 5));
  await expectToast(guest, '请输入正确的房间号！');
  await shot('keypad', guest);
  await typeCode(guest, `${code.slice(5)}7`);
  const invitation = guest.screen('UICCConfimJoin');
  await expect(invitation).toContainText(new RegExp(`${host.nickName}.+邀请你对战局时:10分钟`));
  await shot('invitation', guest);
  await guest.tap('btn_agree');

  await expect(host.screen('CChessCreateRoomSuccess')).toHaveCount(0);
  await expect(host.screen('CChessGame')).toContainText(guest.nickName);
  await expect(guest.screen('CChessGame')).toContainText(host.nickName);

  // Red's first move is confirmed on his page before the watcher opens the list, so the watcher
  // enters a game already under way.
  const [red] = await byTurn(host, guest);
  await move(red, 'H2-E2');
  await expectStep(red, 1);
  await watcher.tap('btn_watch_fight');
  await watcher.control('live_item').filter({ hasText: host.nickName }).click();
  await expect(watcher.screen('CChessGame')).toContainText(guest.nickName);
});

test('a challenged friend is invited again, refuses the terms, then accepts', async ({ newPlayer, shot }) => {
  const friend = await newPlayer();
  // The host starts directly on the choice of times, with the friend's id in the address, instead
  // of going through the hall.
  const host = await newPlayer({ sample: 'CChessCreateRoomParamter', query: { friend: friend.playerId } });
  await host.tap('btn_middle');
  await expect(friend.text(`${host.nickName}向您发起了象棋对弈邀请`)).toBeVisible();
  await expect(host.control('box_wait')).toBeVisible();
  await expect(host.screen('CChessCreateRoomParamter')).toHaveCount(0);
  await shot('waiting', host);
  // Escape puts the invitation away without an answer. Its removal is awaited, because otherwise
  // the 接受 button pressed below could belong to the first invitation and not to the repeated one.
  await friend.page.keyboard.press('Escape');
  await expect(friend.screen('UISystemMessage')).not.toBeAttached();
  await host.tap('btn_invite_again');
  await friend.page.getByRole('button', { name: '接受' }).click();
  await tapIn(friend, 'UICCConfimJoin', 'btn_refuse');
  await expectToast(host, '好友已拒绝');
  for (const player of [host, friend]) await expect(player.screen('CChessGame')).toHaveCount(0);

  // The reload brings the host back to the choice of times, so the next tap sends a fresh
  // invitation after the refusal.
  await host.page.reload();
  await host.tap('btn_middle');
  await friend.page.getByRole('button', { name: '接受' }).click();
  await friend.screen('UICCConfimJoin').getByTestId('btn_agree').click();
  await expect(host.screen('CChessGame')).toContainText(friend.nickName);
  await expect(friend.screen('CChessGame')).toContainText(host.nickName);
});

test('dismissing a room leads back to the choice of times', async ({ newPlayer, shot }) => {
  const host = await newPlayer().then(enterCChessHall);
  await createRoom(host);
  await host.page.keyboard.press('Escape');
  await expect(host.screen('CChessGame')).toHaveCount(0);
  await expect(host.screen('CChessCreateRoomParamter')).toBeVisible();
  await shot('times', host);
});

test('coins owed from the old endgame challenge are paid once', async ({ newPlayer, server }) => {
  const me = await newPlayer({ record: { goldCoin: 100 } }).then(enterCChessHall);
  // The debt is entered on the server while the player is already in the hall. Paying it turns his
  // 100 coins into 400.
  server.service(Refunds).owe(me.playerId, 300);
  await me.tap('btn_endgame_fight');
  await expect(me.screen('UISystemMessage')).toContainText('金币数量:300');
  await me.text('确认领取').click();
  await expect(me.screen('HallCChess').getByTestId('box_coin')).toHaveText('400');
  // A second claim goes straight to the server, past the page, and finds nothing left to pay.
  expect(await me.api.send('GET', 'api/check/point/receiveSilkBagCoin')).toMatchObject({ msg: '没有可领取的金币' });
});
