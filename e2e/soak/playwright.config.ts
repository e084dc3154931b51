import { defineConfig } from '@playwright/test';
import journeys from '../../playwright.config.ts';

// The roamers run side by side, each until the time is up.
export default defineConfig({ ...journeys, testDir: '.', testMatch: '**/*.roamer.ts', timeout: 0 });
