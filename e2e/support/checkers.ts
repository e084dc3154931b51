import { expect } from '@playwright/test';
import { expectOwnTurn, hallStep, placeOf, tapPoints } from './board-game.ts';
import type { Device } from './stage.ts';

export const inCheckersHall = hallStep('checkers', 'CheckersHall');

/** Plays "32-28" or "28x19x10" by tapping its first and last squares, once it is the player's turn. */
export async function move(player: Device, cmd: string): Promise<void> {
  await expectOwnTurn(player);
  await tapPoints(player, ...cmd.replace(/[-x](.*x)?/, ' ').split(' '));
}

/** The only move of a position is played by picking its piece up. */
export async function forcedMove(player: Device, from: string): Promise<void> {
  await expectOwnTurn(player);
  await tapPoints(player, from);
}

export async function expectAtBottom(player: Device, lower: string, upper: string): Promise<void> {
  const heightOf = async (square: string) => (await placeOf(player, square)).y;
  await expect.poll(async () => (await heightOf(lower)) - (await heightOf(upper))).toBeGreaterThan(0);
}
