import { expect } from '@playwright/test';
import { Hub } from '#server/socket/hub.ts';
import type { Harness } from '#server/testing/harness.ts';
import { expectGlimpse } from './glimpses.ts';
import type { Device } from './stage.ts';

// The steps of any journey.

export function expectToast(player: Device, text: string): Promise<void> {
  return expectGlimpse(player, 'toast', text);
}

/** For a player whose line has been cut: time that is moved on before leaps over his return. */
export const online = (server: Harness, { playerId }: { playerId: string }): Promise<void> =>
  expect.poll(() => server.service(Hub).isOnline(playerId), { message: 'the socket logs in' }).toBe(true);

/** Taps a control of one screen, where screens below it have one of the same name. */
export function tapIn(player: Device, screen: string, control: string): Promise<void> {
  return player.screen(screen).getByTestId(control).click();
}

/** As when the player looks at another tab, or comes back from it. */
export function setHidden(player: Device, hidden: boolean): Promise<void> {
  return player.page.evaluate((value) => {
    Object.defineProperty(document, 'hidden', { value, configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
  }, hidden);
}
