/*
 * Lets two browser players meet in quick games of Go and checks that each sees what the other
 * does: captures, passes, counting, rematches, and lines shared by watchers. The house player is
 * kept out, so the players of a test are paired with each other. Openings are sent to the server
 * in one go, and the page's step is awaited before anything is tapped. Who may act follows from
 * that step: with no handicap, black is to move after an even number of moves and white after an
 * odd one.
 */
import { GameKind } from '#protocol/kinds.ts';
import { Games } from '#server/game/games.ts';
import { expect, test } from '../../fixtures.ts';
import { chooseFromMenu, expectOwnTurn, expectResult, expectStep, tapPoints } from '../../support/board-game.ts';
import { goMoves, inGoHall, playStone, quickGoGame, stoneAt } from '../../support/go.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/**
 * Builds a ko with black to move next. Black holds C4, D5 and D3 around the empty D4; white holds
 * F4, E5 and E3 around the empty E4. A stone on D4 or E4 then has the other point as its one
 * liberty.
 */
const OPENING = goMoves('C4 F4 D5 E5 D3 E3');

test.beforeEach(({ server }) => server.control('game/house', { joins: false }));

test('a capture, a refused ko and a pass; play goes on after a reload', async ({ newPlayer, server }) => {
  const [black, white] = await quickGoGame(...(await Promise.all([inGoHall(newPlayer()), inGoHall(newPlayer())])));
  // The list holds the moves of both colours, though it is sent with black's playerId alone.
  await server.control('game/moves', { playerId: black.playerId, moves: OPENING });
  await expectStep(black, 6);
  await playStone(black, 'Q16');
  await playStone(white, 'D4');
  // Takes the last liberty of the white stone on D4, which leaves the board. E4 now has D4 as its
  // one liberty, so white's return there would repeat the position.
  await playStone(black, 'E4');
  await expectStep(white, 9);
  await expect(stoneAt(white, 'D4')).not.toBeAttached();

  await playStone(white, 'D4');
  await expectToast(white, '无效落子');
  // The refused stone must not stay behind as a pending one.
  await expect(white.page.locator('[data-pending]')).not.toBeAttached();
  await chooseFromMenu(white, 'btn_pass');
  await expectToast(black, `${white.nickName}此回合选择停一手`);

  await black.page.reload();
  await black.page.getByRole('button', { name: '进入对局' }).click();
  // The pass counts as a step: nine stones were played, and the pass makes ten.
  await expectStep(black, 10);
  // D4 is barred to white alone; for black it simply fills the ko.
  await playStone(black, 'D4');
  await expect(stoneAt(white, 'D4')).toHaveAttribute('data-piece', 'black');
});

test('counting is refused, then agreed and confirmed, and a rematch begins', async ({ newPlayer, server, shot }) => {
  const [black, white] = await quickGoGame(
    ...(await Promise.all([inGoHall(newPlayer({ phone: {} })), inGoHall(newPlayer({ phone: {} }))])),
  );
  await server.control('game/moves', { playerId: black.playerId, moves: OPENING });
  await expectStep(black, 6);
  await tapIn(white, 'GoGame', 'btn_rule');
  await expect(white.control('box_message_show')).toContainText(/局时：.+规则：贴7.5目,超时判负棋盘：19路盘/);
  await white.tap('box_message_show');

  await tapIn(white, 'GoGame', 'btn_share');
  await white.screen('ShareBottom').getByRole('button', { name: '微信' }).first().click();
  // The game's id is made by the server, so it is read there to check the link in the shared text.
  const gameId = server.service(Games).playing(white.playerId)?.record().id;
  await expect(white.text(`/game/${gameId}/${GameKind.go}.html`)).toBeVisible();
  await white.page.getByRole('button', { name: '微信' }).last().click();
  await expectToast(white, '分享成功');
  await tapIn(white, 'ShareBottom', 'btn_cancel');

  // After six moves it is black's turn, and a count can be asked for on one's own turn only.
  // Black's request next gets through to white, and after Q16 white can make one too.
  await white.tap('btn_counting');
  await expectToast(white, '待对方落子后发起');

  await black.tap('btn_counting');
  await expectToast(black, '等待对方确认...');
  await tapIn(white, 'GoCountingApply', 'btn_refuse');
  await expectToast(black, '对方已拒绝');

  await playStone(black, 'Q16');
  await expectOwnTurn(white);
  await white.tap('btn_counting');
  await tapIn(black, 'GoCountingApply', 'btn_agree');
  await expect(black.screen('GoConfirmCounting').getByTestId('label_top')).toContainText(black.nickName);
  await shot('count', black);
  // One agreement does not end the game: white is told of it, and the result appears once white
  // has agreed as well.
  await tapIn(black, 'GoConfirmCounting', 'btn_agree');
  await expectToast(white, '对方同意数子结果');
  await tapIn(white, 'GoConfirmCounting', 'btn_agree');
  for (const player of [black, white]) await expect(player.screen('GoResult')).toContainText('数子终局');

  await black.tap('btn_fight_again');
  await tapIn(white, 'GoAgainApply', 'btn_agree');
  for (const player of [black, white]) await expectStep(player, 0);
  // The colours change over for the rematch: the former white player moves first, and his stone is
  // black.
  await playStone(white, 'Q4');
  await expect(stoneAt(black, 'Q4')).toHaveAttribute('data-piece', 'black');
});

test('a watcher steps back, tries a line and shares it with another', async ({ newPlayer, server, shot }) => {
  const [one, other, watcher, reader] = await Promise.all([
    inGoHall(newPlayer()),
    inGoHall(newPlayer()),
    inGoHall(newPlayer({ phone: {} })),
    inGoHall(newPlayer()),
  ]);
  const [black] = await quickGoGame(one, other);
  await server.control('game/moves', { playerId: black.playerId, moves: OPENING });
  for (const player of [watcher, reader]) {
    await player.tap('btn_watch_fight');
    await player.control('live_item').filter({ hasText: black.nickName }).click();
    await expectToast(player, '对局已开始，进入观战');
  }
  await watcher.tap('btn_left');
  await playStone(black, 'Q16');
  // The watcher stepped back from 6 to 5 before Q16 was played. The new move raises the total to 7
  // but does not pull him forward.
  await expect(watcher.control('box_review')).toContainText('5 / 7');
  await expect(stoneAt(watcher, 'Q16')).not.toBeAttached();
  await shot('watching', watcher);
  await shot('watching-short', reader);

  await watcher.tap('btn_startTry');
  await watcher.tap('btn_top');
  await expectStep(watcher, 7);
  // Two taps, at 7 and at 6, lead back to step 5, where the tried line is to branch off.
  for (let step = 7; step > 5; step--) await watcher.tap('btn_left');
  await expect(watcher.control('CircleLine')).toHaveCount(0);
  // Five moves are on the board, so the sixth, K10, is white and the seventh, L10, is black.
  await tapPoints(watcher, 'K10', 'L10');
  await expectStep(watcher, 7);
  await shot('trying', watcher);
  // Within a tried line this key goes back to the branching point, step 5, and not to the start of
  // the game.
  await watcher.tap('btn_bottom');
  await expect(stoneAt(watcher, 'K10')).not.toBeAttached();
  await expectStep(watcher, 5);
  await watcher.tap('btn_right');
  await expect(stoneAt(watcher, 'K10')).toHaveAttribute('data-piece', 'white');
  await expectStep(watcher, 6);
  await watcher.tap('btn_top');
  await watcher.tap('btn_send');
  await expectToast(watcher, '发送成功');
  await watcher.tap('btn_exit');
  // Leaving the trial restores the step from before it, without the tried stones.
  await expectStep(watcher, 5);
  await expect(stoneAt(watcher, 'K10')).not.toBeAttached();

  await tapIn(reader, 'GoGame', 'btn_message');
  // The entry names the move the line branches from, and opening it puts both tried stones on the
  // reader's board.
  await reader.screen('GameChat').getByText('第5手试下分支').click();
  await expect(stoneAt(reader, 'K10')).toHaveAttribute('data-piece', 'white');
  await expect(stoneAt(reader, 'L10')).toHaveAttribute('data-piece', 'black');
});

test('estimates are used up, and move numbers are switched off', async ({ newPlayer, server, shot }) => {
  const [black, white] = await quickGoGame(
    ...(await Promise.all([inGoHall(newPlayer({ phone: {} })), inGoHall(newPlayer())])),
  );
  // White's six stones form one block in the middle while black's are spread over the corners, so
  // the estimate is sure to put black ahead.
  await server.control('game/moves', {
    playerId: black.playerId,
    moves: goMoves('R16 K10 P17 K11 R14 L10 C4 L11 E3 J10 C6 J11'),
  });
  await expectStep(black, 12);
  const button = black.control('btn_situation');
  // The same button opens and closes the estimate. Each opening uses one up, so the number reads
  // 3, 2 and 1 before the click.
  for (const left of [3, 2, 1]) {
    await expect(button).toContainText(String(left));
    await button.click();
    await expect(black.control('box_satuation')).toContainText(/黑领先[\d.]+目/);
    await expect(black.page.locator('[data-owner="black"]').first()).toBeAttached();
    await expect(black.page.locator('[data-number~="R16"]')).toBeAttached();
    if (left === 1) {
      // On the last round two moves arrive while the estimate is open, and it must stay open.
      await server.control('game/moves', { playerId: black.playerId, moves: goMoves('D16 M10') });
      await expectStep(black, 14);
      await expect(black.control('box_satuation')).toBeAttached();
    }
    await shot('estimate', black);
    await button.click();
    await expect(black.control('box_satuation')).not.toBeAttached();
  }
  // An aimed stone and its keys are showing; a click on label_current_hand must drop the aim
  // without playing.
  await tapPoints(black, 'Q4');
  await expect(black.control('btn_pad_confirm')).toBeVisible();
  await black.control('label_current_hand').click();
  await expect(black.page.locator('[data-cursor]')).not.toBeAttached();
  // All three estimates are gone, so the button now offers to buy more.
  await button.click();
  await expect(black.screen('UIBuyKit')).toBeAttached();

  await expect(white.page.locator('[data-number~="R16"]')).toBeAttached();
  await chooseFromMenu(white, 'btn_setting');
  await white.tap('check_unshow');
  await expect(white.page.locator('[data-number]')).toHaveCount(0);
  await shot('settings', white);
});

test('a newcomer names his rank, plays, collects his reward and finds the game in his records', async ({
  newPlayer,
  shot,
}) => {
  const [me, rival] = await Promise.all([
    inGoHall(newPlayer({ phone: {}, record: { guideState: 0 } })),
    inGoHall(newPlayer()),
  ]);
  const guided = async (control: string) => {
    await expect(me.text('点击立即开始对弈').last()).toBeVisible();
    // Force skips Playwright's check that the control can receive the click, so whatever the guide
    // lays over it does not hold the click back.
    await me.control(control).click({ force: true });
  };
  await guided('btn_fast_fight');
  await me.control('list_level').getByText('17K').click();
  await shot('rank', me);
  await tapIn(me, 'GOModifyLevel', 'btn_confirm');
  await expectToast(me, '修改成功');
  await expect(me.screen('GoFastFight')).toBeAttached();
  await guided('btn_five_minutes');
  await expect(me.screen('MatchFight')).toBeAttached();

  await rival.tap('btn_fast_fight');
  await tapIn(rival, 'GOModifyLevel', 'btn_confirm');
  await rival.tap('btn_five_minutes');
  // The newcomer was waiting first and has the first move, so he is black; the record of the game
  // below therefore reads as a win for black.
  await playStone(me, 'Q16');
  await playStone(rival, 'D4');
  await rival.tap('btn_give_up');
  await tapIn(rival, 'GoGiveUpBox', 'btn_agree');
  await expect(me.screen('GetItem')).toContainText('10000金币');
  // The reward is closed first, to get to the result.
  await me.screen('GetItem').getByRole('button').last().click();
  await expectResult(me, '胜利');

  await tapIn(me, 'GoResult', 'btn_back');
  await tapIn(me, 'GoFastFight', 'btn_back');
  await tapIn(me, 'HallGo', 'view_header');
  await expect(me.control('label_recent')).toHaveText('近1场(升降级总计20场) 1胜 0负');
  await shot('card', me);
  await me.tap('btn_cancel');
  await me.tap('btn_go_manual');
  await expect(me.control('record_item')).toContainText('黑胜');
  await shot('records', me);
  await me.tap('record_item');
  // The record holds the two stones; the resignation adds no step.
  await expectStep(me, 2);
  await expect(me.control('view_lookTitle')).toHaveText(/黑.*胜/);
});
