import { type Envelope, HttpCode } from '#protocol/http.ts';
import type { Tokens } from '../accounts/sessions.ts';
import type { LocalServer } from '../app.ts';
import { md5 } from '../cipher.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';

export type Fields = Readonly<Record<string, string | number | boolean | undefined>>;

/** Read at each call, so that a caller follows its server over a restart. */
type Served = Pick<LocalServer, 'ctx' | 'routes'>;

/** Calls the API as the app does, signed, without going through a port. */
export class Caller {
  constructor(
    protected readonly server: Served,
    private readonly signer?: Tokens,
  ) {}

  /** The reply's `result`; throws when the server refuses. */
  async get<T = unknown>(path: string, fields?: Fields): Promise<T> {
    return resultOf(path, await this.send<T>('GET', path, fields));
  }

  /** The reply's `result`; throws when the server refuses. */
  async post<T = unknown>(path: string, fields?: Fields): Promise<T> {
    return resultOf(path, await this.send<T>('POST', path, fields));
  }

  /** The whole envelope, for refusals. A text is sent as it stands, so JSON bodies go this way too. */
  async send<T = unknown>(
    method: 'GET' | 'POST',
    path: string,
    fields: Fields | string = {},
    headers: Record<string, string> = {},
  ): Promise<Envelope<T>> {
    const text = typeof fields === 'string' ? fields : formOf(fields);
    const t = String(this.server.ctx.clock.now());
    const signed = {
      Authorization: `Bearer ${this.signer?.access_token ?? null}`,
      t,
      s: md5(t + (this.signer?.salt ?? '')),
    };
    const response = await this.server.routes.raw.request(method === 'GET' ? `/${path}?${text}` : `/${path}`, {
      method,
      headers: { ...signed, ...headers },
      body: method === 'POST' ? text : undefined,
    });
    return response.json();
  }
}

export class PlayerCaller extends Caller {
  constructor(
    server: Served,
    readonly playerId: string,
    readonly tokens: Tokens,
  ) {
    super(server, tokens);
  }

  /** The record as it is stored now. */
  get player(): Player {
    return this.server.ctx.service(Players).get(this.playerId);
  }
}

function formOf(fields: Fields): string {
  const given = Object.entries(fields).filter(([, value]) => value !== undefined);
  return new URLSearchParams(given.map(([name, value]) => [name, String(value)])).toString();
}

function resultOf<T>(path: string, reply: Envelope<T>): T {
  if (reply.code !== HttpCode.ok) throw new Error(`${path} was refused with ${reply.code}: ${reply.msg}`);
  return reply.result;
}
