import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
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
  const { serve } = await import('./main.ts');
  await expect(serve(folder)).rejects.toThrow('EADDRINUSE');
  new Db(join(folder, 'pinglan.db')).close();
});
