import { CLUB_EVENT, Dispatcher, SOCKET_EVENT } from '#core/events.ts';
import { DUser, EClubRole } from '#core/user.ts';
import type { Owner } from '#engine/owner.ts';
import { openClubTable } from '#halls/frame/clubs.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { untilAnswered } from '#net/http/failure.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { type ClubKind, type ClubSeat, type DClubTableInfo, TableStatus } from '#protocol/replies/clubs.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DClubApi } from './api.ts';
import { isFull, isLocked, isTaken, sideOf } from './seats.ts';
import { wishedDesk } from './table/left-desk.ts';

// The one way to a table, from the club screen, the search and an invitation.

export interface SeatWish {
  info: DClubTableInfo;
  type: ClubKind;
  direction: ClubSeat;
  /** As the server has accepted it; null at an open table. */
  password: string | null;
}

export function askSeat({ info, type, direction, password }: SeatWish): void {
  const { roomId, tableId } = info;
  const sent = CSocket.reqClubSeat(roomId, tableId, direction, password, type, String(roomId));
  if (sent) wishedDesk.wish(info, type);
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

interface SeatTaking {
  /** In the table's club, which need not be the one that is open. */
  role: EClubRole | undefined;
  /** Whoever is told opens the game screen once the seat is granted. */
  expectSeat(): unknown;
}

/** In the open club. Nothing tells a player that he has been admitted there. */
export async function readRole(owner: Owner, roomId: Id): Promise<EClubRole | undefined> {
  const reply = await owner.own(LHttpAPI.reqClubRole(roomId));
  if (!reply.ok) return undefined;
  DUser.joinClubRole = reply.data.role;
  return DUser.joinClubRole;
}

async function fromOpenClub(owner: Owner, table: DClubTableInfo): Promise<SeatTaking> {
  const { joinClubRole } = DUser;
  const isStranger = joinClubRole === EClubRole.other;
  return {
    role: isStranger ? await uicenter.lockWhile(owner, readRole(owner, table.roomId)) : joinClubRole,
    expectSeat: () => Dispatcher.event(CLUB_EVENT.SET_TABLEDATA, table),
  };
}

export async function takeSeat(
  owner: Owner,
  { info, type, direction }: Omit<SeatWish, 'password'>,
  taking?: SeatTaking,
): Promise<void> {
  const { role, expectSeat } = taking ?? (await fromOpenClub(owner, info));
  if (role === EClubRole.other) {
    uicenter.createWaitBox('不是本棋社成员无法使用');
    return;
  }
  // His own seat, after a new start of the app.
  if (sideOf(info, DUser.playerId) === direction) {
    openClubTable(type, info);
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

/** The answer to a request for a seat may be lost with the socket, and the seat would be held unseen. */
export function findLostSeat(owner: Owner, onSeated: (table: DClubTableInfo) => unknown): void {
  owner.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, async () => {
    const table = wishedDesk.table;
    const find = ({ tableSerial, roomId }: DClubTableInfo) => LHttpAPI.reqFindClubTable(tableSerial, roomId);
    const found = table && (await untilAnswered(owner, () => find(table)));
    if (!found?.ok || !found.data || !sideOf(found.data, DUser.playerId)) return;
    wishedDesk.settle();
    onSeated(found.data);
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
