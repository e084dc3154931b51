import { resolve } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { Accounts } from './accounts/accounts.ts';
import { createServer, type LocalServer } from './app.ts';
import { troubleOf } from './db.ts';
import { isLoopback } from './origins.ts';
import { Hub } from './socket/hub.ts';

export const PORT = Number(process.env.PORT || 5173);
export const HOST = process.env.HOST || '127.0.0.1';
const DATA_DIR = process.env.DATA_DIR || '.data';
const FILE = resolve(DATA_DIR, 'pinglan.db');
const RETRY_MS = 5000;

let running: LocalServer | undefined;
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
  // Node's own exit crashes on a terminal that is gone.
  const end = () => (signal === 'SIGHUP' ? process.kill(process.pid, 'SIGKILL') : process.exit());
  process.once(signal, () => void Promise.resolve(running?.close()).then(end, giveUp));
}
// A terminal that is closed says so several times.
process.on('SIGHUP', () => {});
// Without its terminal the server goes on unheard.
for (const output of [process.stdout, process.stderr]) output.on('error', () => {});

/** The server as the commands run it: set up from the environment, printing to the terminal. */
export async function serverFromEnvironment(
  appDir?: string,
  onFailure: (error: unknown) => void = giveUp,
): Promise<LocalServer> {
  const { TEST_CONTROLS, KIOSK_PASSWORD } = process.env;
  running = await createServer({
    appDir,
    dataDir: DATA_DIR,
    testControls: TEST_CONTROLS === '1',
    openToNetwork: !isLoopback(HOST),
    print: console.log,
    onFailure,
  });
  running.ctx.service(Hub).awaitHeartbeats();
  if (KIOSK_PASSWORD) running.ctx.service(Accounts).provide('kiosk', KIOSK_PASSWORD);
  return running;
}

/** Goes on by itself when the file could not be written for a while. */
export async function serve(appDir: string): Promise<void> {
  const onFailure = async (error: unknown) => {
    // Else it is the new start that has failed, and that will be tried again.
    if (!running) return;
    console.error(`${FILE} cannot be written: ${troubleOf(error)}. Until then all games stand still.`);
    await running.close();
    running = undefined;
    while (!running) await serve(appDir).catch(() => delay(RETRY_MS));
    console.log('枰澜 goes on.');
  };
  const server = await serverFromEnvironment(appDir, onFailure);
  await server.listen(PORT, HOST).catch(async (error) => {
    // Meanwhile another server may have taken the port, and would find the file held.
    await server.close();
    running = undefined;
    throw error;
  });
}

/** A fault of ours keeps its stack. */
export function giveUp(error: unknown): never {
  const trouble = troubleOf(error);
  console.error(trouble ? `${FILE} was left as it is: ${trouble}.` : error);
  process.exit(1);
}

export function printAddresses(): void {
  const origin = `http://${['127.0.0.1', '0.0.0.0'].includes(HOST) ? 'localhost' : HOST}:${PORT}`;
  console.log(`
  枰澜 is running.
    In a browser:  ${origin}/
    As a phone:    ${origin}/phone.html?os=android&version=3.0.12&channel=pinglan
    The kit:       ${origin}/gallery.html
  Log in with any 11-digit number that starts with 1: its code shows at the top of the page, and here.
`);
}
