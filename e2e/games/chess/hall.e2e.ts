/*
 * Walks through the chess hall without playing a game: its entries, the player's card and ladders,
 * a setting, and the position editor. Each test enters the hall afresh with a new player and
 * leaves screens with the back key. What should last is checked by coming back to it, after a
 * reload for the setting and through the saved list for the position.
 */
import { expect, type Player, test } from '../../fixtures.ts';
import { openFromMore, tapPoints } from '../../support/board-game.ts';
import { enterChessHall } from '../../support/chess.ts';
import { piecesOf } from '../../support/pieces.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

const back = (player: Player) => player.page.keyboard.press('Escape');

test('the entries of the hall open their screens', async ({ newPlayer, server, shot }) => {
  await server.control('game/house', { joins: false });
  const me = await enterChessHall(newPlayer());
  await shot('hall', me);
  // Each row holds the control to tap, the screen it must open and a text that proves the screen
  // has its content.
  const entries = [
    ['btn_rank', 'UIRank', '我的排名'],
    ['btn_package', 'Package', '背包'],
    ['btn_chess_auth', 'UIChessAuth', '认证'],
    ['btn_exam', 'ChessExamTip', '复制网址'],
    ['btn_rank_fight', 'MatchFight', '15'],
  ] as const;
  const underMore = [
    ['btn_message', 'CommonMessage', '消息'],
    ['btn_rule', 'UIGameRule', '王车易位'],
    ['btn_hallrule', 'UIGameRule', '棋力测评'],
  ] as const;
  for (const entry of [...underMore, ...entries]) {
    const [control, screen, text] = entry;
    // Entries of the second list sit behind the menu and need it opened first. Comparing rows with
    // === works because spreading the lists keeps the same row objects.
    await (underMore.some((row) => row === entry)
      ? openFromMore(me, 'ChessHall', control)
      : tapIn(me, 'ChessHall', control));
    await expect(me.screen(screen)).toContainText(text);
    await shot(control, me);
    await back(me);
    // The old screen must be gone before the next round taps an entry of the hall.
    await expect(me.screen(screen)).toHaveCount(0);
  }
});

test('the card copies the id and leads to the ladders, and a setting survives a reload', async ({ newPlayer }) => {
  const me = await enterChessHall(newPlayer());
  await tapIn(me, 'ChessHall', 'view_header');
  await me.tap('img_copy');
  await expectToast(me, '复制成功');
  await me.tap('btn_level_desc');
  await expect(me.control('list_level')).toContainText(/15级棋士.+荣誉大师/);
  await me.tap('img_score');
  await expect(me.control('list_level')).toContainText(/平民.+皇后/);
  // One press leaves the ladder and the other the card beneath it.
  await back(me);
  await back(me);

  await openFromMore(me, 'ChessHall', 'btn_setting');
  await me.tap('chatOff');
  await me.page.reload();
  await enterChessHall(me);
  await openFromMore(me, 'ChessHall', 'btn_setting');
  await expect(me.control('chatOff')).toBeChecked();
});

test('a position is set up, saved on leaving and reopened', async ({ newPlayer, shot }) => {
  const me = await enterChessHall(newPlayer());
  const place = async (key: string, ...squares: string[]) => {
    await me.tap(key);
    await tapPoints(me, ...squares);
  };
  await me.tap('btn_board');
  await me.tap('btn_save');
  await expectToast(me, '不能保存空棋盘');
  await me.tap('btn_init');
  await me.tap('btn_save');
  await expectToast(me, '不能保存初始棋盘');

  await me.tap('btn_clear');
  // The second king is not accepted: the saved position at the end has only the one on e1.
  await place('WK', 'e1', 'e2');
  await place('WQ', 'd1', 'b3');
  // Two queens mean that one of them was a pawn, so the pawns left to place drop from eight to
  // seven.
  await expect(me.control('WP')).toHaveText('7');
  await me.tap('btn_flip');
  // The board is turned by now, and g8 must still name the same square.
  await place('BK', 'g8');
  await shot('editor', me);
  await place('btn_del', 'd1');

  // Leaving with unsaved changes asks first, and agreeing leads to the box where the position gets
  // its name.
  await back(me);
  await expect(me.text('检测到未保存棋谱，是否保存？')).toBeVisible();
  await me.screen('UICommonSelectorBox').getByRole('button', { name: '确定' }).click();
  await me.screen('UIChessBoardSave').getByTestId('input_name').fill('单后杀王');
  await tapIn(me, 'UIChessBoardSave', 'btn_save');
  await expectToast(me, '保存成功');

  for (const control of ['btn_board', 'btn_my_board', 'btn_look']) await me.tap(control);
  await expect(me.screen('ChessBoardHit').getByTestId('label_name')).toHaveText('单后杀王');
  expect(await piecesOf(me)).toEqual(['Ke1', 'Qb3', 'kg8']);
});
