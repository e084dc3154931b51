import type { HttpResult, HttpSuccess } from '#net/http/result.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Tells the player of a failure. */
export function succeeded<T>(result: HttpResult<T>): result is HttpSuccess<T> {
  if (!result.ok && !result.abandoned) uicenter.createWaitBox(result.msg);
  return result.ok;
}
