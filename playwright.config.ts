import { availableParallelism } from 'node:os';
import { join } from 'node:path';
import { defineConfig } from '@playwright/test';
import { CHROMIUM_ARGS, findChromium } from './scripts/chromium.ts';

export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.e2e.ts',
  // Absolute, because the bench, the soak and the contact sheets take them over into other folders.
  globalSetup: join(import.meta.dirname, 'e2e/support/build.ts'),
  outputDir: join(import.meta.dirname, 'test-results'),
  fullyParallel: true,
  workers: Math.max(1, Math.min(6, Math.floor(availableParallelism() / 2))),
  forbidOnly: true,
  // Generous, because nothing waits for a fixed time: only a failing journey ever reaches these.
  timeout: 180_000,
  expect: { timeout: 20_000 },
  reporter: 'list',
  use: {
    testIdAttribute: 'data-name',
    actionTimeout: 20_000,
    viewport: { width: 390, height: 844 },
    locale: 'zh-CN',
    contextOptions: { reducedMotion: 'reduce' },
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findChromium(), args: CHROMIUM_ARGS },
  },
});
