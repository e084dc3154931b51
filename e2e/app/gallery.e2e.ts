/*
 * Opens the gallery page at a desk's and a phone's width, switches its pickers, and follows a link
 * to a single screen. It is one test on one page, so the pickers and the link are tried at the
 * phone's size, the last one set.
 */
import { expect, test } from '../fixtures.ts';

test('the gallery fits a phone and a desk, and opens a screen by its name', async ({ newPlayer, shot }) => {
  const me = await newPlayer();
  const { page } = me;
  await page.goto('/gallery.html');
  await expect(page.getByRole('region', { name: 'Controls' })).toBeVisible();
  for (const size of [
    { width: 1280, height: 800 },
    { width: 390, height: 844 },
  ]) {
    await page.setViewportSize(size);
    // A document wider than the window would scroll sideways.
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBeLessThanOrEqual(size.width);
    await shot(`gallery-${size.width}`);
  }

  const pickers = page.getByRole('region', { name: 'Pickers' });
  for (const name of ['第9轮', '热门']) {
    await pickers.getByRole('tab', { name }).click();
    await expect(pickers.getByRole('tab', { name, selected: true })).toBeVisible();
  }

  await page.getByRole('link', { name: 'UISystemMessage', exact: true }).click();
  await expect(me.screen('UISystemMessage')).toContainText('对方请求和棋，是否同意？');
});
