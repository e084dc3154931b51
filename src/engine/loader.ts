import { clock } from './clock.ts';

/** What comes later is drawn as soon as it is there. */
const LONGEST_WAIT_MS = 5000;

export type Resource = () => Promise<unknown>;

let shippedNames = new Map<string, unknown>();

async function fetchShipped(path: string): Promise<Response> {
  const response = await fetch(String(shippedNames.get(path) ?? path));
  if (!response.ok) throw new Error(`${path}: HTTP ${response.status}`);
  return response;
}

export const loader = {
  /** Reads the table of the data files' hashed names. It is the one file that must never come from a cache. */
  async loadVersions(): Promise<void> {
    shippedNames = new Map(Object.entries((await loader.json(`version.json?v=${Date.now()}`)) ?? {}));
  },

  /** Rejects when the file cannot be fetched or is not JSON. */
  async json(path: string): Promise<unknown> {
    return (await fetchShipped(path)).json();
  },

  async text(path: string): Promise<string> {
    return (await fetchShipped(path)).text();
  },

  /** Settles when the picture can be drawn at once, or has failed. */
  picture(src: string): Promise<unknown> {
    return new Promise((done) => Object.assign(new Image(), { onload: done, onerror: done, src }));
  },

  /** Fonts come in slices, so the text says which ones are needed. Nothing waits long for its looks. */
  font(family: string, text: string): Promise<unknown> {
    return new Promise((done, fail) => {
      document.fonts.load(`32px "${family}"`, text).then(done, fail);
      clock.once(LONGEST_WAIT_MS, done, fail);
    });
  },

  /** Loads a batch side by side, reporting the fraction done. A failed item does not stop it, but makes it false. */
  async batch(resources: readonly Resource[], onProgress?: (done: number) => void): Promise<boolean> {
    let settled = 0;
    const outcomes = await Promise.allSettled(
      resources.map((load) => load().finally(() => onProgress?.(++settled / resources.length))),
    );
    return outcomes.every((outcome) => outcome.status === 'fulfilled');
  },
};
