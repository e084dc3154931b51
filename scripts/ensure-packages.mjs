// Runs before anything is installed, so it uses nothing but Node.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

const read = (path) => (existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : {});
const { dependencies, devDependencies } = read('package.json');
// npm writes the second file when everything else is done, so one that was cut short is without it.
const [locked, installed] = ['package-lock.json', 'node_modules/.package-lock.json'].map((path) => read(path).packages);

const isInstalled = (name) => {
  const path = `node_modules/${name}`;
  return existsSync(path) && installed?.[path]?.version === locked[path].version;
};

if (!Object.keys({ ...dependencies, ...devDependencies }).every(isInstalled)) {
  console.log('Installing packages…');
  const { status } = spawnSync('npm ci --include=dev --no-audit --no-fund', { stdio: 'inherit', shell: true });
  process.exit(status ?? 1);
}
