import { leave } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';

/** The creator leaves his friend room, which the server is to delete: a friend could start it without him. */
export const leaveRoom = (gameId: string, kind: GameKind): void =>
  leave(gameId, GameOp.DEL, () => CSocket.reqDel(gameId, kind));
