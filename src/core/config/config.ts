/*
 * Loads the table of server lines, keeps track of the chosen one and derives the API, socket and
 * share addresses from it. Each address getter goes through `urlcfg`, which settles the line on
 * first use and replaces one that the table lacks. The choice is kept in storage, and setting it
 * also updates the game socket's address. `loadCfg` has to finish, and `DEnv.build` has to be set,
 * before the addresses are read for a deployed build. Below the lines, the secrets and the test
 * login code are looked up from the local server's script or the build settings.
 */
import { loader } from '#engine/loader.ts';
import { observable } from '#engine/observable.ts';
import type { DeploymentSecrets } from '#protocol/deployment.ts';
import { corePorts } from '../ports.ts';
import { DCache } from '../storage/cache.ts';
import { isRecord } from '../util/objects.ts';
import { Build, DEnv, IS_LOCAL_BUILD } from './build.ts';

type EndpointKind = 'api' | 'share' | 'websocket' | 'teachapi' | 'teachWss' | 'testApi';
export type ServerLine = Readonly<Partial<Record<EndpointKind, string>>>;
type LinkPart = string | number;

const SELECTED_SERVER = 'selectedServer';

function buildSetting(name: string): string {
  return import.meta.env[name] ?? '';
}

function ownOriginLine(): ServerLine {
  const origin = globalThis.location?.origin ?? '';
  const http = `${origin}/`;
  // Also turns `https` into `wss`, as only the leading `http` is replaced. The socket address has
  // no trailing slash because `chatSocket` adds `/chat`.
  const socket = origin.replace(/^http/, 'ws');
  return { api: http, share: http, websocket: socket, teachapi: http, teachWss: socket, testApi: http };
}

/** In the line table a value is an address, or "$" and the name of the build setting that holds it. */
function readLine(entry: unknown): ServerLine {
  const endpoints = Object.entries(isRecord(entry) ? entry : {}).map(([kind, value]) => {
    const text = String(value);
    return [kind, text.startsWith('$') ? buildSetting(text.slice(1)) : text];
  });
  return Object.fromEntries(endpoints);
}

function isLineName(name: string): boolean {
  // The text `undefined` can come out of storage as if it were a name, so it counts as no choice.
  return name !== '' && name !== 'undefined';
}

function chatSocket(host: string | undefined): string {
  // A missing host stays empty, so callers do not get a bare `/chat`.
  return host ? `${host}/chat` : '';
}

/** The server lines and the share links. An endpoint that is not known is the empty text. */
export class D_NetCfg {
  readonly cfgPath = 'cfg/cfg.json';
  /**
   * Kept in table order, because `urlcfg` falls back to the first name.
   */
  @observable cfgNames: readonly string[] = [];
  @observable private chosen = '';
  private lines = new Map<string, ServerLine>();

  constructor(private readonly atOwnOrigin = IS_LOCAL_BUILD) {}

  /** Rejects when the table cannot be loaded or holds no line. */
  async loadCfg(): Promise<void> {
    const file: unknown = await loader.json(this.cfgPath);
    const entries = Object.entries(isRecord(file) && isRecord(file.url) ? file.url : {});
    // An empty table is treated like a failed load, so start-up offers a retry instead of going on
    // without servers.
    if (entries.length === 0) throw new Error(`${this.cfgPath} holds no server line`);
    this.lines = new Map(entries.map(([name, entry]) => [name, readLine(entry)]));
    this.cfgNames = [...this.lines.keys()];
  }

  /** The line of this build kind, whatever the picker has chosen. The update check always asks there. */
  get buildLine(): string {
    if (DEnv.build === Build.RELEASE) return 'release';
    // `dev` also serves the local build and a build kind that is not known.
    return DEnv.build === Build.DEBUGTEST ? 'devtest' : 'dev';
  }

  setLine(): void {
    // A release build does not even read the stored name, so a choice left by another build kind
    // has no effect.
    const stored = DEnv.build === Build.RELEASE ? '' : DCache.getGlobalDataByString(SELECTED_SERVER);
    this.chosen = isLineName(stored) ? stored : this.buildLine;
  }

  isLineExist(): boolean {
    return isLineName(this.chosen);
  }

  get line(): string {
    // The first read fixes the choice. If it came before the build kind is known, `dev` or the
    // stored name would stick, even in a release build.
    if (!this.isLineExist()) this.setLine();
    return this.chosen;
  }

  set line(name: string) {
    // Assigned before `appStart`, which reads the line back through `ws`.
    this.chosen = name;
    DCache.setGlobalDataByString(SELECTED_SERVER, name);
    this.appStart();
  }

  /** Sends the game socket's next connection to the chosen line. */
  appStart(): void {
    corePorts.setSocketUrl(this.ws);
  }

  endpointsOf(line: string): ServerLine {
    // At the page's own origin the name does not matter; otherwise an unknown name gives no
    // endpoints.
    return this.atOwnOrigin ? ownOriginLine() : (this.lines.get(line) ?? {});
  }

  get urlcfg(): ServerLine {
    const [first] = this.cfgNames;
    // No names means that the table is not loaded yet, so no line is chosen or stored at this
    // point.
    if (first === undefined) return this.endpointsOf('');
    // Goes through the setter, so merely reading an address can write to storage and redirect the
    // socket. The nested read ends there, because `first` is in the table.
    if (!this.lines.has(this.line)) this.line = first;
    return this.endpointsOf(this.line);
  }

  get api(): string {
    return this.urlcfg.api ?? '';
  }

  get teachApi(): string {
    return this.urlcfg.teachapi ?? '';
  }

  get testApi(): string {
    return this.urlcfg.testApi ?? '';
  }

  get share(): string {
    return this.urlcfg.share ?? '';
  }

  get ws(): string {
    return chatSocket(this.urlcfg.websocket);
  }

  get teachWSS(): string {
    return chatSocket(this.urlcfg.teachWss);
  }

  get_Url_Share_InviteGame(gameId: LinkPart, kind: number, roomCode?: LinkPart): string {
    // An empty or zero room code leaves the query out.
    return this.pageLink('game', gameId, kind) + (roomCode ? `?roomId=${encodeURIComponent(roomCode)}` : '');
  }

  get_Url_Ele_InviteGame(title: string, gameId: LinkPart, gameType: LinkPart): string {
    return this.appLink('game', { title, game_id: gameId, game_type: gameType });
  }

  get_Url_Share_AddFriend(playerId: LinkPart): string {
    return this.pageLink('friend', playerId);
  }

  get_Url_Share_Club_InviteGame(
    name: string,
    gameType: LinkPart,
    tableSerial: LinkPart,
    roomId: LinkPart,
    roomName: string,
    otherDirection: LinkPart,
  ): string {
    return this.appLink('chessClubShare', { name, gameType, tableSerial, roomId, roomName, otherDirection });
  }

  get_Url_Share_EndGame(code: LinkPart, playerId: LinkPart, kind: number, d: LinkPart = 1): string {
    // `d` is written even when the caller omits it, so the path has the same number of segments
    // either way.
    return this.pageLink('end_game', code, playerId, kind, d);
  }

  getSudokuEndGameShareUrl(code: LinkPart, playerId: LinkPart, type: LinkPart): string {
    return this.appLink('checkpoint', { player_id: playerId, code, type });
  }

  getRouletteShareUrl(playerId: LinkPart): string {
    return this.appLink('rotaryDraw', { player_id: playerId });
  }

  get_Url_Share_Competition(first: LinkPart, second: LinkPart): string {
    return this.pageLink('competition', first, second);
  }

  get_Url_Share_News(id: LinkPart): string {
    return this.pageLink('news', id);
  }

  get_Url_Share_Live(first: LinkPart, second: LinkPart): string {
    return this.pageLink('live', first, second);
  }

  get_Url_Share_Chessbook(first: LinkPart, second: LinkPart): string {
    return this.get_Url_Share_Live(first, second);
  }

  get_Url_Share_Invite(first: LinkPart, second: LinkPart): string {
    return this.pageLink('invite', first, second);
  }

  private pageLink(...segments: LinkPart[]): string {
    return `${this.share}${segments.join('/')}.html`;
  }

  private appLink(page: string, query: Record<string, LinkPart>): string {
    // Values are encoded so that a title such as `A&B` becomes `A%26B` and does not start a new
    // parameter.
    const pairs = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
    return `${this.share}app_h5/${page}?${pairs.join('&')}`;
  }
}

export const DNetCfg = new D_NetCfg();

function secret(field: keyof DeploymentSecrets, setting: string): string {
  // The local script's value counts only in a local build. If it is missing or empty, the build
  // setting is used.
  return (IS_LOCAL_BUILD && globalThis.PINGLAN_LOCAL?.[field]) || buildSetting(setting);
}

/** Read on use, so that it does not matter whether the local server's script or this module runs first. */
export const DSecret: Readonly<DeploymentSecrets> = {
  get aesKey() {
    return secret('aesKey', 'VITE_PSW_AES_KEY');
  },
  get aesIv() {
    return secret('aesIv', 'VITE_AES_IV');
  },
  get aesSec() {
    return secret('aesSec', 'VITE_AES_SEC');
  },
  get initSec() {
    return secret('initSec', 'VITE_INIT_SEC');
  },
  get rsaPubKey() {
    return secret('rsaPubKey', 'VITE_RSA_PUBLIC_KEY');
  },
  get KORVEN_APP_ID() {
    return secret('KORVEN_APP_ID', 'VITE_APP_ID');
  },
  get AppSignature() {
    return secret('AppSignature', 'VITE_APP_SIGNATURE');
  },
  get privateKey() {
    return secret('privateKey', 'VITE_SUDOKU_ANSWER_KEY');
  },
};

/** The code of the test login. A build for players has none. */
export function getTestLoginCode(): string | undefined {
  if (DEnv.build === Build.RELEASE) return undefined;
  // The last `||` turns an empty setting into undefined, so callers have one value to test for.
  return (
    (IS_LOCAL_BUILD && globalThis.PINGLAN_LOCAL?.testLoginCode) || buildSetting('VITE_TEST_LOGIN_CODE') || undefined
  );
}
