import type { NativeFiles } from '#core/native/runtime.ts';

const contents = new Map<string, string | ArrayBuffer>();

/** The cache folder, which lasts as long as the page. */
export const files: NativeFiles = {
  cacheFolder: 'data/pinglan/cache',
  exists: (path) => contents.has(path),
  write(path, data) {
    contents.set(path, data);
    return true;
  },
  readText(path, encoding) {
    const data = contents.get(path);
    return typeof data === 'object' ? new TextDecoder(encoding).decode(data) : data;
  },
};

export function cachedFile(path: string): Blob | undefined {
  const data = contents.get(path.replace('file:///', ''));
  return data === undefined ? undefined : new Blob([data], { type: 'image/png' });
}

/** What a phone keeps in its gallery or files, the browser downloads. */
export function keep(name: string, file: Blob): void {
  Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name }).click();
}
