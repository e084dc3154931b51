import { Sessions } from '../accounts/sessions.ts';
import { createServer, type LocalServer } from '../app.ts';
import type { Context, ServerOptions, ServiceClass } from '../context.ts';
import { type PlayerFields, Players } from '../players/players.ts';
import { Caller, PlayerCaller } from './caller.ts';

/** Every test runs on this morning, so that none meets a midnight, a month's end or a seasonal event by chance. */
const TEST_MORNING = Date.parse('2026-03-10T09:20:00+08:00');

/** A running server as tests see it, in unit tests and journeys alike. */
export class Harness {
  private constructor(
    private running: LocalServer,
    private readonly options: ServerOptions,
  ) {}

  static async start(options: ServerOptions = {}): Promise<Harness> {
    const all = { testControls: true, startAt: TEST_MORNING, ...options };
    const server = await createServer(all);
    await server.listen();
    return new Harness(server, all);
  }

  get ctx(): Context {
    return this.running.ctx;
  }

  get routes(): LocalServer['routes'] {
    return this.running.routes;
  }

  /** Without a trailing slash. */
  get url(): string {
    return this.running.url;
  }

  /** A caller who is not logged in. */
  get guest(): Caller {
    return new Caller(this);
  }

  service<T>(Class: ServiceClass<T>): T {
    return this.ctx.service(Class);
  }

  /** A new player, past the newcomer guide, with a session. */
  login(fields: PlayerFields = {}): PlayerCaller {
    const players = this.service(Players);
    const mobile = `139${String(this.ctx.db.count('SELECT COUNT(*) FROM players')).padStart(8, '0')}`;
    return this.loginAs(players.create({ guideState: 2, mobile, ...fields }).playerId);
  }

  /** A further session of a player who exists. */
  loginAs(playerId: string): PlayerCaller {
    return new PlayerCaller(this, playerId, this.service(Sessions).open(playerId));
  }

  async control<T = unknown>(name: string, body: object = {}): Promise<T> {
    const reply = await this.guest.send<T>('POST', `local/control/${name}`, JSON.stringify(body));
    if (reply.code !== 1) throw new Error(`The control ${name} failed: ${reply.msg}`);
    return reply.result;
  }

  /** Moves the server's clock only. */
  advance(ms: number): void {
    this.ctx.clock.advance(ms);
  }

  /** Stops the server and starts another on the same port. Only a server with a `dataDir` remembers anything. */
  async restart(whileDown?: () => Promise<unknown>): Promise<void> {
    const { faults, clock } = this.ctx;
    const port = Number(new URL(this.url).port);
    await this.running.close();
    await whileDown?.();
    this.running = await createServer({ ...this.options, startAt: clock.now() });
    this.ctx.faults.push(...faults);
    // Only a page has to find it there, and another process may have taken the port meanwhile.
    await this.running.listen(port).catch(() => this.running.listen());
  }

  close(): Promise<void> {
    return this.running.close();
  }
}
