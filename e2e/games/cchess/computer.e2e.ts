/*
 * Covers games against the computer: a full game as red, a prepared position, and a game as black
 * that outlives a reload. The page plays through the shared board helpers, and the computer's
 * replies are awaited by step count before the next action. An unfinished game is kept in the
 * browser's local storage and picked up by `btn_ai_fight`; once finished, the same button leads to
 * the choice of level.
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
import { enterCChessHall } from '../../support/cchess.ts';
import { move, pieceAt, piecesOf } from '../../support/pieces.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/**
 * Both colours use the same button; `low` seats the player as red and `high` as black. As black,
 * the computer opens, so the game stands at step 1 before the player has moved.
 */
async function startEasyGame(player: Player, color: 'red' | 'black'): Promise<void> {
  await chooseLevel(await enterCChessHall(player), 'btn_primary', color === 'red' ? 'low' : 'high');
}

test('red plays, takes back, resigns, reviews and leaves', async ({ newPlayer, shot }) => {
  const me = await newPlayer({ record: { nickName: '青山' } });
  await startEasyGame(me, 'red');
  await expect(me.screen('CChessGame').getByTestId('label_title')).toHaveText('人机对弈 简单');
  await expect(me.control('box_player_top')).toContainText('枰澜象棋棋童[简单]');
  const opening = await piecesOf(me);

  await tapPoints(me, 'H0');
  // The horse on H0 can reach G2 and I2. F1 is closed to it because the elephant on G0 blocks the
  // way.
  await expect(me.page.locator('[data-target]')).toHaveCount(2);
  await shot('computer-select');
  await tapPoints(me, 'G2');
  await expectStep(me, 2);
  // A move can be taken back only once the computer has replied. One regret then removes both
  // moves, from step 2 to 0, and a second finds nothing left.
  await expectOwnTurn(me);
  await chooseFromMenu(me, 'btn_regreat');
  await expectStep(me, 0);
  expect(await piecesOf(me)).toEqual(opening);
  await chooseFromMenu(me, 'btn_regreat');
  await expectToast(me, '无棋可悔');

  await chooseFromMenu(me, 'btn_setting');
  await me.tap('chatOff');
  await expect(me.control('chatOff')).toBeChecked();
  await shot('settings');
  await tapIn(me, 'CChessSetting', 'btn_close');

  await move(me, 'H2-E2');
  await expectStep(me, 2);
  await expectOwnTurn(me);
  await resign(me);
  await expectResult(me, '失败');
  await shot('computer-result');
  await me.tap('btn_review');
  await expect(me.control('label_current_step')).toHaveText('2');
  await expect(me.screen('CChessGame').getByTestId(/^btn_(share|message)$/)).toHaveCount(0);
  await chooseFromMenu(me, 'btn_leave');
  await expect(me.screen('CChessAiFight')).toBeVisible();
});

test('a pinned piece is refused, and the menu answers while the top level thinks', async ({ newPlayer }) => {
  // The red rook stands between the two kings.
  const pgn = '[FEN "2b1k1b2/r8/n7n/9/9/9/P7P/4R4/9/4K4 w"]';
  const me = await newPlayer();
  const game = JSON.stringify({ level: 3, color: 0, pgn });
  // Stored before the hall is entered, under a key that begins with the player's uid, so
  // `btn_ai_fight` opens this position directly. Key and value are passed as arguments, since the
  // function runs in the browser and cannot see the test's variables.
  await me.page.evaluate(
    ([key = '', game = '']) => localStorage.setItem(key, game),
    [`${me.api.player.uid}cchessLocalData`, game],
  );
  await enterCChessHall(me);
  await me.tap('btn_ai_fight');
  // With the rook off the E file, the kings on E9 and E0 would face each other, which the rules
  // forbid. The move is refused and red is still to play.
  await move(me, 'E2-D2');
  await expectToast(me, '落子会送将，请变招');

  // A worker that never gets its script stands for a search of any length.
  await me.page.route('**/assets/cchess-*.js', () => undefined);
  // The wait for the script's request shows that the search has been started. The route must be in
  // place before the move, or the worker could load and answer.
  await Promise.all([me.page.waitForRequest('**/assets/cchess-*.js'), move(me, 'A3-A4')]);
  await chooseFromMenu(me, 'btn_regreat');
  await expectToast(me, '当前阶段不能悔棋');
  await chooseFromMenu(me, 'btn_leave');
  await expect(me.screen('CChessAiFight')).toBeVisible();
});

test('black resumes after a reload, and a finished game is not resumed', async ({ newPlayer }) => {
  const me = await newPlayer();
  await startEasyGame(me, 'black');
  await expectStep(me, 1);
  const position = await piecesOf(me);

  await me.page.reload();
  await enterCChessHall(me);
  await me.tap('btn_ai_fight');
  await expectStep(me, 1);
  // The same position at step 1 means that the computer's opening was kept, not chosen afresh.
  expect(await piecesOf(me)).toEqual(position);

  await chooseFromMenu(me, 'btn_peace');
  await expectResult(me, '和棋');
  await me.tap('btn_fight_again');
  await expectOwnTurn(me);
  await expect(pieceAt(me, 'E9')).toHaveAttribute('data-piece', 'k');
  await resign(me);
  await tapIn(me, 'CChessResult', 'btn_back');
  await tapIn(me, 'CChessAiFight', 'btn_back');
  await me.tap('btn_ai_fight');
  await expect(me.screen('CChessAiFight')).toBeVisible();
});
