/*
 * Times how long each screen of the tour takes to come up, over several tours in the same page. A
 * screen's first opening is reported apart from the later ones and may take eight frames above the
 * floor instead of four.
 */
import { test } from '../../e2e/fixtures.ts';
import { median, print } from '../frame.ts';
import { Finger } from './support/finger.ts';
import { floorPlus } from './support/floor.ts';
import { goOnTour } from './support/tour.ts';

const TOURS = 6;

test('opening a screen', async ({ browser, newPlayer, advance }) => {
  const firstBudget = await floorPlus(browser, 'button', 8);
  const budget = await floorPlus(browser, 'button', 4);
  const me = await newPlayer();
  const finger = await Finger.on(me);
  const screens = new Set<string>();
  for (let tour = 0; tour < TOURS; tour++) {
    await goOnTour(me, advance, (screen, control) => {
      screens.add(screen);
      // The screen's name doubles as the answer's name, so the laps can be sorted by screen
      // afterwards.
      finger.answers = { [screen]: `[data-screen="${screen}"]` };
      return finger.press(control);
    });
  }
  for (const screen of screens) {
    const [first = 0, ...later] = finger.times(screen);
    print({ what: `${screen}: first opening`, value: first, unit: 'ms', budget: firstBudget });
    print({ what: `${screen}: median of the later ones`, value: median(later), unit: 'ms', budget });
  }
});
