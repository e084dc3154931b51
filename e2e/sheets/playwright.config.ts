/*
 * Runs the sheet files under the journeys' settings, without a time limit.
 */
import { defineConfig } from '@playwright/test';
import journeys from '../../playwright.config.ts';

export default defineConfig({ ...journeys, testDir: '.', testMatch: '**/*.sheets.ts', timeout: 0 });
