import { CLUB_EVENT, Dispatcher } from '#core/events.ts';
import { DUser, EClubRole } from '#core/user.ts';
import type { Owner } from '#engine/owner.ts';
import { openClubTable } from '#halls/frame/clubs.ts';
import { CSocket } from '#net/socket/socket.ts';
import { type ClubKind, type ClubSeat, type DClubTableInfo, TableStatus } from '#protocol/replies/clubs.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DClubApi } from './api.ts';
import { isFull, isLocked, isTaken } from './seats.ts';

// The one way to a table, from the club screen, the search and an invitation.

export interface SeatWish {
  info: DClubTableInfo;
  type: ClubKind;
  direction: ClubSeat;
  /** As the server has accepted it; null at an open table. */
  password: string | null;
}

export function askSeat({ info: { roomId, tableId }, type, direction, password }: SeatWish): void {
  CSocket.reqClubSeat(roomId, tableId, direction, password, type, String(roomId));
}

/** Only the server knows the password. After a wrong one the dialog stays for another try. */
function unlock(owner: Owner, table: DClubTableInfo, then: (password: string | null) => unknown): void {
  const check = async (typed: string) => {
    const reply = await uicenter.lockWhile(owner, DClubApi.reqPasswordTable(table.tableId, typed));
    if (!reply.ok) return;
    then(typed);
    uicenter.removeUI('UIClubPassword');
  };
  if (isLocked(table))
    uicenter.show('UIClubPassword', UILayer.sceneTop, {
      data: (typed) => owner.oneAtATime(() => check(typed), unlock),
    });
  else then(null);
}

/** Whoever is told through `expectSeat` opens the game screen once the seat is granted: as a rule the club screen. */
export function takeSeat(
  owner: Owner,
  { info, type, direction }: Omit<SeatWish, 'password'>,
  expectSeat: () => unknown = () => Dispatcher.event(CLUB_EVENT.SET_TABLEDATA, info),
): void {
  if (DUser.joinClubRole === EClubRole.other) {
    uicenter.createWaitBox('不是本棋社成员无法使用');
    return;
  }
  if (isTaken(info, direction)) {
    uicenter.createWaitBox('座位有人');
    return;
  }
  unlock(owner, info, (password) => {
    const wish = { info, type, direction, password };
    expectSeat();
    if (info.status === TableStatus.free) {
      uicenter.show('UIClubGameBefore', UILayer.sceneTop, { data: wish, group: uiCreateGroup.cnchess });
    } else if (info.status === TableStatus.seated || info.status === TableStatus.playing) {
      askSeat(wish);
    }
  });
}

export function watchTable(owner: Owner, kind: ClubKind, table: DClubTableInfo): void {
  if (!isFull(table)) return;
  unlock(owner, table, async () => {
    const found = await owner.own(DClubApi.reqFind(table.tableSerial, table.roomId));
    const status = found.ok ? found.data?.status : undefined;
    if (status === TableStatus.seated) uicenter.createWaitBox('对局未开始');
    else if (status === TableStatus.playing) openClubTable(kind, table);
  });
}
