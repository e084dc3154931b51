/*
 * Follows games as a spectator on a phone, through the hall that btn_watch opens. The games come
 * from three places: a match played by two other players in the same test, relayed boards started
 * and ended through server.control, and boards that are already in the list when a test begins.
 * Tabs first narrow the list by source or kind of game, then a tapped row opens the board, where
 * the tests compare step, pieces and names with what was played. Set-up comes before the hall is
 * opened, so the list is complete when it is first read.
 */
import { GameKind } from '#protocol/kinds.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { expectStep, quickGame } from '../support/board-game.ts';
import { enterCChessHall } from '../support/cchess.ts';
import { pieceAt, playInTurn } from '../support/pieces.ts';
import { expectToast, tapIn } from '../support/steps.ts';

/**
 * The exact name matters because Playwright otherwise matches substrings, and a tab whose longer
 * name contains this one would make the click ambiguous.
 */
const chooseTab = (player: Player, screen: string, name: string) =>
  player.screen(screen).getByRole('tab', { name, exact: true }).click();

test('a running game is found in the list and by nickname, and watched', async ({ newPlayer, server, shot }) => {
  // This has to precede quickGame, which needs these two players to be matched with each other.
  await server.control('game/house', { joins: false });
  const [one, other, me] = await Promise.all([
    newPlayer({ record: { nickName: '临窗客' } }),
    newPlayer(),
    newPlayer({ phone: {} }),
  ]);
  await Promise.all([one, other].map(enterCChessHall));
  // The pair comes back by colour, so from here on moves go through red and black and not through
  // one and other.
  const [red, black] = await quickGame(one, other, 'CChessGame');
  await playInTurn(red, black, ['H2-E2']);

  await me.tap('btn_watch');
  await chooseTab(me, 'UILiveHall', '象棋');
  await expect(me.control('live_item').first()).toContainText('临窗客');
  await shot('live', me);

  await me.tap('btn_find');
  // The hall and the search screen both have a btn_find, so the second tap is confined to
  // LiveFind.
  await tapIn(me, 'LiveFind', 'btn_find');
  await expectToast(me, '请输入用户昵称');
  await me.control('input_find').fill('临窗');
  await tapIn(me, 'LiveFind', 'btn_find');
  // The nickname fragment is right, but the search covers only the chosen kind of game. The same
  // text succeeds below once the tab is changed to 象棋.
  await expect(me.text('没有找到相关对局')).toBeVisible();
  await chooseTab(me, 'LiveFind', '象棋');
  await tapIn(me, 'LiveFind', 'btn_find');
  const found = me.screen('LiveFind').getByTestId('live_item');
  await expect(found).toHaveCount(1);
  await shot('live-find', me);
  await found.click();
  // One move, H2-E2, was played before the spectator came, so the board must open at step 1 with
  // the piece already on E2.
  await expectStep(me, 1);
  await expect(pieceAt(me, 'E2')).toBeVisible();
});

test('electronic boards: a list of two pages, and each player beside his own pieces', async ({
  newPlayer,
  server,
  shot,
}) => {
  const kind = GameKind.cchess;
  for (let count = 0; count < 20; count++) {
    const { gameId } = await server.control<{ gameId: string }>('game/relay/start', { kind });
    // Multiples of three end without a winner; the others end with the parity of count. The last
    // round, 19, gives 19 % 3 = 1 and 19 % 2 = 1, so its winner is 1, which the second row shows
    // below as 红胜.
    await server.control('game/relay/end', { gameId, winner: count % 3 ? count % 2 : undefined });
  }
  const title = '枰澜杯全国象棋名手邀请赛半决赛第二轮第一台现场直播';
  await server.control('game/relay/start', { kind, title });
  const me = await newPlayer({ phone: {} });
  const rows = me.control('live_item');
  await me.tap('btn_watch');
  await chooseTab(me, 'UILiveHall', '电子棋盘');
  await chooseTab(me, 'UILiveHall', '象棋');
  await expect(rows).toHaveCount(20);
  // The translate property computes to none on text at rest. A value in px therefore shows that
  // the long title is being shifted to bring its end into view.
  await expect(me.text(title)).toHaveCSS('translate', /px/);
  await expect(rows.nth(1).getByTestId('label_result')).toHaveText('红胜');
  await shot('live-boards');
  // Reaching the last of the 20 rows loads the second page. The 23 rows are the 21 boards started
  // here and two that were listed before.
  await rows.last().scrollIntoViewIfNeeded();
  await expect(rows).toHaveCount(23);

  // Asking for a single row answers the top of the same list, so its names can be compared with
  // the board that the first row opens.
  const [game] = await me.api.get<GameRow[]>('api/elecBoard/list', { type: kind, size: 1 });
  const [red = '', black = ''] = game?.pp?.map(({ nn }) => nn) ?? [];
  await rows.first().click();
  await expect(me.control('box_player_top')).toContainText(red);
  await expect(me.control('box_player_bottom')).toContainText(black);
  const [redKing, blackKing] = await Promise.all(['E0', 'E9'].map((point) => pieceAt(me, point).boundingBox()));
  // The y coordinate grows downwards. The smaller value places red's king, on E0, in the upper
  // half, beside the top box with red's name.
  expect(redKing?.y).toBeLessThan(blackKing?.y ?? 0);
  await shot('live-relay');
});

test('a row without players is listed, and its game is drawn past a pass written as "tt"', async ({
  newPlayer,
  shot,
}) => {
  const me = await newPlayer({ phone: {} });
  await me.tap('btn_watch');
  await chooseTab(me, 'UILiveHall', '电子棋盘');
  await chooseTab(me, 'UILiveHall', '围棋');
  await expect(me.control('live_item')).toHaveCount(2);
  await expect(me.control('live_item').last()).toContainText('棋手未公布');
  await shot('live-unnamed');
  await me.control('live_item').last().click();
  await expect(me.control('label_current_hand')).toHaveText('第10手');
  // The ~= operator matches E2 as one whole word of data-at, so other words in the attribute do no
  // harm.
  await expect(me.page.locator('[data-at~="E2"][data-piece="white"]')).toBeAttached();
});
