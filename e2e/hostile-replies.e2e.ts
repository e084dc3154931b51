/*
 * Opens the screens one after another while their requests are disturbed, and collects whatever
 * leaves a player stuck or uninformed. showUnder opens a screen inside the page and reports
 * whether it asked for anything. check then moves the clock, inspects the page and looks for a way
 * out. Findings are gathered over the whole run and judged at the end, so one bad screen does not
 * hide the others.
 */
import type { Page } from '@playwright/test';
import type { ScreenName } from '#ui/registry.ts';
import type {} from '../local/gallery/open-screen.ts';
import { expect, test } from './fixtures.ts';
import { damage, look } from './support/inspect.ts';
import { allowMischief, MISCHIEFS, type Mischief, setMischief } from './support/mischief.ts';
import { findWayOut } from './support/way-out.ts';

/** The way to the lobby has journeys of its own, below. */
const BEFORE_THE_LOBBY: readonly string[] = ['SplashScreen', 'LoadScene', 'UILogin', 'HallScene', 'Agreement', 'DownloadProgress'];
const FAILURES: readonly Mischief[] = ['down', 'refused', 'silent'];
const NONSENSE: readonly Mischief[] = ['nothing', 'text', 'scrambled'];
const TIME_OUT = 10_100;
const SHARES = 4;

/** Opens a screen with its requests struck. Answers whether it made any. */
function showUnder(page: Page, name: ScreenName, kind: Mischief): Promise<boolean> {
  // The function runs in the page and cannot see variables of the test, so name and kind are
  // passed in as job.
  return page.evaluate(
    async (job) => {
      window.gallery.backToLobby();
      await advancePageTo?.(0);
      // Most samples need good replies to open their screen at all; hostile ones are good replies.
      Object.assign(mischief, { kind: job.kind === 'hostile' ? job.kind : undefined, struck: 0 });
      await window.gallery.show(job.name, () => (mischief.kind = job.kind));
      let struck: number;
      // Goes on until nothing is under way and a whole frame has brought no new request. If struck
      // rises from 1 to 2 during the frame, there is another round.
      do {
        struck = mischief.struck;
        await advancePageTo?.(0);
        await new Promise(requestAnimationFrame);
      } while (mischief.underWay > 0 || struck !== mischief.struck);
      return struck > 0;
    },
    { name, kind },
  );
}

for (let share = 0; share < SHARES; share++) {
  test(`every screen stands failures, nonsense and hostile text (${share + 1} of ${SHARES})`, async ({
    newPlayer,
    advance,
    stage,
    shot,
  }) => {
    test.slow();
    const { page } = await newPlayer({ sample: 'UICommonSelectorBox', stillClock: true, prepare: allowMischief });
    await page.waitForFunction(() => window.gallery);
    await advance(500);
    // The shares never overlap and together cover the list: with 4 shares, share 1 takes the names
    // at 1, 5, 9 and so on.
    const names = (await page.evaluate(() => window.gallery.names()))
      .filter((name) => !BEFORE_THE_LOBBY.includes(name))
      .filter((_, index) => index % SHARES === share);

    const findings: string[] = [];
    async function check(name: ScreenName, kind: Mischief): Promise<boolean> {
      const note = (finding: string) => findings.push(`${name}, ${kind}: ${finding}`);
      const t0 = Date.now();
      const asked = await showUnder(page, name, kind);
      if (asked && kind === 'silent') await advance(TIME_OUT);
      let sight = await page.evaluate(look);
      // One request may follow another, and some wait for a timer.
      for (let round = 0; sight.waiting && round < 25; round++) {
        // Short steps first, then long ones: at most 3 × 100 + 22 × 1000 ms, or 22.3 seconds on
        // the page's clock.
        await advance(round < 3 ? 100 : 1000);
        sight = await page.evaluate(look);
      }
      if (sight.waiting) note('still waiting');
      if (asked && FAILURES.includes(kind) && sight.empty && !sight.told) note('a failure looks like an empty list');
      if (asked && kind === 'down' && !sight.told) console.log('QUIET', name);
      if (asked && (kind === 'hostile' || kind === 'refused')) for (const harm of await page.evaluate(damage)) note(harm);
      if (asked && kind === 'hostile') await shot(`${name}`);
      if (!(await findWayOut(page, advance, (screens) => !screens.includes(name)))) note('no way out');
      // Switched off only after the way out was tried, so leaving the screen is tested under the
      // same trouble.
      await setMischief(page, undefined);
      // A reply of the wrong shape may well throw: what counts is that the player is told and can go on.
      const thrown = stage.problems.take(/^Uncaught/);
      if (!NONSENSE.includes(kind)) for (const error of thrown) note(error.slice(0,150));
      else if (thrown.length > 0 && !sight.told) note('an error without a message');
      if (Date.now() - t0 > 2500) console.log('SLOW', name, kind, Date.now() - t0);
      return asked;
    }

    for (const name of names) {
      // The hostile run comes first because it also tells whether the screen makes requests;
      // without any, the other kinds would change nothing.
      if (!(await check(name, 'hostile'))) continue;
      for (const kind of MISCHIEFS) if (kind !== 'hostile') await check(name, kind);
    }
    // Printed before the assertion, which would show only a number.
    console.log(names.length, findings.join('\n'));
    expect(findings.length).toEqual(0);
  });
}
