/*
 * Plays Go on a 9 by 9 board against the computer, in the hall and on a phone without it. The
 * first test aims, plays and resigns, the second plays a full game up to the counting, and the
 * third reloads in the middle of a game. In the full game the test works out its own moves with
 * the rules' engine, from the record the server holds.
 */
import { GameKind } from '#protocol/kinds.ts';
import { chooseGoMove } from '#rules/go/engine/opponent.ts';
import { GoGame } from '#rules/go/game.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { GoColor } from '#rules/go/model.ts';
import { readGoRecord } from '#rules/go/replay.ts';
import { isPass } from '#rules/sgf/plays.ts';
import { Games } from '#server/game/games.ts';
import { GameStore } from '#server/game/store.ts';
import { expect, test } from './fixtures.ts';
import {
  chooseFromMenu,
  expectOwnTurn,
  expectResult,
  expectStep,
  expectToast,
  tapIn,
  tapPoints,
} from './support/board-game.ts';
import { inGoHall, playStone, startComputerGame, stoneAt } from './support/go.ts';

test('a stone is aimed, nudged and answered; resigning leads to the review', async ({ newPlayer, shot }) => {
  const me = await inGoHall(newPlayer({ phone: {} }));
  await shot('hall', me);
  await startComputerGame(me);
  await expectOwnTurn(me);
  await tapPoints(me, 'D4');
  // Aiming at D4 puts no stone down. One step right and one up move the aim to E5, and only the
  // confirm button plays it.
  await me.tap('btn_pad_right');
  await me.tap('btn_pad_up');
  await shot('aiming', me);
  await me.tap('btn_pad_confirm');
  await expect(stoneAt(me, 'E5')).toHaveAttribute('data-piece', 'black');
  await expectStep(me, 2);

  await playStone(me, 'E5');
  await expectToast(me, '当前位置无法落子！');
  await me.tap('btn_give_up');
  await tapIn(me, 'GoGiveUpBox', 'btn_agree');
  await expectResult(me, '失败');
  await shot('result', me);
  await me.tap('btn_review');
  await me.tap('btn_left');
  // Two steps back undo the computer's stone and the player's, which leads from step 2 to 0; a
  // third finds nothing before it.
  await me.tap('btn_left');
  await expectStep(me, 0);
  await me.tap('btn_left');
  await expectToast(me, '没有上一手了');
});

test('a whole game against the computer is counted, across a reload, and a rematch begins', async ({
  newPlayer,
  server,
  advance,
}) => {
  test.slow();
  const me = await inGoHall(newPlayer());
  await startComputerGame(me);
  await me.page.reload();
  await me.page.getByRole('button', { name: '进入对局' }).click();

  // An empty list falls back to an id of '', which keeps the destructuring from throwing.
  const [{ id } = { id: '' }] = server.service(GameStore).list({ kind: GameKind.go, playerIds: [me.playerId] });
  const count = me.screen('GoConfirmCounting');
  const ownTurn = me.page.locator('[data-can-move="true"]');
  for (;;) {
    // Either the player is to move or the counting has come up. first() is needed because the
    // assertion fails on a locator that matches more than one element.
    await expect(ownTurn.or(count).first()).toBeAttached();
    const { plays } = readGoRecord(server.service(Games).get(id).record().b ?? '');
    // Two passes in a row end the play. With fewer than two plays the count cannot be 2, so the
    // loop goes on.
    if (plays.slice(-2).filter(isPass).length === 2) break;
    const question = { board: new GoGame(9, 0, plays).board, color: GoColor.BLACK, komi: 7.5, level: 3 };
    const pt = chooseGoMove(question, { random: Math.random, now: () => performance.now() });
    // The third word of the encoded move is the point or 'pass'. A pass has no point to tap and
    // goes through the menu.
    const point = encodeGoMove(GoColor.BLACK, pt, 9).split(' ')[2] ?? '';
    if (point === 'pass') await chooseFromMenu(me, 'btn_pass');
    else await playStone(me, point.toUpperCase());
    // Waits for the page to leave the old hand number. Otherwise the next round could still see
    // the player's turn and choose a move for a position already played.
    await expect(me.control('label_current_hand')).not.toHaveText(`第${plays.length}手`);
    await advance(700);
  }
  await expect(count).toContainText(/\d+目 提\d+子/);
  await tapIn(me, 'GoConfirmCounting', 'btn_agree');
  await expect(me.screen('GoResult')).toContainText(/[黑白]胜/);
  await me.tap('btn_fight_again');
  await expectStep(me, 0);
  await expect(me.screen('GoResult')).not.toBeAttached();
});

test("on a phone, a game against the phone's engine survives a restart", async ({ newPlayer, shot }) => {
  const me = await newPlayer({ phone: {}, sample: 'GoGame' });
  await playStone(me, 'E5');
  await expectStep(me, 2);
  await me.page.reload();
  await expectStep(me, 2);
  await me.tap('btn_counting');
  await expectToast(me, '未到申请数子阶段');
  await playStone(me, 'A1');
  await expectStep(me, 4);
  await shot('offline', me);
  await expectOwnTurn(me);
  await me.tap('btn_give_up');
  await tapIn(me, 'GoGiveUpBox', 'btn_agree');
  await expect(me.screen('GoResult')).toContainText('白中盘胜');
  await me.tap('btn_fight_again');
  await expectStep(me, 0);
});
