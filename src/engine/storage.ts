function guarded<T>(use: (store: Storage) => T): T | undefined {
  try {
    return use(localStorage);
  } catch {
    return undefined;
  }
}

/** What could not be written, for the rest of the run. */
const unsaved = new Map<string, string>();

/** Local storage that never throws: where it is blocked or full, what is written lasts for one run. */
export const storage = {
  getItem: (key: string): string | undefined => unsaved.get(key) ?? guarded((store) => store.getItem(key)) ?? undefined,
  setItem(key: string, text: string): void {
    unsaved.set(key, text);
    guarded((store) => {
      store.setItem(key, text);
      unsaved.delete(key);
    });
  },
  removeItem(key: string): void {
    unsaved.delete(key);
    guarded((store) => store.removeItem(key));
  },
  clear(keeps = (_key: string) => false): void {
    const keys = [...unsaved.keys(), ...(guarded(Object.keys) ?? [])];
    for (const key of keys) if (!keeps(key)) storage.removeItem(key);
  },
};
