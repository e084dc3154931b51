function guarded<T>(use: (store: Storage) => T): T | undefined {
  try {
    return use(localStorage);
  } catch {
    return undefined;
  }
}

/** Local storage that never throws: where it is blocked or full, a read finds nothing and a write is lost. */
export const storage = {
  getItem: (key: string): string | undefined => guarded((store) => store.getItem(key)) ?? undefined,
  setItem: (key: string, text: string): void => guarded((store) => store.setItem(key, text)),
  removeItem: (key: string): void => guarded((store) => store.removeItem(key)),
  clear: (): void => guarded((store) => store.clear()),
};
