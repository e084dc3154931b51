// Part of `npm run lint`: holds every import, by alias or by relative path, to the order in docs/architecture.md.
import { readdirSync, readFileSync } from 'node:fs';
import { importsOf, objectionTo } from './layers.ts';

const files = ['src', 'local/server']
  .flatMap((root) => readdirSync(root, { recursive: true, encoding: 'utf8' }).map((file) => `${root}/${file}`))
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => /\.tsx?$/.test(file));

for (const file of files) {
  for (const specifier of importsOf(readFileSync(file, 'utf8'))) {
    const objection = objectionTo(file, specifier);
    if (!objection) continue;
    console.error(`${file} imports '${specifier}': ${objection} (docs/architecture.md).`);
    process.exitCode = 1;
  }
}
