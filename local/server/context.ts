import { existsSync, mkdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { MiddlewareHandler } from 'hono';
import { ServerClock } from './clock.ts';
import { Db } from './db.ts';

export interface ServerOptions {
  /** Where the SQLite file lives. Without it everything is kept in memory. */
  dataDir?: string;
  /** A built app to serve beside the API. */
  appDir?: string;
  /** The Content-Security-Policy that the app's files are served with. */
  appPolicy?: string;
  /** Answers to any host name, not only to those of this machine. */
  openToNetwork?: boolean;
  /** Runs around every answer. */
  around?: MiddlewareHandler;
  /** Opens the test controls under /local/control/. */
  testControls?: boolean;
  /** Time moves only by `clock.advance`. */
  manualClock?: boolean;
  /** The clock's first reading, in place of the real time. */
  startAt?: number;
  /** The file could not be written, so this server must be closed, and another be made in its place. */
  onFailure?: (error: unknown) => void;
  /** Gets the lines meant for the terminal. */
  print?: (line: string) => void;
}

/** Node's own way to make those above it too never returns from a folder such as /proc. */
function makeFolder(path: string): void {
  if (existsSync(path)) return;
  makeFolder(dirname(path));
  mkdirSync(path, { mode: 0o700 });
}

export type ServiceClass<T> = new (ctx: Context) => T;

/** Everything that one server owns. Many servers run in one test process, so no state lives outside of it. */
export class Context {
  readonly db: Db;
  readonly clock: ServerClock;
  /** What went wrong on this side: exceptions, unknown paths and operations. Tests fail unless it stays empty. */
  readonly faults: string[] = [];
  private readonly services = new Map<ServiceClass<unknown>, unknown>();
  private readonly closers: (() => unknown)[] = [];

  constructor(readonly options: ServerOptions) {
    if (options.dataDir) makeFolder(options.dataDir);
    this.db = new Db(options.dataDir ? join(options.dataDir, 'pinglan.db') : ':memory:', options.onFailure);
    this.clock = new ServerClock((error) => this.fault(error), options.manualClock, options.startAt);
  }

  /** This server's one instance of a service, made on first use. */
  service<T>(Class: ServiceClass<T>): T {
    const known = this.services.get(Class);
    if (known instanceof Class) return known;
    const made = new Class(this);
    this.services.set(Class, made);
    // Its tables would be rolled back with the transaction that first asked for it.
    this.db.onRollback(() => this.services.delete(Class));
    return made;
  }

  /** Never pass a password, token, key or identity number. */
  log(line: string): void {
    // Paths and the pages' reports are outside input, which must neither steer the terminal nor pass for a line of ours.
    this.options.print?.(line.replace(/[^\P{Cc}\n]/gu, '?').replaceAll('\n', '\n  | '));
  }

  fault(problem: unknown): void {
    const text = problem instanceof Error ? (problem.stack ?? problem.message) : String(problem);
    if (this.options.testControls) this.faults.push(text);
    // A full disk or a held file fails every waiting request. `onFailure` tells of it once.
    if (!this.db.isBlocked) this.log(`ERROR ${text}`);
  }

  onClose(closer: () => unknown): void {
    this.closers.push(closer);
  }

  /** Ends timers and whatever was handed to `onClose`; the database stays open for the last requests. */
  async stop(): Promise<void> {
    this.clock.stop();
    for (const closer of this.closers.splice(0).reverse()) await closer();
  }
}

/** A subject's state and logic, reached by `ctx.service(Class)`. It creates its own tables when it is made. */
export abstract class Service {
  protected readonly ctx: Context;
  protected readonly db: Db;
  protected readonly clock: ServerClock;

  constructor(ctx: Context) {
    this.ctx = ctx;
    this.db = ctx.db;
    this.clock = ctx.clock;
  }
}

/** Lets later subjects follow an earlier one (a new player, a finished game) without it knowing them. */
export class Hook<Args extends unknown[]> {
  private readonly listeners = new Set<(...args: Args) => void>();

  /** Returns the way to stop listening. */
  add(listener: (...args: Args) => void): () => void {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  }

  fire(...args: Args): void {
    for (const listener of [...this.listeners]) listener(...args);
  }
}
