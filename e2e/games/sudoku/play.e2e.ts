/*
 * Plays whole sudoku games through the browser: a duel with the house, a coin game between two
 * devices, a timed round, a match of several puzzles and a conjoined board. The tests take the
 * puzzle from the server's own record of the running game and turn it into lists of right and
 * wrong entries with answerKey. They type those entries on the page, then compare the board, the
 * result and the replay with what was typed. A record can be read only once its game exists, so
 * each test first starts the game or waits for it.
 */
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { MaintenanceStatus } from '#protocol/replies/notices.ts';
import { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import { Games } from '#server/game/games.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import { expect, test } from '../../fixtures.ts';
import { chooseFromMenu, expectResult, typeCode } from '../../support/board-game.ts';
import { expectGlimpse } from '../../support/glimpses.ts';
import type { Device } from '../../support/stage.ts';
import { expectToast, tapIn } from '../../support/steps.ts';
import {
  cellOf,
  enterSudokuHall,
  expectDigit,
  expectPlayable,
  giveUp,
  recordOf,
  typeDigit,
} from '../../support/sudoku.ts';

// A round that a test control has opened is in no list.
const ARENA = { sample: 'SudokuGame', landing: 'SudokuGame', query: { competition: 'TEST-CUP' } };

/**
 * The question is checked before the button is pressed, so a box asking something else fails here
 * instead of being agreed to.
 */
async function confirm(player: Device, question: string): Promise<void> {
  const box = player.screen('UICommonSelectorBox');
  await expect(box).toContainText(question);
  await box.getByRole('button', { name: '确定' }).click();
}

async function submit(player: Device): Promise<void> {
  await player.tap('btn_answer');
  await confirm(player, '提交答案后将无法更改');
}

async function resume(player: Device): Promise<void> {
  await player.page.getByRole('button', { name: '进入对局' }).click();
  await expectPlayable(player);
}

/**
 * Must be called while SudokuResult is showing. A string title has to match the whole text, a
 * RegExp may match a part.
 */
async function review(player: Device, title: string | RegExp): Promise<void> {
  await tapIn(player, 'SudokuResult', 'btn_review');
  await expect(player.control('view_lookTitle')).toHaveText(title);
}

test('a duel against the house reaches its result, and is replayed', async ({ newPlayer, server, advance, shot }) => {
  const me = await newPlayer();
  await enterSudokuHall(me);
  await me.tap('btn_fast_fight');
  await me.tap('btn_random');
  // Each try moves the clock on by two seconds and looks for a record with an id. The limit of 20
  // seconds is real time, not the advanced clock.
  await expect(async () => {
    await advance(2000);
    expect(recordOf(server, me).id).toBeDefined();
  }).toPass({ timeout: 20_000 });
  await expectPlayable(me);
  const table = server.service(Games).get(recordOf(server, me).id ?? '');

  // The house has had its say, and then rests: its next digit could land in the cell being tapped.
  await advance(15_000);
  table.change(() => (table.rules.awaits = () => false));
  // Read after the house has been stopped; a digit placed later would make this copy of its moves
  // out of date.
  const { b = '', stp, sudokuGameInfoDTO: { wmoveList = '', wscore } = {} } = recordOf(server, me);
  expect(stp).toBeGreaterThan(0);
  await expect(me.control('top_score')).toHaveText(`${wscore}`);
  // Lays the house's digits over the givens: a given other than 0 wins, otherwise the character at
  // the same index of wmoveList is used. With b '050' and wmoveList '300' the result is '350'.
  // wmoveList must be as long as b, because a missing index joins as nothing and shifts the cells
  // after it.
  const { right, wrong } = answerKey(Array.from(b, (given, cell) => Number(given) || wmoveList[cell]).join(''));

  // In a duel a wrong digit does not stay: the cell is empty again and the tip gives the point to
  // the other side.
  await typeDigit(me, wrong[0]);
  await expectGlimpse(me, 'duelTip', '蓝方错误红方得分');
  await expect(cellOf(me, wrong[0])).toHaveText('');
  await shot('duel-tip', me);
  // Typed backwards, so right.at(-1) is the player's first correct digit, which the replay checks
  // below rely on. toReversed copies the list and leaves right in its own order.
  for (const cmd of right.toReversed()) {
    // The score is read before typing and must then be exactly 10 higher, for example 20 to 30.
    // Waiting for it also means a digit has been counted before the next is typed.
    const score = await me.control('bottom_score').textContent();
    await typeDigit(me, cmd);
    await expect(me.control('bottom_score')).toHaveText(`${Number(score) + 10}`);
  }
  await expectResult(me, '胜利');
  await expect(me.control('box_gold')).toHaveText(/^积分:\+\d+$/);
  await shot('duel-result', me);

  await review(me, '蓝胜');
  await me.tap('btn_pause');
  await me.control('hslider_step').fill('0');
  await expect(cellOf(me, right.at(-1))).toHaveText('');
  await me.tap('btn_right');
  await me.tap('btn_right');
  await shot('duel-replay', me);
  await me.tap('btn_play');
  // The playback gets as much time as the table has on its clock, plus a second to get past the
  // last move.
  await advance(table.elapsed + 1000);
  await expect(me.screen('GoGameOverBox')).toContainText('蓝胜');
  await expectDigit(me, right.at(-1));
  // In this box btn_refuse is the button that keeps the game, as the toast confirms.
  await tapIn(me, 'GoGameOverBox', 'btn_refuse');
  await expectToast(me, '收藏成功');
});

test('friends play for coins in a room, and a refused rematch leads to the review', async ({
  newPlayer,
  server,
  shot,
}) => {
  // Enough for the three games below: even if each cost a player the stake of 500 and the ticket
  // of 100, 3 × 600 = 1800 would leave 3200.
  const record = { goldCoin: 5000 };
  const [host, guest] = await Promise.all([newPlayer({ record, phone: {} }), newPlayer({ record })]);
  await Promise.all([host, guest].map(enterSudokuHall));
  for (const player of [host, guest]) await player.tap('btn_friends_fight');
  await host.tap('btn_create_room');
  await host.tap('btn_add');
  await shot('create', host);
  await host.tap('btn_create');
  await expect(host.control('box_terms')).toHaveText('输赢500金币门票100金币局时15分钟');
  await shot('created', host);
  await guest.tap('btn_join_room');
  await typeCode(guest, (await host.control('clip_room_code').textContent()) ?? '');
  await expect(guest.screen('ConfirmJoin')).toContainText(/邀请你对战.*局时：15分钟.*输赢：500金币.*门票：100金币/);
  await shot('room', guest);
  // The back key leaves the room without refusing, so the code still opens it.
  await guest.page.keyboard.press('Escape');
  await expect(guest.screen('SudokuGame')).not.toBeAttached();
  await guest.tap('btn_join_room');
  await typeCode(guest, (await host.control('clip_room_code').textContent()) ?? '');
  await tapIn(guest, 'ConfirmJoin', 'btn_agree');
  await Promise.all([host, guest].map(expectPlayable));
  await expect(host.screen('SudokuCreateRoomSuccess')).not.toBeAttached();

  // Both players share one puzzle, so the key from the host's record also serves for the guest's
  // digits.
  const { right } = answerKey(recordOf(server, host).b);
  await typeDigit(guest, right[0]);
  await expectDigit(host, right[0]);
  await expect(host.control('top_score')).toHaveText('10');
  // After this tap a typed digit becomes a note in the cell.
  await host.tap('btn_record');
  await typeDigit(host, right[1]);
  await expect(cellOf(host, right[1]).getByTestId('box_note')).toBeVisible();
  await guest.tap('btn_chat');
  await guest.control('input_chat').fill('看我的');
  await guest.tap('btn_send');
  await expect(host.control('view_chat_up')).toHaveText('看我的');
  await shot('friends', host);

  // The first Escape closes the chat. It has to be gone before the second, which is meant for the
  // game and brings up the exit box.
  await guest.page.keyboard.press('Escape');
  await expect(guest.screen('GameChat')).not.toBeAttached();
  await guest.page.keyboard.press('Escape');
  await tapIn(guest, 'GoForceExitBox', 'btn_refuse');
  await chooseFromMenu(guest, 'box_leave');
  await tapIn(guest, 'GoForceExitBox', 'btn_agree');
  await expect(host.control('box_gold')).toHaveText('金币:+500');

  await host.tap('btn_fight_again');
  await tapIn(guest, 'GoAgainApply', 'btn_agree');
  await Promise.all([host, guest].map(expectPlayable));
  await expect(host.screen('SudokuResult')).not.toBeAttached();
  await expect(host.control('top_score')).toHaveText('0');
  await giveUp(guest);
  // The refusal takes the host on to the review, while the guest stays on the result and can still
  // ask for a rematch from there.
  await host.tap('btn_fight_again');
  await tapIn(guest, 'GoAgainApply', 'btn_refuse');
  await expect(host.control('view_lookTitle')).toHaveText('红胜');
  // At the end of the replay.
  await tapIn(host, 'GoGameOverBox', 'btn_agree');
  await guest.tap('btn_fight_again');
  await expect(host.screen('GoAgainApply')).toContainText(guest.nickName);
  await tapIn(host, 'GoAgainApply', 'btn_agree');
  await Promise.all([host, guest].map(expectPlayable));
});

test('a speed round starts on time, survives a reload and shows the answer', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  // The round is an hour away, so the countdown shows a number from 3000 to 3999 and a slow start
  // of the page does no harm.
  await server.control('sudoku/round', { startsIn: 3600 });
  const me = await newPlayer(ARENA);
  await expect(me.control('label_title')).toHaveText('枰澜杯数独赛');
  await expect(me.control('clip_waitTime')).toHaveText(/^3\d{3}$/);
  await shot('arena', me);
  // startsIn counts seconds and advance milliseconds, so 2 and 2000 are the same span.
  await server.control('sudoku/round', { startsIn: 2 });
  await advance(2000);
  await expectPlayable(me);

  const { right, wrong } = answerKey(recordOf(server, me).b);
  // Unlike in the duel, a wrong digit stays on the board here, and it must still be there after
  // the reload.
  await typeDigit(me, wrong[0]);
  await me.page.goto('/');
  await resume(me);
  await expectDigit(me, wrong[0]);
  // The first cell keeps its wrong digit, so the board is full with exactly one mistake when it is
  // submitted.
  for (const cmd of right.slice(1)) await typeDigit(me, cmd);
  await shot('speed', me);
  await submit(me);
  await expectResult(me, '挑战失败');
  await expect(cellOf(me, wrong[0], 'SudokuResult')).toHaveText(wrong[0]?.charAt(0) ?? '');
  await shot('speed-result', me);

  await review(me, '答案有误');
  // One wrong digit and right.length - 1 correct ones: with 50 open cells, 1 + 49 = 50 steps.
  await expect(me.control('label_current_step')).toHaveText(`${right.length}`);
  await me.tap('btn_left');
  await expect(cellOf(me, right.at(-1))).toHaveText('');
  await expectDigit(me, right.at(-2));
});

test('a match of several puzzles keeps the digits of each', async ({ newPlayer, server, shot }) => {
  // The lists run in parallel: the first entries, 4, 0 and 5, belong to the first puzzle, which is
  // why solving it alone earns 5.
  const setup = { md: MatchMode.MoreSpeed, gongs: '4,1,9', specialModes: '0,3,0', scores: '5,15,30' };
  await server.control('sudoku/round', { setup });
  const me = await newPlayer(ARENA);
  await expect(me.control('label_top_question_num')).toHaveText('题数:1/3');
  await expect(me.control('label_specialmode')).toHaveText('题型: 四宫数独');
  await expect(me.control('opt_5')).not.toBeAttached();
  const { right, wrong } = answerKey(recordOf(server, me).b, EGong.Four);
  // A mistake to be wiped by btn_allclear; the right digits afterwards need empty cells.
  await typeDigit(me, wrong[0]);
  await me.tap('btn_allclear');
  await confirm(me, '确定清空所有的数字和笔记?');
  for (const cmd of right) await typeDigit(me, cmd);

  await me.tap('btn_next');
  await expect(me.control('label_specialmode')).toHaveText('题型: 六宫同位');
  await expect(me.control('btn_answer')).not.toBeAttached();
  await shot('several', me);
  // Going back to the first puzzle shows that its digits were kept. Two steps forward then reach
  // the third, where the answer can be submitted.
  await me.tap('btn_up');
  await expectDigit(me, right[0]);
  await me.tap('btn_next');
  await me.tap('btn_next');
  await submit(me);
  await expect(me.control('box_gold')).toHaveText('总积分:+5');
  await shot('several-result', me);
  await review(me, '答对1题，共3题');
  await expectDigit(me, right[0]);
  await shot('several-review', me);
});

test('a conjoined game is filled to its last row and column, and replayed', async ({ newPlayer, server, shot }) => {
  const [blue, red] = [server.login(), server.login()];
  const setup = { specialMode: ESpecialMode.NineConjoined };
  // The game is made before the red player's device opens, so the page offers to enter it. Blue
  // never gets a device.
  await server.control('game/competition', { kind: GameKind.sudoku, white: red.playerId, black: blue.playerId, setup });
  const { id = '', b } = recordOf(server, red);
  const me = await newPlayer({ playerId: red.playerId });
  await resume(me);
  const { right, wrong } = answerKey(b, EGong.Special, setup.specialMode);

  await typeDigit(me, wrong.at(-1));
  await expect(me.control('progress_bottom')).not.toHaveAttribute('aria-valuenow', '0');
  // A click on a cell that holds the player's digit takes the digit out, and the progress falls
  // back to 0.
  await cellOf(me, wrong.at(-1)).click();
  await expect(me.control('progress_bottom')).toHaveAttribute('aria-valuenow', '0');

  // A digit typed without a connection reaches the server after the login.
  await server.control('socket/drop', { playerId: me.playerId });
  await typeDigit(me, right[0]);
  await expect(me.control('progress_bottom')).not.toHaveAttribute('aria-valuenow', '0');
  for (const cmd of right.slice(1)) await typeDigit(me, cmd);
  await expect(me.control('progress_bottom')).toHaveAttribute('aria-valuenow', '100');
  await shot('variant', me);
  await server.control('maintenance', { status: MaintenanceStatus.coming });
  await expect(me.screen('SudokuGame').getByTestId('marquee')).toContainText('服务器即将停服维护');
  await server.control('maintenance', { status: MaintenanceStatus.none });
  await submit(me);
  await expectResult(me, '胜利');
  // Red was seated as white when the game was made, so a win for red is ServerColor.White on the
  // server.
  expect(server.service(Games).get(id).game.result?.winner).toBe(ServerColor.White);

  await review(me, '红胜');
  await me.control('hslider_step').press('End');
  await expectDigit(me, right.at(-1));
});
