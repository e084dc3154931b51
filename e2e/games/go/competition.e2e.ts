/*
 * Checks two kinds of go game that are opened by link and not from the hall. One is a competition
 * game against a rival without a page, left by the phone's back key and lost by it; the other is
 * relayed, with its moves pushed to the server by the test. Both also check which controls and
 * marks must be absent.
 */
import { GameKind } from '#protocol/kinds.ts';
import { GameClient } from '#server/testing/games.ts';
import { expect, test } from '../../fixtures.ts';
import { chooseFromMenu, expectResult, expectStep, openGameLink } from '../../support/board-game.ts';
import { goMoves, playStone, stoneAt } from '../../support/go.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

const kind = GameKind.go;

test('a competition game has a referee and an appeal, and the back key is its only way out', async ({
  newPlayer,
  server,
  advance,
}) => {
  const me = await newPlayer({ phone: {} });
  const rival = await GameClient.enter(server);
  const seats = { black: me.playerId, white: rival.playerId };
  const { gameId } = await server.control<{ gameId: string }>('game/competition', { kind, ...seats });
  await rival.watch(gameId);
  await openGameLink(me, kind, gameId);
  await playStone(me, 'Q16');
  await expectStep(me, 1);
  await expect(me.screen('GoGame').getByTestId(/^btn_(share|message|situation)$/)).toHaveCount(0);
  await tapIn(me, 'GoGame', 'btn_more');
  // The whole menu in its order, so an entry for resigning or leaving would fail here.
  await expect(me.control('view_more').getByRole('button')).toHaveText(['呼叫裁判', '停一手', '设置', '刷新']);
  await me.tap('btn_judge');
  // Black has just played and the rival is to move, so the call for a referee is put off until he
  // has answered.
  await expectToast(me, '待对方落子后发起');

  await advance(2000);
  await me.page.evaluate(() => window.phone.back());
  await tapIn(me, 'GoForceExitBox', 'btn_agree');
  await expect(me.control('box_rank')).toContainText('降级');
  // The drop in rank is shown first and must be tapped away to reach the result.
  await me.tap('box_rank');
  await expectResult(me, '失败');
  await expect(me.control('box_gold')).toContainText('积分:-');
  await me.tap('btn_appeal');
  await expect(me.screen('UIAppealBox')).toBeAttached();
});

test('a game relayed from an electronic board has no move numbers and no estimates', async ({ newPlayer, server }) => {
  const me = await newPlayer({ phone: {} });
  const { gameId } = await server.control<{ gameId: string }>('game/relay/start', { kind });
  const moves = goMoves('Q16 D4 Q4');
  // Two moves are there before the page opens and the third comes while it is open, so both
  // catching up and following are covered.
  await server.control('game/relay/push', { gameId, moves: moves.slice(0, 2) });
  await openGameLink(me, kind, gameId);
  await expectStep(me, 2);
  await server.control('game/relay/push', { gameId, moves: moves.slice(2) });
  await expect(stoneAt(me, 'Q4')).toHaveAttribute('data-piece', 'black');
  // The stone on Q4 has been awaited, so the board is up to date when the absence of numbers is
  // checked.
  await expect(me.page.locator('[data-number], [data-name="btn_situation"]')).toHaveCount(0);
  await chooseFromMenu(me, 'btn_setting');
  await expect(me.screen('GoSetting')).not.toContainText('棋子手数');
});
