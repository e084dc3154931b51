/*
 * Turns the command line into one Playwright run of the soak configuration, handing length and
 * seed over in the environment, and exits with the code that runPlaywright returns.
 */
import { randomInt } from 'node:crypto';
import { parseArgs } from 'node:util';
import { runPlaywright } from './playwright.ts';

const USAGE = 'Usage: npm run soak -- [minutes] [--seed N] [--only ROAMER] [--lanes N]';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { seed: { type: 'string' }, only: { type: 'string' }, lanes: { type: 'string', default: '1' } },
});
const minutes = Number(positionals[0] ?? 1);
const seed = Number(values.seed ?? randomInt(1e9));
// Written as a negation so that NaN fails too: "abc" gets the usage text, while 0 minutes passes.
if (!(minutes >= 0) || !/^[1-9]\d*$/.test(values.lanes) || !Number.isInteger(seed)) {
  console.error(USAGE);
  process.exit(2);
}

const only = values.only ? [`${values.only}.roamer`] : [];
const env = { SOAK_MINUTES: String(minutes), SOAK_SEED: String(seed) };
process.exit(runPlaywright('e2e/soak/playwright.config.ts', ['--repeat-each', values.lanes, ...only], env));
