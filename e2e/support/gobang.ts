/*
 * Plays stones by the names of their points and reads back which points are taken. `playInTurn`
 * and `playToLoss` both go through `place`, so a stone stands on the board before the next one is
 * tried.
 */
import { expect, type Locator } from '@playwright/test';
import { expectOwnTurn, hallStep, tapPoints } from './board-game.ts';
import type { Device } from './stage.ts';

export const inGobangHall = hallStep('gobang', 'GoBangHall');

export function stoneAt(player: Device, point: string, color: 'black' | 'white'): Locator {
  return player.page.locator(`[data-at~="${point}"][data-piece="${color}"]`);
}

/** Aims at a point, named as printed, and confirms it once the board is open. */
export async function confirm(player: Device, point: string): Promise<void> {
  await expectOwnTurn(player);
  await tapPoints(player, point);
  await player.tap('btn_pad_confirm');
}

/** Waits until the stone stands. */
export async function place(player: Device, point: string): Promise<void> {
  await confirm(player, point);
  await expect(player.page.locator(`[data-at~="${point}"]`)).toBeAttached();
}

export async function playInTurn(first: Device, second: Device, points: string): Promise<void> {
  // Even places in the list are the first player's: "H8 H9 J8" gives H8 and J8 to `first`, H9 to
  // `second`.
  for (const [index, point] of points.split(' ').entries()) await place(index % 2 ? second : first, point);
}

export function takenPoints(player: Device): Promise<string[]> {
  // One element may carry several names in `data-at`, parted by spaces, so each is split into
  // single points.
  return player.page
    .locator('[data-at]')
    .evaluateAll((sides) => sides.flatMap(({ dataset }) => dataset.at?.split(' ') ?? []));
}

/** Plays along the edge, away from the fight, until the opponent has made five. */
export async function playToLoss(player: Device, advance: (ms: number) => Promise<void>): Promise<void> {
  const result = player.screen('GoBangResult');
  const isOpen = async () => (await player.control('img_board').getAttribute('data-can-move')) === 'true';
  for (const point of 'A1 P15 A15 P1 D1 M15 A12 P4 G1 J15 A9 P7 K1 F15 A6 P10'.split(' ')) {
    // Each try advances by 900 ms and looks again without a pause, until the player may move or
    // the result is up.
    await expect(async () => {
      await advance(900);
      expect((await isOpen()) || (await result.count())).toBeTruthy();
    }).toPass({ intervals: [0] });
    // Must come before `place`, which would wait for a turn that a finished game no longer gives.
    if (await result.count()) return;
    if (!(await takenPoints(player)).includes(point)) await place(player, point);
  }
}
