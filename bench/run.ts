// npm run bench [-- SUITE...]
import type { Figure } from './frame.ts';
import { loadSuites } from './suites.ts';

function line({ what, value, unit, budget }: Figure): string {
  const figure = `  ${what.padEnd(44)}${String(Number(value.toFixed(1))).padStart(10)} ${unit}`;
  return budget === undefined ? figure : `${figure.padEnd(68)}budget ${budget}${value > budget ? '  OVER' : ''}`;
}

const suites = await loadSuites();
const named = process.argv.slice(2);
for (const name of named.length > 0 ? named : suites.keys()) {
  const suite = suites.get(name);
  if (!suite) {
    console.error(`No suite "${name}". There are: ${[...suites.keys()].join(', ')}`);
    process.exit(2);
  }
  console.log(name);
  for await (const figure of suite.figures()) console.log(line(figure));
}
