/*
 * Checks the sudoku guide and settings, and above all that choices survive a reload. Both tests
 * open their screen directly, make a choice, reload the page and look again.
 */
import { expect, test } from '../../fixtures.ts';

test('the guide is paged through, and asks for the input order only the first time', async ({ newPlayer, shot }) => {
  const me = await newPlayer({ sample: 'NewGuide' });
  for (const page of [0, 1, 2, 3]) {
    await me.tap(`dot_${page}`);
    await expect(me.control('label_page')).toHaveText(`${page + 1}/4`);
    // The ratio of 0.99 demands that the picture has slid in almost entirely, not just begun to
    // appear.
    await expect(me.control('img_board').nth(page)).toBeInViewport({ ratio: 0.99 });
    await shot(`guide-${page}`, me);
  }
  await me.tap('btn_skip');
  await me.text('先选数').click();
  await shot('guide-order', me);
  await me.tap('btn_save');
  await expect(me.screen('SudoGuideOptSet')).toBeHidden();

  await me.page.reload();
  // The order was saved before the reload, so skipping now closes the guide without the question.
  await me.tap('btn_skip');
  await expect(me.screen('NewGuide')).toBeHidden();
  await expect(me.screen('SudoGuideOptSet')).toBeHidden();
});

test('the settings are kept over a restart', async ({ newPlayer, shot }) => {
  const me = await newPlayer({ sample: 'SudokuSetting' });
  // Looked up again at each use, so the same locator reads the choices before and after the
  // reload.
  const chosen = me.screen('SudokuSetting').getByRole('radio', { checked: true });
  await expect(chosen).toHaveText(['自动', '直接填入', '双排']);
  await me.text('先选格').click();
  await me.text('单排').click();
  await shot('sudoku-settings', me);
  await me.page.reload();
  await expect(chosen).toHaveText(['先选格', '直接填入', '单排']);
});
