import { expectGlimpse } from './glimpses.ts';
import type { Device } from './stage.ts';

// The steps of any journey.

export function expectToast(player: Device, text: string): Promise<void> {
  return expectGlimpse(player, 'toast', text);
}

/** Taps a control of one screen, where screens below it have one of the same name. */
export function tapIn(player: Device, screen: string, control: string): Promise<void> {
  return player.screen(screen).getByTestId(control).click();
}
