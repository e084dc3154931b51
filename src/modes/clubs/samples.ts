/*
 * Openers that show each club screen with made-up data, keyed by the screen's name. The ids follow
 * the numbering of the local server, so that requests made by the screens find a real club and
 * table there. Some openers first send a request to join the club and show the screen once that
 * has been answered. The club and table are worked out once, when the module loads, and shared by
 * the openers.
 */
import { DUser } from '#core/user.ts';
import { openClubTable } from '#halls/frame/clubs.ts';
import { methodsOf } from '#net/http/methods.ts';
import { nothing } from '#play/dialogs/sample-answers.ts';
import { clubEndpoints } from '#protocol/endpoints/clubs.ts';
import { GameKind } from '#protocol/kinds.ts';
import { type ClubKind, type DClubTableInfo, TableStatus } from '#protocol/replies/clubs.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const { sceneTop } = UILayer;
const gameType = GameKind.cchess;

/** The local server's largest club of a game has a running game at its fourth table. */
function sampleTable(kind: ClubKind): DClubTableInfo {
  // The club's number is built from the kind, and the table's from the club's. A kind of 2 would
  // give club 200001 and table 200001 * 1000 + 4 = 200001004.
  const roomId = kind * 100_000 + 1;
  return { roomId, tableId: roomId * 1000 + 4, tableSerial: 4, status: TableStatus.playing, description: '擂台桌' };
}

export const watchSampleTable = (kind: ClubKind) => openClubTable(kind, sampleTable(kind));

const info = sampleTable(gameType);
/**
 * Takes its number from the sample table, so that the club and the table belong together.
 */
const club = { gameType, roomId: info.roomId } as const;

/** Whoever is a member already is refused, which does as well. */
const asMember = (show: () => void) => () => methodsOf(clubEndpoints).reqClubJoin(gameType, club.roomId).then(show);

/**
 * A function and not a constant, because the player's id and avatar are read when it is called and
 * not when the module loads.
 */
function waitingTable(): DClubTableInfo {
  const seat = { playerIdLeft: DUser.playerId, avatarLeft: DUser.avatar, leftSeatTime: 1 };
  // The spread order matters: status replaces the playing status that info brings. A showType of 1
  // goes with the 10 added seconds, as in the rule dialog.
  return { ...info, ...seat, status: TableStatus.seated, gameTime: 1800, stepTime: 60, awardTime: 10, showType: 1 };
}

export const samples: Samples = {
  UIClubHall: asMember(() => uicenter.show('UIClubHall', sceneTop, { data: gameType })),
  UIClubCreate: () => uicenter.show('UIClubCreate', sceneTop, { data: { gameType, fee: 1000 } }),
  UIClubJoin: () => uicenter.show('UIClubJoin', sceneTop, { data: gameType }),
  UIClubHistory: asMember(() => uicenter.show('UIClubHistory', sceneTop, { data: gameType })),
  UIClubExamine: () => uicenter.show('UIClubExamine', sceneTop, { data: gameType }),
  UIClubInside: () => uicenter.show('UIClubInside', sceneTop, { data: club }),
  UIClubMember: () => uicenter.show('UIClubMember', sceneTop, { data: club }),
  UIClubGameHistory: asMember(() => uicenter.show('UIClubGameHistory', sceneTop, { data: club })),
  UIClubNotice: () => uicenter.show('UIClubNotice', sceneTop, { data: club }),
  // This screen takes the bare club number, not the club object that its neighbours get.
  UIClubSet: () => uicenter.show('UIClubSet', sceneTop, { data: club.roomId }),
  UIClubSetChange: () => uicenter.show('UIClubSetChange', sceneTop, { data: info }),
  // At this fee 3 tables for 7 days would cost 3 * 7 * 10 = 210 gold.
  UIClubGift: () => uicenter.show('UIClubGift', sceneTop, { data: { ...club, fee: 10 } }),
  UIClubFinde: () => uicenter.show('UIClubFinde', sceneTop, { data: club }),
  UIClubPassword: () => uicenter.show('UIClubPassword', sceneTop, { data: nothing }),
  // The data is a whole seat wish, since the dialog passes it on to askSeat once the rule is
  // accepted.
  UIClubGameBefore: () =>
    uicenter.show('UIClubGameBefore', sceneTop, { data: { info, type: gameType, direction: 'LEFT', password: null } }),
  // Hands over waitingTable itself, uncalled, so the table is made when the function is called.
  UIClubSuccess: () =>
    uicenter.show('UIClubSuccess', sceneTop, { data: { gameType, info: waitingTable, callFun: nothing } }),
  UIClubChessBook: () => uicenter.show('UIClubChessBook', sceneTop, { data: { gameType, info } }),
};
