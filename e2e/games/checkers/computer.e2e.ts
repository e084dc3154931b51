/*
 * Plays draughts against the computer and opens the side entries of its hall. A test either starts
 * a new game, with the colour fixed by the drawn lot, or plants a position with saveGame before
 * chooseLevel resumes it. The computer answers each move by itself, so the tests wait for the step
 * count or for their own turn before they go on. Positions are compared as whole sets of pieces,
 * read from the board with piecesOf.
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
import { inCheckersHall, move } from '../../support/checkers.ts';
import { pieceAt, piecesOf } from '../../support/pieces.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/** Stores an unfinished game in which the player has white. */
function saveGame(player: Player, fen: string, level: number): Promise<void> {
  // The position travels in the FEN header of a game without moves, so a resumed game starts at
  // step 0.
  const game = JSON.stringify({ pgn: `[FEN "${fen}"]`, color: 0, level });
  // The key begins with the player's uid, so the game is found under his account alone. It must be
  // stored before the level is chosen, which is when it is read.
  const key = `${player.api.player.uid}checkersLocalData`;
  return player.page.evaluate((entry) => localStorage.setItem(entry.key, entry.game), { key, game });
}

test('white plays, takes back, resigns and reviews', async ({ newPlayer, shot }) => {
  const me = await inCheckersHall(newPlayer({ phone: {}, record: { nickName: '青山' } }));
  await shot('hall');
  await chooseLevel(me, 'btn_primary', 'low');
  await expect(me.screen('CheckersGame').getByTestId('label_title')).toHaveText('人机对弈 简单');
  await expect(me.control('box_player_top')).toContainText('枰澜国跳棋童');
  // No move has been made, so there is nothing to take back.
  await chooseFromMenu(me, 'btn_regreat');
  await expectToast(me, '无棋可悔');
  const opening = await piecesOf(me);

  await move(me, '32-28');
  // Two steps are the player's move and the computer's reply. Taking back undoes both and leads to
  // 0, with the player to move again.
  await expectStep(me, 2);
  await expectOwnTurn(me);
  await chooseFromMenu(me, 'btn_regreat');
  await expectStep(me, 0);
  expect(await piecesOf(me)).toEqual(opening);

  await move(me, '33-28');
  await expectStep(me, 2);
  await expectOwnTurn(me);
  await tapPoints(me, '34');
  await shot('computer');
  await resign(me);
  await expectResult(me, '失败');
  await me.tap('btn_review');
  // Two presses lead from step 2 to the opening, and a third has nowhere to go. piecesOf reads the
  // board once, so the comparison is polled.
  await me.tap('btn_left');
  await me.tap('btn_left');
  await expect.poll(() => piecesOf(me)).toEqual(opening);
  await me.tap('btn_left');
  await expectToast(me, '没有上一手了');
});

test('a saved game goes on with a choice of routes, and survives leaving and a reload', async ({ newPlayer, shot }) => {
  const me = await inCheckersHall(newPlayer({ phone: {} }));
  // The king is taken in reply; the man on 50 keeps the game going.
  await saveGame(me, 'W:WK31,50:B13,23,24,27,32,33,36,37', 5);
  await chooseLevel(me, 'btn_middle');
  await expectOwnTurn(me);
  // The king's capture runs in a circle and ends where it began, so 31 is tapped as start and as
  // target. Two routes fit, and the player has to choose.
  await tapPoints(me, '31', '31');
  const routes = me.control('more_select').getByRole('radio');
  await expect(routes).toHaveText([/^31x.+x31$/, /^31x.+x31$/]);
  // Closing the choice gives up the move, so the game is still at step 0.
  await tapIn(me, 'CheckersGame', 'btn_close');
  await expectStep(me, 0);

  await tapPoints(me, '31', '31');
  await routes.last().click();
  await shot('routes');
  await me.tap('btn_confirm');
  await expectStep(me, 2);
  const position = await piecesOf(me);
  // Two white pieces and eight black ones make 10. The route takes four men and the reply takes
  // the king, which leaves 5.
  expect(position.length).toBe(5);

  await me.page.reload();
  await inCheckersHall(me);
  await chooseLevel(me, 'btn_middle');
  await expectStep(me, 2);
  expect(await piecesOf(me)).toEqual(position);
});

test('a capture is compulsory, a man is crowned, and the last piece taken wins', async ({ newPlayer }) => {
  const me = await inCheckersHall(newPlayer());
  // White's man on 12 can take the one on 8 and lands on 3, in the last row. His man on 46 may be
  // selected but gets no target, because capturing comes first.
  await saveGame(me, 'W:W12,46:B8', 3);
  await chooseLevel(me, 'btn_primary');
  await expectOwnTurn(me);
  await tapPoints(me, '46');
  await expect(pieceAt(me, '46')).toHaveAttribute('data-selected');
  await expect(me.page.locator('[data-target]')).toHaveCount(0);
  await tapPoints(me, '12');
  await expect(pieceAt(me, '3')).toHaveAttribute('data-piece', 'WK');
  await expectResult(me, '胜利');
  await me.tap('btn_fight_again');
  // The new game has the full 40 pieces, so the planted position isn't used again.
  await expect(me.page.locator('[data-at]')).toHaveCount(40);
});

test('the side entries of the hall open', async ({ newPlayer, shot }) => {
  const me = await inCheckersHall(newPlayer({ phone: {} }));
  // The controls are tapped in order, so an entry inside a menu is given as the menu's button and
  // then its own. The screen must be gone before the next visit, or it would cover the hall.
  const visit = async (controls: string[], screen: string, text: string) => {
    for (const control of controls) await tapIn(me, 'CheckersHall', control);
    await expect(me.screen(screen)).toContainText(text);
    await shot(screen);
    await me.page.keyboard.press('Escape');
    await expect(me.screen(screen)).not.toBeAttached();
  };
  await visit(['btn_online_exam'], 'UICheckersExamTip', '考级');
  await visit(['btn_everyday_fight'], 'CheckersDailyHall', '剩余免费做题次数：3/3');
  await visit(['btn_watch_fight'], 'CheckersWatchFight', '棋士');
  await visit(['btn_rank'], 'UIRank', '排行');
  await visit(['btn_package'], 'Package', '背包');
  await visit(['btn_more', 'btn_message'], 'CommonMessage', '国际跳棋大厅已开放');
  await visit(['btn_more', 'btn_rule'], 'UIGameRule', '有多吃多');

  await tapIn(me, 'CheckersHall', 'view_header');
  await expect(me.control('label_current_level')).toHaveText('15级棋士');
  await me.screen('CheckersPersonalMessage').getByRole('button', { name: '等级说明' }).click();
  await expect(me.control('list_level')).toContainText('棋协大师3000');
  await me.tap('img_score');
  await expect(me.control('list_level')).toContainText('法老3100');
});
