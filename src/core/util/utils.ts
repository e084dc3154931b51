/*
 * Gathers general helpers for objects, lists, text, Base64 and the platform in one object, some
 * imported and some written here. They keep no state of their own, but `cloneAFromB` and
 * `injectProp` write into the target they are given. `getNewArr3` builds on `getNewArr2`, and
 * `base64ToBuffer` decodes through `pl_atob`.
 */
import { Logger } from '../log/log.ts';
import { redactText } from '../log/redact.ts';
import { FNative } from '../native/native.ts';
import { textWidth } from '../text/text.ts';
import { CheckIdNumber, getIdDate } from '../text/validate.ts';
import { getUnitArr } from './axis.ts';
import { getCopyArrayDeep, getJson, isDataKey } from './objects.ts';

/**
 * Lists count as objects here, unlike in `isRecord`; null needs its own test because its `typeof`
 * is also 'object'.
 */
const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;

/**
 * Merges into the target itself and returns it: {a: {x: 1}} with {a: {y: 2}} becomes {a: {x: 1, y:
 * 2}}. Keys under which the target holds a function are passed over, so its methods stay.
 */
function cloneAFromB<Target extends object>(target: Target, source: object | null): Target {
  for (const [key, value] of Object.entries(source ?? {})) {
    if (!isDataKey(target, key)) continue;
    const held: unknown = Reflect.get(target, key);
    // A nested null also takes the recursive way: it leaves the held object as it is, or sets an
    // empty one where there was none.
    Reflect.set(target, key, typeof value === 'object' ? cloneAFromB(isObject(held) ? held : {}, value) : value);
  }
  return target;
}

/**
 * Rows are separate lists, so writing to one leaves the others alone, but an object given as
 * `fill` is shared by all cells.
 */
function getNewArr2(rows: number, columns: number): number[][];
function getNewArr2<T>(rows: number, columns: number, fill: T): T[][];
function getNewArr2(rows: number, columns: number, fill: unknown = 0): unknown[][] {
  return Array.from({ length: rows }, () => Array.from({ length: columns }, () => fill));
}

function getNewArr3(layers: number, rows: number, columns: number): number[][][];
function getNewArr3<T>(layers: number, rows: number, columns: number, fill: T): T[][][];
function getNewArr3(layers: number, rows: number, columns: number, fill: unknown = 0): unknown[][][] {
  return Array.from({ length: layers }, () => getNewArr2(rows, columns, fill));
}

/** Unlike `atob`, it skips characters outside the alphabet. */
function pl_atob(text: string): string {
  // Padding goes first, so that the length test counts without it. A remainder of 1 means six
  // spare bits, too few for a byte.
  const unpadded = text.replace(/=+$/, '');
  if (unpadded.length % 4 === 1) throw new Error("'atob' failed: The string to be decoded is not correctly encoded.");
  const digits = unpadded.replace(/[^A-Za-z0-9+/]/g, '');
  // Dropping foreign characters can bring the remainder back to 1: 'abcd-e' passes the test above,
  // becomes 'abcde' and is decoded as 'abcd'.
  return atob(digits.length % 4 === 1 ? digits.slice(0, -1) : digits);
}

export const FUtils = {
  CheckIdNumber,
  cloneAFromB,
  getCopyArrayDeep,
  getIdDate,
  getJson,
  getNewArr2,
  getNewArr3,
  getUnitArr,
  pl_atob,

  // A failed condition is logged and nothing is thrown, so the caller carries on.
  assert(condition: unknown, message = ''): void {
    if (!condition) console.error(redactText(message));
  },

  /** A negative end means the end of the list. */
  subArray: <T>(list: readonly T[], first: number, end = -1): T[] => list.slice(first, end < 0 ? undefined : end),

  getNewArr: <T>(count: number, Kind: new () => T): T[] => Array.from({ length: count }, () => new Kind()),

  getCopyArray: <T>(list: readonly T[]): T[] => [...list],

  isEmptyObject: (value: object | null | undefined): boolean => Object.keys(value ?? {}).length === 0,

  // Hands the source's own properties to `setter`. The result tells whether there was a source,
  // not whether anything was set.
  injectProp<Target extends object>(
    target: Target,
    source?: object | null,
    setter: (target: Target, key: string, value: unknown) => void = Reflect.set,
    skipFunctions = true,
    skipAbsent = true,
  ): boolean {
    if (!source) return false;
    for (const [key, value] of Object.entries(source)) {
      // Null and undefined both count as absent, while 0, false and the empty text are still set.
      const skipped = typeof value === 'function' ? skipFunctions : skipAbsent && (value ?? undefined) === undefined;
      if (!skipped && key !== '__proto__') setter(target, key, value);
    }
    return true;
  },

  getStrLength: (value: unknown): number => textWidth(String(value ?? '')),

  abbrString(text: string, maxWidth: number): string {
    if (textWidth(text) <= maxWidth) return text;
    // One Chinese character is enough to halve the count for the whole text. Width 8 gives 4, and
    // one is given up for the dots, so three characters stay. Spreading the text keeps surrogate
    // pairs together.
    const characters = /[\u4e00-\u9fa5]/.test(text) ? Math.floor(maxWidth / 2) : maxWidth;
    return `${[...text].slice(0, Math.max(0, characters - 1)).join('')}...`;
  },

  stringMatchEmpty: (text: string): boolean => text.trim() === '',

  /** Whether the value is the JSON text of an object or a list. */
  isJSON(text: unknown): boolean {
    if (typeof text !== 'string') {
      Logger.debug('FUtils', 'It is not a string!');
      return false;
    }
    try {
      // Texts such as '5' or 'null' parse but hold no object, so they give false without a log
      // entry.
      return isObject(JSON.parse(text));
    } catch (error) {
      Logger.error('FUtils', `error：${text}!!!${error}`);
      return false;
    }
  },

  /** A scanned game or competition link gives its page word, its id and its game kind; any other text gives nothing. */
  getValueFromStr(text: string): string[] {
    // The first match entry is the whole link part, hence `slice(1)`: '/game/ab_1/2.html?x' gives
    // 'game', 'ab_1' and '2', all as text.
    return /\/(game|competition)\/([\w-]+)\/(\d+)\.html(?:$|[?#])/.exec(text)?.slice(1) ?? [];
  },

  /** 1 on Android, 2 on iOS, 0 elsewhere. */
  getPhoneType(): 0 | 1 | 2 {
    if (FNative.isAndroid) return 1;
    return FNative.isIos ? 2 : 0;
  },

  isIPad: (): boolean => /ipad/i.test(navigator.userAgent),

  transformArrayBufferToBase64(buffer: ArrayBuffer): string {
    // `btoa` takes one character per byte, with codes up to 255.
    return btoa(Array.from(new Uint8Array(buffer), (byte) => String.fromCharCode(byte)).join(''));
  },

  /** Also takes a data URL. */
  base64ToBuffer(text: string): ArrayBuffer {
    // Without a comma `indexOf` gives -1, so the slice starts at 0 and takes the whole text.
    return Uint8Array.from(pl_atob(text.slice(text.indexOf(',') + 1)), (byte) => byte.charCodeAt(0)).buffer;
  },
};
