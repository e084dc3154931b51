import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { jsonFromResp } from '#net/socket/hear.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { calls } from '#play/calls/calls.ts';
import { findRoom } from '#play/calls/rooms.ts';
import { CGameMgr } from '#play/router.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Each game's join dialog, game screen and result. */
const GAME_SCREENS: Record<PlayableKind, readonly [rules: ScreenName, game: ScreenName, result: ScreenName]> = {
  [GameKind.go]: ['UIConfimJoin', 'GoGame', 'GoResult'],
  [GameKind.cchess]: ['UICCConfimJoin', 'CChessGame', 'CChessResult'],
  [GameKind.chess]: ['UIChessConfirmJoin', 'ChessGame', 'ChessResult'],
  [GameKind.checkers]: ['UICheckersConfirmJoin', 'CheckersGame', 'CheckersResult'],
  [GameKind.gobang]: ['GoBangConfimJoin', 'GoBangGame', 'GoBangResult'],
  [GameKind.sudoku]: ['ConfirmJoin', 'SudokuGame', 'SudokuResult'],
};

/** Puts a friend's invitation to the player. */
export class FriendsInteraction {
  friendsInvite(message: DGameResp): void {
    const invitation = jsonFromResp(GameOp.FIGHT_INVITE, message);
    if (!invitation) {
      // The answer to an invitation of the player's own.
      if (message.code !== GameRespCode.SUCCESS && message.msg) uicenter.createWaitBox(message.msg);
      return;
    }
    const { group_id: gameId = '', from_id } = message;
    const { name } = invitation;
    // A server may write it as text.
    const kind: PlayableKind = Number(invitation.type);
    const roomCode = String(invitation.roomId);
    const join = () => {
      this.clearView();
      void CGameMgr.startJoin(roomCode, kind);
    };
    const isGone = async () => {
      const room = await answerTo(GameOp.GAME, CSocket.reqJoinCode(kind, roomCode));
      return room?.code === GameRespCode.GAME_GONE;
    };
    // A friend has one room at a time: the one that he invited to before is gone.
    const id = from_id || gameId;
    calls.withdraw(id);
    calls.put({
      kind: 'an invitation',
      id,
      ask: ({ okCall, cancelCall, ...more }) => CSystemMessageMgr.showFightInvite(name, kind, okCall, cancelCall, more),
      // It is pushed again after a login, and he may have said yes. Reading the room enters it, so only if need be.
      stands: async (hasWaited) => !CGameMgr.isShowing(gameId, kind) && !(hasWaited && (await isGone())),
      look: async () => (await findRoom(roomCode, kind)) && join,
      decline: () => CGameMgr.refuseInvite(kind, gameId),
    });
  }

  clearView(): void {
    for (const name of Object.values(GAME_SCREENS).flat()) uicenter.removeUI(name);
  }
}

export const frinedsInteration = new FriendsInteraction();
