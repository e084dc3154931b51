import { Logger } from '#core/log/log.ts';
import { asText } from '#core/util/objects.ts';
import { type DGameResp, type JsonObject, parseJsonObject } from '#protocol/envelope.ts';

/** A message's body as an object. An unreadable one is logged, and counts as absent. */
export function bodyOf(message: DGameResp): JsonObject | undefined {
  const body = parseJsonObject(message.body);
  if (!body && message.body) Logger.warn('CSocket', 'dropped an unreadable body', message.op);
  return body;
}

export function numberOf(value: unknown): number {
  return Number(asText(value)) || 0;
}
