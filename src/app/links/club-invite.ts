import { gameName } from '#core/games.ts';
import { DUser, EClubRole } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { ClubSeat, ClubTable } from '#protocol/replies/links.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export interface ClubInvite {
  friend: string;
  tableSerial: string;
  clubId: string;
  kind: GameKind;
  clubName: string;
  seat: string;
}

const WITHOUT_RULES = 0;

export function showClubInvite(invite: ClubInvite): void {
  uicenter.showSystemTip({
    tip: `您的好友${invite.friend}\n邀请您进入${invite.clubName}（${gameName(invite.kind)}）对弈`,
    okTxt: '同意',
    cancelTxt: '取消',
    okCall: () => accept(invite),
  });
}

async function accept({ tableSerial, clubId, kind, seat: offered }: ClubInvite): Promise<void> {
  const found = await LHttpAPI.reqFindClubTable(tableSerial, clubId);
  if (!found.ok) return tellFailure(found);
  const table = found.data;
  if (!table) return uicenter.createWaitBox('房间不存在');
  if (!table.avatarLeft && !table.avatarRight) return uicenter.createWaitBox('房间已解散');

  uicenter.lock(true);
  DUser.joinClubRole = EClubRole.other;
  const membership = await LHttpAPI.reqClubRole(table.roomId);
  uicenter.lock(false);
  if (!membership.ok) return tellFailure(membership);
  DUser.joinClubRole = membership.data.role;

  const seat = offered === 'LEFT' ? 'LEFT' : 'RIGHT';
  if (DUser.joinClubRole === EClubRole.other) return uicenter.createWaitBox('不是本棋社成员无法使用');
  if (seat === 'LEFT' ? table.avatarLeft : table.avatarRight) return uicenter.createWaitBox('座位有人');
  if (!table.password) return onJoin(seat, table, kind);
  uicenter.show('UIClubPassword', UILayer.sceneTop, {
    data: (typed) => (typed === table.password ? onJoin(seat, table, kind) : uicenter.createWaitBox('密码错误')),
  });
}

function onJoin(seat: ClubSeat, table: ClubTable, kind: GameKind): void {
  const { roomId, tableId, password = '' } = table;
  if (table.status === WITHOUT_RULES) {
    const data = { info: table, password, type: kind, direction: seat };
    uicenter.show('UIClubGameBefore', UILayer.sceneTop, { data, group: uiCreateGroup.cnchess });
    return;
  }
  CSocket.reqClubSeat(roomId, tableId, seat, password, kind, String(roomId));
  if (kind === GameKind.cchess) {
    uicenter.show('UIClubCChessGame', UILayer.sceneTop, { data: table, group: uiCreateGroup.cnchess });
  } else if (kind === GameKind.chess) {
    uicenter.show('UIClubChessGame', UILayer.sceneTop, { data: table, group: uiCreateGroup.chess });
  }
}
