import { HttpCode } from '#protocol/http.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { HttpFailure, HttpResult } from './result.ts';

type Request<Args extends unknown[], Reply> = (...args: Args) => Promise<HttpResult<Reply>>;

/** The server has answered, and said no: neither a time-out nor a lost connection. */
export function isRefusal(result: HttpResult): boolean {
  return !result.ok && result.reply !== undefined && result.code !== HttpCode.timeout;
}

/** Shows a failure as a toast, unless its session has ended. */
export function tellFailure(failure: HttpFailure, text = failure.msg): void {
  if (!failure.abandoned) uicenter.createWaitBox(text);
}

/** The same answer, or the same method, with a failure told before the caller hears of it. */
export function telling<Reply>(answer: Promise<HttpResult<Reply>>): Promise<HttpResult<Reply>>;
export function telling<Args extends unknown[], Reply>(method: Request<Args, Reply>): Request<Args, Reply>;
export function telling(request: Promise<HttpResult> | Request<unknown[], unknown>) {
  if (typeof request === 'function') return (...args: unknown[]) => telling(request(...args));
  return request.then((result) => {
    if (!result.ok) tellFailure(result);
    return result;
  });
}
