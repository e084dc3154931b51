import { DUser, EClubRole } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { settling, settlingForm, telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { clubEndpoints } from '#protocol/endpoints/clubs.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { type ClubKind, NO_REVIEW } from '#protocol/replies/clubs.ts';

export const PAGE_SIZE = 20;

/** Which club a screen is about. */
export interface ClubContext {
  gameType: ClubKind;
  roomId: Id;
}

const calls = methodsOf(clubEndpoints);

/** The player is the owner from then on and has paid for it, also if the asking dialog has been closed meanwhile. */
async function found(kind: ClubKind) {
  const reply = await calls.reqClubCreate(kind);
  if (reply.ok) becomeOwner(kind, reply.data.roomId);
  return reply;
}

function becomeOwner(kind: ClubKind, roomId: Id): void {
  DUser.refreshClubInfo(kind, EClubRole.master, roomId);
  reloadPlayer();
}

async function findFounded(type: ClubKind) {
  const own = await LHttpAPI.reqOwnClubs(type);
  if (!own.ok) return own;
  const roomId = own.data.roomIds?.find((id) => !DUser.isClubBossFromId(id, type));
  if (roomId === undefined) return own;
  becomeOwner(type, roomId);
  return { ok: true as const, answer: { roomId, type } };
}

/** The request that founds a club, for a screen to keep. */
export const foundingClub = () => settling(found, { readAgain: findFounded });

/** Whoever is a member after a lost answer has joined. */
async function findMembership(_type: ClubKind, roomId: Id) {
  const membership = await LHttpAPI.reqClubRole(roomId);
  if (!membership.ok || membership.data.role === EClubRole.other) return membership;
  return { ok: true as const, answer: { audit: NO_REVIEW } };
}

/** The club screens' HTTP requests. Each shows its own failure, but for those of a paged list, which does that. */
export const DClubApi = {
  reqList: calls.reqClubList,
  reqMyRoom: calls.reqMyClubs,
  reqCreateFee: telling(calls.reqClubFee),
  reqJoin: settlingForm(calls.reqClubJoin, { readAgain: findMembership }),
  reqRoomMembers: calls.reqClubMembers,
  reqRoomRecord: calls.reqClubHistory,
  reqTableList: calls.reqClubTables,
  reqTableFee: () => telling(calls.reqClubTableFee(DUser.playerId)),
  reqExit: telling(calls.reqClubExit),
  reqEditTable: telling(calls.reqClubEditTable),
  reqPasswordTable: telling(calls.reqClubPassword),
  reqFind: (tableSerial: Id, roomId: Id) => telling(LHttpAPI.reqFindClubTable(tableSerial, roomId)),
  /** The halls, which may not import this module, make the same call by themselves. */
  reqRole: telling(LHttpAPI.reqOwnClubs),
  reqChessRoomInfo: telling(calls.reqClubInfo),
  /** The same, for whoever asks again by himself. */
  renewRoomInfo: calls.reqClubInfo,
  reqAuditList: calls.reqClubAuditList,
  reqAuditSet: telling(calls.reqClubAuditSet),
  reqAuditInfo: telling(calls.reqClubAudit),
  reqDelMember: telling(calls.reqClubDelMember),
  reqChessBookList: LHttpAPI.getChessMyBoard,
  reqGameRecord: calls.reqClubGames,
  reqChooseBook: telling(calls.reqClubChooseBook),
  reqCheckedBook: telling(calls.reqClubCheckedBook),
  reqClubRole: (roomId: Id) => telling(LHttpAPI.reqClubRole(roomId)),
};
