import { SOCKET_EVENT } from '#core/events.ts';
import { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { answerTo } from '#net/socket/told-once.ts';
import { GameOp } from '#protocol/operations.ts';

/** Searches that nobody waits for any more. One may outlive its connection, and would bring a game that is not wanted. */
class LeftSearches extends Owner {
  private readonly unanswered = new Set<string>();

  constructor() {
    super();
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => {
      for (const requestId of this.unanswered) void this.add(requestId);
    });
  }

  /** Has the server forget a search, if need be after the next login. Its refusal means that there is none. */
  async add(requestId: string): Promise<void> {
    if (!requestId) return;
    this.unanswered.add(requestId);
    if (await answerTo(GameOp.CANCEL, () => CSocket.reqCancel(requestId))) this.unanswered.delete(requestId);
  }

  /** They were another account's. */
  forget(): void {
    this.unanswered.clear();
  }
}

export const leftSearches = new LeftSearches();
