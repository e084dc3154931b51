import type { Page } from '@playwright/test';
import type { ScreenName } from '#ui/registry.ts';
import type {} from '../../local/gallery/open-screen.ts';
import { expect, type Player, type PlayerOptions } from '../fixtures.ts';

/** These close as soon as their work is done. */
const FLEETING: readonly ScreenName[] = ['SplashScreen', 'LoadScene', 'preloadUI'];
/** Its sample starts a real game, during which the server gives the player no other. */
const LAST: ScreenName = 'SudokuGame';

/** A player whose page can be taken through the screens. Its clock stands, so that toasts and countdowns stay. */
export const TOURIST: PlayerOptions = { sample: 'HallScene', stillClock: true };

/** The registered screens; `ONLY='Hall|Game$'` keeps those whose names match. */
export async function screenNames(page: Page): Promise<ScreenName[]> {
  await page.waitForFunction(() => window.gallery);
  const names = await page.evaluate(() => window.gallery.names());
  return names.filter((name) => name.match(process.env.ONLY ?? ''));
}

/** One of so many even shares of the registered screens; neighbours in the registry stay together. */
export async function shareOfScreens({ page }: Player, share: number, shares: number): Promise<ScreenName[]> {
  const names = await screenNames(page);
  const size = Math.ceil(names.length / shares);
  return names.slice(share * size, (share + 1) * size).sort((a, b) => Number(a === LAST) - Number(b === LAST));
}

/** Opens a screen over the bare lobby by its sample, and waits until it stands with its answers in. */
export async function visit(player: Player, name: ScreenName, advance: (ms: number) => Promise<void>): Promise<void> {
  await player.page.evaluate(
    async ({ screen, fleeting }) => {
      const { gallery } = window;
      gallery.backToLobby();
      await gallery.show(screen, () => fleeting && queueMicrotask(() => gallery.hold(screen)));
    },
    { screen: name, fleeting: FLEETING.includes(name) },
  );
  let step = 50;
  const stands = async () => {
    await advance(step);
    // Some samples wait for a house player.
    step = Math.min(step * 2, 900);
    return player.screen(name).count();
  };
  await expect.poll(stands, { message: `${name} opens`, intervals: [0], timeout: 60_000 }).toBeGreaterThan(0);
}
