export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** False for the keys through which outside data could change how an object behaves. */
export function isDataKey(target: object, key: string): boolean {
  return !['__proto__', 'constructor', 'prototype'].includes(key) && typeof Reflect.get(target, key) !== 'function';
}

/** Copies nested lists at every depth; other items are shared. */
export function getCopyArrayDeep<T extends readonly unknown[]>(list: T): T;
export function getCopyArrayDeep(list: readonly unknown[]): unknown[] {
  return list.map((item) => (Array.isArray(item) ? getCopyArrayDeep(item) : item));
}

/** The value of a JSON text: null when it does not parse, undefined when it is no text. */
export function getJson(text: unknown): unknown {
  if (typeof text !== 'string') return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** Servers and the shell write ids and numbers either way; anything else is the empty text. */
export function asText(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

export function numberOf(value: unknown): number {
  return Number(asText(value)) || 0;
}
