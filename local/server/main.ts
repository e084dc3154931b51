import { resolve } from 'node:path';
import { Accounts } from './accounts/accounts.ts';
import { createServer, type LocalServer } from './app.ts';
import { troubleOf } from './db.ts';
import { isLoopback } from './origins.ts';

export const PORT = Number(process.env.PORT || 5173);
export const HOST = process.env.HOST || '127.0.0.1';
const DATA_DIR = process.env.DATA_DIR || '.data';

/** The server as the commands run it: set up from the environment, printing to the terminal. */
export async function serverFromEnvironment(appDir?: string): Promise<LocalServer> {
  const { TEST_CONTROLS, KIOSK_PASSWORD } = process.env;
  const server = await createServer({
    appDir,
    dataDir: DATA_DIR,
    testControls: TEST_CONTROLS === '1',
    openToNetwork: !isLoopback(HOST),
    print: console.log,
  }).catch(giveUp);
  if (KIOSK_PASSWORD) server.ctx.service(Accounts).provide('kiosk', KIOSK_PASSWORD);
  for (const signal of ['SIGINT', 'SIGTERM']) {
    process.once(signal, () => void server.close().then(() => process.exit(), giveUp));
  }
  return server;
}

/** A fault of ours keeps its stack. */
function giveUp(error: unknown): never {
  const trouble = troubleOf(error);
  console.error(trouble ? `${resolve(DATA_DIR, 'pinglan.db')} was left as it is: ${trouble}.` : error);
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
