/*
 * Opens the registered screens one after another, in shares that can run as separate tests. Each
 * must draw something, hide the lobby if it has an opaque part, and show neither barriers nor
 * uncaught errors. The checks are soft, so one bad screen does not keep the rest from being seen.
 */
import { expect, test } from '../fixtures.ts';
import { barriersOn } from '../support/barriers.ts';
import { shareOfScreens, TOURIST, visit } from '../support/tour.ts';

const SHARES = process.env.ONLY ? 1 : 8;

for (let share = 0; share < SHARES; share++) {
  test(`every registered screen opens (${share + 1} of ${SHARES})`, async ({ newPlayer, advance, stage }) => {
    test.slow();
    const me = await newPlayer({ ...TOURIST, phone: {} });
    for (const name of await shareOfScreens(me, share, SHARES)) {
      await visit(me, name, advance);
      expect.soft(await me.screen(name).last().locator('*').count(), `${name} draws something`).toBeGreaterThan(0);
      if (name !== 'HallScene' && (await me.screen(name).locator('[data-opaque]').count()) > 0) {
        await expect.soft(me.screen('HallScene').getByTestId('view_center'), `${name} hides the lobby`).toBeHidden();
      }
      expect.soft(await barriersOn(me, name), `barriers on ${name}`).toEqual([]);
      expect.soft(stage.problems.take(/^Uncaught/), `errors of ${name}`).toEqual([]);
    }
  });
}
