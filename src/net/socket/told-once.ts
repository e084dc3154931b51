import { SOCKET_EVENT } from '#core/events.ts';
import type { Owner } from '#engine/owner.ts';
import type { MessageOp } from '#protocol/operations.ts';
import { ASK_AGAIN_MS, isMissing } from '../http/failure.ts';
import type { HttpResult } from '../http/result.ts';
import { hear } from './hear.ts';
import { CSocket } from './socket.ts';

/**
 * A push is told once, and may be lost: it is only a hint to read. Each of `ops`, and each login, brings `request`, which
 * is asked until somebody answers. Returns the way to ask at any other time, such as at first.
 */
export function follow<Reply>(
  owner: Owner,
  ops: readonly MessageOp[],
  request: () => Promise<HttpResult<Reply>>,
  show: (reply: HttpResult<Reply>) => unknown,
): () => Promise<void> {
  let latest = 0;
  const read = async (): Promise<void> => {
    const turn = ++latest;
    owner.clearTimer(read);
    const reply = await owner.own(request());
    // What was asked later knows more.
    if (turn !== latest) return;
    if (isMissing(reply)) owner.after(ASK_AGAIN_MS, read);
    else show(reply);
  };
  for (const op of ops) hear(owner, op, () => void read());
  owner.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => void read());
  return read;
}
