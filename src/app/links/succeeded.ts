import type { HttpResult, HttpSuccess } from '#net/http/result.ts';
import { sayFailure } from '#net/pay/shown.ts';

/** Tells the player of a failure. */
export function succeeded<T>(result: HttpResult<T>): result is HttpSuccess<T> {
  if (!result.ok) sayFailure(result);
  return result.ok;
}
