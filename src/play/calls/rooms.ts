import { SOCKET_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { Owner } from '#engine/owner.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { jsonFromResp } from '#net/socket/hear.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { HallResLoad } from '#ui/hall-table.ts';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CGameMgr } from '../router.ts';

const ROOM_CODE_LENGTH = 6;
/** He may watch or read a game that he cannot play. */
const OPEN_CODES = [GameRespCode.SUCCESS, GameRespCode.WATCH_ONLY, GameRespCode.REPLAY_ONLY];

/**
 * Looks by its code or its id whether there is a game to lead the player to, and tells him if it is over. Nothing comes
 * without an answer.
 */
export async function findRoom(target: string, kind: PlayableKind): Promise<boolean | undefined> {
  if (await CNoticMgr.checkPreTip()) return false;
  if (!(await uicenter.preload(HallResLoad.getGameResType(kind)))) return undefined;
  const request =
    target.length === ROOM_CODE_LENGTH ? CSocket.reqJoinCode(kind, target) : CSocket.reqGame(target, kind);
  const room = await answerTo(GameOp.GAME, request);
  if (!room) return undefined;
  const isOpen = OPEN_CODES.includes(room.code);
  if (!isOpen) uicenter.createWaitBox(room.msg ?? '');
  const gameId = jsonFromResp(GameOp.GAME, room)?.id ?? room.group_id;
  // His own room would close for itself.
  return isOpen && !CGameMgr.isShowing(gameId ?? '', kind);
}

/** Holds the latest link until its room or game has been found. */
const link = new Owner();

/**
 * A link or a scanned code leads him into a room or a game. Without an answer he keeps what he has open until the line
 * is back.
 */
export async function followLink(target: string, kind: PlayableKind, fromWeb = false): Promise<void> {
  link.release();
  if (fromWeb) FNative.hideWeb();
  if (!CGameMgr.checkFree()) return;
  link.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => followLink(target, kind, fromWeb));
  const isOpen = await uicenter.lockWhile(link, findRoom(target, kind));
  // From the lobby he goes on, as there is nothing to lose, and his game is asked for once the line is back.
  const isOffline = isOpen === undefined && CSocket.checkLoginOff();
  if (isOffline && uicenter.open.some(({ layer }) => layer > UILayer.scene)) return;
  link.release();
  // His game may have begun meanwhile.
  if (!(isOpen || isOffline) || !CGameMgr.checkFree()) return;
  const isRoom = target.length === ROOM_CODE_LENGTH;
  // Whoever only watches keeps his desk.
  if (isRoom) uicenter.letGo();
  uicenter.clearGroup(GAME_GROUPS[kind]);
  if (isRoom) void CGameMgr.startJoin(target, kind);
  else CGameMgr.startWatch(target, kind);
  CGameMgr.gameFromWeb = fromWeb;
}
