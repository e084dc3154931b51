/*
 * Plays the app as touch players do, checking that taps which double, overlap or slip have the one
 * effect the player meant. Each test brings a player from newPlayer to a screen with the support
 * helpers, then works it through Fingers, whose land and lift name a finger by number, so that two
 * can be down at once. Expectations between the gestures hold the order: a gesture starts only
 * when the state it needs has been seen. Most end by looking for what a stray tap would have
 * caused.
 */
import type { Locator } from '@playwright/test';
import { SudokuDays } from '#server/sudoku-daily/days.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import { expect, test } from '../fixtures.ts';
import { chooseFromMenu, expectOwnTurn, expectStep, quickGame, spotOf, tapPoints } from '../support/board-game.ts';
import { enterChessHall } from '../support/chess.ts';
import { Fingers, middleOf } from '../support/fingers.ts';
import { inGoHall, startComputerGame } from '../support/go.ts';
import { move, pieceAt } from '../support/pieces.ts';
import { expectToast, tapIn } from '../support/steps.ts';
import { cellOf, enterSudokuHall } from '../support/sudoku.ts';

test.use({ hasTouch: true, isMobile: true });

// A second tap that falls through to the page `opens` would bring up `leadsTo`, so that is the
// screen that has to stay away.
for (const { control, opens, leadsTo } of [
  { control: 'btn_ai_fight', opens: 'ChessAiFight', leadsTo: 'ChessGame' },
  { control: 'btn_friends_fight', opens: 'ChessCreateFight', leadsTo: 'ChessCreateRoom' },
]) {
  test(`a double tap on ${control} chooses nothing on the page that it opens`, async ({ newPlayer }) => {
    const me = await enterChessHall(newPlayer());
    const fingers = await Fingers.on(me);
    await fingers.doubleTap(me.control(control), () => expect(me.screen(opens)).toBeVisible());
    await tapIn(me, opens, 'btn_back');
    // The same again with the mouse events of Playwright's dblclick, which take another way into
    // the page than touches do.
    await me.control(control).dblclick();
    await tapIn(me, opens, 'btn_back');
    // The opened page has to be gone before the absence of the next one is looked at, since an
    // absence is met at once.
    await expect(me.screen(opens)).not.toBeAttached();
    await expect(me.screen(leadsTo)).not.toBeAttached();
  });
}

test('a double tap on the button that buys a kit buys one', async ({ newPlayer }) => {
  const me = await newPlayer({ record: { goldCoin: 6000 }, sample: 'UIBuyKit' });
  const buy = me.screen('UIBuyKit').getByTestId('btn_agree');
  await expect(buy).toBeEnabled();
  const fingers = await Fingers.on(me);
  await fingers.doubleTap(buy, () => expectToast(me, '购买成功'));
  // The server's own count tells one purchase from two, which the toast cannot.
  expect(await me.api.get('api/game/silkBag')).toEqual({ count: 1 });
});

test('overlapping and sliding taps move the right piece, and one that meets a draw offer does not agree to it', async ({
  newPlayer,
  server,
}) => {
  // Comes before quickGame, so that the setting holds when the two players look for an opponent.
  await server.control('game/house', { joins: false });
  const [one, other] = await Promise.all([enterChessHall(newPlayer()), enterChessHall(newPlayer())]);
  const [white, black] = await quickGame(one, other, 'ChessGame');
  await expectOwnTurn(white);
  const thumbs = await Fingers.on(white);
  // The knight on g1 could go to f3, so a slide from f2 that counted as a tap on f3 would move it
  // and use up White's turn.
  await thumbs.tap(await spotOf(white, 'g1'));
  await thumbs.swipe(await spotOf(white, 'f2'), await spotOf(white, 'f3'));
  await thumbs.tap(await spotOf(white, 'd2'));
  // The finger on e2 is still down when the other lands on e4, and it lifts last. The move comes
  // about only if e2 is taken as the piece and e4 as its target, in the order of landing.
  await thumbs.land(0, await spotOf(white, 'e2'));
  await thumbs.land(1, await spotOf(white, 'e4'));
  await thumbs.lift(1);
  await thumbs.lift(0);
  // Of the pieces touched, only the pawn from e2 can reach e4: the one on d2 has nothing to
  // capture there, and the knight does not get that far.
  await expect(pieceAt(white, 'e4')).toBeAttached();
  await expectOwnTurn(black);
  // Read before the offer is made and handed to the tap below, which so counts as begun before
  // there was anything to agree to.
  const offeredAt = Date.now();
  await chooseFromMenu(white, 'btn_peace');
  const agree = black.screen('ChessSummationApply').getByTestId('btn_agree');
  await expect(agree).toBeVisible();
  const fingers = await Fingers.on(black);
  await fingers.tap(await middleOf(agree), offeredAt);
  // Refusing works only if the early tap has left the offer unanswered, and Black's move after it
  // shows that the game goes on.
  await tapIn(black, 'ChessSummationApply', 'btn_refuse');
  await move(black, 'e7-e5');
});

test('overlapping thumbs type both digits of a room number', async ({ newPlayer }) => {
  const me = await enterChessHall(newPlayer());
  await me.tap('btn_friends_fight');
  await me.tap('btn_join_room');
  const thumbs = await Fingers.on(me);
  // The second thumb lifts first, so going by the lifts would give 21. The digits have to come in
  // the order of landing, 12.
  await thumbs.land(0, await middleOf(me.control('btn_number1')));
  await thumbs.land(1, await middleOf(me.control('btn_number2')));
  await thumbs.lift(1);
  await thumbs.lift(0);
  await expect(me.control('clip_room_code')).toHaveText('12');
});

test('a double tap does not reach what its first tap uncovers', async ({ newPlayer }) => {
  const me = await inGoHall(newPlayer({ phone: {} }));
  await startComputerGame(me);
  await expectOwnTurn(me);
  const fingers = await Fingers.on(me);
  const pad = me.control('box_confirm');

  await tapPoints(me, 'D4');
  await expect(pad).toHaveAttribute('data-open', 'true');
  // Step 2 is the player's own stone and the computer's answer to it.
  await fingers.doubleTap(me.control('btn_pad_confirm'), () => expectStep(me, 2));
  // This box is what btn_give_up opens, so it would be here if the second tap had reached that
  // button.
  await expect(me.screen('GoGiveUpBox')).not.toBeAttached();

  const thinkAgain = me.screen('GoGiveUpBox').getByTestId('btn_refuse');
  await me.tap('btn_give_up');
  await fingers.doubleTap(thinkAgain, () => expect(thinkAgain).not.toBeAttached());
  // A second tap that got through to the board would have opened the pad, as the tap on D4 did.
  await expect(pad).toHaveAttribute('data-open', 'false');
  // The board still takes a fresh tap, so holding back the second one has not left it deaf.
  await tapPoints(me, 'E5');
  await expect(pad).toHaveAttribute('data-open', 'true');
});

test('lists and sliders follow a finger on a landscape page in an upright window', async ({ newPlayer, shot }) => {
  const me = await newPlayer();
  await me.tap('btn_teaching');
  const courses = me.control('VideoCourseItem');
  await expect(courses).toHaveCount(10);
  const fingers = await Fingers.on(me);
  // The swipe runs 200 pixels to the right in the window, from x - 80 to x + 120, which on the
  // turned page is from the foot towards the head.
  const { x, y } = await middleOf(me.control('panel_course'));
  // The page's foot is at the left of the window.
  const pull = () => fingers.swipe({ x: x - 80, y }, { x: x + 120, y });
  await me.page.route('**/api/**', (route) => route.abort());
  // One pull may stop short of the list's end, so pulling is repeated until the failed request
  // shows its retry button.
  await expect(async () => {
    await pull();
    await expect(me.control('btn_retry')).toBeAttached({ timeout: 500 });
  }).toPass({ timeout: 20_000 });
  await me.page.unroute('**/api/**');
  // After a failure only a pull at the list's end asks again.
  await expect(async () => {
    await pull();
    await expect(courses).toHaveCount(12, { timeout: 500 });
  }).toPass({ timeout: 20_000 });

  await courses.filter({ hasText: '围棋第一课' }).click();
  await me.tap('btn_operation');
  await expect(me.control('btn_operation')).toHaveText('观看课程');
  await me.tap('btn_operation');
  await expect(me.control('view_video')).toHaveAttribute('data-state', 'playing');
  await me.tap('img_bg');
  await expect(me.control('label_time_total')).toHaveText('00:20');
  // The middle of a clip of 20 seconds is 10. Down the window is forwards on the turned page, so
  // 60 pixels have to lead well past 10, and a range leaves room for the clip playing on.
  const slider = await middleOf(me.control('progress_h'));
  await fingers.swipe(slider, { x: slider.x, y: slider.y + 60 });
  await expect(me.control('label_time_current')).toHaveText(/00:1[3-9]/);
  await shot('turned');
});

test('a digit goes into the cell that was tapped before its key, by thumbs that overlap or slip', async ({
  newPlayer,
  server,
}) => {
  const me = await newPlayer();
  await enterSudokuHall(me);
  await me.tap('btn_daily');
  await me.tap('img_topic1');
  const screen = 'SudokuDailyGame';
  await expect(me.screen(screen).locator('[data-can-move="true"]')).toBeVisible();
  const days = server.service(SudokuDays);
  // Each answer is a command whose first character is the digit; index 0 is the puzzle behind
  // img_topic1.
  const [first = '', second = '', third = ''] = answerKey(days.of(days.today)[0]?.puzzle).right;
  const cell = (cmd: string) => middleOf(cellOf(me, cmd, screen));
  const key = (cmd: string) => middleOf(me.screen(screen).getByTestId(`opt_${cmd.charAt(0)}`));
  const fingers = await Fingers.on(me);

  await fingers.tap(await cell(first));
  // The first cell is still chosen when this finger lands. The key goes down and up before the
  // finger leaves the second cell, yet the digit belongs there.
  await fingers.land(0, await cell(second));
  await fingers.land(1, await key(second));
  await fingers.lift(1);
  await fingers.lift(0);
  await expect(cellOf(me, second, screen)).toHaveText(second.charAt(0));

  // A slip of 28 pixels across the cell still has to count as a tap on it.
  const { x, y } = await cell(third);
  await fingers.swipe({ x: x - 14, y }, { x: x + 14, y });
  await fingers.tap(await key(third));
  await expect(cellOf(me, third, screen)).toHaveText(third.charAt(0));
  // Had either digit gone to the cell chosen earlier, it would stand here.
  await expect(cellOf(me, first, screen)).toHaveText('');
});

test('a field that is typed into stays above the keyboard, and the stage fits a phone that is turned meanwhile', async ({
  newPlayer,
  shot,
}) => {
  const me = await newPlayer({ sample: 'GameChat' });
  const input = me.control('input_chat');
  const boxOf = async (control: Locator) => (await control.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
  const stage = me.page.getByRole('main');
  await input.click();
  const { width } = await boxOf(stage);
  // A lower window while the field has the focus stands for the keyboard coming up.
  await me.page.setViewportSize({ width: 390, height: 500 });
  await expect.poll(() => boxOf(input).then(({ y, height }) => y + height)).toBeLessThan(500);
  // The stage keeps its width, so it has not been scaled down to the 500 pixels that are left.
  expect(await boxOf(stage)).toMatchObject({ width });
  await shot('keyboard');
  // The field is still focused here, and the stage must fit the new height all the same. closeTo
  // with one digit allows a difference below 0.05.
  await me.page.setViewportSize({ width: 844, height: 390 });
  await expect.poll(() => boxOf(stage)).toMatchObject({ height: expect.closeTo(390, 1), y: expect.closeTo(0, 1) });
});
