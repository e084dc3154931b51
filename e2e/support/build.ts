import { rm } from 'node:fs/promises';
import { buildLocal } from '../../scripts/local-build.ts';
import { APP_DIR } from './app-dir.ts';

/** Gives the run's teardown. */
export default async function buildOnce(): Promise<() => Promise<void>> {
  await buildLocal(APP_DIR);
  return () => rm(APP_DIR, { recursive: true, force: true });
}
