// npm run bench [-- SUITE...]
import { runPlaywright } from '../scripts/playwright.ts';
import { print } from './frame.ts';
import { browserSuites, loadSuites } from './suites.ts';

const suites = await loadSuites();
const known = [...suites.keys(), ...browserSuites()];
/**
 * With no names given, everything runs.
 */
const named = process.argv.length > 2 ? process.argv.slice(2) : known;
const unknown = named.find((name) => !known.includes(name));
if (unknown !== undefined) {
  console.error(`No suite "${unknown}". There are: ${known.join(', ')}`);
  process.exit(2);
}

// Goes by the order of the loaded suites, not by that of the arguments.
for (const [name, suite] of suites) {
  if (!named.includes(name)) continue;
  console.log(name);
  for await (const figure of suite.figures()) print(figure);
}

/**
 * Unknown names have been turned away above, so whatever is not a loaded suite is a browser one:
 * `heap` becomes `heap.bench`.
 */
const files = named.filter((name) => !suites.has(name)).map((name) => `${name}.bench`);
if (files.length > 0) process.exit(runPlaywright('bench/browser/playwright.config.ts', files));
