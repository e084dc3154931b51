import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Plugin } from 'vite';

const DATA_FOLDER = 'cfg';
const STAMP_FILE = 'stamp.js';

/** Stamps the pages for the phone shell, ships each data file under its hash, and lists the names in version.json. */
export const versionedData: Plugin = {
  name: 'versioned-data',
  apply: 'build',
  // A file of its own, because the pages may be served with a policy that forbids inline script.
  transformIndexHtml: () => [{ tag: 'script', attrs: { src: `./${STAMP_FILE}`, defer: true } }],
  writeBundle({ dir = '' }) {
    const stamp = new Date().toISOString().replace(/\D/g, '').slice(0, 12);
    writeFileSync(join(dir, STAMP_FILE), `window.nativePacketModule = { default: '${stamp}' };\n`);
    const shipped = readdirSync(join('public', DATA_FOLDER)).map((name) => {
      const path = `${DATA_FOLDER}/${name}`;
      const hash = createHash('sha256')
        .update(readFileSync(join(dir, path)))
        .digest('hex')
        .slice(0, 10);
      const hashed = path.replace(/\.\w+$/, `-${hash}$&`);
      renameSync(join(dir, path), join(dir, hashed));
      return [path, hashed];
    });
    writeFileSync(join(dir, 'version.json'), JSON.stringify(Object.fromEntries(shipped)));
  },
};
