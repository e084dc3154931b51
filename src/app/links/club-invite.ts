/*
 * Asks the player about a friend's club invitation and, once he agrees, leads him to a seat at
 * that table. accept finds the table, checks that it exists and has somebody at it, fetches the
 * player's role and goes on to takeSeat, which gets expectSeat as the callback that listens for
 * the answer. The owner accepted ties these steps together, and releasing it ends the listening.
 */
import { CLUB_EVENT, Dispatcher } from '#core/events.ts';
import { gameName } from '#core/games.ts';
import { nameInText } from '#core/text/text.ts';
import { Owner } from '#engine/owner.ts';
import { openClubTable } from '#halls/frame/clubs.ts';
import { frinedsInteration } from '#halls/rooms/invitation.ts';
import { DClubApi } from '#modes/clubs/api.ts';
import { hearClub, isOwn, tellRefusal } from '#modes/clubs/messages.ts';
import { findLostSeat, takeSeat } from '#modes/clubs/seating.ts';
import { isEmpty } from '#modes/clubs/seats.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ClubKind, DClubTableInfo } from '#protocol/replies/clubs.ts';
import { uicenter } from '#ui/uicenter.ts';

export interface ClubInvite {
  friend: string;
  tableSerial: string;
  clubId: string;
  kind: GameKind;
  clubName: string;
  seat: string;
}

/** Holds the accepted invitation until its seat is granted or refused. */
const accepted = new Owner();

export function showClubInvite(invite: ClubInvite): void {
  uicenter.showSystemTip({
    tip: `您的好友${nameInText(invite.friend)}\n邀请您进入${nameInText(invite.clubName)}（${gameName(invite.kind)}）对弈`,
    okTxt: '同意',
    cancelTxt: '取消',
    okCall: () => accept(invite),
  });
}

async function accept({ tableSerial, clubId, kind, seat }: ClubInvite): Promise<void> {
  if (!CGameMgr.checkFree()) return;
  // Comes after checkFree, so that a player who is not free keeps what he accepted before.
  accepted.release();
  const found = await DClubApi.reqFind(tableSerial, clubId);
  if (!found.ok) return;
  const info = found.data;
  // Also narrows kind to the two games that expectSeat can take.
  if (!info?.tableId || (kind !== GameKind.cchess && kind !== GameKind.chess))
    return uicenter.createWaitBox('房间不存在');
  if (isEmpty(info)) return uicenter.createWaitBox('房间已解散');

  const membership = await uicenter.lockWhile(accepted, DClubApi.reqClubRole(info.roomId));
  if (!membership.ok) return;
  const { role } = membership.data;
  // Any text other than LEFT, even an empty one, means the right seat.
  const direction = seat === 'LEFT' ? 'LEFT' : 'RIGHT';
  await takeSeat(accepted, { info, type: kind, direction }, { role, expectSeat: () => expectSeat(kind, info) });
}

/** No club screen lies beneath to open the table. */
function expectSeat(kind: ClubKind, table: DClubTableInfo): void {
  const onSeated = () => {
    // Released first, so that a repeated seat message cannot open the table twice.
    accepted.release();
    // Only now he leaves his own room, or the game that he watches.
    frinedsInteration.clearView();
    openClubTable(kind, table);
  };
  // Covers the seat whose message was missed; both ways end in onSeated.
  findLostSeat(accepted, onSeated);
  hearClub(
    accepted,
    GameOp.CLUB_SEAT,
    (_, message) => isOwn(message) && onSeated(),
    (refusal) => {
      accepted.release();
      tellRefusal(refusal);
    },
  );
  // The player has given the invitation up, and asks for a seat in a club.
  accepted.listen(Dispatcher, CLUB_EVENT.SET_TABLEDATA, () => accepted.release());
}
