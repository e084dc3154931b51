import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished, vi } from 'vitest';
import { DNetCfg } from '#core/config/config.ts';
import { Logger } from '#core/log/log.ts';
import { audio } from '#core/sound/audio.ts';
import { DCache } from '#core/storage/cache.ts';
import { forgetServerTime } from '#core/time/time.ts';
import { loader } from '#engine/loader.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { credentials } from '#net/session/credentials.ts';
import { LoginMgr } from '#net/session/login.ts';
import { CSocket } from '#net/socket/socket.ts';
import { enterRoom } from '#play/model/room.ts';
import { HttpCode } from '#protocol/http.ts';
import { type GameKind, RoomType } from '#protocol/kinds.ts';
import type { Context } from '#server/context.ts';
import { HOUSE_ENV } from '#server/game/chance.ts';
import { Games } from '#server/game/games.ts';
import type { PlayerFields } from '#server/players/players.ts';
import { Secrets } from '#server/secrets.ts';
import { Hub } from '#server/socket/hub.ts';
import type { PlayerCaller } from '#server/testing/caller.ts';
import { Harness } from '#server/testing/harness.ts';
import { uiloading } from '#ui/busy-lock.ts';
import type { ScreenName } from '#ui/registry.ts';
import { mountStage } from '#ui/root.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { lifecycle } from '../../src/app/lifecycle.ts';
import { fillPorts } from '../../src/app/ports.ts';
import '../../src/app/screens.ts';
import '../../src/app/second-stage.ts';
import '#features/login/screens.ts';
import { LATENCY_MS, Line } from './line.ts';
import { InProcessWorker, thinkingClock } from './opponents.ts';
import { Rival } from './rival.ts';

const turn = setImmediate;
/** Nothing is laid out here: every element fills the window. */
const WINDOW = new DOMRect(0, 0, 750, 1334);
const root = document.body.appendChild(document.createElement('div'));
fillPorts();
mountStage(root);

/**
 * The whole app and the whole local server in one process, on one fake time, with a line between them that can fail.
 * There is one player with an app, `me`; the others (`rival()`) speak the protocol without one. Time stands still but
 * for `pass` and the calls that say so.
 */
export class World {
  readonly line: Line;
  /** What has been said in toasts, oldest first. */
  readonly toasts: string[] = [];
  /** The paths of requests that the server has carried out without the app's hearing of it. */
  readonly unheard: string[] = [];
  private underWay = 0;
  /** A session of its own: its renewals void the token that `me` calls with. */
  private readonly tokens = this.server.loginAs(this.me.playerId).tokens;

  private constructor(
    readonly server: Harness,
    readonly me: PlayerCaller,
  ) {
    this.line = new Line(() => server.service(Hub));
  }

  /** Opens a world for the running test, with the player in the lobby. One `onDisk` outlasts a restart of its server. */
  static async open(fields: PlayerFields = {}, { onDisk = false } = {}): Promise<World> {
    const dataDir = onDisk ? mkdtempSync(join(tmpdir(), 'pinglan-')) : undefined;
    if (dataDir) onTestFinished(() => rmSync(dataDir, { recursive: true }));
    const server = await Harness.start({ manualClock: true, dataDir });
    const world = new World(server, server.login({ nickName: '我', ...fields }));
    await server.control('game/house', { joins: false });
    server.service(Hub).awaitHeartbeats();
    world.replacePlatform();
    onTestFinished(() => world.close());
    await DCache.initialize();
    await world.enter();
    return world;
  }

  service<T>(Class: new (ctx: Context) => T): T {
    return this.server.service(Class);
  }

  /** Time goes by on both sides. */
  async pass(ms: number): Promise<void> {
    for (let left = ms; left > 0; left -= LATENCY_MS) {
      const step = Math.min(LATENCY_MS, left);
      this.server.advance(step);
      await vi.advanceTimersByTimeAsync(step);
      while (this.underWay > 0) await new Promise((resolve) => turn(resolve));
    }
  }

  /** Waits for something that has to come. */
  async until(condition: () => unknown, limitMs = 30_000): Promise<void> {
    for (let passed = 0; !condition(); passed += LATENCY_MS) {
      if (passed > limitMs) throw new Error(`Nothing after ${limitMs} ms: ${condition}\n${this.describe()}`);
      await this.pass(LATENCY_MS);
    }
  }

  /** Another player, online. */
  rival(kind: GameKind, fields: PlayerFields = {}): Promise<Rival> {
    return Rival.enter(this.server, kind, fields);
  }

  /** The player's running game on the server. */
  get game() {
    return this.service(Games).playing(this.me.playerId);
  }

  /** The open screens from the lowest to the topmost; toasts are none. */
  get screens(): ScreenName[] {
    return uicenter.open.filter(({ name }) => name !== 'UICommonWaitBox').map(({ name }) => name);
  }

  /** The topmost screen, if nothing keeps a finger from it. */
  private get reach(): Element | null {
    if (uiloading.locked || root.querySelector('[data-screen="UICommonWaitBox"] [aria-label="加载中"]')) return null;
    return root.querySelector(`[data-screen="${this.screens.at(-1)}"]`);
  }

  /** What a finger could reach. */
  get controls(): HTMLElement[] {
    return [...(this.reach?.querySelectorAll<HTMLElement>('[data-name]') ?? [])].filter(
      (control) => !control.closest(':disabled, [inert]'),
    );
  }

  private get boards(): SVGElement[] {
    return [...(this.reach?.querySelectorAll<SVGElement>('[data-points]') ?? [])];
  }

  /** Taps the last such control within reach. False if there is none. */
  async tap(name: string, text = ''): Promise<boolean> {
    const control = this.controls.findLast(
      ({ dataset, textContent }) => dataset.name === name && textContent?.includes(text),
    );
    if (control) await this.press(control);
    return control !== undefined;
  }

  /** Taps one control after the other, each a moment after it has come within reach. */
  async tapThrough(...names: string[]): Promise<void> {
    for (const name of names) {
      await this.until(() => this.controls.some(({ dataset }) => dataset.name === name));
      await this.pass(500);
      if (!(await this.tap(name))) throw new Error(`${name} has gone again\n${this.describe()}`);
    }
  }

  async press(control: Element): Promise<void> {
    touch(control, { clientX: 0, clientY: 0 });
    if (control instanceof HTMLElement) control.click();
    await vi.advanceTimersByTimeAsync(0);
  }

  /** Writes into a field within reach. */
  async write(name: string, text: string): Promise<void> {
    const field = this.controls.find(({ dataset }) => dataset.name === name);
    if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement))
      throw new Error(`No field ${name}`);
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await vi.advanceTimersByTimeAsync(0);
  }

  /** What stands in a field. */
  read(name: string): string | undefined {
    return root.querySelector<HTMLInputElement | HTMLTextAreaElement>(`[data-name="${name}"]`)?.value;
  }

  /** Taps points of the uppermost board by their names. False if there is no such board within reach. */
  async tapPoints(...names: readonly string[]): Promise<boolean> {
    for (const name of names) {
      const slab = this.boards.findLast(({ dataset }) => dataset.points?.split(' ').includes(name));
      const surface = slab?.closest('[role="img"]');
      if (!slab || !surface) return false;
      const [rows = 1, cell = 0, left = 0, top = 0] = slab.dataset.grid?.split(' ').map(Number) ?? [];
      const [, , across = 1, down = 1] = slab.closest('svg')?.getAttribute('viewBox')?.split(' ').map(Number) ?? [];
      const index = slab.dataset.points?.split(' ').indexOf(name) ?? 0;
      const scale = Math.min(WINDOW.width / across, WINDOW.height / down);
      const at = {
        clientX: (left + Math.floor(index / rows) * cell - across / 2) * scale + WINDOW.width / 2,
        clientY: (top + (index % rows) * cell - down / 2) * scale + WINDOW.height / 2,
      };
      touch(surface, at);
      await vi.advanceTimersByTimeAsync(0);
    }
    return true;
  }

  /** The phone's back key. */
  async back(): Promise<void> {
    uicenter.popUIByStep();
    await vi.advanceTimersByTimeAsync(0);
  }

  /** The text of an open screen. */
  text(screen: ScreenName): string {
    return root.querySelector(`[data-screen="${screen}"]`)?.textContent ?? '';
  }

  /** The app is closed at once, as by a crash, and opened again by its stored login. */
  async reload(): Promise<void> {
    this.stopApp();
    // A new start knows of no room.
    enterRoom(RoomType.UNKNOW, { rule: undefined, joinRule: undefined, matchInfo: undefined });
    await this.enter();
  }

  /** The server is gone for so long, and comes back with what it has stored. */
  async restartServer(downMs: number): Promise<void> {
    this.line.cut();
    let isUp = false;
    const restarted = this.server.restart().finally(() => {
      isUp = true;
    });
    while (!isUp) {
      await vi.advanceTimersByTimeAsync(0);
      await new Promise((resolve) => turn(resolve));
    }
    await restarted;
    this.service(Hub).awaitHeartbeats();
    await this.pass(downMs);
    this.line.restore();
  }

  /** The phone sleeps: time goes by without the app, whose connection dies. */
  async sleep(ms: number): Promise<void> {
    lifecycle.appDidEnterBackground();
    await this.pass(LATENCY_MS);
    this.line.deaden();
    this.server.advance(ms);
    vi.setSystemTime(Date.now() + ms);
    lifecycle.appWillEnterForeground();
  }

  describe(): string {
    const game = this.game ? `, in game ${this.game.id}` : '';
    return `${this.screens.join(' > ')}${game}; said ${this.toasts.slice(-3).join(' / ') || 'nothing'}`;
  }

  private async enter(): Promise<void> {
    const { access_token, refresh_token, salt } = this.tokens;
    credentials.adopt(access_token, refresh_token, salt);
    const entered = LoginMgr.autoLogin();
    await this.until(() => uicenter.checkShowUI('HallScene') && !CSocket.checkLoginOff());
    await entered;
  }

  private stopApp(): void {
    this.line.restore();
    CSocket.forceClose();
    uicenter.removeShowUI([]);
    LoginMgr.exitSucc();
    uicenter.removeShowUI([]);
  }

  private replacePlatform(): void {
    const { server, line, toasts } = this;
    vi.useFakeTimers();
    forgetServerTime();
    vi.setSystemTime(server.ctx.clock.now());
    vi.stubGlobal('PINGLAN_LOCAL', server.service(Secrets).shared);
    vi.stubGlobal('WebSocket', line.socketClass());
    vi.stubGlobal('fetch', this.fetch);
    vi.stubGlobal('Worker', InProcessWorker);
    vi.spyOn(HOUSE_ENV, 'now').mockImplementation(thinkingClock());
    vi.stubGlobal('open', this.openWindow);
    vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(WINDOW);
    // A download would lead this page away.
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
    vi.spyOn(loader, 'picture').mockResolvedValue(undefined);
    vi.spyOn(loader, 'font').mockResolvedValue(undefined);
    vi.spyOn(calculate, 'sendApiEvent').mockReturnValue();
    vi.spyOn(calculate, 'sendEvent').mockReturnValue();
    vi.spyOn(audio, 'playPiece').mockReturnValue();
    for (const level of ['debug', 'info', 'warn', 'error'] as const) vi.spyOn(Logger, level).mockReturnValue(undefined);
    const { createWaitBox } = uicenter;
    vi.spyOn(uicenter, 'createWaitBox').mockImplementation(function (this: typeof uicenter, text, ...rest) {
      toasts.push(text);
      createWaitBox.call(this, text, ...rest);
    });
    DNetCfg.appStart();
  }

  private async close(): Promise<void> {
    this.stopApp();
    await this.pass(LATENCY_MS * 3);
    DCache.clear();
    credentials.apiSalt = undefined;
    vi.useRealTimers();
    // They would keep all that was ever logged.
    vi.clearAllMocks();
    const { faults } = this.server.ctx;
    await this.server.close();
    if (faults.length) throw new Error(`The server met ${faults.length} faults, first: ${faults[0]}`);
  }

  /** An article or a legal page gets a window of its own, of which only the address matters here. */
  private readonly openWindow = (address: string): null => {
    if (new URL(address).origin === location.origin) void this.fetch(address).catch(() => {});
    return null;
  };

  private readonly fetch = async (address: string, init: RequestInit = {}): Promise<Response> => {
    const { pathname, search } = new URL(address, location.href);
    const path = pathname.slice(1);
    const file = `public/${path}`;
    if (existsSync(file)) return new Response(readFileSync(file));
    // To letter a drawing takes real time, of which there is none here.
    if (path.endsWith('.svg')) return new Response('<svg/>', { headers: { 'Content-Type': 'image/svg+xml' } });
    const { line } = this;
    const fate = line.fateOf(path, init.method);
    line.requested.push(path);
    const sentAt = Date.now();
    await later(LATENCY_MS + line.delay());
    if (line.isSilent) return hanging;
    if (!line.up || fate === 'lost') throw new TypeError('The line is down');
    this.underWay++;
    const reply = await this.server.routes.raw.request(pathname + search, init);
    const text = await reply.text();
    this.underWay--;
    await later(sentAt + 2 * LATENCY_MS + line.delay() + (typeof fate === 'number' ? fate : 0) - Date.now());
    if (!line.up || fate === 'answer lost') {
      if (init.method === 'POST' && JSON.parse(text).code === HttpCode.ok) this.unheard.push(path);
      if (line.isSilent) return hanging;
      throw new TypeError('The line is down');
    }
    return new Response(text, { status: reply.status, headers: reply.headers });
  };
}

/** What a button says, to the eye or to a screen reader. */
export const labelOf = (control: Element): string =>
  `${control.getAttribute('aria-label') ?? ''} ${control.textContent}`;

const MOUSE = { pointerId: 1, pointerType: 'mouse', isPrimary: true, button: 0, bubbles: true };

function touch(element: Element, at: { clientX: number; clientY: number }): void {
  for (const type of ['pointerdown', 'pointerup']) {
    element.dispatchEvent(new PointerEvent(type, { ...at, ...MOUSE }));
  }
}

const hanging = new Promise<never>(() => {});

const later = (ms: number) => new Promise((resolve) => setTimeout(resolve, Math.max(0, ms)));
