/*
 * Asks the server for a friend room and decides what becomes of the answer, even if it is lost or
 * the creator has gone. An answer goes to `onAnswer` while the creator is there, and otherwise the
 * room is left. With no answer, a creator who is still there is led into the game he may have, or
 * the request is sent again. `latest` is shared by all requests, so that an older one can tell
 * that it has been replaced.
 */
import { SOCKET_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { jsonFromResp } from '#net/socket/hear.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { GameRecord, GameSetup } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { GameController } from '../controller.ts';
import { CGameMgr } from '../router.ts';
import { leaveRoom } from './left-rooms.ts';
import { findOwnGame, seekOwnGame, stopSeeking } from './own-game.ts';

/** The latest request. The server keeps no room of an earlier one. */
let latest = '';

const nextLogin = () => new Promise<void>((resolve) => CSocket.once(SOCKET_EVENT.LOGIN_SUCCESS, {}, resolve));

/** Asks for a friend room, with the stage locked until the answer. A creator who has left by then does not keep it. */
export async function requestRoom(
  game: GameController,
  setup: GameSetup,
  onAnswer: (room: GameRecord | undefined, message: DGameResp) => unknown,
): Promise<void> {
  // The account may change during the waits below, and a room of the next player must not be left
  // for him.
  const { playerId } = DUser;
  const requestId = CSocket.reqNew(game.gameKind, setup);
  latest = requestId;
  stopSeeking();
  let isThere = true;
  game.onRelease(() => {
    isThere = false;
  });
  const answer = answerTo(GameOp.NEW, requestId);
  void uicenter.lockWhile(game, answer);
  const message = await answer;
  // With no id to match an answer to, going on waits for a login, which also keeps the repetition
  // below from running at once.
  if (!requestId) await nextLogin();
  if (message) {
    const room = jsonFromResp(GameOp.NEW, message);
    if (isThere) onAnswer(room, message);
    else if (room?.id) leaveRoom(room.id, game.gameKind);
  } else if (isThere) {
    if (!(await seekOwnGame(game))) void requestRoom(game, setup, onAnswer);
  } else if (DUser.playerId === playerId) {
    // `game` has been released by now, so the lookup needs an owner of its own.
    const { type, gt, gameId = '' } = (await findOwnGame(new Owner())) ?? {};
    // After a newer request, the room found may be the one that the user wants now.
    const isLeft = requestId === latest && gt === GameGt.FRIEND;
    if (isLeft && type && !CGameMgr.isShowing(gameId, type)) leaveRoom(gameId, type);
  }
}
