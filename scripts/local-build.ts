import { resolve } from 'node:path';
import { build } from 'vite';
import { localPage } from '../local/page/plugin.ts';

/** Builds the app for the local server, with the simulated shell and the gallery. */
export async function buildLocal(outDir: string): Promise<void> {
  await build({
    mode: 'development',
    logLevel: 'warn',
    plugins: [localPage],
    build: { outDir: resolve(outDir), emptyOutDir: true, reportCompressedSize: false, minify: !process.env.TRACES },
  });
}
