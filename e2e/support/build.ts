import { existsSync, readdirSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { buildLocal } from '../../scripts/local-build.ts';
import { APP_DIR } from './app-dir.ts';

/** Gives the run's teardown. The folder is emptied before the build and removed after the run. */
export default async function buildOnce(): Promise<() => Promise<void>> {
  const isTaken = existsSync(APP_DIR) && readdirSync(APP_DIR).length > 0;
  if (isTaken && !existsSync(join(APP_DIR, '.vite/manifest.json')))
    throw new Error(`E2E_APP_DIR names a folder that holds something other than a build: ${APP_DIR}`);
  await buildLocal(APP_DIR);
  return () => rm(APP_DIR, { recursive: true, force: true });
}
