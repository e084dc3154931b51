import { SOCKET_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import type { MessageHandler } from '#net/socket/hear.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { GameSetup } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { GameController } from '../controller.ts';
import { CGameMgr } from '../router.ts';
import { leaveRoom } from './left-rooms.ts';
import { findOwnGame, seekOwnGame, stopSeeking } from './own-game.ts';

/** The latest request. The server keeps no room of an earlier one. */
let latest = '';

/** Asks for a friend room, with the stage locked until the answer. A creator who has left by then does not keep it. */
export function requestRoom(game: GameController, setup: GameSetup, onAnswer: MessageHandler<GameOp.NEW>): void {
  const { playerId } = DUser;
  const requestId = CSocket.reqNew(game.gameKind, setup);
  latest = requestId;
  stopSeeking();
  const answer = new Owner();
  let isAwaited = true;
  const finish = () => {
    if (isAwaited) uicenter.lock(false);
    isAwaited = false;
  };
  uicenter.lock(!!requestId);
  game.onRelease(finish);
  game.hear(
    GameOp.NEW,
    (record, message, ...rest) => {
      if (message.request_id && message.request_id !== requestId) return;
      answer.release();
      if (isAwaited) {
        finish();
        onAnswer(record, message, ...rest);
      } else if (record?.id) {
        leaveRoom(record.id, game.gameKind);
      }
    },
    answer,
  );
  // The request or its answer went down with the line.
  answer.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, async () => {
    answer.release();
    if (isAwaited) {
      if (!(await seekOwnGame(game))) requestRoom(game, setup, onAnswer);
    } else if (DUser.playerId === playerId) {
      const { type, gt, gameId = '' } = (await findOwnGame(answer)) ?? {};
      const isLeft = requestId === latest && gt === GameGt.FRIEND;
      if (isLeft && type && !CGameMgr.isShowing(gameId, type)) leaveRoom(gameId, type);
    }
  });
}
