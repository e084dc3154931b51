/*
 * Saves and picks game records through the shell's own dialogs, and reads and writes its cache
 * folder through the runtime's file access. The two ways are independent: records go through
 * answered shell calls, cache files through `nativeRuntime.files`. Where that access is absent,
 * the cache functions return an empty result or do nothing instead of throwing.
 */
import { GameKind } from '#protocol/kinds.ts';
import { Logger } from '../log/log.ts';
import { corePorts } from '../ports.ts';
import { asText } from '../util/objects.ts';
import { answered } from './direct-call.ts';
import type { Answer } from './runtime.ts';
import { parseShellRecord } from './shell-json.ts';

const saveRecord = answered<[name: string, content: string, done?: Answer]>('saveFile', 'saveFile:content:');
const chooseRecord = answered('readFile');

/**
 * Needs `files` to be present, or the path starts with the word "undefined". Callers check it
 * first or use `?.`, which skips the arguments as well.
 */
function cachePath(name: string): string {
  return `${globalThis.nativeRuntime?.files?.cacheFolder}/${name}`;
}

/**
 * Undefined without file access, so callers treat every falsy result as not written.
 */
function writeFile2Cache(name: string, data: ArrayBuffer | string): boolean | undefined {
  return globalThis.nativeRuntime?.files?.write(cachePath(name), data);
}

/** Game-record files and the shell's cache folder. */
export const FILE_CALLS = {
  saveFile(name: string, content: string, kind: GameKind = GameKind.go, done?: Answer): void {
    // Both chess kinds are stored as PGN and every other kind as SGF: name `a` with
    // `GameKind.chess` becomes `a.pgn`.
    const isPgn = kind === GameKind.cchess || kind === GameKind.chess;
    saveRecord(`${name}.${isPgn ? 'pgn' : 'sgf'}`, content, done);
  },

  /** The answer is the JSON text of the file's record, whose `command` is its name without the extension. */
  readFile(done: Answer): void {
    chooseRecord((answer) => {
      const record = parseShellRecord(answer);
      // After either refusal the player sees a toast and `done` is not called.
      if (!record) return corePorts.toast('请选择棋谱文件!');
      // Only the last extension is cut, so `a.b.sgf` gives `a.b`. The match is case-sensitive, and
      // `a.SGF` is refused.
      const name = /^(.*)\.(?:sgf|pgn)$/s.exec(asText(record.command))?.[1];
      if (name === undefined) return corePorts.toast('请上传正确的棋谱文件!');
      done(JSON.stringify({ ...record, command: name }));
    });
  },

  getCacheName: (name: string): string => (globalThis.nativeRuntime?.files ? `file:///${cachePath(name)}` : ''),
  cacheFileExist: (name: string): boolean => globalThis.nativeRuntime?.files?.exists(cachePath(name)) ?? false,
  writeFile2Cache,
  writeStr2Cache: (name: string, text: string) => writeFile2Cache(name, text),
  readStrFromCache: (name: string, encoding = 'utf8') =>
    globalThis.nativeRuntime?.files?.readText(cachePath(name), encoding),

  async saveFile2Cache(name: string, url: string, done?: () => void): Promise<void> {
    try {
      const response = await fetch(url);
      // `done` runs only after a good response and a successful write. An HTTP error status ends
      // quietly, while a network failure is logged below.
      if (response.ok && writeFile2Cache(name, await response.arrayBuffer())) done?.();
    } catch (error) {
      Logger.warn('FNative', 'saveFile2Cache', url, error);
    }
  },

  /** Phone only. Answers with the path of the PNG file, or with the empty text when it could not be made. */
  async captureSprite(sprite: Element, width: number, height: number, x: number, y: number, done: Answer) {
    if (!globalThis.nativeRuntime?.files) return;
    const name = `capture_sp_${Date.now()}.png`;
    let path = '';
    try {
      // Loaded on demand inside the `try`, so a failed load ends like a failed drawing, with an
      // empty path.
      const { capture } = await import('./capture.ts');
      const picture = await capture(sprite, { width, height, x, y });
      if (writeFile2Cache(name, await picture.arrayBuffer())) path = cachePath(name);
      Logger.info('FNative', path);
    } catch (error) {
      Logger.warn('FNative', 'captureSprite', error);
    }
    // Outside the `try`, so an error thrown by `done` is not logged as a failed capture.
    done(path);
  },
};
