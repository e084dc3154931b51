// npm run engines [-- firefox|webkit]
import { mkdirSync, rmSync } from 'node:fs';
import { Harness } from '#server/testing/harness.ts';
import { ensureCommands } from '../../scripts/apt.ts';
import { buildLocal } from '../../scripts/local-build.ts';
import { firefox, webkit } from './drivers.ts';
import { journey } from './journey.ts';
import { Visitor } from './visitor.ts';

const APP_DIR = '.build/engines';
const ENGINES = [
  { name: 'firefox', start: firefox, packages: { 'firefox-esr': 'firefox-esr' } },
  {
    name: 'webkit',
    start: webkit,
    packages: { WebKitWebDriver: 'webkit2gtk-driver', 'xvfb-run': 'xvfb', xauth: 'xauth' },
  },
];

/**
 * Runs the journey against a server of its own and answers whether it ended without faults. A
 * throw in the journey becomes one more fault, so the other engine's walk goes on and gets its
 * report.
 */
async function walk({ name, start }: (typeof ENGINES)[number]): Promise<boolean> {
  const folder = `.screens/${name}`;
  // Pictures of an earlier run would otherwise stay beside the new ones.
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  const server = await Harness.start({ appDir: APP_DIR, startAt: Date.now() });
  const driver = await start();
  const me = new Visitor(driver, folder);
  try {
    await journey(me, server);
  } catch (error) {
    me.faults.push(error instanceof Error ? `${error.message} ${error.cause ?? ''}` : String(error));
    await me.shoot('failed');
  } finally {
    await driver.close();
    await server.close();
  }
  // Gathered after both are closed, so what the server notes while closing counts too.
  const faults = [...me.faults, ...server.ctx.faults];
  console.log(`${name}: ${faults.length > 0 ? 'FAILED' : 'passed'}; its screenshots are in ${folder}/`);
  for (const fault of faults) console.log(`  ${fault}`);
  return faults.length === 0;
}

const wanted = process.argv.slice(2);
/**
 * Without arguments both engines run; with `webkit` alone, only that one.
 */
const engines = ENGINES.filter(({ name }) => wanted.length === 0 || wanted.includes(name));
if (engines.length === 0) throw new Error(`The engines are ${ENGINES.map(({ name }) => name).join(' and ')}`);
// The browsers are ended on exit, which a signal alone would skip.
process.once('SIGINT', () => process.exit(130));
ensureCommands(Object.assign({}, ...engines.map(({ packages }) => packages)));
// The walks start their servers on this folder, so it is built once before they begin.
await buildLocal(APP_DIR);
// Both walk at once, and a single fault in either gives exit code 1.
process.exit((await Promise.all(engines.map(walk))).every(Boolean) ? 0 : 1);
