/*
 * Ends a game in the partner's edition by the exit message its platform sends, with one test for
 * each entry of the table. The rival is a bare client without a page: it opens a friend game,
 * whose link the player's device then follows. After the exit the player has lost, and
 * followsPartner decides whether he is asked first and whether the game screen stays.
 */
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { GameClient } from '#server/testing/games.ts';
import { expect, test } from '../fixtures.ts';
import { expectResult, openGameLink } from '../support/board-game.ts';
import { tapIn } from '../support/steps.ts';

const PARTNER_EXIT = '{"matchInfo":{"matchType":3}}';

/**
 * Where followsPartner is true, the menu has no leave entry, the exit needs no consent, and the
 * finished game stays on screen. Only go brings a setup of its own.
 */
const GAMES = [
  { kind: GameKind.cchess, screen: 'CChessGame', followsPartner: true },
  { kind: GameKind.checkers, screen: 'CheckersGame', followsPartner: true },
  { kind: GameKind.chess, screen: 'ChessGame', followsPartner: false },
  { kind: GameKind.go, screen: 'GoGame', followsPartner: false, setup: { bs: 9, km: 7.5 } },
  { kind: GameKind.gobang, screen: 'GoBangGame', followsPartner: false },
];

for (const { kind, screen, followsPartner, setup } of GAMES) {
  const who = followsPartner ? 'the partner platform' : 'the player';
  test(`in the partner's multi-game edition ${who} ends a game on ${screen}`, async ({ newDevice, server }) => {
    const rival = await GameClient.enter(server, kind);
    // A game without a setup spreads undefined, which adds no fields.
    await rival.send(GameOp.NEW, { t: kind, gt: GameGt.FRIEND, tm: 600, ...setup });
    // The reply is awaited before gameId is used for the link below.
    await rival.take(GameOp.NEW);
    const me = await newDevice({ phone: { channel: 'veku' } });
    const back = () => me.page.evaluate(() => window.phone.back());
    await me.page.getByRole('button', { name: '允许' }).click();
    await expect(me.screen('MatchFight')).toBeVisible();
    await openGameLink(me, kind, rival.gameId);
    await me.page.getByRole('dialog', { name: '对局邀请' }).getByTestId('btn_agree').click();
    await tapIn(me, screen, 'btn_more');
    await expect(me.control('view_more').getByTestId('btn_setting')).toBeVisible();
    await expect(me.control('view_more').getByTestId('btn_leave')).toHaveCount(followsPartner ? 0 : 1);
    await tapIn(me, screen, 'btn_close');

    await back();
    // The text goes in as an argument because the function runs inside the page, where the
    // constants of this module do not exist.
    await me.page.evaluate((text) => window.phone.callApp('onVekuMessage', text), PARTNER_EXIT);
    if (!followsPartner) await tapIn(me, 'GoForceExitBox', 'btn_agree');
    await expectResult(me, '失败');
    // A second step back closes the game and its result, except where the partner platform is in
    // charge: there both must remain.
    await back();
    await expect(me.screen(screen)).toHaveCount(followsPartner ? 1 : 0);
    await expect(me.control('box_result')).toHaveCount(followsPartner ? 1 : 0);
  });
}
