import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { Hono, type HonoRequest } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import type { ApiPath, ReplyAt } from '#protocol/reply-at.ts';
import { Sessions } from './accounts/sessions.ts';
import type { Context } from './context.ts';
import { Params } from './params.ts';
import type { Player } from './players/player.ts';
import { Players } from './players/players.ts';
import { envelopeOf, Refusal, refuse, type Success } from './reply.ts';

export interface OpenCall {
  /** The query and the body (form or JSON) together. */
  params: Params;
  header(name: string): string | undefined;
}

export interface Call extends OpenCall {
  /** The owner of the access token. */
  player: Player;
}

/** Returns the reply's `result` (or `ok(...)`), or throws a `Refusal`. */
export type Handler<C, Reply = unknown> = (call: C) => Answer<Reply> | Promise<Answer<Reply>>;
type Answer<Reply> = Reply | Success<Reply>;
export type UpgradeHandler = (request: IncomingMessage, socket: Duplex, head: Buffer) => void;

/** The default export of every <subject>/module.ts. */
export type ServerModule = (routes: Routes, ctx: Context) => void;

const BODY_LIMIT = 8 * 1024 * 1024;

/**
 * Paths are written as the client writes them, without a leading slash: "api/player/detail". The endpoint tables give
 * each path its reply type, so a wrong answer does not compile.
 */
export class Routes {
  /** For what is not an API call: files and pages. */
  readonly raw = new Hono();
  readonly upgrades = new Map<string, UpgradeHandler>();
  private readonly taken = new Set<string>();

  constructor(private readonly ctx: Context) {
    const tooLarge = envelopeOf(new Refusal('请求内容过大'));
    this.raw.use(bodyLimit({ maxSize: BODY_LIMIT, onError: (c) => c.json(tooLarge, 413, { Connection: 'close' }) }));
    this.raw.notFound((c) => {
      ctx.fault(`Unknown path: ${c.req.method} ${c.req.path}`);
      return c.json(envelopeOf(new Refusal('该功能暂未开放', 404)), 404);
    });
    this.raw.onError((error, c) => {
      if (error instanceof Refusal) return c.json(envelopeOf(error));
      // A caller that hung up half-way is no fault of ours.
      if (!c.req.raw.signal.aborted) ctx.fault(error);
      return c.json(envelopeOf(new Refusal('服务器开小差了，请稍后再试', 500)), 500);
    });
  }

  /** Needs a valid token and signature. */
  get<Path extends ApiPath>(path: Path, handler: Handler<Call, ReplyAt<Path>>): void {
    this.add('GET', path, (call) => handler(this.authenticate(call)));
  }

  /** Needs a valid token and signature. */
  post<Path extends ApiPath>(path: Path, handler: Handler<Call, ReplyAt<Path>>): void {
    this.add('POST', path, (call) => handler(this.authenticate(call)));
  }

  /** Answers before a login too. */
  openGet<Path extends ApiPath>(path: Path, handler: Handler<OpenCall, ReplyAt<Path>>): void {
    this.add('GET', path, (call) => handler(this.checkOpen(call)));
  }

  /** Answers before a login too. */
  openPost<Path extends ApiPath>(path: Path, handler: Handler<OpenCall, ReplyAt<Path>>): void {
    this.add('POST', path, (call) => handler(this.checkOpen(call)));
  }

  /** Checks nothing: for calls that are signed in a way of their own, or not at all. */
  unsigned(method: 'GET' | 'POST', path: string, handler: Handler<OpenCall>): void {
    this.add(method, path, handler);
  }

  /** A test control, at POST /local/control/<name>. It exists only when the server was started with controls. */
  control(name: string, handler: (params: Params) => unknown): void {
    if (this.ctx.options.testControls) this.add('POST', `local/control/${name}`, ({ params }) => handler(params));
  }

  /** Takes the websocket connections made to a path. */
  upgrade(path: string, handler: UpgradeHandler): void {
    this.upgrades.set(rooted(path), handler);
  }

  private add(method: string, path: string, handler: Handler<OpenCall>): void {
    const route = `${method} ${rooted(path)}`;
    if (this.taken.has(route)) throw new Error(`Two modules answer ${route}`);
    this.taken.add(route);
    this.raw.on(method, rooted(path), async (c) => {
      const answer = await handler({ params: await readParams(c.req), header: (name) => c.req.header(name) });
      return c.json(envelopeOf(answer));
    });
  }

  private authenticate(call: OpenCall): Call {
    const playerId = this.ctx.service(Sessions).authenticate(call.header);
    return { ...call, player: this.ctx.service(Players).get(playerId) };
  }

  private checkOpen(call: OpenCall): OpenCall {
    this.ctx.service(Sessions).checkOpenSignature(call.header);
    return call;
  }
}

function rooted(path: string): string {
  return path.startsWith('/') ? path : `/${path}`;
}

/** Goes by the body itself: some calls send a form under the JSON content type. */
async function readParams(request: HonoRequest): Promise<Params> {
  const body = request.method === 'POST' ? await request.text() : '';
  const fields = /^\s*[{[]/.test(body) ? parseJson(body) : Object.fromEntries(new URLSearchParams(body));
  return new Params({ ...request.query(), ...fields, ...request.param() });
}

function parseJson(text: string): object {
  try {
    return JSON.parse(text);
  } catch {
    return refuse('请求格式错误');
  }
}
