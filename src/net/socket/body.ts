import { Logger } from '#core/log.ts';
import { type DGameResp, type JsonObject, parseJsonObject } from '#protocol/envelope.ts';

/** A message's body as an object. An unreadable one is logged, and counts as absent. */
export function bodyOf(message: DGameResp): JsonObject | undefined {
  const body = parseJsonObject(message.body);
  if (message.body && !body) Logger.warn('CSocket', 'dropped an unreadable body', message.op);
  return body;
}

/** Servers write ids and numbers either way; anything else is the empty text. */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

export function numberOf(value: unknown): number {
  return Number(textOf(value)) || 0;
}
