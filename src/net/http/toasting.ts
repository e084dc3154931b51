import { uicenter } from '#ui/uicenter.ts';
import type { HttpResult } from './result.ts';

/** Passes the answer on, having told the player of a failure. */
export async function toastingFailure<T>(request: Promise<HttpResult<T>>): Promise<HttpResult<T>> {
  const reply = await request;
  if (!reply.ok && !reply.abandoned) uicenter.createWaitBox(reply.msg);
  return reply;
}
