import { FNative } from '#core/native/native.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { GAME_GROUPS } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CGameMgr } from '../router.ts';

const ROOM_CODE_LENGTH = 6;
/** He may watch or read a game that he cannot play. */
const OPEN_CODES = [GameRespCode.SUCCESS, GameRespCode.WATCH_ONLY, GameRespCode.REPLAY_ONLY];

/** Looks by its code or its id whether a game still takes the player, and tells him if not. Nothing comes without an answer. */
export async function findRoom(target: string, kind: PlayableKind): Promise<boolean | undefined> {
  if (await CNoticMgr.checkPreTip()) return false;
  const request =
    target.length === ROOM_CODE_LENGTH ? CSocket.reqJoinCode(kind, target) : CSocket.reqGame(target, kind);
  const room = await answerTo(GameOp.GAME, request);
  const isOpen = room && OPEN_CODES.includes(room.code);
  if (isOpen === false) uicenter.createWaitBox(room?.msg ?? '');
  return isOpen;
}

/** A link or a scanned code leads him into a room or a game. */
export function followLink(target: string, kind: PlayableKind, fromWeb = false): void {
  if (fromWeb) FNative.hideWeb();
  CGameMgr.preloadUI(kind, async () => {
    if (!CGameMgr.checkFree() || (await findRoom(target, kind)) === false) return;
    const isRoom = target.length === ROOM_CODE_LENGTH;
    // Whoever only watches keeps his desk.
    if (isRoom) uicenter.letGo();
    uicenter.clearGroup(GAME_GROUPS[kind]);
    if (isRoom) void CGameMgr.startJoin(target, kind);
    else CGameMgr.startWatch(target, kind);
    CGameMgr.gameFromWeb = fromWeb;
  });
}
