import { SOCKET_EVENT } from '#core/events.ts';
import { onAccountChange } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameOp } from '#protocol/operations.ts';
import type { DClubTableInfo } from '#protocol/replies/clubs.ts';
import { hearClub, isOwn } from '../messages.ts';

type Request = () => unknown;

/** The table that the player has left. Until the server hears of it, he keeps his seat, and a game may begin there. */
class LeftDesk extends Owner {
  private request: Request | undefined;
  /** The table at which he has asked for a seat, until that is answered, and the request that leaves it. */
  private wished: { table: DClubTableInfo; leave: Request } | undefined;

  constructor() {
    super();
    const forget = () => {
      this.request = undefined;
    };
    hearClub(this, GameOp.CLUB_LEAVE_DESK, (message) => isOwn(message) && forget(), forget);
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.request?.());
    const settleWish = () => this.settleWish();
    hearClub(this, GameOp.CLUB_SEAT, (message) => isOwn(message) && settleWish(), settleWish);
    onAccountChange(() => {
      forget();
      settleWish();
    });
  }

  get wishedTable(): DClubTableInfo | undefined {
    return this.wished?.table;
  }

  wish(table: DClubTableInfo, leave: Request): void {
    this.wished = { table, leave };
  }

  settleWish(): void {
    this.wished = undefined;
  }

  /** Whoever has gone by the time of the answer does not get the seat. */
  dropWish(): void {
    const { wished } = this;
    this.settleWish();
    if (wished) this.leave(wished.leave);
  }

  /** Sends the request, if need be once more after the next login. */
  leave(request: Request): void {
    this.request = request;
    request();
  }
}

export const leftDesk = new LeftDesk();
