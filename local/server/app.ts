/*
 * Builds and runs the server. createServer loads the subject modules, creates the context, and
 * registers delivery, module routes and finally the app's files, in that order, because Hono runs
 * matching handlers as registered. LocalServer then puts plain requests and socket upgrades on one
 * port, turning away those not meant for this machine unless the network is allowed in. Closing
 * goes the other way and leaves the database until last.
 */
import { existsSync, readdirSync } from 'node:fs';
import { createServer as createHttpServer, type IncomingMessage, type Server } from 'node:http';
import { join } from 'node:path';
import type { Duplex } from 'node:stream';
import { pathToFileURL } from 'node:url';
import { getRequestListener } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Context, type ServerOptions } from './context.ts';
import { deliver } from './delivery.ts';
import { isForThisMachine, isFromOwnPage } from './origins.ts';
import { Routes, type ServerModule } from './router.ts';

/** One local server: API, sockets and, when given a build, the app itself, all on one port. */
export class LocalServer {
  readonly http: Server;
  /** Known once it listens; without a trailing slash. */
  url = '';
  /**
   * Upgraded sockets are no longer covered by the HTTP server's closeAllConnections, so close
   * needs its own list of them.
   */
  private readonly sockets = new Set<Duplex>();

  constructor(
    readonly ctx: Context,
    readonly routes: Routes,
  ) {
    const answer = getRequestListener(routes.raw.fetch, { overrideGlobalObjects: false });
    const isForUs = ({ headers }: IncomingMessage) => ctx.options.openToNetwork || isForThisMachine(headers);
    this.http = createHttpServer((request, response) =>
      isForUs(request) ? answer(request, response) : response.writeHead(403).end(),
    );
    this.http.on('upgrade', (request, socket, head) => {
      const path = request.url?.split('?')[0] ?? '';
      const handler = routes.upgrades.get(path);
      // Without a listener, an 'error' event on a socket would be thrown and could end the
      // process.
      socket.on('error', () => socket.destroy());
      this.sockets.add(socket.on('close', () => this.sockets.delete(socket)));
      // An upgrade comes with no response object, so the refusal is written by hand as raw HTTP.
      if (!isForUs(request) || !isFromOwnPage(request.headers)) return socket.end('HTTP/1.1 403 Forbidden\r\n\r\n');
      if (handler) return handler(request, socket, head);
      ctx.fault(`Unknown socket path: ${path}`);
      socket.destroy();
    });
  }

  /** Port 0 takes any free one. */
  async listen(port = 0, host = '127.0.0.1'): Promise<string> {
    // A port already in use arrives as an 'error' event, which rejects here instead of going
    // unhandled.
    await new Promise<void>((resolve, reject) => this.http.once('error', reject).listen(port, host, resolve));
    const address = this.http.address();
    this.url = `http://${host}:${typeof address === 'object' ? address?.port : port}`;
    return this.url;
  }

  async close(): Promise<void> {
    await this.ctx.stop();
    // Closing starts first, so that no new connection gets in, but is awaited only after the open
    // ones are cut; otherwise it would wait for them.
    const closed = new Promise((resolve) => this.http.close(resolve));
    this.http.closeAllConnections();
    for (const socket of this.sockets) socket.destroy();
    await closed;
    // The sockets' own close handlers still write.
    await new Promise((resolve) => setImmediate(resolve));
    this.ctx.db.close();
  }
}

export async function createServer(options: ServerOptions = {}): Promise<LocalServer> {
  // Loaded before the context exists, so a module that fails to import leaves no clock or database
  // to clean up.
  const modules = await loadModules();
  const ctx = new Context(options);
  const routes = new Routes(ctx);
  routes.raw.use(deliver);
  if (options.around) routes.raw.use(options.around);
  try {
    for (const install of modules) install(routes, ctx);
  } catch (error) {
    // No LocalServer exists yet whose close could do this.
    ctx.clock.stop();
    ctx.db.close();
    throw error;
  }
  if (options.appPolicy) {
    routes.raw.get('*', (c, next) => {
      c.header('Content-Security-Policy', options.appPolicy);
      return next();
    });
  }
  if (options.appDir) {
    const serveFile = serveStatic({ root: options.appDir });
    routes.raw.get('*', (c, next) => {
      // The library throws on a range that is backwards or past the end, and no file of the app is read in parts.
      c.req.raw.headers.delete('Range');
      return serveFile(c, next);
    });
  }
  return new LocalServer(ctx, routes);
}

/** Every <subject>/module.ts, so that a new subject touches no shared file. */
async function loadModules(): Promise<ServerModule[]> {
  const here = import.meta.dirname;
  // Sorting makes the install order, and with it the route order, independent of how the directory
  // is listed.
  const files = readdirSync(here)
    .sort()
    .map((subject) => join(here, subject, 'module.ts'))
    .filter((file) => existsSync(file));
  const modules: ServerModule[] = [];
  for (const file of files) {
    // import needs a file URL, as an absolute Windows path with its drive letter is not a valid
    // specifier.
    const { default: install } = await import(/* @vite-ignore */ pathToFileURL(file).href);
    if (typeof install !== 'function') throw new Error(`${file} must export its routes as the default`);
    modules.push(install);
  }
  return modules;
}
