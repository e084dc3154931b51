import { createHash, randomUUID } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';

export const BRUSH_PACKAGE = '@fontsource/ma-shan-zheng';

const require = createRequire(import.meta.url);
const WHOLE_FONT = `${BRUSH_PACKAGE}/files/ma-shan-zheng-chinese-simplified-400-normal.woff`;
const CACHE = join(import.meta.dirname, '../../../.build/fonts', require(`${BRUSH_PACKAGE}/package.json`).version);

type Cutter = typeof import('subset-font').default;

/** Builds and servers share the folder, so a file appears whole or not at all. */
async function cached(name: string, make: (cut: Cutter) => Promise<Buffer>): Promise<string> {
  const file = join(CACHE, name);
  if (existsSync(file)) return file;
  const bytes = await make((await import('subset-font')).default);
  const draft = `${file}.${randomUUID()}`;
  await mkdir(CACHE, { recursive: true });
  await writeFile(draft, bytes);
  await rename(draft, file);
  return file;
}

let unpacked: Promise<Buffer> | undefined;

/** Unpacking takes ten times as long as a cut. */
function wholeFont(): Promise<Buffer> {
  unpacked ??= cached('whole.ttf', async (cut) =>
    cut(await readFile(require.resolve(WHOLE_FONT)), '', { targetFormat: 'sfnt', keepAllGlyphs: true }),
  ).then((file) => readFile(file));
  return unpacked;
}

/** The path of a WOFF2 file of the brush font with only the characters of the text. */
export function cutBrushFont(text: string): Promise<string> {
  const characters = [...new Set(text)].sort().join('');
  const hash = createHash('sha256').update(characters).digest('hex').slice(0, 12);
  return cached(`brush-${hash}.woff2`, async (cut) =>
    cut(await wholeFont(), characters, { targetFormat: 'woff2', noHinting: true }),
  );
}
