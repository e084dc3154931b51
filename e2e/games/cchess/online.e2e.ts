/*
 * Plays online games between two pages and checks what each side, and a watcher, sees of them.
 * Most tests get their players from pair, which returns them by colour, and then alternate moves
 * with playInTurn. After a move or an offer on one page, the test waits for its effect on the
 * other before it goes on, because the server carries everything between them. Endings covered are
 * resignation, agreed draw, mate, loss on time and a resignation during a lost connection. The
 * last test replaces one page by a bare game client and checks what the partner's app is told.
 */
import { GameOp } from '#protocol/operations.ts';
import { Games } from '#server/game/games.ts';
import { GameClient } from '#server/testing/games.ts';
import { expect, type Player, type PlayerOptions, test } from '../../fixtures.ts';
import { chooseFromMenu, expectResult, expectStep, quickGame, resign } from '../../support/board-game.ts';
import { enterCChessHall } from '../../support/cchess.ts';
import { expectGlimpse } from '../../support/glimpses.ts';
import { move, pieceAt, playInTurn } from '../../support/pieces.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/** Red takes a pawn with check, and mates with two cannons on the middle file. */
const SHORT_MATE = ['B2-E2', 'H7-E7', 'E2-E6', 'E7-E3', 'H2-H4', 'A6-A5', 'H4-E4'];

type NewPlayer = (options?: PlayerOptions) => Promise<Player>;

/**
 * The result is ordered by colour and not by creation, so either name can turn out to be red.
 * Tests must read red.nickName instead of assuming one.
 */
async function pair(newPlayer: NewPlayer): Promise<[red: Player, black: Player]> {
  const [one, other] = await Promise.all([
    enterCChessHall(newPlayer({ record: { nickName: '青山', goldCoin: 5000 } })),
    enterCChessHall(newPlayer({ record: { nickName: '听雨', goldCoin: 5000 } })),
  ]);
  return quickGame(one, other, 'CChessGame');
}

/**
 * Page coordinates grow downwards, so the smaller y is the higher point. A piece that isn't on the
 * page has no box, and the answer is then false.
 */
async function isAbove(player: Player, upper: string, lower: string): Promise<boolean> {
  const [a, b] = await Promise.all([upper, lower].map((point) => pieceAt(player, point).boundingBox()));
  return !!a && !!b && a.y < b.y;
}

// The house stays out of every test here, so a search can end only with the opponent that the test
// provides.
test.beforeEach(({ server }) => server.control('game/house', { joins: false }));

test('a refused draw, a resignation, a rematch and an agreed draw', async ({ newPlayer, shot }) => {
  const [red, black] = await pair(newPlayer);
  // Each player sees his own back row at the bottom: red has E9 above E0, and black the reverse.
  expect([await isAbove(red, 'E9', 'E0'), await isAbove(black, 'E0', 'E9')]).toEqual([true, true]);
  await expect(red.control('label_top_content')).toHaveText('局时 10:00 步时 02:00');
  await playInTurn(red, black, ['H2-E2', 'H9-G7']);
  // Small letters stand for black's pieces and capitals for red's, as in the C expected on H2
  // later.
  await expect(pieceAt(red, 'G7')).toHaveAttribute('data-piece', 'n');
  await shot('online-play', red);

  await chooseFromMenu(red, 'btn_peace');
  await expectToast(red, '等待对方确认...');
  await expect(black.screen('CChessSummationApply')).toContainText(`${red.nickName}向您发起求和申请，您是否同意？`);
  // Escape must leave the offer standing, since the refusal is tapped in it right afterwards.
  await black.page.keyboard.press('Escape');
  await shot('online-offer', black);
  await tapIn(black, 'CChessSummationApply', 'btn_refuse');
  await expectToast(red, '对方已拒绝');

  // With the offer gone, Escape now asks whether to leave the game. Agreeing counts as a
  // resignation, so red wins.
  await black.page.keyboard.press('Escape');
  await tapIn(black, 'GoForceExitBox', 'btn_agree');
  await expectResult(red, '胜利');
  await expectResult(black, '失败');
  await expect(red.control('box_gold')).toHaveText(/^积分:\+\d/);
  await shot('online-result', red);

  await black.tap('btn_fight_again');
  await tapIn(red, 'GoAgainApply', 'btn_agree');
  for (const player of [red, black]) {
    await expect(player.screen('CChessResult')).not.toBeAttached();
    await expectStep(player, 0);
    // The first game began with H2-E2, which emptied this point. A red cannon here shows that the
    // rematch has a fresh board.
    await expect(pieceAt(player, 'H2')).toHaveAttribute('data-piece', 'C');
  }

  await chooseFromMenu(black, 'btn_peace');
  await tapIn(red, 'CChessSummationApply', 'btn_agree');
  for (const player of [red, black]) await expectResult(player, '和棋');
  await tapIn(red, 'CChessResult', 'btn_back');
  await expect(red.screen('HallCChess')).toBeVisible();
  await black.tap('btn_change_rival');
  await expect(black.screen('MatchFight')).toBeVisible();
});

test('a mate, a refused rematch, and the review', async ({ newPlayer, shot }) => {
  const [red, black] = await pair(newPlayer);
  await playInTurn(red, black, SHORT_MATE);
  await expectResult(red, '胜利');
  await expectResult(black, '失败');

  await black.tap('btn_fight_again');
  await expect(red.screen('GoAgainApply')).toContainText(black.nickName);
  await tapIn(red, 'GoAgainApply', 'btn_refuse');
  await expectToast(black, '对方拒绝再来一局');
  // The refused player is now in the review, standing at the last of the seven moves.
  await expect(black.control('label_current_step')).toHaveText('7');

  // His review is no hiding place.
  await red.tap('btn_fight_again');
  await expect(black.screen('GoAgainApply')).toContainText(red.nickName);
  await shot('rematch-in-review', black);
  await tapIn(black, 'GoAgainApply', 'btn_refuse');
  await expectToast(red, '对方拒绝再来一局');
  await red.tap('btn_right');
  await expectToast(red, '已经是最后一手了');
  // Step 3 is E2-E6, so red's cannon stands on E6. One step back undoes the capture, and black's
  // pawn is there again at step 2.
  await red.control('hslider_step').fill('3');
  await expect(pieceAt(red, 'E6')).toHaveAttribute('data-piece', 'C');
  await red.tap('btn_left');
  await expect(pieceAt(red, 'E6')).toHaveAttribute('data-piece', 'p');
  await expectStep(red, 2);
  await red.control('hslider_step').fill('0');
  await red.tap('btn_left');
  await expectToast(red, '没有上一手了');
  await chooseFromMenu(red, 'btn_collect');
  await expectToast(red, '收藏成功');
  await shot('online-review', red);
});

test('the last ten seconds count down on the own panel only, and the game is lost on time', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  const [red, black] = await pair(newPlayer);
  // By the game's own time, because real time passes during an advance too.
  const table = server.service(Games).playing(red.playerId);
  // Of a step time of 120 seconds, 111 leave about 9, inside the last ten. Steps of 900 ms are too
  // small to jump over that stretch. Without a table the loop is skipped, and the check of the
  // countdown fails.
  while (table && table.elapsed < 111_000) await advance(900);
  await expect(red.control('txtDown')).toBeVisible();
  await expect(black.control('txtDown')).toHaveCount(0);
  await shot('online-countdown', red);
  // Fifteen seconds are more than red has left, and he hasn't moved.
  await advance(15_000);
  await expectResult(red, '失败');
});

test('a watcher follows the game, steps back, and sees chat, a gift and the end', async ({ newPlayer, shot }) => {
  const watcher = await enterCChessHall(newPlayer({ record: { nickName: '观棋不语' } }));
  const [red, black] = await pair(newPlayer);
  await playInTurn(red, black, SHORT_MATE.slice(0, 2));
  await watcher.tap('btn_watch_fight');
  // Both names have to match, so no other live game is opened by mistake.
  await watcher.control('live_item').filter({ hasText: red.nickName }).filter({ hasText: black.nickName }).click();
  await expectToast(watcher, '对局已开始，进入观战');
  await expect(red.screen('CChessGame').getByTestId('label_count')).toHaveText('1');

  await move(red, 'E2-E6');
  await expectStep(watcher, 3);
  // The watcher goes back to step 2, before E2-E6. Black's answer then lengthens his slider to 4
  // but must not pull his board forward, so the pawn is still on E6.
  await watcher.tap('btn_left');
  await move(black, 'E7-E3');
  await expect(watcher.control('hslider_step')).toHaveAttribute('max', '4');
  await expect(pieceAt(watcher, 'E6')).toHaveAttribute('data-piece', 'p');

  await tapIn(red, 'CChessGame', 'btn_message');
  await red.control('input_chat').fill('<b>好棋</b>');
  await red.tap('btn_send');
  // The tags must appear as typed. If they were taken as markup, the text would read just 好棋.
  await expect(black.control('view_chat_up')).toHaveText('<b>好棋</b>');
  await shot('online-bubble', black);
  await shot('online-watch', watcher);

  await black.tap('view_top_header');
  await black.tap('gift_5');
  await expectGlimpse(watcher, 'gift', '香茶');

  await resign(black);
  await expect(watcher.screen('GoGameOverBox')).toContainText('胜');
  await expect(red.screen('GameChat')).not.toBeAttached();
  // A watcher gets this box instead of the result screen. Closing it leaves him at the board, and
  // he goes by the menu.
  await tapIn(watcher, 'GoGameOverBox', 'btn_agree');
  await expect(watcher.screen('CChessResult')).not.toBeAttached();
  await chooseFromMenu(watcher, 'btn_leave');
  await expect(watcher.screen('CChessWatchFight')).toBeVisible();
});

test('a player who was cut off learns on his return that the other has resigned', async ({
  newPlayer,
  server,
  allowProblem,
}) => {
  // A font or a picture may still be on its way.
  allowProblem(/^Failed to load \(net::ERR_INTERNET_DISCONNECTED/);
  const [red, black] = await pair(newPlayer);
  // The page goes offline before the server drops its socket, so it can't connect again at once.
  await red.page.context().setOffline(true);
  await server.control('socket/drop', { playerId: red.playerId });
  // Black resigns only after the server has noticed the loss, so the result falls into red's
  // absence and he has to learn it on his return.
  await expect(black.control('label_status')).toHaveText('离线');
  await resign(black);
  await expectResult(black, '失败');
  await red.page.context().setOffline(false);
  await expectResult(red, '胜利');
});

test('the partner platform starts each match itself, and hears the result', async ({ newDevice, server, shot }) => {
  // The rival is already searching when the device arrives, so the match can be made as soon as
  // the page asks for one.
  const rival = await GameClient.enter(server);
  await rival.seek();
  const me = await newDevice({ phone: { channel: 'veku' } });
  await me.page.getByRole('button', { name: '允许' }).click();
  await rival.take(GameOp.QUICK_JOIN);
  await expect(me.screen('CChessGame')).toBeVisible();
  await expect(me.screen('CChessGame').getByTestId(/^btn_(share|message)$/)).toHaveCount(0);
  await tapIn(me, 'CChessGame', 'btn_more');
  await expect(me.control('view_more').getByRole('button')).toHaveText(['认输', '求和', '设置']);

  await rival.send(GameOp.RESIGN);
  await expectResult(me, '胜利');
  await expect(me.screen('CChessResult').getByRole('button')).toHaveCount(0);
  // The arguments of all calls to the phone are put in one list, because the result may come at
  // any place among them. The game's id is compared with the rival's, so both sides mean the same
  // match.
  const calls = await me.page.evaluate(() => window.phone.calls.flatMap(({ args }) => args));
  expect(calls).toContainEqual(expect.stringContaining(`"points":1,"gameId":"${rival.gameId}"`));
  await shot('partner-result');

  // The app's message starts another search, and there the cancel button answers with a request to
  // wait.
  await me.page.evaluate(() => window.phone.callApp('onVekuMessage', '{"matchInfo":{"matchType":2}}'));
  await me.tap('btn_cancel_matching');
  await expectToast(me, '请耐心等待匹配');
});
