/*
 * Plays the level mode of Chinese chess and chess in a real browser, from the hall through a
 * result and back to the map. The winning moves are not written down here: they are read from the
 * puzzle banks the server side keeps, parsed as PGN and played on the board. Tests that need a
 * later level first lift the player with climb on the running server, before the hall is entered.
 * Steps within a test build on each other, since coins, hints, lives and passed levels carry over
 * from one to the next.
 */
import { GameKind } from '#protocol/kinds.ts';
import { playThrough } from '#rules/chess/record.ts';
import { readPgnRecord } from '#rules/pgn/parser.ts';
import { Levels } from '#server/levels/levels.ts';
import { climb, solutionOf } from '#server/levels/testing/climb.ts';
import { cchessBank } from '#server/puzzles/cchess/bank.ts';
import { chessBank } from '#server/puzzles/chess/bank.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { expectOwnTurn, expectResult } from '../support/board-game.ts';
import { enterCChessHall } from '../support/cchess.ts';
import { enterChessHall } from '../support/chess.ts';
import { move } from '../support/pieces.ts';
import { expectToast, tapIn } from '../support/steps.ts';

/**
 * Takes the level's number as the map shows it, from 1. Callers join the list into one string,
 * which for a solution of a single move is that move itself.
 */
const cchessLine = (level: number) => readPgnRecord(solutionOf(cchessBank, level)).moves;

/**
 * Waits until the map shows the state, so it may be called straight after a tap that leads back
 * there. The tests use locked, current and passed.
 */
function expectLevel(player: Player, level: number, state: string): Promise<void> {
  return expect(player.control(`item_level${level}`)).toHaveAttribute('data-state', state);
}

/**
 * Needs the hall to be open and no level running, or a question about the running game would stand
 * in the way of the chapters.
 */
async function openFirstChapter(player: Player): Promise<void> {
  await player.tap('btn_endgame_fight');
  await player.tap('btn_pass0');
}

/**
 * Leaving counts as handing in an answer, so agreeing loses the level. The question is checked
 * first because label_info also carries other messages, such as the one about missing lives.
 */
async function giveUp(player: Player): Promise<void> {
  await player.tap('btn_leave');
  await expect(player.control('label_info')).toContainText('退出即为提交答案');
  await player.tap('btn_agree');
}

test('Chinese chess: a level by hand, one by a bought hint, then the map and the ranking', async ({
  newPlayer,
  shot,
}) => {
  const me = await newPlayer({ record: { nickName: '青山' } });
  // An ordinary game saved in the browser under a key that begins with the player's uid, hence
  // only after the player exists. Playing levels must leave it alone, which the last line checks
  // character by character.
  const saved = [`${me.api.player.uid}cchessLocalData`, '{"level":1,"color":0,"pgn":"1. H2-E2 H9-G7"}'] as const;
  await me.page.evaluate(([key, game]) => localStorage.setItem(key, game), saved);
  await enterCChessHall(me);
  await me.tap('btn_endgame_fight');
  await expect(me.control('label_hp')).toHaveText('x5');
  // Chapters count from 0 and levels from 1: btn_pass4 is the fifth chapter, which a new player
  // cannot enter yet, while btn_pass0 holds level 1.
  await expect(me.control('btn_pass4')).toBeDisabled();
  await shot('cchess-chapters');
  await me.tap('btn_pass0');
  await expectLevel(me, 2, 'locked');
  await me.tap('btn_level1');
  await expect(me.text('执红棋，红先行')).toBeVisible();
  await shot('cchess-level');
  await move(me, cchessLine(1).join());
  await expect(me.control('box_type')).toContainText('所用时间：');
  await shot('cchess-result');

  await me.tap('btn_next');
  await expect(me.screen('EndgameGame').getByTestId('label_title')).toHaveText('初出茅庐-2关');
  // With no hints in hand, the kit opens the shop instead of helping.
  await me.tap('img_kit');
  await expect(me.control('label_total')).toHaveText('2500');
  await shot('hint-shop');
  await me.tap('btn_sure');
  await expectToast(me, '购买成功');
  await expect(me.control('img_kit')).toContainText('5');
  // The purchase gave 5 hints. The double-click wins the level and uses up one of them, so the
  // server must count 4 below.
  await me.control('img_kit').dblclick();
  await expectResult(me, '胜利');
  expect(await me.api.get('api/game/silkBag')).toEqual({ count: 4 });

  // Other screens have a btn_back too, so the tap names the screen it means.
  await tapIn(me, 'UICChessEndgameOver', 'btn_back');
  await expectLevel(me, 3, 'current');
  await shot('cchess-map');
  await tapIn(me, 'EndgameLevel', 'btn_rank');
  // The level won by hand and the one won with a hint both count, which makes 2. The row is found
  // by the nickname given at the start.
  await expect(me.control('item_rank').filter({ hasText: '青山' }).getByTestId('label_pass')).toHaveText('2');
  await shot('ranking');
  expect(await me.page.evaluate((key) => localStorage.getItem(key), saved[0])).toBe(saved[1]);
});

test('Chinese chess: life points run out and are bought, and a reload finds the running level', async ({
  newPlayer,
  shot,
}) => {
  const me = await enterCChessHall(newPlayer());
  await openFirstChapter(me);
  await me.tap('btn_level1');
  // Five lives allow five lost tries. The first four taps on btn_next start the level again; after
  // the fifth loss the same tap brings the message about lives instead of a game.
  for (let life = 5; life > 0; life--) {
    await expectOwnTurn(me);
    await giveUp(me);
    await expectResult(me, '失败');
    await me.tap('btn_next');
  }
  await expect(me.control('label_info')).toHaveText('您的生命值不足，请购买生命值');
  await shot('no-life');
  await me.tap('btn_refuse');
  await me.tap('btn_plus');
  await me.tap('btn_sure');
  await expectToast(me, '购买成功');
  expect(me.api.player.goldCoin).toBe(4000);
  // The tap that was refused before the purchase now starts the level.
  await me.tap('btn_next');
  await expectOwnTurn(me);

  // The reload comes in the middle of a running level, which the server must still know: the
  // chapters then give way to an offer to go on with it.
  await me.page.reload();
  await enterCChessHall(me);
  await me.tap('btn_endgame_fight');
  await expect(me.control('label_info')).toHaveText('您在象棋闯关正在进行中！有正在进行中的对局，点击进入对局');
  // The message itself contains the words of the button, so the last match is the one to click.
  await me.text('进入对局').last().click();
  await expectOwnTurn(me);
  expect(await me.api.get('api/check/point/health', { type: GameKind.cchess })).toEqual({ currentHealth: 1 });
});

test('Chinese chess: a lost connection is no lack of life, and a lost report is sent again as the win it was', async ({
  newPlayer,
  server,
  allowProblem,
}) => {
  // The requests cut off below are meant to fail. Without this, the errors they leave behind would
  // count against the test.
  allowProblem(/check\/point|Failed to load/);
  const me = await newPlayer();
  climb(server.service(Levels), me.playerId, GameKind.cchess, cchessBank, 4);
  await enterCChessHall(me);
  await openFirstChapter(me);
  // Only the first request for the level's info is cut off. The player must be told of the
  // connection, not be asked to buy lives, and the next tap must get through.
  await me.page.route('**/check/point/info*', (route) => route.abort(), { times: 1 });
  await me.tap('btn_level4');
  await expectToast(me, '网络连接失败，请稍后再试');

  await me.tap('btn_level5');
  // This level announces a reward first, and btn_sure leads on to the game.
  await expect(me.screen('EndgameIteminfo')).toContainText('第5关通关奖励');
  await me.tap('btn_sure');
  // Up to two reports of the pass are cut off, so the win has to outlast the failures and the
  // retry and still be shown as 胜利.
  await me.page.route('**/check/point/pass/point*', (route) => route.abort(), { times: 2 });
  await move(me, cchessLine(5).join());
  await me.screen('UISystemMessage').getByText('再试').click();
  await expect(me.control('label_num')).toHaveText('2');
  await me.tap('btn_sure');
  await expectResult(me, '胜利');

  await me.page.keyboard.press('Escape');
  // The game is over, so leaving asks no question and the screen simply goes.
  await me.tap('btn_leave');
  await expect(me.screen('EndgameGame')).not.toBeAttached();
});

test('chess: the map is dragged to its top and back, a move off the line loses, and the line moves it on', async ({
  newPlayer,
  server,
  shot,
}) => {
  const me = await newPlayer();
  climb(server.service(Levels), me.playerId, GameKind.chess, chessBank, 9);
  await enterChessHall(me);
  await openFirstChapter(me);
  // Nine levels are passed, and the map must open with the tenth already in view.
  await expect(me.control('btn_level10')).toBeInViewport();
  const glow = me.control('box_glow').locator('svg');
  await expect(glow).toBeVisible();
  await shot('chess-map');

  const { mouse } = me.page;
  // The defaults only stand in for a missing box. The drags would then have no length, and dragTo
  // would run into its time limit.
  const { x = 0, y = 0, width = 0, height = 0 } = (await me.control('box_content').boundingBox()) ?? {};
  // from and to are shares of the box's height. With a height of 800, 0.15 to 0.85 pulls the map
  // down from 120 to 680 and brings higher levels into view; the reverse goes back. One drag may
  // not reach far enough, so the whole gesture is repeated until nine tenths of the level's button
  // show. The short inner timeout keeps the wait between drags small.
  async function dragTo(level: number, from: number, to: number): Promise<void> {
    await expect(async () => {
      await mouse.move(x + width / 2, y + from * height);
      await mouse.down();
      await mouse.move(x + width / 2, y + to * height, { steps: 8 });
      await mouse.up();
      await expect(me.control(`btn_level${level}`)).toBeInViewport({ ratio: 0.9, timeout: 50 });
    }).toPass({ intervals: [0], timeout: 60_000 });
  }
  await dragTo(40, 0.15, 0.85);
  await expect(me.control('item_page')).toHaveCount(3);
  await me.tap('btn_level40');
  // Level 40 has a button but nothing to play yet, so the tap is answered with a toast.
  await expectToast(me, '敬请期待');
  await dragTo(10, 0.85, 0.15);
  await me.tap('btn_level10');
  await expect(me.text('执白棋，白先行')).toBeVisible();
  // The locator is looked up afresh here: the glow seen on the map must be gone once the level is
  // open.
  await expect(glow).not.toBeAttached();
  await shot('chess-level');

  const { fen, moves } = readPgnRecord(solutionOf(chessBank, 10));
  // An empty move list leaves the board at the puzzle's starting position.
  const game = playThrough([], fen);
  // Looks for a legal move that is not the solution's. Mates are passed over because they would
  // end the game, promotions because they need a piece to be chosen. Captures and checks may still
  // be picked.
  const quiet = game.moves({ verbose: true }).find(({ san }) => !/[#=]/.test(san) && san !== moves[0]);
  await move(me, `${quiet?.from}-${quiet?.to}`);
  await expectResult(me, '失败');
  await me.tap('btn_next');
  // Replaying the line turns its notation into squares. The player moves first, so of three moves
  // those at index 0 and 2 are played here and the one at index 1 is left to the computer.
  const own = playThrough(moves, fen)
    .moveHistory()
    .filter((_, index) => index % 2 === 0);
  for (const { from, to } of own) await move(me, `${from}-${to}`);
  await expectResult(me, '胜利');
  await tapIn(me, 'UIChessEndgameOver', 'btn_back');
  await expectLevel(me, 11, 'current');
  await expectLevel(me, 10, 'passed');
  await expect(me.control('btn_level11')).toBeInViewport();
  // The lost try has cost one of the five lives, and the win none.
  await expect(me.screen('ComEndgameLoopLevel').getByTestId('label_hp')).toHaveText('x4');
  await tapIn(me, 'ComEndgameLoopLevel', 'btn_back');
  await expect(me.control('btn_pass0')).toBeVisible();
});
