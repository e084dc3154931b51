/*
 * Puts captioned screenshots into a grid as inline images, opens that in a fresh page and saves a
 * picture of the grid alone.
 */
import type { Browser } from '@playwright/test';

export interface Print {
  caption: string;
  png: Buffer;
}

const COLUMNS = 5;
/**
 * Two full rows of five, which makes 10. Callers split their prints by this; writeSheet itself
 * accepts a list of any length.
 */
export const PRINTS_PER_SHEET = 2 * COLUMNS;

/** Lays screenshots out in a page of their own and photographs that. */
export async function writeSheet(browser: Browser, path: string, prints: readonly Print[]): Promise<void> {
  const figures = prints.map(
    ({ caption, png }) =>
      `<figure><figcaption>${caption}</figcaption><img src="data:image/png;base64,${png.toString('base64')}"></figure>`,
  );
  const page = await browser.newPage();
  await page.setContent(`<style>
    main { display: inline-grid; grid-template-columns: repeat(${COLUMNS}, auto); gap: 8px; padding: 8px; background: #2a2d2e }
    figure { margin: 0; color: white; font: 22px/1.4 sans-serif }
    img { display: block }
  </style><main>${figures.join('')}</main>`);
  await page.locator('main').screenshot({ path });
  await page.close();
}
