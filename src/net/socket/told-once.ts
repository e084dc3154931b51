import { SOCKET_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import type { DGameResp } from '#protocol/envelope.ts';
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

/**
 * What is sent counts as said only with the server's answer. Gives that answer, or nothing if none can come any more:
 * nothing went out, or the socket has had to log in anew. The server may have heard it all the same.
 */
export function answerTo(op: MessageOp, send: () => string): Promise<DGameResp | undefined> {
  const requestId = send();
  if (!requestId) return Promise.resolve(undefined);
  const wait = new Owner();
  return new Promise((resolve) => {
    const settle = (answer?: DGameResp) => {
      wait.release();
      resolve(answer);
    };
    hear(wait, op, (_, message) => {
      const { request_id, from_id = DUser.playerId } = message;
      if (request_id ? request_id === requestId : from_id === DUser.playerId) settle(message);
    });
    wait.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => settle());
  });
}
