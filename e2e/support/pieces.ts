import type { Locator } from '@playwright/test';
import { expectOwnTurn, tapPoints } from './board-game.ts';
import type { Device } from './stage.ts';

export function pieceAt(player: Device, point: string): Locator {
  return player.page.locator(`[data-at="${point}"]`);
}

/** Plays "H2-E2" or "e2-e4" by tapping, once it is the player's turn. */
export async function move(player: Device, points: string): Promise<void> {
  await expectOwnTurn(player);
  await tapPoints(player, ...points.split('-'));
}

export async function playInTurn(first: Device, second: Device, moves: readonly string[]): Promise<void> {
  for (const [index, points] of moves.entries()) await move(index % 2 ? second : first, points);
}

/** Every piece with its square, such as "Ke1". */
export const piecesOf = (player: Device) =>
  player.page
    .locator('[data-at]')
    .evaluateAll((all) => all.map(({ dataset }) => `${dataset.piece}${dataset.at}`).sort());
