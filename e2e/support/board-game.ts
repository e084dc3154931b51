import { expect } from '@playwright/test';
import type { Point } from '#engine/stage.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type {} from '../../local/shell/phone.ts';
import type { Player } from '../fixtures.ts';
import type { Device } from './stage.ts';
import { tapIn } from './steps.ts';

/** A newcomer finds it above the lobby's guide. */
export function closeRealNameForm(player: Device): Promise<void> {
  return tapIn(player, 'Auth', 'btn_pass');
}

/** From the lobby, a newcomer through its guide. `game` is the game's key, such as "cchess". */
export async function enterHall(player: Device | Player, game: string, hall: string): Promise<void> {
  const guided = 'api' in player && player.api.player.guideState < 2;
  if (guided) await closeRealNameForm(player);
  await player.tap(`${guided ? 'guide_' : ''}btn_${game}`);
  await expect(player.screen(hall)).toBeAttached();
  await expect(player.screen('preloadUI')).not.toBeAttached();
}

/** Makes a game's step that takes a player, or one who is still arriving, into its hall. */
export function hallStep(game: string, hall: string) {
  return async <P extends Device>(arriving: P | Promise<P>): Promise<P> => {
    const player = await arriving;
    await enterHall(player, game, hall);
    return player;
  };
}

/** Taps an entry of a hall's more panel. */
export async function openFromMore(player: Device, hall: string, entry: string): Promise<void> {
  await tapIn(player, hall, 'btn_more');
  await player.tap(entry);
}

/** Keeps the page's random numbers in one half of their range, which fixes the lot that draws the colours. */
export function loadLot(player: Device, half: 'low' | 'high'): Promise<void> {
  return player.page.evaluate(
    (floor) => {
      Math.random = () => floor + (crypto.getRandomValues(new Uint32Array(1))[0] ?? 0) / 2 ** 33;
    },
    half === 'low' ? 0 : 0.5,
  );
}

/** Starts a game against the computer from a hall. */
export async function chooseLevel(player: Device, level: string, lot?: 'low' | 'high'): Promise<void> {
  if (lot) await loadLot(player, lot);
  await player.tap('btn_ai_fight');
  await player.tap(level);
}

/** The uppermost: screens beneath may have boards too. */
const boardWith = (player: Device, point: string) =>
  player.page.locator(`[role="img"]:has([data-points~="${point}"])`).last();

/** Where a named point lies, in pixels from its board's top left corner. */
export function placeOf(player: Device, point: string): Promise<Point> {
  return boardWith(player, point).evaluate((board, point) => {
    const slab = board.querySelector<SVGGElement>('[data-points]');
    const [rows = 0, cell = 0, left = 0, top = 0] = slab?.dataset.grid?.split(' ').map(Number) ?? [];
    const index = slab?.dataset.points?.split(' ').indexOf(point) ?? 0;
    const local = new DOMPoint(left + Math.floor(index / rows) * cell, top + (index % rows) * cell);
    const { x, y } = local.matrixTransform(slab?.getScreenCTM() ?? undefined);
    const box = board.getBoundingClientRect();
    return { x: x - box.x, y: y - box.y };
  }, point);
}

/** The same, in pixels of the window. */
export async function spotOf(player: Device, point: string): Promise<Point> {
  const [box, place] = await Promise.all([boardWith(player, point).boundingBox(), placeOf(player, point)]);
  return { x: (box?.x ?? 0) + place.x, y: (box?.y ?? 0) + place.y };
}

/** Taps the board's named points, one after another. */
export async function tapPoints(player: Device, ...points: string[]): Promise<void> {
  for (const point of points) await player.press(boardWith(player, point), await placeOf(player, point));
}

/** Waits until the board takes the player's move. */
export async function expectOwnTurn(player: Device): Promise<void> {
  await expect(player.control('img_board')).toHaveAttribute('data-can-move', 'true');
}

export async function expectStep(player: Device, step: number): Promise<void> {
  await expect(player.control('label_current_hand')).toHaveText(`第${step}手`);
}

export async function chooseFromMenu(player: Device, row: string): Promise<void> {
  await player.page.getByRole('navigation', { name: '对局操作' }).getByTestId('btn_more').click();
  await player.control('view_more').getByTestId(row).click();
}

export async function resign(player: Device): Promise<void> {
  await chooseFromMenu(player, 'btn_give_up');
  await tapIn(player, 'GoGiveUpBox', 'btn_agree');
}

/** `outcome` is the word on the result's plaque: 胜利, 和棋, 失败 or 无效. */
export async function expectResult(player: Device, outcome: string): Promise<void> {
  await expect(player.control('box_result')).toContainText(outcome);
}

/** Two players in a game's hall find each other. The one who moves first is answered first. */
export async function quickGame<P extends Device>(one: P, other: P, screen: string): Promise<[P, P]> {
  await Promise.all([one, other].map((player) => player.tap('btn_fast_fight')));
  for (const player of [one, other]) await expect(player.screen(screen)).toBeVisible();
  return byTurn(one, other);
}

/** The player who is to move, then the other. */
export async function byTurn<P extends Device>(one: P, other: P): Promise<[P, P]> {
  await expect(one.control('CircleLine')).toBeVisible();
  const movesFirst = await one.control('box_player_bottom').getByTestId('CircleLine').isVisible();
  return movesFirst ? [one, other] : [other, one];
}

/** Opens a game by its link, on a phone. */
export async function openGameLink(player: Device, kind: GameKind, gameId: string): Promise<void> {
  const route = encodeURIComponent(JSON.stringify({ t: 2, m: kind, n: gameId }));
  await player.page.evaluate((url) => window.phone.openLink(url), `pinglan://?param=${route}`);
}

/** On the keypad of a room's number. */
export async function typeCode(player: Device, digits: string): Promise<void> {
  for (const digit of digits) await player.tap(`btn_number${digit}`);
  await player.tap('btn_complete');
}
