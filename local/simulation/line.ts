import { GameRequest, parseFrame } from '#protocol/envelope.ts';
import { GameOp, svrToLocalOp } from '#protocol/operations.ts';
import type { Hub } from '#server/socket/hub.ts';
import { End } from './wire.ts';

/** To the server, or to the page. */
export type Way = 'up' | 'down';

/**
 * What becomes of a request: its answer is lost on the way back, it never arrives itself, or the answer comes so many
 * milliseconds late.
 */
export type Fate = 'answer lost' | 'lost' | number;

/** Each way takes this long. */
export const LATENCY_MS = 20;

interface Connection {
  server: End;
  isCut: boolean;
  /** Nothing passes any more, and neither end hears that it has closed. */
  isDead: boolean;
  /** A held message holds back those behind it. */
  busyUntil: Record<Way, number>;
}

/** The phone's line to the server: what the app's sockets and requests go through, and where they get lost. */
export class Line {
  up = true;
  /** While down, it refuses nothing either: connections and requests hang. */
  isSilent = false;
  /** The names of all socket messages that have gone either way. */
  readonly passed: Record<Way, string[]> = { up: [], down: [] };
  readonly requested: string[] = [];
  /** When each kind of socket message last reached the page. */
  readonly heard = new Map<string, number>();
  /** What the next requests take longer: their answers overtake one another. */
  delay: () => number = () => 0;
  private connection: Connection | undefined;
  private traps: { way: Way; op: GameOp; spring: () => number }[] = [];
  private fates: { path: string; fate: Fate; posts: boolean }[] = [];

  /** The hub is another one after a restart of the server. */
  constructor(private readonly hub: () => Hub) {}

  /** The line breaks as the next such message is on its way, so that the message is lost. */
  cutAt(op: GameOp, way: Way): void {
    this.traps.push({
      way,
      op,
      spring: () => {
        this.cut();
        return Number.POSITIVE_INFINITY;
      },
    });
  }

  /** The next such message, and what follows it, comes late. */
  hold(op: GameOp, way: Way, ms: number): void {
    this.traps.push({ way, op, spring: () => ms });
  }

  /** What becomes of the next request whose path begins so. With `posts`, only of one that changes something. */
  doom(path: string, fate: Fate, { posts = false } = {}): void {
    this.fates.push({ path, fate, posts });
  }

  cut(): void {
    this.up = false;
    if (!this.connection) return;
    this.connection.isCut = true;
    this.connection.server.close();
  }

  /** The open connection carries nothing any more, and nobody is told, as after a change of network. All else works. */
  deaden(): void {
    if (this.connection) this.connection.isDead = true;
  }

  /** Everything is swallowed, and nobody is told: a tunnel. */
  silence(): void {
    this.up = false;
    this.isSilent = true;
    this.deaden();
  }

  /** For a while nothing comes down the open connection, though all goes up. Then it comes at once. */
  halfOpen(ms: number): void {
    if (this.connection) this.connection.busyUntil.down = Date.now() + ms;
  }

  /** The line works again, and nothing waits to go wrong. The app finds out for itself. */
  restore(): void {
    this.up = true;
    this.isSilent = false;
    this.traps = [];
    this.fates = [];
    this.delay = () => 0;
  }

  fateOf(path: string, method = 'GET'): Fate | undefined {
    const at = this.fates.findIndex((doomed) => path.startsWith(doomed.path) && (!doomed.posts || method === 'POST'));
    return at < 0 ? undefined : this.fates.splice(at, 1)[0]?.fate;
  }

  /** A class to put in the place of the page's `WebSocket`. */
  socketClass(): new (url: string) => PageSocket {
    const line = this;
    return class extends PageSocket {
      constructor(url: string) {
        super(url, line);
      }
    };
  }

  /** Nothing while the line is down. */
  connect(page: PageSocket): Connection | undefined {
    if (!this.up) return undefined;
    const connection: Connection = {
      server: new End(
        (frame) =>
          this.carry(connection, 'down', frame, (name) => {
            this.heard.set(name, Date.now());
            page.onmessage({ data: frame });
          }),
        () =>
          setTimeout(
            () => connection.isDead || page.lose(),
            Math.max(LATENCY_MS, connection.busyUntil.down - Date.now()),
          ),
        () => !connection.isDead,
      ),
      isCut: false,
      isDead: false,
      busyUntil: { up: 0, down: 0 },
    };
    this.connection = connection;
    this.hub().accept(connection.server);
    return connection;
  }

  carry(connection: Connection, way: Way, frame: string | Uint8Array, deliver: (name: string) => unknown): void {
    const wire = typeof frame === 'string' ? parseFrame(frame)?.op : GameRequest.decode(frame).op;
    const { op } = svrToLocalOp(wire ?? 0);
    const name = GameOp[op] ?? String(op);
    if (op !== GameOp.HEART) this.passed[way].push(name);
    const sprung = this.traps.findIndex((trap) => trap.way === way && trap.op === op);
    const delay = sprung < 0 ? 0 : (this.traps.splice(sprung, 1)[0]?.spring() ?? 0);
    if (!this.up || delay === Number.POSITIVE_INFINITY) return;
    const now = Date.now();
    connection.busyUntil[way] = Math.max(connection.busyUntil[way], now + LATENCY_MS + delay);
    // What the server has sent before it closes a connection still arrives.
    const arrives = () => !connection.isDead && (way === 'down' ? !connection.isCut : connection.server.isOpen);
    setTimeout(() => arrives() && deliver(name), connection.busyUntil[way] - now);
  }
}

/** What the app sees of a connection. */
class PageSocket {
  onopen = (): void => {};
  onmessage = (_event: { data: unknown }): void => {};
  onclose = (): void => {};
  onerror = (): void => {};
  private connection: Connection | undefined;
  private lost = false;

  constructor(
    readonly url: string,
    private readonly line: Line,
  ) {
    setTimeout(() => this.connect(), LATENCY_MS);
  }

  send(frame: Uint8Array): void {
    const { connection } = this;
    if (connection) this.line.carry(connection, 'up', frame, () => connection.server.emit('message', frame, true));
  }

  close(): void {
    if (!this.connection?.isDead) this.connection?.server.close();
    this.lose();
  }

  lose(): void {
    if (this.lost) return;
    this.lost = true;
    this.onclose();
  }

  private connect(): void {
    if (this.lost || this.line.isSilent) return;
    this.connection = this.line.connect(this);
    if (this.connection) this.onopen();
    else this.lose();
  }
}
