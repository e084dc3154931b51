import { SOCKET_EVENT } from '#core/events.ts';
import { onAccountChange } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameOp } from '#protocol/operations.ts';
import { hearClub, isOwn } from '../messages.ts';

/** The table that the player has left. Until the server hears of it, he keeps his seat, and a game may begin there. */
class LeftDesk extends Owner {
  private request: (() => unknown) | undefined;

  constructor() {
    super();
    const forget = () => {
      this.request = undefined;
    };
    hearClub(this, GameOp.CLUB_LEAVE_DESK, (message) => isOwn(message) && forget(), forget);
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.request?.());
    onAccountChange(forget);
  }

  /** Sends the request, if need be once more after the next login. */
  leave(request: () => unknown): void {
    this.request = request;
    request();
  }
}

export const leftDesk = new LeftDesk();
