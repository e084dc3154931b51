import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { Hono, type HonoRequest } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import type { ApiPath, ReplyAt } from '#protocol/reply-at.ts';
import { type HeaderReader, Sessions } from './accounts/sessions.ts';
import type { Context } from './context.ts';
import { malformed, parseInput } from './json.ts';
import { Params } from './params.ts';
import type { Player } from './players/player.ts';
import { Players } from './players/players.ts';
import { envelopeOf, Refusal, type Success } from './reply.ts';

export interface OpenCall {
  /** The query and the body (form or JSON) together. A body that is a JSON list is in `params.items()`. */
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

type Method = 'GET' | 'POST';

interface Limits {
  /** Bytes. */
  maxBody: number;
}

export const CONTROLS = 'local/control/';
/** Room for a long game record or a list of moves, form-encoded. */
const MAX_BODY = 256 * 1024;
const MOST_FIELDS = 1000;
const TOO_LARGE = envelopeOf(new Refusal('请求内容过大'));

/**
 * Paths are written as the client writes them, without a leading slash: "api/player/detail". The endpoint tables give
 * each path its reply type, so a wrong answer does not compile.
 */
export class Routes {
  /** For what is not an API call: files and pages. */
  readonly raw = new Hono();
  readonly upgrades = new Map<string, UpgradeHandler>();
  /** Every API call that is answered. */
  readonly calls: { method: Method; path: string }[] = [];

  constructor(private readonly ctx: Context) {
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
    this.addSigned('GET', path, handler);
  }

  /** Needs a valid token and signature. */
  post<Path extends ApiPath>(path: Path, handler: Handler<Call, ReplyAt<Path>>, limits?: Limits): void {
    this.addSigned('POST', path, handler, limits);
  }

  /** Answers before a login too. */
  openGet<Path extends ApiPath>(path: Path, handler: Handler<OpenCall, ReplyAt<Path>>): void {
    this.addOpen('GET', path, handler);
  }

  /** Answers before a login too. */
  openPost<Path extends ApiPath>(path: Path, handler: Handler<OpenCall, ReplyAt<Path>>): void {
    this.addOpen('POST', path, handler);
  }

  /** Checks nothing: for calls that are signed in a way of their own, or not at all. */
  unsigned(method: Method, path: string, handler: Handler<OpenCall>, limits?: Limits): void {
    this.add(method, path, () => {}, handler, limits);
  }

  /** A test control, at POST /local/control/<name>. It exists only when the server was started with controls. */
  control(name: string, handler: (params: Params) => unknown): void {
    if (this.ctx.options.testControls) this.unsigned('POST', CONTROLS + name, ({ params }) => handler(params));
  }

  /** Takes the websocket connections made to a path. */
  upgrade(path: string, handler: UpgradeHandler): void {
    this.upgrades.set(rooted(path), handler);
  }

  private addSigned(method: Method, path: string, handler: Handler<Call>, limits?: Limits): void {
    const playerIdOf = (header: HeaderReader) => this.ctx.service(Sessions).authenticate(header);
    // Asked again once the body is in: a sender can hold it back until his session has ended.
    const playerOf = ({ header }: OpenCall) => this.ctx.service(Players).get(playerIdOf(header));
    this.add(method, path, playerIdOf, (call) => handler({ ...call, player: playerOf(call) }), limits);
  }

  private addOpen(method: Method, path: string, handler: Handler<OpenCall>): void {
    this.add(method, path, (header) => this.ctx.service(Sessions).checkOpenSignature(header), handler);
  }

  /** `admit` goes by the headers alone, so that a stranger's body is never read. */
  private add(
    method: Method,
    path: string,
    admit: (header: HeaderReader) => void,
    handler: Handler<OpenCall>,
    { maxBody }: Limits = { maxBody: MAX_BODY },
  ): void {
    if (this.calls.some((call) => call.method === method && rooted(call.path) === rooted(path))) {
      throw new Error(`Two modules answer ${method} ${rooted(path)}`);
    }
    this.calls.push({ method, path });
    this.raw.on(
      method,
      rooted(path),
      (c, next) => {
        admit((name) => c.req.header(name));
        return next();
      },
      bodyLimit({ maxSize: maxBody, onError: (c) => c.json(TOO_LARGE, 413, { Connection: 'close' }) }),
      async (c) => {
        const answer = await handler({ params: await readParams(c.req), header: (name) => c.req.header(name) });
        return c.json(envelopeOf(answer));
      },
    );
  }
}

function rooted(path: string): string {
  return path.startsWith('/') ? path : `/${path}`;
}

/** Goes by the body itself: some calls send a form under the JSON content type. */
async function readParams(request: HonoRequest): Promise<Params> {
  const text = request.method === 'POST' ? await request.text() : '';
  const body = /^\s*[{[]/.test(text) ? parseInput(text) : parseForm(text);
  if (Array.isArray(body)) return new Params({ ...request.query(), ...request.param() }, body);
  return new Params(Object.assign({}, request.query(), body, request.param()));
}

function parseForm(text: string): object {
  if (text.split('&', MOST_FIELDS + 1).length > MOST_FIELDS) malformed();
  return Object.fromEntries(new URLSearchParams(text));
}
