import type { Browser, BrowserContext, Locator, Page } from '@playwright/test';
import type { Point } from '#engine/stage.ts';
import type { Harness } from '#server/testing/harness.ts';
import { recordGlimpses } from './glimpses.ts';
import { installMovableTime } from './page-time.ts';
import { Problems } from './problems.ts';

/** Well under the heartbeat's period, so that neither side thinks the other gone. */
const STEP = 900;

export interface PhoneOptions {
  os?: 'android' | 'ios';
  version?: string;
  channel?: string;
}

export interface DeviceOptions {
  /** Runs the app inside the simulated shell. */
  phone?: PhoneOptions;
  /** Opens this screen over the lobby, as the gallery does. */
  sample?: string;
  /** Further keys of the address. */
  query?: Record<string, string>;
  /** What local storage holds before the first start. */
  storage?: Record<string, string>;
  viewport?: { width: number; height: number };
  /** The app's timers move only by `advance`: for what would be gone before a slow machine has looked at it. */
  stillClock?: boolean;
  /** Runs before the page is opened: the place for `page.route` and listeners. */
  prepare?: (page: Page) => unknown;
}

/** One browser context with the app open in it. */
export class Device {
  constructor(readonly page: Page) {}

  /** An open screen, by its name in the registry. */
  screen(name: string): Locator {
    return this.page.locator(`[data-screen="${name}"]`);
  }

  /** A control, by its `data-name`. */
  control(name: string): Locator {
    return this.page.getByTestId(name);
  }

  text(text: string | RegExp): Locator {
    return this.page.getByText(text);
  }

  tap(name: string): Promise<void> {
    return this.press(this.control(name));
  }

  /** At its middle, or at a position in pixels from its top left corner. */
  press(control: Locator, position?: Point): Promise<void> {
    return control.click({ position });
  }

  /** Until the server has answered all that the page has asked: before a reload, or an act on the server's side. */
  settle(): Promise<void> {
    return this.page.evaluate(() => settlePage());
  }
}

/** The devices of one journey and the time that they share with its server. */
export class Stage {
  readonly problems = new Problems();
  readonly pages: Page[] = [];
  private readonly contexts: BrowserContext[] = [];
  private readonly skew: number;
  private lead = 0;

  constructor(
    private readonly browser: Browser,
    private readonly server: Harness,
    private readonly glimpses = true,
  ) {
    this.skew = server.ctx.clock.now() - Date.now();
  }

  async open({
    phone,
    sample,
    query,
    storage = {},
    viewport,
    stillClock = false,
    prepare,
  }: DeviceOptions): Promise<Page> {
    const localStorage = Object.entries(storage).map(([name, value]) => ({ name, value }));
    const context = await this.browser.newContext({
      baseURL: this.server.url,
      ...(viewport && { viewport }),
      ...(process.env.SHOTS && { deviceScaleFactor: 2 }),
    });
    this.contexts.push(context);
    await context.addInitScript(fillStorageOnce, localStorage);
    // Journeys look for requests among the timings, of which a browser keeps only 250.
    await context.addInitScript(() => performance.setResourceTimingBufferSize(5000));
    await context.addInitScript(installMovableTime, { skew: this.skew, initialLead: this.lead, still: stillClock });
    const page = await context.newPage();
    this.pages.push(page);
    this.problems.watch(page);
    if (this.glimpses) await recordGlimpses(page);
    // Each line would be handed to the driver, which takes the page ten times as long as a player's.
    else await page.addInitScript(() => Object.assign(console, { log: () => {} }));
    await prepare?.(page);
    const shell = phone && { os: 'android', version: '3.0.12', channel: 'pinglan', ...phone };
    const search = new URLSearchParams({ ...shell, ...(sample && { screen: sample }), ...query });
    await page.goto(`/${phone ? 'phone.html' : sample ? 'gallery.html' : ''}${search.size > 0 ? `?${search}` : ''}`);
    return page;
  }

  async advance(ms: number): Promise<void> {
    for (let left = ms; left > 0; left -= STEP) {
      const step = Math.min(left, STEP);
      this.lead += step;
      this.server.advance(step);
      await Promise.all(this.pages.filter((page) => !page.isClosed()).map((page) => this.catchUp(page)));
    }
  }

  async close(): Promise<void> {
    await Promise.all(this.contexts.map((context) => context.close()));
  }

  private async catchUp(page: Page): Promise<void> {
    try {
      await page.evaluate((lead) => globalThis.advancePageTo?.(lead), this.lead);
    } catch (error) {
      // A page that reloads meanwhile starts at the new time.
      if (!String(error).includes('context was destroyed')) throw error;
    }
  }
}

/** Runs in the page. Playwright's own way to fill storage costs a further page load. */
function fillStorageOnce(items: { name: string; value: string }[]): void {
  if (!location.protocol.startsWith('http') || window !== top || opener || sessionStorage.getItem('filled')) return;
  sessionStorage.setItem('filled', 'yes');
  for (const { name, value } of items) localStorage.setItem(name, value);
  if (new URLSearchParams(location.search).get('os') !== 'ios') return;
  // On iOS the app keeps the native scope, the refresh token with it, in the shell's item store.
  const opening = indexedDB.open('phone-keychain');
  opening.onupgradeneeded = () => {
    const store = opening.result.createObjectStore('items');
    for (const { name, value } of items) store.put(value, name);
  };
}
