/*
 * Builds the requests for two kinds of seating, both through the `ask` they are given. Lobby
 * requests take the kind first and put rule and desk ids in the body. Club requests name their
 * group beside the body and, apart from `reqClubCome`, take kind and group last. Neither function
 * remembers a seat, so the caller passes the ids each time.
 */
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ClubSeat } from '#protocol/replies/clubs.ts';
import type { Ask, Id } from './ask.ts';

/** The seat-table lobby: one room for each rule, with desks in it. Everything travels in the body. */
export function tableRequests(ask: Ask) {
  const room = (op: GameOp) => (kind: GameKind, ruleId: Id) => ask(op, kind, { body: { ruleId } });
  // `reqJoinTable(kind, 3, 8)` sends `{ ruleId: 3, deskId: 8 }`; `room` above sends the rule
  // alone.
  const desk = (op: GameOp) => (kind: GameKind, ruleId: Id, deskId: Id) => ask(op, kind, { body: { ruleId, deskId } });

  return {
    reqJoinRoom: room(GameOp.JOIN_ROOM),
    reqLeaveRoom: room(GameOp.LEAVE_ROOM),
    reqRoomOnline: room(GameOp.ROOM_ONLIE),
    reqRoomFastStart: room(GameOp.TABLE_FAST_START),
    reqJoinTable: desk(GameOp.JOIN_TABLE),
    reqLeaveTable: desk(GameOp.LEAVE_TABLE),
    reqTableInfo: desk(GameOp.DESK_INFO),
    // `deskId` comes before `replaceDeskId`. Both are plain ids, so swapping them still compiles.
    reqChangeTable: (kind: GameKind, ruleId: Id, deskId: Id, replaceDeskId: Id) =>
      ask(GameOp.CHANGE_TABLE, kind, { body: { ruleId, deskId, replaceDeskId } }),
    reqTableReady: (kind: GameKind, ruleId: Id, deskId: Id, isReady: boolean | number) =>
      ask(GameOp.PLAYER_READY, kind, { body: { ruleId, deskId, isReady } }),
    // A missing, empty or zero desk becomes undefined and drops out of the JSON text: rule 3
    // without a desk sends only `ruleId` and `playerId`.
    reqInvite: (kind: GameKind, playerId: string, ruleId: Id, deskId?: Id) =>
      ask(GameOp.ROOM_INVITE, kind, { body: { ruleId, deskId: deskId || undefined, playerId } }),
    // A missing desk is sent as an explicit null, so the key stays in the message, and a zero desk
    // stays 0. The invitation above drops the key in both cases.
    reqInviteCnf: (kind: GameKind, playerId: string, ruleId: Id, deskId: Id | undefined, code: number) =>
      ask(GameOp.ROOM_INVITE_CNF, kind, { body: { ruleId, deskId: deskId ?? null, playerId, code } }),
  };
}

/** Club rooms and their tables. The group is the club room. */
export function clubRequests(ask: Ask) {
  // Here `roomId` is a field of the body, while the room that the whole club request belongs to
  // goes in `groupId`.
  const table = (op: GameOp) => (roomId: Id, tableId: Id, kind: GameKind, groupId: Id) =>
    ask(op, kind, { body: { roomId, tableId }, groupId });

  return {
    reqClubCome: (kind: GameKind, groupId: Id) => ask(GameOp.CLUB_COME, kind, { groupId }),
    // A null password is kept in the body as null, not left out.
    reqClubSeat: (roomId: Id, tableId: Id, direction: ClubSeat, password: string | null, kind: GameKind, groupId: Id) =>
      ask(GameOp.CLUB_SEAT, kind, { body: { roomId, tableId, direction, password }, groupId }),
    reqClubJoinDesk: table(GameOp.CLUB_JOIN_DESK),
    reqClubLeaveDesk: table(GameOp.CLUB_LEAVE_DESK),
    reqClubStart: table(GameOp.CLUB_START_DESK),
    // The four numbers in the middle have the same type, so only their order tells them apart.
    reqClubCreateRule: (
      roomId: Id,
      tableId: Id,
      gameTime: number,
      stepTime: number,
      awardTime: number,
      showType: number,
      kind: GameKind,
      groupId: Id,
    ) =>
      ask(GameOp.CLUB_CREATE_RULE, kind, {
        body: { roomId, tableId, gameTime, stepTime, awardTime, showType },
        groupId,
      }),
    reqClubChangeNotice: (roomId: Id, title: string, notice: string, kind: GameKind, groupId: Id) =>
      ask(GameOp.CLUB_CHANGE_NOTICE, kind, { body: { roomId, title, notice }, groupId }),
    // The key `quatity` comes from the parameter's name, so its spelling must stay.
    reqClubBuyDesk: (roomId: Id, quatity: number, duration: number, kind: GameKind, groupId: Id) =>
      ask(GameOp.CLUB_BUY_DESK, kind, { body: { roomId, quatity, duration }, groupId }),
  };
}
