import { expect, type Locator } from '@playwright/test';
import type { Device } from '../../../e2e/support/stage.ts';

interface Visit {
  screen: string;
  control: string;
  /** Opens the menu that holds the control. */
  menu?: string;
  /** Visited from this one before it is closed. */
  further?: readonly Visit[];
}

/** From the lobby, through screens with long lists, much art or a board. */
const TOUR: readonly Visit[] = [
  { screen: 'Friends', control: 'btn_friends', menu: 'btn_more' },
  { screen: 'HallNews', control: 'btn_news' },
  { screen: 'Activity', control: 'btn_activity', menu: 'btn_more' },
  { screen: 'HallGo', control: 'btn_go', further: [{ screen: 'GOWatchFight', control: 'btn_watch_fight' }] },
  {
    screen: 'HallCChess',
    control: 'btn_cchess',
    further: [
      { screen: 'CChessRank', control: 'btn_rank' },
      { screen: 'CChessWatchFight', control: 'btn_watch_fight' },
      { screen: 'CChessBoardHit', control: 'btn_board' },
    ],
  },
];

const CLOSING_MS = 300;

/** The control of the uppermost screen that has one of this name. */
const topControl = (player: Device, name: string) => player.control(name).last();

/** Presses the back key until nothing lies over the screen. */
export async function backTo(player: Device, screen: string, advance: (ms: number) => Promise<void>): Promise<void> {
  const top = () => player.page.locator('[data-screen]').last().getAttribute('data-screen');
  await expect(async () => {
    if ((await top()) !== screen) await player.page.keyboard.press('Escape');
    await advance(CLOSING_MS);
    expect(await top()).toBe(screen);
  }).toPass({ intervals: [0], timeout: 30_000 });
}

/** `open` makes the tap that opens each screen. */
export async function goOnTour(
  player: Device,
  advance: (ms: number) => Promise<void>,
  open: (screen: string, control: Locator) => Promise<void>,
): Promise<void> {
  const visit = async (from: string, visits: readonly Visit[] = []) => {
    for (const { screen, control, menu, further } of visits) {
      if (menu) await topControl(player, menu).click();
      await open(screen, topControl(player, control));
      await player.screen(screen).waitFor({ state: 'attached' });
      await visit(screen, further);
      await backTo(player, from, advance);
      if (menu && (await player.control(control).isVisible())) await topControl(player, 'btn_close').click();
    }
  };
  await visit('HallScene', TOUR);
}
