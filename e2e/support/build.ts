import { buildLocal } from '../../scripts/local-build.ts';
import { APP_DIR } from './stage.ts';

export default async function buildOnce(): Promise<void> {
  await buildLocal(APP_DIR);
}
