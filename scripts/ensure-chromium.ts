import { spawnSync } from 'node:child_process';
import { findChromium } from './chromium.ts';

if (!findChromium()) {
  console.log('Installing Chromium…');
  spawnSync('npx playwright install chromium --no-shell', { stdio: 'inherit', shell: true });
}
if (!findChromium()) {
  console.error('The journeys need Chromium: install it (apt install chromium) or set CHROME_PATH to Chrome.');
  process.exit(1);
}
