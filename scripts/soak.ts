import { spawnSync } from 'node:child_process';
import { randomInt } from 'node:crypto';
import { createRequire } from 'node:module';
import { parseArgs } from 'node:util';

const USAGE = 'Usage: npm run soak -- [minutes] [--seed N] [--only ROAMER]';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { seed: { type: 'string' }, only: { type: 'string' } },
});
const minutes = Number(positionals[0] ?? 1);
const seed = Number(values.seed ?? randomInt(1e9));
if (!(minutes >= 0) || !Number.isInteger(seed)) {
  console.error(USAGE);
  process.exit(2);
}

const playwright = createRequire(import.meta.url).resolve('@playwright/test/cli');
const only = values.only ? [`${values.only}.roamer`] : [];
const { status } = spawnSync(process.execPath, [playwright, 'test', '--config', 'soak.config.ts', ...only], {
  stdio: 'inherit',
  env: { ...process.env, SOAK_MINUTES: String(minutes), SOAK_SEED: String(seed) },
});
process.exit(status ?? 1);
