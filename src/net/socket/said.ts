import { SOCKET_EVENT } from '#core/events.ts';
import type { Owner } from '#engine/owner.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { MessageOp } from '#protocol/operations.ts';
import { CSocket } from './socket.ts';
import { answerTo } from './told-once.ts';

/**
 * The last thing that the player has said of one kind, until the server has answered. Without an answer it may have been
 * heard all the same, so it is said again only by whoever has read that it still stands.
 */
export class Said<About = undefined> {
  private latest: { about: About; op: MessageOp; send: () => string } | undefined;
  private lost: { about: About } | undefined;

  constructor(private readonly owner: Owner) {}

  /** Gives the answer, or nothing if none can come any more. */
  async say(about: About, op: MessageOp, send: () => string): Promise<DGameResp | undefined> {
    const said = { about, op, send };
    this.latest = said;
    this.lost = undefined;
    const answer = await this.owner.own(answerTo(op, send));
    if (!answer && this.latest === said) this.lost = said;
    return answer;
  }

  get isUnheard(): boolean {
    return !!this.lost;
  }

  /** What it was about. */
  get unheard(): About | undefined {
    return this.lost?.about;
  }

  sayAgain(): void {
    const { latest } = this;
    if (latest && this.isUnheard) void this.say(latest.about, latest.op, latest.send);
  }

  forget(): void {
    this.latest = undefined;
    this.lost = undefined;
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
    if ((await answerTo(op, send)) && left.get(what) === say) left.set(what, undefined);
  };
  left.set(what, say);
  void say();
}

export const hasLeft = (what: string): boolean => left.has(what);

/** They were another account's. */
export const forgetLeft = (): void => left.clear();
