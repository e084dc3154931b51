/*
 * Builds the app in release mode and measures what came out: the gzipped script behind the login
 * screen and the lobby, and the number of local or sample modules that slipped in. Both sizes come
 * from one walk over the chunk graph, which differs only in the imports it follows.
 */
import { resolve } from 'node:path';
import { gzipSync } from 'node:zlib';
import { build, type Rolldown } from 'vite';
import type { Figure } from '../frame.ts';

type Chunk = Rolldown.OutputChunk;

async function releaseChunks(): Promise<Chunk[]> {
  // The output stays in memory, so measuring leaves no files behind.
  const built = await build({ mode: 'release', logLevel: 'warn', build: { write: false } });
  if (!('output' in built)) throw new Error('The build gave no single bundle');
  return built.output.filter((file) => file.type === 'chunk');
}

/** Of the app's page and every chunk that it leads to. */
function gzippedKB(chunks: readonly Chunk[], leadsTo: (chunk: Chunk) => readonly string[]): number {
  const reached = new Set(chunks.filter(({ facadeModuleId }) => facadeModuleId?.endsWith('/index.html')));
  if (reached.size === 0) throw new Error('The build has no script for index.html');
  let bytes = 0;
  // A Set also visits members added during its iteration, so the loop follows imports to their
  // end, and a chunk reached twice, even in a cycle, is counted once.
  for (const chunk of reached) {
    bytes += gzipSync(chunk.code).length;
    for (const next of chunks) if (leadsTo(chunk).includes(next.fileName)) reached.add(next);
  }
  return bytes / 1000;
}

export async function* figures(): AsyncIterable<Figure> {
  const chunks = await releaseChunks();
  // Static imports only: code behind a dynamic import is not needed to show this screen.
  const login = gzippedKB(chunks, ({ imports }) => imports);
  yield { what: 'script for the login screen, gzipped', value: login, unit: 'KB', budget: 150 };
  // All that the page can ever fetch, the workers apart: the lobby cannot need more.
  const lobby = gzippedKB(chunks, ({ imports, dynamicImports }) => [...imports, ...dynamicImports]);
  yield { what: 'script for the lobby, gzipped', value: lobby, unit: 'KB' };
  const isLocal = (id: string) => resolve(id).startsWith(resolve('local')) || id.endsWith('/samples.ts');
  const strays = chunks.flatMap(({ moduleIds }) => moduleIds.filter(isLocal));
  yield { what: 'local/ and samples in a release', value: strays.length, unit: 'modules', budget: 0 };
}
