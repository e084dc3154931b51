/*
 * Starts a real Firefox or WebKit and hides its protocol behind Driver, so that one journey can
 * run in both. Each function takes a free port, launches the process, asks until it answers, opens
 * one session and returns methods bound to it. Firefox is spoken to over one WebSocket with
 * numbered messages, WebKit by an HTTP request for each command. Whoever gets a Driver has to
 * close it, which ends the process too.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { WebSocket } from 'ws';
import { until } from './until.ts';

/** The little that the journey needs of a browser. */
export interface Driver {
  goto(url: string): Promise<unknown>;
  /** The expression gives a promise of a text. */
  evaluate(expression: string): Promise<string>;
  /**
   * Takes the action sequences of WebDriver, which both protocols share, and passes them on
   * unchanged.
   */
  perform(actions: readonly object[]): Promise<unknown>;
  /** A PNG in Base64. */
  screenshot(): Promise<string>;
  close(): Promise<void>;
}

/** WebKit's window will not go narrower. */
const VIEWPORT = { width: 450, height: 800 };
/**
 * Added to the height because WebDriver sizes the window and not the page: 800 + 38 asks for 838.
 */
const WEBKIT_TOOLBAR = 38;

async function freePort(): Promise<number> {
  // Port 0 lets the system choose. The address is read before closing, since a closed server has
  // none.
  const probe = createServer().listen(0, '127.0.0.1');
  await once(probe, 'listening');
  const address = probe.address();
  await once(probe.close(), 'close');
  return typeof address === 'object' && address ? address.port : 0;
}

/** In a group of its own, so that all that it starts ends with it, also when the run is broken off. */
function launch(command: string, args: string[]): () => Promise<void> {
  const child: ChildProcess = spawn(command, args, { detached: true, stdio: 'ignore' });
  // Taken at once, so that an exit before the stop is not missed.
  const exited = once(child, 'exit');
  // The negative pid signals the whole group, which `detached` made the child the leader of. The
  // checks before it matter because signalling a group that is gone throws.
  const kill = () => child.pid && child.exitCode === null && !child.signalCode && process.kill(-child.pid);
  process.once('exit', kill);
  return async () => {
    kill();
    await exited;
  };
}

/** Over WebDriver BiDi. */
export async function firefox(): Promise<Driver> {
  const port = await freePort();
  const profile = mkdtempSync(join(tmpdir(), 'pinglan-firefox-'));
  const stop = launch('firefox-esr', ['--headless', '--profile', profile, '--remote-debugging-port', String(port)]);
  const socket = await until('Firefox listens', async () => {
    // A socket that was refused cannot be used again, so each attempt makes a new one.
    const attempt = new WebSocket(`ws://127.0.0.1:${port}/session`);
    await once(attempt, 'open');
    return attempt;
  });
  // Turns each reply into an event named after its id, so call 7 waits for `answer 7` and replies
  // may come in any order.
  socket.on('message', (data) => {
    const message = JSON.parse(String(data));
    socket.emit(`answer ${message.id}`, message);
  });
  let calls = 0;
  const call = async (method: string, params: object) => {
    const id = ++calls;
    socket.send(JSON.stringify({ id, method, params }));
    // Listening after the send is early enough, as a reply can arrive only once this code has
    // yielded.
    const [{ result, error, message }] = await once(socket, `answer ${id}`, { signal: AbortSignal.timeout(120_000) });
    if (error) throw new Error(`${method}: ${message}`);
    return result;
  };
  await call('session.new', { capabilities: {} });
  const { context } = await call('browsingContext.create', { type: 'tab' });
  await call('browsingContext.setViewport', { context, viewport: VIEWPORT });
  return {
    goto: (url) => call('browsingContext.navigate', { context, url, wait: 'complete' }),
    async evaluate(expression) {
      const outcome = await call('script.evaluate', { expression, target: { context }, awaitPromise: true });
      // A script that throws is still a successful command in BiDi, so its error has to be looked
      // for in the result.
      if (outcome.exceptionDetails) throw new Error(outcome.exceptionDetails.text);
      return outcome.result.value;
    },
    perform: (actions) => call('input.performActions', { context, actions }),
    screenshot: async () => (await call('browsingContext.captureScreenshot', { context })).data,
    async close() {
      // Cuts the connection without a closing handshake. The profile goes last, when Firefox no
      // longer writes to it.
      socket.terminate();
      await stop();
      rmSync(profile, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}

/** Over plain WebDriver, on a display of its own. */
export async function webkit(): Promise<Driver> {
  const port = await freePort();
  // With -a, xvfb-run looks for a free display number, so several can run side by side.
  const stop = launch('xvfb-run', ['-a', '-s', '-screen 0 1280x1024x24', 'WebKitWebDriver', `--port=${port}`]);
  const call = async (method: string, path: string, body?: object) => {
    const response = await fetch(`http://127.0.0.1:${port}${path}`, { method, body: body && JSON.stringify(body) });
    const { value } = await response.json();
    if (!response.ok) throw new Error(`${path}: ${value.error} ${value.message}`);
    return value;
  };
  await until('WebKit listens', () => call('GET', '/status'));
  const alwaysMatch = { 'webkitgtk:browserOptions': { args: ['--automation'] } };
  const session = `/session/${(await call('POST', '/session', { capabilities: { alwaysMatch } })).sessionId}`;
  await call('POST', `${session}/window/rect`, { ...VIEWPORT, height: VIEWPORT.height + WEBKIT_TOOLBAR });
  return {
    goto: (url) => call('POST', `${session}/url`, { url }),
    // The script is the body of a function, hence the `return`; WebDriver waits for a promise that
    // it gives.
    evaluate: (expression) => call('POST', `${session}/execute/sync`, { script: `return ${expression}`, args: [] }),
    perform: (actions) => call('POST', `${session}/actions`, { actions }),
    screenshot: () => call('GET', `${session}/screenshot`),
    // The process is stopped even if the session cannot be deleted.
    close: () => call('DELETE', session).finally(stop),
  };
}
