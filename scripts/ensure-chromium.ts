import { spawnSync } from 'node:child_process';
import { findChromium } from './chromium.ts';

const APT = 'apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq chromium fonts-noto-cjk';

/** The system's own package first; it needs root, and no password is ever asked for. */
const INSTALLERS = [
  process.getuid?.() === 0 ? APT : `sudo -n sh -c '${APT}'`,
  'npx playwright install chromium --no-shell',
];

for (const command of INSTALLERS) {
  if (findChromium()) break;
  console.log('Installing Chromium…');
  spawnSync(command, { stdio: 'inherit', shell: true });
}
if (!findChromium()) {
  console.error('The journeys need Chromium: install it (apt install chromium) or set CHROME_PATH to Chrome.');
  process.exit(1);
}
