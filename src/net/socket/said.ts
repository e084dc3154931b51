import { SOCKET_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { MessageOp } from '#protocol/operations.ts';
import { hear } from './hear.ts';
import { CSocket } from './socket.ts';

/**
 * What is sent counts as said only with the server's answer. Gives that answer, or nothing if none can come any more:
 * nothing went out, or the socket has had to log in anew. The server may have heard it all the same.
 */
export function answerTo(op: MessageOp, requestId: string): Promise<DGameResp | undefined> {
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

interface Saying {
  op: MessageOp;
  send: () => string;
  stillStands: () => boolean;
  isLost?: boolean;
}

/**
 * The last thing that the player has said of one kind, until the server has answered. Without an answer it may have been
 * heard all the same, so it is said again only once the state has been read, and only if it still stands there.
 */
export class Said {
  @observable private latest: Saying | undefined;

  constructor(private readonly owner: Owner) {}

  /** The server has yet to answer. */
  get isOpen(): boolean {
    return !!this.latest;
  }

  /** Gives the request's id, or empty text when nothing went out. */
  say(op: MessageOp, send: () => string, stillStands = () => true): string {
    const requestId = send();
    const saying = { op, send, stillStands };
    this.latest = saying;
    void this.owner.own(answerTo(op, requestId)).then((answer) => {
      if (this.latest === saying) this.latest = answer ? undefined : { ...saying, isLost: true };
    });
    return requestId;
  }

  /** For whoever has just read the state. False if there was nothing to repeat. */
  repeat(): boolean {
    const { latest } = this;
    if (!latest?.isLost) return false;
    const isDue = latest.stillStands();
    if (isDue) this.say(latest.op, latest.send, latest.stillStands);
    else this.forget();
    return isDue;
  }

  forget(): void {
    this.latest = undefined;
  }
}

/** What the player has left, by its id: a room, a search, a desk. With what says so, until the server has heard it. */
const left = new Map<string, (() => unknown) | undefined>();

// Before anything that he has gone on to: the server may hear only of one of them.
CSocket.on(SOCKET_EVENT.LOGIN_SUCCESS, left, () => {
  for (const say of left.values()) say?.();
});

/**
 * Whoever leaves is gone before the answer, and a game could begin without him: so this is said after every login until
 * it is answered. A refusal means that there is nothing left to leave.
 */
export function leave(what: string, op: MessageOp, send: () => string): void {
  const say = async () => {
    if ((await answerTo(op, send())) && left.get(what) === say) left.set(what, undefined);
  };
  left.set(what, say);
  void say();
}

export const hasLeft = (what: string): boolean => left.has(what);

/** They were another account's. */
export const forgetLeft = (): void => left.clear();
