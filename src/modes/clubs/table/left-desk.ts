import { onAccountChange } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { leave } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ClubKind, DClubTableInfo } from '#protocol/replies/clubs.ts';
import { hearClub, isOwn } from '../messages.ts';

type Desk = Pick<DClubTableInfo, 'roomId' | 'tableId'>;

/** Until the server hears of it, he keeps his seat, and a game may begin there. */
export const leaveDesk = ({ roomId, tableId }: Desk, kind: GameKind): void =>
  leave(`desk ${tableId}`, GameOp.CLUB_LEAVE_DESK, () =>
    CSocket.reqClubLeaveDesk(roomId, tableId, kind, String(roomId)),
  );

/** The table at which the player has asked for a seat, until that is answered. */
class WishedDesk extends Owner {
  private wished: { table: DClubTableInfo; kind: ClubKind } | undefined;

  constructor() {
    super();
    const settle = () => this.settle();
    hearClub(this, GameOp.CLUB_SEAT, (_, message) => isOwn(message) && settle(), settle);
    onAccountChange(settle);
  }

  get table(): DClubTableInfo | undefined {
    return this.wished?.table;
  }

  wish(table: DClubTableInfo, kind: ClubKind): void {
    this.wished = { table, kind };
  }

  settle(): void {
    this.wished = undefined;
  }

  /** Whoever has gone by the time of the answer does not get the seat. */
  drop(): void {
    const { wished } = this;
    this.settle();
    if (wished) leaveDesk(wished.table, wished.kind);
  }
}

export const wishedDesk = new WishedDesk();
