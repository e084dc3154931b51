/*
 * Tries the installers in turn until a browser can be found, and exits with status 1 if none is
 * there at the end.
 */
import { spawnSync } from 'node:child_process';
import { aptInstall } from './apt.ts';
import { findChromium } from './chromium.ts';

/** The system's own package first. */
const INSTALLERS = [aptInstall(['chromium']), 'npx playwright install chromium --no-shell'];

for (const command of INSTALLERS) {
  // Checked before each command, so a machine that already has a browser installs nothing.
  if (findChromium()) break;
  console.log('Installing Chromium…');
  spawnSync(command, { stdio: 'inherit', shell: true });
}
if (!findChromium()) {
  console.error('The journeys need Chromium: install it (apt install chromium) or set CHROME_PATH to Chrome.');
  process.exit(1);
}
