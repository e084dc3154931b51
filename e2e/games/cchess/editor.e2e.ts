/*
 * Exercises the board editor, from an empty board to a stored position. A piece is set by choosing
 * its key and then tapping points, and the position is named in a separate save dialog. The first
 * test follows one position through saving, copying, deletion and renaming, and finally reads it
 * back through the API. The second leaves with unsaved work and saves on the way out.
 */
import { type Device, expect, test } from '../../fixtures.ts';
import { tapPoints } from '../../support/board-game.ts';
import { enterCChessHall } from '../../support/cchess.ts';
import { pieceAt } from '../../support/pieces.ts';
import { expectToast } from '../../support/steps.ts';

const editor = (me: Device) => me.screen('CChessBoardHit');
const pieces = (me: Device) => editor(me).locator('[data-piece]');

async function openEditor(me: Device) {
  await enterCChessHall(me);
  await me.tap('btn_board');
  await expect(editor(me)).toBeVisible();
}

/**
 * The chosen key stays in force for the points that follow. `btn_del` works the same way and takes
 * pieces off.
 */
async function place(me: Device, key: string, ...points: string[]) {
  await editor(me).getByTestId(key).click();
  await tapPoints(me, ...points);
}

async function saveAs(me: Device, title: string) {
  // Looked up within the dialog, because the editor beneath has a `btn_save` of its own.
  const dialog = me.screen('UIChessBoardSave');
  await dialog.getByTestId('input_name').fill(title);
  await dialog.getByTestId('btn_save').click();
}

test('a position is set up, saved, copied, deleted and reopened', async ({ newPlayer, shot }) => {
  const me = await newPlayer();
  await openEditor(me);
  await me.tap('btn_save');
  await expectToast(me, '不能保存空棋盘');
  await me.tap('btn_init');
  await expect(pieces(me)).toHaveCount(32);
  await shot('editor-start');
  await me.tap('btn_save');
  await expectToast(me, '不能保存初始棋盘');

  await me.tap('btn_clear');
  // A side may have two rooks, so the third tap, on C1, leaves nothing there.
  await place(me, 'rr', 'A1', 'B1', 'C1');
  await expect(pieces(me)).toHaveCount(2);
  await place(me, 'rk', 'E0');
  await me.tap('btn_flip');
  await place(me, 'bk', 'D9');
  // Points keep their names after the flip. The pawn replaces the rook on B1, which leaves four
  // pieces: the rook on A1, this pawn and the two kings.
  await place(me, 'bp', 'B1');
  const [red, black] = await Promise.all([pieceAt(me, 'E0').boundingBox(), pieceAt(me, 'D9').boundingBox()]);
  // Screen y grows downwards, so on a flipped board black's king must lie lower than red's. If
  // red's box is missing, `NaN` makes the comparison fail.
  expect(black?.y).toBeGreaterThan(red?.y ?? Number.NaN);
  await shot('editor-flipped');

  await me.tap('btn_save');
  // An empty name is refused and the dialog stays open, so the next `saveAs` can fill it again.
  await saveAs(me, '');
  await expectToast(me, '请输入棋谱名称');
  await shot('editor-save');
  await saveAs(me, '单车巧胜');
  await expectToast(me, '保存成功');
  await expect(editor(me).getByTestId('label_name')).toHaveText('单车巧胜');

  // Cleared first, so that the four pieces counted after reopening must come from the saved book.
  await me.tap('btn_clear');
  await me.tap('btn_my_board');
  const books = me.control('item_book');
  await books.getByTestId('btn_copy').click();
  await expectToast(me, '复制成功');
  await expect(books).toHaveCount(2);
  await shot('editor-books');
  // `books` is looked up anew at each use. With two entries one has to be picked; the calls
  // without `last()` rely on there being a single entry.
  await books.last().getByTestId('btn_del').click();
  await me.screen('UICommonSelectorBox').getByRole('button', { name: '确定' }).click();
  await expectToast(me, '删除成功');
  await expect(books).toHaveCount(1);
  await books.getByTestId('btn_look').click();
  await expect(pieces(me)).toHaveCount(4);
  await expect(pieceAt(me, 'B1')).toHaveAttribute('data-piece', 'p');

  await place(me, 'btn_del', 'B1');
  await expect(pieces(me)).toHaveCount(3);
  await me.tap('btn_edit');
  await editor(me).getByTestId('input_name').fill('白脸将');
  await shot('editor-rename');
  await me.tap('btn_name_save');
  await expect(editor(me).getByTestId('label_name')).toHaveText('白脸将');
  await editor(me).getByTestId('btn_back').click();
  await expect(editor(me)).toBeHidden();
  // The record holds the new name and the position without the pawn: `R8` is the lone rook on A1.
  // Ranks run from 9 down to 0, whichever way the board was turned.
  expect(await me.api.get('api/player/chessBook/list', { type: 2 })).toMatchObject({
    list: [{ title: '白脸将', chessBook: expect.stringContaining('[FEN "3k5/9/9/9/9/9/9/9/R8/4K4 w"]') }],
  });
});

test('leaving an unsaved position offers to save it', async ({ newPlayer }) => {
  const me = await newPlayer();
  await openEditor(me);
  await place(me, 'rk', 'E0');
  // Escape acts as going back. Nothing has been saved yet, so the question comes up, and saving
  // then closes the editor by itself.
  await me.page.keyboard.press('Escape');
  await expect(me.text('检测到未保存棋谱，是否保存？')).toBeVisible();
  await me.screen('UICommonSelectorBox').getByRole('button', { name: '确定' }).click();
  await saveAs(me, '孤帅');
  await expect(editor(me)).toBeHidden();
  await expect(me.screen('HallCChess')).toBeVisible();
});
