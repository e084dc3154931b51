/*
 * Goes through the sudoku puzzles that are solved alone: the daily set, its calendar of past days,
 * and the levels with their hints and time limit. The right and wrong entries come from the
 * server's services for the day or the stage, so no solution is written into the tests. fill
 * enters them digit by digit on the named screen, and submit adds the handing in that the daily
 * board needs. The level board has no such step: it judges digits as they are entered and ends
 * with the last cell.
 */
import { GameKind } from '#protocol/kinds.ts';
import { dayText } from '#server/calendar.ts';
import { Ladders } from '#server/levels/ladders.ts';
import { SudokuDays } from '#server/sudoku-daily/days.ts';
import type { Harness } from '#server/testing/harness.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import { expect, type Player, test } from '../../fixtures.ts';
import { chooseFromMenu } from '../../support/board-game.ts';
import { expectToast, tapIn } from '../../support/steps.ts';
import { cellOf, enterSudokuHall } from '../../support/sudoku.ts';

const DAILY = 'SudokuDailyGame';
const LEVEL = 'SudokuEndgameGame';

/**
 * Difficulties count from 1 and the day's list from 0, so difficulty 2 reads index 1. The day is a
 * running number, as days.today is.
 */
const dailyKey = (server: Harness, day: number, difficulty: number) =>
  answerKey(server.service(SudokuDays).of(day)[difficulty - 1]?.puzzle);

const levelKey = (server: Harness, stage: string, level: number) =>
  answerKey(server.service(Ladders).place(GameKind.sudoku, stage).chapter.level(level)?.fields.chessBook);

/**
 * Digits may be entered only once the board reports that it can move; fill waits for this before
 * its first tap.
 */
const expectOpenBoard = (player: Player, screen: string) =>
  expect(player.screen(screen).locator('[data-can-move="true"]')).toBeVisible();

/** Digit first: each key once, then its cells. */
async function fill(player: Player, screen: string, entries: readonly string[]): Promise<void> {
  await expectOpenBoard(player, screen);
  // The Set keeps the order in which digits first appear. Entries with the digits 5, 3, 5 give key
  // 5 with two cells, then key 3 with one, so cells are not filled in the order of the list.
  for (const digit of new Set(entries.map((entry) => entry.charAt(0)))) {
    await tapIn(player, screen, `opt_${digit}`);
    for (const entry of entries.filter((each) => each.startsWith(digit))) {
      // The event goes straight to the cell, without Playwright's checks that it is visible, still
      // and uncovered.
      await cellOf(player, entry, screen).dispatchEvent('click');
    }
  }
}

async function submit(player: Player, entries: readonly string[]): Promise<void> {
  await fill(player, DAILY, entries);
  await player.tap('btn_answer');
  await player.tap('btn_agree');
}

test('daily: one puzzle solved, the next failed and left, then the review and the feathers', async ({
  newPlayer,
  server,
  shot,
}) => {
  const me = await newPlayer();
  const { today } = server.service(SudokuDays);
  await enterSudokuHall(me);
  await me.tap('btn_daily');
  await me.tap('img_topic1');
  await submit(me, dailyKey(server, today, 1).right);
  await expect(me.control('box_time')).toContainText('所用时间:');
  await expect(me.control('box_rank')).toContainText('当前排名:');
  await shot('daily-solved');

  await me.tap('btn_next');
  const { right, wrong } = dailyKey(server, today, 2);
  // One wrong digit in an otherwise correct board is enough to fail the puzzle.
  await submit(me, [...wrong.slice(0, 1), ...right.slice(1)]);
  await expect(me.screen('SudokuDailyGameOver').locator('[class*="error"]')).toHaveCount(2);
  await shot('daily-failed');
  await me.tap('btn_next');
  await expectOpenBoard(me, DAILY);
  // This cell was filled correctly in the failed try, so finding it empty shows that nothing was
  // carried over.
  await expect(cellOf(me, right[1], DAILY)).toBeEmpty();
  await shot('daily-play');
  await chooseFromMenu(me, 'box_leave');
  await expect(me.control('label_info')).toContainText('是否确认离开？');
  await me.tap('btn_agree');

  await expect(me.control('btn_restart1')).toBeVisible();
  await shot('daily-list');
  await me.tap('img_topic1');
  await expectToast(me, '进入每日五题复盘');
  await me.tap('btn_left');
  // The number fits a review that ends at step 30: one step back is 30 - 1 = 29. Another puzzle
  // with more or fewer open cells would need another number.
  await expect(me.control('label_current_step')).toHaveText('29');
  await shot('daily-review');
  await me.page.keyboard.press('Escape');
  await me.tap('btn_plume');
  await expect(me.control('item_plume')).toContainText('数独每日五题解题获得');
  await expect(me.control('label_plume')).toHaveText('2');
  await shot('feathers');
});

test('calendar: a day of last month earns a star and a place', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer();
  await enterSudokuHall(me);
  await me.tap('btn_daily');
  await me.tap('btn_history');
  const { today } = server.service(SudokuDays);
  // Taking the day of the month off today gives the last day of last month, and 3 more stays
  // inside that month. On 15 May: minus 15 is 30 April, minus 3 is 27 April.
  const day = today - Number(dayText(today).slice(8)) - 3;
  // A locator is looked up anew at each use, so it can be made before the calendar is turned. The
  // present month may have a cell of the same number, so box_right has to show before the press.
  const cell = me.control(`item_day${Number(dayText(day).slice(8))}`);
  await me.tap('box_left');
  await expect(me.control('box_right')).toBeVisible();
  await me.press(cell);
  await expect(me.control('label_day')).toContainText(dayText(day));
  await tapIn(me, 'SudokuDailyHistory', 'img_topic1');
  await submit(me, dailyKey(server, day, 1).right);
  await tapIn(me, 'SudokuDailyGameOver', 'btn_back');
  await expect(cell.getByTestId('img_star')).toHaveCount(1);
  await expect(cell).toHaveAttribute('aria-pressed', 'true');
  await shot('calendar');

  await tapIn(me, 'SudokuDailyHistory', 'btn_rank');
  await expect(me.control('label_my_rank')).toHaveText(/^我的排名:\d+$/);
  await shot('daily-ranking');
  await me.tap('btn_tab4');
  await expect(me.control('label_my_rank')).toHaveText('我的排名:暂无');
});

test('levels: a wrong digit, a bought hint, a pass and the next level', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer();
  const { right, wrong } = levelKey(server, 'A', 1);
  await enterSudokuHall(me);
  await me.tap('btn_pass');
  // The figure is the level the player has reached, not the number passed: it reads 1 at the start
  // and 2 after the first pass.
  await expect(me.control('label_plan_pass0')).toHaveText('进度:1/110');
  await shot('stages');
  await me.tap('btn_pass0');
  await me.tap('btn_level1');
  // A wrong digit is turned down at once, without handing in: it counts as one of three errors and
  // the cell stays empty.
  await fill(me, LEVEL, wrong.slice(0, 1));
  await expectToast(me, '填数不正确');
  await expect(me.control('label_error')).toHaveText('错误:1/3');
  await expect(cellOf(me, wrong[0], LEVEL)).toBeEmpty();
  // The fill above left this key as the last one tapped, and the next fill counts on its single
  // tap of a key choosing that digit.
  await me.tap(`opt_${wrong[0]?.charAt(0)}`);
  // Leaves right[0] as the only open cell, so the hint used further down fills it and passes the
  // level.
  await fill(me, LEVEL, right.slice(1));

  await me.tap('btn_tip');
  await me.tap('btn_sure');
  await expectToast(me, '购买成功');
  await expect(me.control('label_tip_num')).toHaveText('5');
  await me.press(cellOf(me, right[0], LEVEL));
  await me.press(me.control('label_level'));
  await expect(me.control('box_tip')).toBeHidden();
  await cellOf(me, right[0], LEVEL).dblclick();
  await expect(me.control('item_level1')).toBeHidden();
  await shot('level-hint');
  await me.tap('btn_use_tip');
  await expect(me.control('box_time')).toContainText('所用时间:');
  await shot('level-passed');

  await me.tap('btn_next');
  // Errors start again from 0 on a new level, while hints carry over: 5 bought, 1 used, 4 left.
  await expect(me.control('label_level')).toHaveText('第2关');
  await expect(me.control('label_error')).toHaveText('错误:0/3');
  await expect(me.control('label_tip_num')).toHaveText('4');
  await chooseFromMenu(me, 'box_leave');
  await expect(me.control('item_level2')).toHaveAttribute('data-state', 'current');
  await shot('level-map');
  await me.page.keyboard.press('Escape');
  await expect(me.control('label_plan_pass0')).toHaveText('进度:2/110');
});

test('levels: a quick one runs out, and a share at the retry earns hints', async ({ newPlayer, advance, shot }) => {
  const me = await newPlayer({ sample: 'SudokuEndgameType' });
  await me.tap('btn_fast');
  await shot('quick-stages');
  await me.tap('btn0');
  await me.tap('btn_level1');
  await expectOpenBoard(me, LEVEL);
  // The board has to be open first. Two minutes then pass without a digit, and the level is lost.
  await advance(120_000);
  await expect(me.text('挑战失败')).toBeVisible();
  await me.tap('btn_next');
  await expect(me.screen('SudokuEndgameOver')).not.toBeAttached();
  await expectOpenBoard(me, LEVEL);
  await me.tap('btn_share');
  await me.tap('btn_weixin');
  await expect(me.screen('UISystemMessage')).toContainText('分享成功！获得提示X2');
  await expect(me.control('label_tip_num')).toHaveText('2');
  await shot('shared');
});
