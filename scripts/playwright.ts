import { spawnSync } from 'node:child_process';
import { createRequire } from 'node:module';

/** Runs Playwright's tests with a configuration and further arguments, and gives the exit status. */
export function runPlaywright(config: string, args: readonly string[], env: Record<string, string> = {}): number {
  const cli = createRequire(import.meta.url).resolve('@playwright/test/cli');
  const { status } = spawnSync(process.execPath, [cli, 'test', '--config', config, ...args], {
    stdio: 'inherit',
    env: { ...process.env, ...env },
  });
  return status ?? 1;
}
