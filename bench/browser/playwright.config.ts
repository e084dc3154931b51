import { defineConfig } from '@playwright/test';
import journeys from '../../playwright.config.ts';

// One at a time, so that no measurement slows another, on a touch screen and with a player's animations.
export default defineConfig<{ glimpses: boolean }>({
  ...journeys,
  testDir: '.',
  testMatch: '*.bench.ts',
  workers: 1,
  timeout: 600_000,
  // The top level of Chinese chess now and then thinks for twenty seconds.
  expect: { timeout: 60_000 },
  reporter: './support/reporter.ts',
  use: { ...journeys.use, contextOptions: {}, hasTouch: true, glimpses: false },
});
