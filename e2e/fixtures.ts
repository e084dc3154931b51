import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test as base, expect, type Page } from '@playwright/test';
import { seededRandom } from '#rules/opponent.ts';
import type { PlayerFields } from '#server/players/players.ts';
import { Hub } from '#server/socket/hub.ts';
import type { PlayerCaller } from '#server/testing/caller.ts';
import { Harness } from '#server/testing/harness.ts';
import { APP_DIR } from './support/app-dir.ts';
import { filesElsewhere } from './support/files-elsewhere.ts';
import { Device, type DeviceOptions, Stage } from './support/stage.ts';

export { Device, expect };

export interface PlayerOptions extends DeviceOptions {
  /** Fields of the new player's record: a nickname, a balance, `guideState: 0` for a newcomer. */
  record?: PlayerFields;
  /** Logs in as a player who exists, instead of a new one. */
  playerId?: string;
  /** The screen to wait for, where the login does not lead to the lobby. */
  landing?: string;
}

export class Player extends Device {
  constructor(
    page: Page,
    /** Calls the server as this player, past the page. */
    readonly api: PlayerCaller,
  ) {
    super(page);
  }

  get playerId(): string {
    return this.api.playerId;
  }

  get nickName(): string {
    return this.api.player.nickName;
  }
}

interface Fixtures {
  /** `test.use({ onDisk: true })` gives the server a data file, so that it remembers over `server.restart()`. */
  onDisk: boolean;
  /** Off for the bench, whose pages must do no work but the app's. */
  glimpses: boolean;
  server: Harness;
  stage: Stage;
  /** The app on a device that has never run it. */
  newDevice(options?: DeviceOptions): Promise<Device>;
  /** A player who is logged in, socket included, and stands in the lobby. */
  newPlayer(options?: PlayerOptions): Promise<Player>;
  /** Moves the time of the server and of every page together. */
  advance(ms: number): Promise<void>;
  /** Lets a journey provoke an error, a failed asset or a server fault that matches. */
  allowProblem(pattern: RegExp): void;
  /** Saves `$SHOTS/<name>.png`, of the first device unless another is given. Does nothing without `SHOTS`. */
  shot(name: string, device?: Device): Promise<void>;
}

/** For a device whose owner has accepted the privacy agreement. */
export const CONSENTED = { isAgreePrivacyPolicy: 'yes' };

/** A busy machine may take long to bring several players in. Only one who never arrives reaches this. */
const ARRIVAL = { timeout: 120_000 };

export async function openPlayer(
  stage: Stage,
  server: Harness,
  { record, playerId, landing = 'HallScene', ...options }: PlayerOptions = {},
): Promise<Player> {
  const api = playerId ? server.loginAs(playerId) : server.login(record);
  const storage = {
    ...CONSENTED,
    // A session of its own: the page's first renewal would void the token that `api` calls with.
    refreshToken: server.loginAs(api.playerId).tokens.refresh_token,
    // What the lobby asks only at a first visit.
    NOTIFY_GET_TIPS: 'true',
    ...options.storage,
  };
  let online = false;
  server.service(Hub).onLogin((id) => {
    online ||= id === api.playerId;
  });
  const player = new Player(await stage.open({ ...options, storage }), api);
  // Checked at every frame: a locator looks again ever more slowly, which would cost each player half a second.
  await player.page.waitForFunction(
    (name) => {
      const isOpen = (screen: string) => document.querySelector(`[data-screen="${screen}"]`);
      return isOpen(name) && !isOpen('LoadScene');
    },
    landing,
    ARRIVAL,
  );
  await expect.poll(() => online, { ...ARRIVAL, message: 'the socket logs in', intervals: [25] }).toBe(true);
  // The lobby asks a moment after it opens; a game that the journey began before that would be offered for resuming.
  if (landing === 'HallScene' && !options.stillClock) {
    await player.page.waitForFunction(
      () => performance.getEntriesByType('resource').some(({ name }) => name.includes('api/game/getGaming')),
      undefined,
      ARRIVAL,
    );
    await player.settle();
  }
  return player;
}

export const test = base.extend<Fixtures>({
  onDisk: [false, { option: true }],
  glimpses: [true, { option: true }],

  server: async ({ onDisk }, use) => {
    // The server draws its colours, puzzles and house moves from it.
    Math.random = seededRandom(1);
    const dataDir = onDisk ? mkdtempSync(join(tmpdir(), 'pinglan-')) : undefined;
    const server = await Harness.start({ appDir: APP_DIR, dataDir, around: filesElsewhere });
    // The pages' check every five seconds would mend what a broken handler has left undone.
    await server.control('game/checks', { bringNews: false });
    await use(server);
    await server.close();
    if (dataDir) rmSync(dataDir, { recursive: true });
  },

  stage: async ({ browser, server, glimpses }, use) => {
    const stage = new Stage(browser, server, glimpses);
    await use(stage);
    const problems = stage.problems.unexpected(server.ctx.faults);
    await stage.close();
    expect(problems, 'errors, failed assets and server faults').toEqual([]);
  },

  newDevice: ({ stage }, use) => use(async (options = {}) => new Device(await stage.open(options))),

  newPlayer: ({ stage, server }, use) => use((options) => openPlayer(stage, server, options)),

  advance: ({ stage }, use) => use((ms) => stage.advance(ms)),

  allowProblem: ({ stage }, use) => use((pattern) => stage.problems.allow(pattern)),

  shot: ({ stage }, use) =>
    use(async (name, device) => {
      const folder = process.env.SHOTS;
      const page = device?.page ?? stage.pages[0];
      if (folder) await page?.screenshot({ path: join(folder, `${name}.png`), animations: 'disabled' });
    }),
});
