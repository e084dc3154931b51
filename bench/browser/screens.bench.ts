import { test } from '../../e2e/fixtures.ts';
import { median, print } from '../frame.ts';
import { Stopwatch } from './support/stopwatch.ts';
import { goOnTour } from './support/tour.ts';

const BUDGET = 100;
const TOURS = 4;

test('opening a screen', async ({ newPlayer, advance }) => {
  const me = await newPlayer();
  const watch = await Stopwatch.on(me.page);
  const screens = new Set<string>();
  for (let tour = 0; tour < TOURS; tour++) {
    await goOnTour(me, advance, (screen, tap) => {
      screens.add(screen);
      return watch.time({ [screen]: `[data-screen="${screen}"]` }, tap);
    });
  }
  for (const screen of screens) {
    const [first = 0, ...later] = watch.times(screen);
    print({ what: `${screen}: first opening`, value: first, unit: 'ms', budget: BUDGET });
    print({ what: `${screen}: median of the later ones`, value: median(later), unit: 'ms', budget: BUDGET });
  }
});
