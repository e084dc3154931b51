import { expect, type Locator } from '@playwright/test';
import { readCommand } from '#rules/sudoku/notation.ts';
import { Games } from '#server/game/games.ts';
import type { Harness } from '#server/testing/harness.ts';
import { chooseFromMenu } from './board-game.ts';
import type { Device } from './stage.ts';
import { tapIn } from './steps.ts';

/** The running game of a player, as the server shows it to him. */
export function recordOf(server: Harness, { playerId }: { playerId: string }) {
  return server.service(Games).playing(playerId)?.record(playerId) ?? {};
}

/** `cmd` is an entry, as `answerKey` gives them. */
export function cellOf(player: Device, cmd = '', screen = 'SudokuGame'): Locator {
  const entry = readCommand(cmd);
  return player.screen(screen).getByTestId(`cell_${entry?.x}_${entry?.y}`);
}

export async function typeDigit(player: Device, cmd = ''): Promise<void> {
  await player.press(cellOf(player, cmd));
  await player.tap(`opt_${cmd.charAt(0)}`);
}

export async function expectDigit(player: Device, cmd = ''): Promise<void> {
  await expect(cellOf(player, cmd)).toHaveText(cmd.charAt(0));
}

export async function expectPlayable(player: Device): Promise<void> {
  await expect(player.screen('SudokuGame').locator('[data-can-move="true"]')).toBeVisible();
}

/** A first visit: through the guide and the choice of the input order. */
export async function enterSudokuHall(player: Device): Promise<void> {
  await player.tap('btn_sudoku');
  await player.tap('btn_skip');
  await player.tap('btn_save');
  await expect(player.screen('SudoGuideOptSet')).toBeHidden();
}

export async function giveUp(player: Device): Promise<void> {
  await chooseFromMenu(player, 'box_give_up');
  await tapIn(player, 'GoGiveUpBox', 'btn_agree');
}
