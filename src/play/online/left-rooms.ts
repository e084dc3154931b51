import { SOCKET_EVENT } from '#core/events.ts';
import { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp } from '#protocol/operations.ts';

/** Friend rooms that their creator has left. A friend could start one that lived on, without him. */
class LeftRooms extends Owner {
  private readonly ids = new Set<string>();
  private readonly unanswered = new Map<string, GameKind>();

  constructor() {
    super();
    this.listen(CSocket, FConst.gameEvent.get(GameOp.DEL), ({ group_id = '' }) => this.unanswered.delete(group_id));
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => {
      for (const [gameId, kind] of this.unanswered) CSocket.reqDel(gameId, kind);
    });
  }

  has(gameId: string): boolean {
    return this.ids.has(gameId);
  }

  /** Has the server delete a room, if need be after the next login. */
  add(gameId: string, kind: GameKind): void {
    this.ids.add(gameId);
    this.unanswered.set(gameId, kind);
    CSocket.reqDel(gameId, kind);
  }

  /** They were another account's. */
  forget(): void {
    this.ids.clear();
    this.unanswered.clear();
  }
}

export const leftRooms = new LeftRooms();
