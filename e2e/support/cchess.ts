import type { Locator } from '@playwright/test';
import { enterHall, expectOwnTurn, tapPoints } from './board-game.ts';
import type { Device } from './stage.ts';

export const enterCChessHall = (player: Device) => enterHall(player, 'cchess', 'HallCChess');

export function pieceAt(player: Device, point: string): Locator {
  return player.page.locator(`[data-at="${point}"]`);
}

/** Plays "H2-E2" by tapping, once it is the player's turn. */
export async function move(player: Device, iccs: string): Promise<void> {
  await expectOwnTurn(player);
  await tapPoints(player, ...iccs.split('-'));
}

export async function playInTurn(first: Device, second: Device, moves: readonly string[]): Promise<void> {
  for (const [index, iccs] of moves.entries()) await move(index % 2 ? second : first, iccs);
}
