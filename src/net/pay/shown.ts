import { uicenter } from '#ui/uicenter.ts';
import type { HttpFailure, HttpResult } from '../http/client.ts';

export function say(text: string | undefined): void {
  if (text) uicenter.createWaitBox(text);
}

export function sayFailure(failure: HttpFailure, text = failure.msg): void {
  if (!failure.abandoned) say(text);
}

/** The same request, with its failure shown to the player before the caller hears of it. */
export function showingFailure<Args extends unknown[], Reply>(
  request: (...args: Args) => Promise<HttpResult<Reply>>,
  onFailure?: (failure: HttpFailure) => void,
) {
  return async (...args: Args): Promise<HttpResult<Reply>> => {
    const result = await request(...args);
    if (result.ok) return result;
    sayFailure(result);
    onFailure?.(result);
    return result;
  };
}
