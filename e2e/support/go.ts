import { expect } from '@playwright/test';
import { GameKind } from '#protocol/kinds.ts';
import type { Player } from '../fixtures.ts';
import { byTurn, expectOwnTurn, hallStep, tapPoints } from './board-game.ts';
import type { Device } from './stage.ts';

export const inGoHall = hallStep('go', 'HallGo');

export async function playStone(player: Device, point: string): Promise<void> {
  await expectOwnTurn(player);
  await tapPoints(player, point);
  await player.tap('btn_pad_confirm');
}

export const stoneAt = (player: Device, point: string) => player.page.locator(`[data-at~="${point}"]`);

/** Move texts for the points, black first. */
export const goMoves = (points: string) =>
  points.split(' ').map((point, index) => `play ${index % 2 ? 'white' : 'black'} ${point.toLowerCase()}`);

/** Two players in the hall meet in the ten-minute pool. Black is answered first. */
export async function quickGoGame(one: Player, other: Player): Promise<[Player, Player]> {
  for (const player of [one, other]) {
    await player.api.post('api/rank/update', { type: GameKind.go, rank: '18K' });
    await player.tap('btn_fast_fight');
    await player.tap('btn_ten_minutes');
  }
  for (const player of [one, other]) await expect(player.screen('GoGame')).toBeVisible();
  return byTurn(one, other);
}

/** From the hall, with black on nine lines at the first level. */
export async function startComputerGame(player: Device): Promise<void> {
  for (const control of ['btn_ai_fight', 'check_easy', 'check_9', 'check_black', 'btn_start_game']) {
    await player.tap(control);
  }
  await expect(player.screen('GoGame')).toContainText('枰澜围棋棋童');
  await expect(player.control('view_top_header')).toBeDisabled();
}
