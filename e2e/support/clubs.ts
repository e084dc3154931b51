import { expect } from '@playwright/test';
import type { Device } from './stage.ts';
import { tapIn } from './steps.ts';

export const tableOf = (player: Device, serial: number) => player.screen('UIClubInside').getByTestId(`table_${serial}`);

/** From a game's hall, until the club's tables stand. */
export async function enterClub(player: Device, roomId: number, tab: 'btn_my' | 'btn_hot' = 'btn_my'): Promise<void> {
  await player.tap('btn_association');
  await tapIn(player, 'UIClubHall', tab);
  await player.tap(`club_${roomId}`);
  await expect(tableOf(player, 1)).toBeVisible();
}

/** A member's seat at an open table. The first to sit down accepts the usual rule. */
export async function sitDown(player: Device, serial: number, side: 'left' | 'right', { first = false } = {}) {
  await expect(player.control('btn_games')).toBeVisible();
  await tableOf(player, serial).getByTestId(`btn_${side}`).click();
  if (first) await tapIn(player, 'UIClubGameBefore', 'btn_agree');
  await expect(player.screen('UIClubSuccess')).toBeVisible();
}

export async function getReady(player: Device): Promise<void> {
  await tapIn(player, 'UIClubSuccess', 'btn_start');
  await expect(player.page.locator('[data-name="img_own_ready"][data-ready="false"]')).not.toBeAttached();
}
