import { spawnSync } from 'node:child_process';
import { randomInt } from 'node:crypto';
import { createRequire } from 'node:module';
import { parseArgs } from 'node:util';

const USAGE = 'Usage: npm run soak -- [minutes] [--seed N] [--only ROAMER] [--lanes N]';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { seed: { type: 'string' }, only: { type: 'string' }, lanes: { type: 'string', default: '1' } },
});
const minutes = Number(positionals[0] ?? 1);
const seed = Number(values.seed ?? randomInt(1e9));
if (!(minutes >= 0) || !/^[1-9]\d*$/.test(values.lanes) || !Number.isInteger(seed)) {
  console.error(USAGE);
  process.exit(2);
}

const playwright = createRequire(import.meta.url).resolve('@playwright/test/cli');
const only = values.only ? [`${values.only}.roamer`] : [];
const args = ['test', '--config', 'soak.config.ts', '--repeat-each', values.lanes, ...only];
const { status } = spawnSync(process.execPath, [playwright, ...args], {
  stdio: 'inherit',
  env: { ...process.env, SOAK_MINUTES: String(minutes), SOAK_SEED: String(seed) },
});
process.exit(status ?? 1);
