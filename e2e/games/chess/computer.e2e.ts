/*
 * Plays chess against the computer, in a browser and on two kinds of phone, with the same two
 * tests for each. The first plays white through taking back, resigning and reviewing; the second
 * plays black, leaves the game and picks it up again from the hall. The computer answers each
 * move, so the step count grows by two for every move of the player.
 */
import { expect, type Player, test } from '../../fixtures.ts';
import {
  chooseFromMenu,
  chooseLevel,
  expectOwnTurn,
  expectResult,
  expectStep,
  resign,
  tapPoints,
} from '../../support/board-game.ts';
import { enterChessHall } from '../../support/chess.ts';
import { move, piecesOf } from '../../support/pieces.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/**
 * The lot to pick for each colour: the low one gives white, the high one black.
 */
const LOT = { white: 'low', black: 'high' } as const;

/**
 * Lists the engine commands among the calls recorded on window.phone, in the order they were made.
 * The first argument is JSON whose data field is itself a JSON string, hence the two parses.
 */
const engineCommands = (player: Player) =>
  player.page.evaluate(() => {
    const messages = window.phone.calls.filter(({ args }) => args[0]?.includes('FClocal'));
    return messages.map(({ args }) => JSON.parse(JSON.parse(args[0] ?? '').data).command);
  });

for (const [where, phone] of [
  ['a browser', undefined],
  ['an Android phone', { os: 'android' }],
  ['an iPhone', { os: 'ios' }],
] as const) {
  test(`in ${where}, white plays, takes back, resigns and reviews`, async ({ newPlayer, shot }) => {
    const me = await enterChessHall(newPlayer({ phone, record: { nickName: '青山' } }));
    await chooseLevel(me, 'btn_primary', LOT.white);
    await expect(me.screen('ChessGame').getByTestId('label_title')).toHaveText('人机对弈 简单');
    await expect(me.control('box_player_top')).toContainText('枰澜国象棋童');
    const opening = await piecesOf(me);
    await chooseFromMenu(me, 'btn_regreat');
    await expectToast(me, '当前阶段不能悔棋');

    await move(me, 'g1-f3');
    await expectStep(me, 2);
    await expectOwnTurn(me);
    await chooseFromMenu(me, 'btn_regreat');
    // Taking back removes the computer's reply together with the player's move, so the count goes
    // from 2 to 0 and the pieces match the opening again.
    await expectStep(me, 0);
    expect(await piecesOf(me)).toEqual(opening);

    await move(me, 'e2-e4');
    await expectStep(me, 2);
    await expectOwnTurn(me);
    await tapPoints(me, 'd1');
    // With the pawn gone from e2 the queen can reach e2, f3, g4 and h5.
    await expect(me.page.locator('[data-target]')).toHaveCount(4);
    await shot(`computer-${phone?.os ?? 'browser'}`, me);
    await resign(me);
    await expectResult(me, '失败');
    await me.tap('btn_review');
    await expect(me.control('label_current_step')).toHaveText('2');
    await me.tap('btn_left');
    await expect(me.control('label_current_step')).toHaveText('1');
    await expect(me.page.locator('[data-last-move]')).toHaveCount(0);
    await me.tap('btn_left');
    await expect.poll(() => piecesOf(me)).toEqual(opening);
    if (phone) {
      const commands = ['start', 'getCanMoves', 'play', 'aiPlay', 'undoMove'];
      if (phone.os === 'android') commands.push('exitGame');
      // A Set keeps the order of first appearance, so this checks when each command was first used
      // and not only that it was. Android has one more at the end.
      expect([...new Set(await engineCommands(me))]).toEqual(commands);
    }
  });

  test(`in ${where}, black leaves a game and the hall resumes it`, async ({ newPlayer }) => {
    const me = await enterChessHall(newPlayer({ phone }));
    await chooseLevel(me, 'btn_middle', LOT.black);
    await expectOwnTurn(me);
    // White has already moved by now, so the snapshot is one move into the game. That is why g8-f6
    // and the reply to it make step 3 further down.
    const position = await piecesOf(me);
    await tapIn(me, 'ChessGame', 'btn_more');
    // The first press closes only the menu; the second leaves the game.
    await me.page.keyboard.press('Escape');
    await expect(me.control('view_more')).toBeHidden();
    await me.page.keyboard.press('Escape');
    await expect(me.screen('ChessAiFight')).toBeVisible();

    await me.page.reload();
    await enterChessHall(me);
    await me.tap('btn_ai_fight');
    await expect(me.screen('ChessGame')).toContainText('人机对弈 中级');
    expect(await piecesOf(me)).toEqual(position);
    await move(me, 'g8-f6');
    await expectStep(me, 3);
    await expectOwnTurn(me);
    await chooseFromMenu(me, 'btn_peace');
    await expectResult(me, '和棋');

    await me.tap('btn_fight_again');
    await expectOwnTurn(me);
    await resign(me);
    await tapIn(me, 'ChessResult', 'btn_back');
    // Once the game is finished there is nothing to resume, so the same button opens the choice of
    // level.
    await me.tap('btn_ai_fight');
    await expect(me.screen('ChessAiFight')).toBeVisible();
  });
}
