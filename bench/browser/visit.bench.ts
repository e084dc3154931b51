/*
 * Adds up what a newcomer's browser downloads between the empty cache and the first hall. A
 * listener set up while the device is being prepared notes each finished request, and the sizes
 * are awaited only at the end. The steps between sign in with a phone number and a code read off
 * the page itself. The total has a budget; the kinds of file are only listed.
 */
import { expect, test } from '../../e2e/fixtures.ts';
import { closeRealNameForm } from '../../e2e/support/board-game.ts';
import { print } from '../frame.ts';

const BUDGET = 1000;
const MOBILE = '13912345678';
const ADVERTS = ['/local/opening/cover.svg', '/local/lobby/advert.svg'];
/**
 * The first pattern that matches decides the kind, so `other`, which matches any path, must stay
 * last.
 */
const KINDS = { script: /\.js$/, style: /\.css$/, fonts: /\.woff2$/, pictures: /\.(svg|png|jpg|webp)$/, other: /./ };

// As a newcomer does it, on the local build, which is a little larger than a release.
test('from an empty cache to the first hall', async ({ newDevice }) => {
  const fetched: Promise<{ path: string; bytes: number }>[] = [];
  const me = await newDevice({
    prepare: (page) =>
      page.on('requestfinished', (request) => {
        const { pathname: path } = new URL(request.url());
        // A size below zero would lower the sum, so it counts as nothing.
        fetched.push(request.sizes().then(({ responseBodySize }) => ({ path, bytes: Math.max(0, responseBodySize) })));
      }),
  });
  await me.tap('btn_agree');
  await me.control('input_phone').fill(MOBILE);
  await me.tap('button_code');
  await me.control('input_code').fill(await me.control('sms_code').innerText());
  await me.control('checkbox_rule').check();
  await me.tap('button_login');
  await closeRealNameForm(me);
  await me.tap('guide_btn_cchess');
  await expect(me.screen('HallCChess')).toBeVisible();
  await me.settle();
  // A test server shows no adverts.
  await me.page.evaluate((paths) => Promise.all(paths.map(async (path) => (await fetch(path)).blob())), ADVERTS);
  // Fonts still loading would be missing from the list read next.
  await me.page.evaluate(() => document.fonts.ready);

  const files = await Promise.all(fetched);
  const kindOf = (path: string) => Object.entries(KINDS).find(([, pattern]) => pattern.test(path))?.[0];
  const kilobytes = (some: typeof files) => some.reduce((sum, { bytes }) => sum + bytes, 0) / 1000;
  // With `FILES` set, lists the files, largest first.
  if (process.env.FILES) console.table(files.toSorted((a, b) => b.bytes - a.bytes));
  for (const kind of Object.keys(KINDS)) {
    print({ what: kind, value: kilobytes(files.filter(({ path }) => kindOf(path) === kind)), unit: 'KB' });
  }
  print({ what: 'everything up to the first hall, gzipped', value: kilobytes(files), unit: 'KB', budget: BUDGET });
});
