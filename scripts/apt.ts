import { spawnSync } from 'node:child_process';

/** The shell command that installs Debian packages and Chinese fonts. It needs root, and never asks for a password. */
export function aptInstall(packages: readonly string[]): string {
  const apt = `apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq ${packages.join(' ')} fonts-noto-cjk`;
  return process.getuid?.() === 0 ? apt : `sudo -n sh -c '${apt}'`;
}

/** Installs the package of each command that is missing, or says which are wanted and exits. */
export function ensureCommands(packageOf: Record<string, string>): void {
  const missing = () =>
    Object.entries(packageOf)
      .filter(([command]) => spawnSync(`command -v ${command}`, { shell: true }).status !== 0)
      .map(([, name]) => name);
  if (missing().length === 0) return;
  console.log(`Installing ${missing().join(', ')}…`);
  spawnSync(aptInstall(missing()), { stdio: 'inherit', shell: true });
  if (missing().length === 0) return;
  console.error(`This needs Debian's packages: sudo apt install ${missing().join(' ')}`);
  process.exit(1);
}
