/*
 * Visits the app's screens at three device sizes and collects their pictures on numbered contact
 * sheets. The screens of a view are divided among several tests, each with a player of its own.
 */
import { type PlayerOptions, test } from '../fixtures.ts';
import { shareOfScreens, TOURIST, visit } from '../support/tour.ts';
import { PRINTS_PER_SHEET, type Print, writeSheet } from './contact-sheet.ts';

/**
 * Four tests for each view make twelve in all. With ONLY set, one test per view takes the lot.
 */
const SHARES = process.env.ONLY ? 1 : 4;
const ENTRANCE_MS = 700;

const VIEWS: Record<string, PlayerOptions> = {
  phone: { phone: {}, viewport: { width: 390, height: 844 } },
  tablet: { phone: {}, viewport: { width: 768, height: 1024 } },
  desktop: { viewport: { width: 1280, height: 720 } },
};

for (const [view, options] of Object.entries(VIEWS)) {
  for (let share = 0; share < SHARES; share++) {
    test(`${view} ${share + 1}`, async ({ newPlayer, advance, browser }) => {
      const me = await newPlayer({ ...TOURIST, ...options });
      const names = await shareOfScreens(me, share, SHARES);
      for (let sheet = 1; names.length > 0; sheet++) {
        const prints: Print[] = [];
        // Taking names out of the list is what ends the outer loop: 23 names give sheets of 10, 10
        // and 3.
        for (const name of names.splice(0, PRINTS_PER_SHEET)) {
          await visit(me, name, advance);
          await advance(ENTRANCE_MS);
          // Text drawn before its font has loaded would be photographed in a substitute.
          await me.page.evaluate(() => document.fonts.ready);
          // Without a box the picture shows the whole viewport.
          const clip = (await me.page.locator('#stage').boundingBox()) ?? undefined;
          prints.push({ caption: name, png: await me.page.screenshot({ clip, animations: 'disabled' }) });
          // The shell's video player would lie over the screens that follow.
          if (await me.page.locator('[aria-label="视频"] video').count())
            await me.page.getByRole('button', { name: '手机返回键' }).dispatchEvent('click');
        }
        await writeSheet(browser, `.screens/${view}-${share + 1}-${String(sheet).padStart(2, '0')}.png`, prints);
      }
    });
  }
}
