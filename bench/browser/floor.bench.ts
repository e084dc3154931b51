/*
 * Prints, for each kind of touch, how long a nearly empty page takes to answer, with no budget.
 */
import { test } from '@playwright/test';
import { print } from '../frame.ts';
import { floorOf, TOUCH_KINDS } from './support/floor.ts';

test('a page that only counts touches', async ({ browser }) => {
  for (const kind of TOUCH_KINDS) {
    print({ what: `empty page: median ${kind}`, value: await floorOf(browser, kind), unit: 'ms' });
  }
});
