/*
 * Checks how the server lets go of its database file when a start fails or a terminal goes away.
 * The first case runs `serve` in this process against a port that is already held. The second
 * needs a process of its own, since it ends by being killed. Both keep their data in a temporary
 * folder that is removed afterwards.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync, statSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Db } from './db.ts';

test('a server whose port has been taken lets go of its file', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'main-'));
  const other = createServer();
  await once(other.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => {
    other.close();
    vi.unstubAllEnvs();
    rmSync(folder, { recursive: true });
  });
  vi.stubEnv('PORT', String((other.address() as AddressInfo).port));
  vi.stubEnv('DATA_DIR', folder);
  // `main.ts` reads PORT and DATA_DIR while it loads, so it may be imported only once both are
  // stubbed.
  const { serve } = await import('./main.ts');
  await expect(serve(folder)).rejects.toThrow('EADDRINUSE');
  new Db(join(folder, 'pinglan.db')).close();
});

test('a server that can no longer print goes on, and a closed terminal leaves one whole file', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'main-'));
  const script = `import { serverFromEnvironment } from './local/server/main.ts';
    console.log(await (await serverFromEnvironment()).listen());`;
  const server = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', script], {
    env: { ...process.env, DATA_DIR: folder },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const ended = once(server, 'exit');
  onTestFinished(async () => {
    server.kill('SIGKILL');
    await ended;
    rmSync(folder, { recursive: true });
  });
  const [line] = await once(server.stdout, 'data');
  // With the reading end gone, the child's next print fails instead of reaching us.
  server.stdout.destroy();
  // An unknown path is printed.
  for (let asked = 0; asked < 2; asked++) expect((await fetch(`${String(line).trim()}/nowhere`)).status).toBe(404);
  server.kill('SIGHUP');
  expect(await ended).toEqual([null, 'SIGKILL']);
  // `statSync` would throw on a missing file, so the log must still be there and be empty.
  expect(statSync(join(folder, 'pinglan.db-wal')).size).toBe(0);
}, 30_000);
