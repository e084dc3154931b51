import { readdirSync } from 'node:fs';
import type { Suite } from './frame.ts';

const FOLDER = new URL('./suites/', import.meta.url);

/** Every file in bench/suites, by its name. */
export async function loadSuites(): Promise<Map<string, Suite>> {
  const suites = new Map<string, Suite>();
  for (const file of readdirSync(FOLDER).sort()) {
    suites.set(file.replace(/\.ts$/, ''), await import(new URL(file, FOLDER).href));
  }
  return suites;
}

/** The names of those in bench/browser, which Playwright runs. */
export function browserSuites(): string[] {
  return readdirSync(new URL('./browser/', import.meta.url)).flatMap((file) => /^.+(?=\.bench\.ts$)/.exec(file) ?? []);
}
