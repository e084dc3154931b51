import { expect, test } from '../fixtures.ts';
import { chooseFromMenu, expectOwnTurn, expectStep, quickGame, tapIn, tapPoints } from '../support/board-game.ts';
import { enterChessHall } from '../support/chess.ts';
import { Fingers, middleOf } from '../support/fingers.ts';
import { inGoHall, startComputerGame } from '../support/go.ts';
import { move } from '../support/pieces.ts';

test.use({ hasTouch: true, isMobile: true });

for (const { control, opens, leadsTo } of [
  { control: 'btn_ai_fight', opens: 'ChessAiFight', leadsTo: 'ChessGame' },
  { control: 'btn_friends_fight', opens: 'ChessCreateFight', leadsTo: 'ChessCreateRoom' },
]) {
  test(`a double tap on ${control} chooses nothing on the page that it opens`, async ({ newPlayer }) => {
    const me = await enterChessHall(newPlayer());
    const fingers = await Fingers.on(me);
    await fingers.doubleTap(me.control(control), () => expect(me.screen(opens)).toBeVisible());
    await tapIn(me, opens, 'btn_back');
    await me.control(control).dblclick();
    await tapIn(me, opens, 'btn_back');
    await expect(me.screen(opens)).not.toBeAttached();
    await expect(me.screen(leadsTo)).not.toBeAttached();
  });
}

test('a tap on the board does not agree to a draw that has just been offered', async ({ newPlayer, server }) => {
  await server.control('game/house', { joins: false });
  const [one, other] = await Promise.all([enterChessHall(newPlayer()), enterChessHall(newPlayer())]);
  const [white, black] = await quickGame(one, other, 'ChessGame');
  await move(white, 'e2-e4');
  await expectOwnTurn(black);
  const offeredAt = Date.now();
  await chooseFromMenu(white, 'btn_peace');
  const agree = black.screen('ChessSummationApply').getByTestId('btn_agree');
  await expect(agree).toBeVisible();
  const fingers = await Fingers.on(black);
  await fingers.tap(await middleOf(agree), offeredAt);
  await tapIn(black, 'ChessSummationApply', 'btn_refuse');
  await move(black, 'e7-e5');
});

test('a double tap does not reach what its first tap uncovers', async ({ newPlayer }) => {
  const me = await inGoHall(newPlayer({ phone: {} }));
  await startComputerGame(me);
  await expectOwnTurn(me);
  const fingers = await Fingers.on(me);
  const pad = me.control('box_confirm');

  await tapPoints(me, 'D4');
  await expect(pad).toHaveAttribute('data-open', 'true');
  await fingers.doubleTap(me.control('btn_pad_confirm'), () => expectStep(me, 2));
  await expect(me.screen('GoGiveUpBox')).not.toBeAttached();

  const thinkAgain = me.screen('GoGiveUpBox').getByTestId('btn_refuse');
  await me.tap('btn_give_up');
  await fingers.doubleTap(thinkAgain, () => expect(thinkAgain).not.toBeAttached());
  await expect(pad).toHaveAttribute('data-open', 'false');
  await tapPoints(me, 'E5');
  await expect(pad).toHaveAttribute('data-open', 'true');
});
