/*
 * Asks the server for an arranged competition game before letting the player do something else. If
 * there is one, the reconnect prompt receives the way back into it; otherwise the caller's action
 * runs.
 */
import type { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { CSocket } from '#net/socket/socket.ts';
import { enterRoom } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Calls `proceed`, unless the player has an arranged competition game to go back to. */
export async function getMatching(owner: Owner, proceed: () => void): Promise<void> {
  const reply = await uicenter.lockWhile(owner, LHttpAPI.getMatching());
  // A failed request counts as having no game, so trouble with this check does not block the
  // caller's action.
  if (!reply.ok || !reply.data?.roomCode) return proceed();
  const { title, roomCode, type, showLayout, mode = 0, difficulty = 0, difficultyRule = '' } = reply.data;
  CSystemMessageMgr.showrReconnectGame(title, () => {
    enterRoom(RoomType.MATCH, { joinRule: { id: roomCode, type } });
    // With `showLayout` 0 or absent the caller's action runs after all, though the room has by
    // then been entered as a match.
    if (!showLayout) return proceed();
    if (type === GameKind.sudoku) {
      // Sudoku starts through its own manager and sends no join request from here. The optional
      // calls make this a no-op if no manager, or none with this method, is found.
      void CGameMgr.getMgrByGameType(type)?.startSudokuMatch?.(
        showLayout,
        mode,
        difficulty,
        roomCode,
        type,
        difficultyRule,
      );
    } else {
      // The request to join goes out before the match flow is started.
      CSocket.reqJoinMatchArrange(roomCode, type);
      void CGameMgr.startMatch(true, type);
    }
  });
}
