// Runs before anything is installed, so it uses nothing but Node.
import { spawn } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

const read = (path) => (existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : {});
const { dependencies, devDependencies } = read('package.json');
// npm writes the second file when everything else is done, so an installation that was cut short is without it.
const [locked, installed] = ['package-lock.json', 'node_modules/.package-lock.json'].map((path) => read(path).packages);

const isInstalled = (name) => {
  const path = `node_modules/${name}`;
  return existsSync(path) && installed?.[path]?.version === locked[path].version;
};

if (!Object.keys({ ...dependencies, ...devDependencies }).every(isInstalled)) {
  console.log('Installing packages…');
  const args = ['ci', '--include=dev', '--no-audit', '--no-fund'];
  const npm = spawn('npm', args, { stdio: 'inherit', shell: process.platform === 'win32' });
  // After Ctrl-C npm would clear up for a while, and if only this command were killed, go on installing. Either would spoil
  // what the next start installs.
  const stop = () => npm.kill('SIGKILL');
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, stop);
  const parent = process.ppid;
  setInterval(() => process.ppid === parent || stop(), 100);
  npm.on('exit', (status) => process.exit(status ?? 1));
}
