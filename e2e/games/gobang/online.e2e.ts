/*
 * Runs gobang games between separate players who share one server, each with a page of his own.
 * The tests cover a quick game with a watcher, a newcomer's first game, a friend room with the
 * competition opening, and a match of two games. Players are sorted by colour or by turn as soon
 * as a game starts, and the moves that follow rely on that order. What one player does is mostly
 * checked on the page of another, so the checks also cover the way through the server.
 */
import { GameKind } from '#protocol/kinds.ts';
import { MaintenanceStatus } from '#protocol/replies/notices.ts';
import { expect, type Player, test } from '../../fixtures.ts';
import {
  byTurn,
  chooseFromMenu,
  expectOwnTurn,
  expectResult,
  expectStep,
  openGameLink,
  quickGame,
  resign,
  typeCode,
} from '../../support/board-game.ts';
import { confirm, inGobangHall, place, playInTurn, playToLoss, stoneAt } from '../../support/gobang.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

const GAME = 'GoBangGame';
/**
 * The stones black offers as his fifth move, of which white has yet to pick one.
 */
const candidates = (player: Player) => player.page.locator('[data-candidate]');

test('two players chat, refuse a draw, play to five before a watcher, and play again', async ({
  newPlayer,
  server,
  shot,
}) => {
  // House players must stay out, or one of them could take the place of the second player in the
  // quick game.
  await server.control('game/house', { joins: false });
  const arrive = () => inGobangHall(newPlayer());
  const [one, other, watcher] = await Promise.all([arrive(), arrive(), arrive()]);
  const [black, white] = await quickGame(one, other, GAME);
  // Moves alternate, starting with the first player named: black gets H8 and J8, white gets H9 and
  // J9.
  await playInTurn(black, white, 'H8 H9 J8 J9');

  await watcher.tap('btn_watch_fight');
  await watcher.control('live_item').filter({ hasText: black.nickName }).click();
  await expectToast(watcher, '对局已开始，进入观战');
  // Four stones are down, so four steps back bring the watcher to the empty board.
  for (let step = 4; step > 0; step--) await watcher.tap('btn_left');
  await playInTurn(black, white, 'K8 K9');
  // The two new moves raise the total from 4 to 6 but must not pull the watcher forward. He stays
  // at 0 and sees no stones until he steps through all six himself.
  await expect(watcher.control('box_review')).toContainText('0 / 6');
  await expect(watcher.page.locator('[data-at]')).toHaveCount(0);
  for (let step = 0; step < 6; step++) await watcher.tap('btn_right');
  await expect(watcher.page.locator('[data-last-move="K9"]')).toBeAttached();

  // White's clock stands, so both see the same.
  const clockOf = (player: Player, side: string) => player.control(`label_${side}_content`).locator('b').first();
  // After six stones it is black's turn. White's clock is at the top for black, his rival, and at
  // the bottom for white himself.
  await expect(clockOf(black, 'top')).toHaveText(await clockOf(white, 'bottom').innerText());

  await tapIn(white, GAME, 'btn_message');
  await white.control('input_chat').fill('好棋');
  await white.tap('btn_send');
  await expect(black.control('view_chat_up')).toHaveText('好棋');
  await tapIn(white, 'GameChat', 'btn_close');

  await black.tap('view_top_header');
  await tapIn(black, 'UIGiftHead', 'btn_info');
  await expect(black.screen('GoBangPersonalMessage')).toContainText(white.nickName);
  await shot('rival-card', black);
  await tapIn(black, 'GoBangPersonalMessage', 'btn_cancel');

  await tapIn(black, GAME, 'btn_rule');
  // Only the labels and the shape of the times are matched, as the values depend on the rule in
  // force.
  await expect(black.control('box_message_show')).toContainText(/局时：\d+分钟步时：.+读秒：/);
  await black.tap('box_message_show');

  await chooseFromMenu(white, 'btn_peace');
  await tapIn(black, 'ChessSummationApply', 'btn_refuse');
  await expectToast(white, '对方已拒绝');

  // Black completes H8, J8, K8, L8 and M8. These are five neighbours, since the columns skip the
  // letter I, and white's G8 blocks just one end.
  await playInTurn(black, white, 'L8 G8 M8');
  await expectResult(black, '胜利');
  // The winner gains points and the loser drops some. The amounts are left open, the signs are
  // not.
  await expect(black.control('box_gold')).toHaveText(/^积分:\+\d+$/);
  await expect(white.control('box_gold')).toHaveText(/^积分:-\d+$/);
  await shot('result', black);
  await expect(watcher.screen('GoGameOverBox')).toContainText('五子连珠，黑胜');
  await tapIn(watcher, 'GoGameOverBox', 'btn_refuse');
  await expectToast(watcher, '收藏成功');

  await black.tap('btn_fight_again');
  await tapIn(white, 'GoAgainApply', 'btn_agree');
  // The new board must be there before the first stone. Colours have changed sides: the former
  // white opens, and his D4 is black.
  await expectStep(white, 0);
  await place(white, 'D4');
  await expect(stoneAt(black, 'D4', 'black')).toBeAttached();

  // The notice has to reach players in the middle of a game, not only those in the hall.
  await server.control('maintenance', { status: MaintenanceStatus.coming });
  await expect(black.screen(GAME).getByTestId('marquee')).toContainText('服务器即将停服维护');
});

test('a newcomer plays a whole game against the house player and gets his coins', async ({ newPlayer, advance }) => {
  // With guideState 0 the hall shows the guide, whose own button starts the match used here.
  const me = await inGobangHall(newPlayer({ record: { guideState: 0 } }));
  await expect(me.text('点击立即开始对弈')).toBeVisible();
  await me.tap('guide_btn_fast_fight');
  await expect(me.screen('MatchFight')).toBeAttached();
  // Nobody else is in this test. The search is carried past its wait by moving the time on 5.5
  // seconds, after which a game must be open.
  await advance(5500);
  await expect(me.screen(GAME)).toBeVisible();
  await playToLoss(me, advance);
  // The coins are shown although the game was lost.
  await expect(me.screen('GetItem')).toContainText('10000金币');
  await expectResult(me, '失败');
});

test('a friend room under the competition rule goes through the opening, into the records and the ranking', async ({
  newPlayer,
  shot,
}) => {
  const [host, guest] = await Promise.all([
    inGobangHall(newPlayer({ phone: {} })),
    inGobangHall(newPlayer({ phone: {} })),
  ]);
  await host.tap('btn_friends_fight');
  await host.tap('btn_create_room');
  // One step down from the preset game time. The invitation further on shows the outcome, 5
  // minutes.
  await host.control('label_number').getByTestId('btn_sub').click();
  await host.tap('comb_rule');
  await shot('room', host);
  await host.text('中国五子棋竞赛规程').click();
  await tapIn(host, 'GoBangCreateRoom', 'btn_create_room');
  // The room code is read off the host's success screen as the first run of six digits. Without a
  // match it falls back to an empty string, and the guest could not join.
  const code = /\d{6}/.exec((await host.screen('GoCreateRoomSuccess').textContent()) ?? '')?.[0] ?? '';

  await guest.tap('btn_friends_fight');
  await guest.tap('btn_join_room');
  await typeCode(guest, code);
  await expect(guest.screen('GoBangConfimJoin')).toContainText('邀请你对战局时：5分钟中国五子棋竞赛规程');
  await guest.tap('btn_agree');

  // Which of the two begins is not known beforehand, so the roles are taken from whose turn it is.
  const [opener, swapper] = await byTurn(host, guest);
  // The opener lays the first three stones alone, two black and one white. The second must stay
  // within one point of the centre: H10 is two rows from H8 and is refused, H9 is accepted. The
  // third may lie further out, as H6 does.
  await place(opener, 'H8');
  await expect(opener.page.locator('[data-frame="1"]')).toBeAttached();
  await confirm(opener, 'H10');
  await expectToast(opener, '请在方框内落子');
  await place(opener, 'H9');
  await shot('frame', opener);
  await place(opener, 'H6');
  await expect(stoneAt(swapper, 'H9', 'white')).toBeAttached();
  // Two is the preset number of fifth moves. It is confirmed unchanged and then announced to the
  // other player.
  await expect(opener.screen('GoBangHitCount').getByTestId('label_count')).toHaveText('2');
  await shot('count', opener);
  await tapIn(opener, 'GoBangHitCount', 'btn_confirm');

  await expectToast(swapper, '对方申明第五手打点数目为2');
  await shot('swap', swapper);
  await swapper.tap('btn_change');
  await expectToast(swapper, '黑白交换,您执黑');
  // The exchange turns the colours round. From here the opener plays white and makes the fourth
  // move, and the names below follow the new colours.
  const [black, white] = [swapper, opener];
  await expectOwnTurn(white);
  await expect(white.control('btn_change')).toHaveCount(0);
  await place(white, 'H10');

  await expectToast(black, '请打2子');
  // G7 and J7 mirror each other across column H, on which the four stones so far stand, so the
  // second is refused as equivalent. J8 breaks the symmetry and becomes candidate B.
  await confirm(black, 'G7');
  await confirm(black, 'J7');
  await expectToast(black, '当前为对称点，不能落子');
  await shot('candidates', black);
  await confirm(black, 'J8');
  await expect(candidates(white)).toHaveText(['A', 'B']);

  // The reload falls between the offer and the choice, so both the candidates and the pending
  // question must survive it.
  await white.page.reload();
  await white.page.getByRole('button', { name: '进入对局' }).click();
  await expectToast(white, '请选择黑方打的子');
  // White may only pick one of the offered points. C3 is empty but not offered, and so it is
  // refused.
  await confirm(white, 'C3');
  await expectToast(white, '请选中黑方打点的子');
  await place(white, 'J8');
  // The chosen stone stays and the other candidate disappears.
  await expect(stoneAt(black, 'J8', 'black')).toBeAttached();
  await expect(candidates(black)).toHaveCount(0);

  // White moves first here, as the fifth stone was black's. With H8 and J8 already down, K8, L8
  // and M8 make five in a row, while white's stones on A1, A3 and A5 threaten nothing.
  await playInTurn(white, black, 'A1 K8 A3 L8 A5 M8');
  await expectResult(black, '胜利');
  await tapIn(black, 'GoBangResult', 'btn_back');
  // After a reload the page holds nothing of the game, so the record and the ranking have to come
  // from the server.
  await black.page.reload();
  await inGobangHall(black);
  await black.tap('btn_go_manual');
  await expect(black.screen('GoChessMaunal')).toContainText(white.nickName);
  await expect(black.screen('GoChessMaunal')).toContainText('黑胜');

  await tapIn(black, 'GoChessMaunal', 'btn_close');
  await black.tap('btn_number_rank');
  await expect(black.control('label_game_total')).toHaveText('总局数:1');
  await expect(black.control('rank_item').filter({ hasText: black.nickName })).toContainText(/12$/);
  await shot('number-rank', black);
  await black.tap('btn_certificate');
  await black.tap('btn_download');
  await expectToast(black, '保存图片成功，请到相册查看!');
  await shot('certificate', black);
});

test('a two-game match has an interval, no chat, and an appeal at its end', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  const [black, white] = await Promise.all([newPlayer({ phone: {} }), newPlayer({ phone: {} })]);
  // The match is set up on the server with fixed colours, so there is no pairing and both players
  // enter by link.
  const { gameId } = await server.control<{ gameId: string }>('game/competition', {
    kind: GameKind.gobang,
    white: white.playerId,
    black: black.playerId,
    setup: { gr: 1 },
    extra: { gameRule: 2, dot: 3 },
  });
  for (const player of [black, white]) await openGameLink(player, GameKind.gobang, gameId);
  await expect(white.screen(GAME)).toContainText('第1/2局');
  for (const point of ['H8', 'J9', 'K6']) await place(black, point);
  // The three fifth moves come from dot: 3 in the match's setup. Black cannot alter the number,
  // hence the disabled button.
  await expectToast(black, '该赛事指定为五打3手');
  await expect(black.screen('GoBangHitCount').getByTestId('btn_add')).toBeDisabled();

  // Resigning while black's count dialog is still open also checks that the interval clears it
  // away.
  await resign(white);
  // The pattern allows for seconds that pass while the page catches up: 30 down to 20 at first, 20
  // or less after the jump of ten seconds.
  await expect(black.screen('UIGoBangHalf')).toContainText(/距第二局开始还有(30|2\d)秒/);
  await expect(black.screen('GoBangHitCount')).not.toBeAttached();
  await advance(10_000);
  await expect(black.screen('UIGoBangHalf')).toContainText(/距第二局开始还有(20|1?\d)秒/);
  await shot('interval', black);
  // Ten and twenty seconds together cover the whole interval of thirty.
  await advance(20_000);
  await expect(black.screen('UIGoBangHalf')).not.toBeAttached();
  await expect(white.screen(GAME)).toContainText('第2/2局');
  await expect(white.screen(GAME).getByTestId('btn_message')).toBeVisible();
  // Colours have changed for the second game, so the player called white here makes the first
  // move.
  await place(white, 'H8');

  await resign(black);
  await expectResult(white, '胜利');
  await expect(white.control('label_tittle')).toHaveText('枰澜杯 第1轮 · 第2/2局');
  await expect(white.screen('GoBangResult').getByTestId('btn_appeal')).toBeVisible();
  await shot('match-result', white);
  // The appeal is offered in two places, on the result and in the menu of the game under review.
  await tapIn(white, 'GoBangResult', 'btn_review');
  await tapIn(white, GAME, 'btn_more');
  await expect(white.control('view_more').getByTestId('btn_appeal')).toBeVisible();
});
