/*
 * Follows the player through a room of tables. Socket messages enter through the private hear,
 * which filters them; their handlers then update roomInfo, deskInfo, playerList and ruleId and
 * pass the news on through Dispatcher. Requests go the other way, to CSocket, and leave those four
 * fields alone: they move when the server's message arrives. Fields are written before the event
 * is dispatched, so a listening screen can read the manager at once. Nothing is heard until init
 * has run, and clear ends both the hearing and the room.
 */
import { Dispatcher, TABLE_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { hear } from '#net/socket/hear.ts';
import { answerTo, Said } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { BodyOf } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import {
  type Desk,
  LEFT_ROOM,
  PLAYING,
  type RoomPlayer,
  type SeatRule,
  type TableInvite,
  type TableInviteAnswer,
  type TableRoom,
} from '#protocol/tables.ts';
import { Hold, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CGameMgr } from '../router.ts';

/**
 * Each tuple lists what a listener receives: the whole envelope, its decoded body, or nothing.
 * ROOM_ONLINE_INFO carries nothing, so its listeners read playerList.
 */
declare module '#core/events.ts' {
  interface DispatcherEvents {
    [TABLE_EVENT.JOIN_ROOM]: [message: DGameResp];
    [TABLE_EVENT.LEAVE_ROOM]: [message: DGameResp];
    [TABLE_EVENT.JOIN_TABLE]: [desk: Desk];
    [TABLE_EVENT.LEAVE_TABLE]: [message: DGameResp];
    [TABLE_EVENT.DESK_CHANGE]: [desk: Desk];
    [TABLE_EVENT.DESK_INFO]: [message: DGameResp];
    [TABLE_EVENT.PLAYER_READY]: [message: DGameResp];
    [TABLE_EVENT.DESK_LIST_REFRESH]: [message: DGameResp];
    [TABLE_EVENT.ROOM_ONLINE_INFO]: [];
    [TABLE_EVENT.ROOM_INFO_CHANGE]: [player: RoomPlayer];
    [TABLE_EVENT.ROOM_INVITE]: [invitation: TableInvite];
    [TABLE_EVENT.ROOM_INVITE_CNF]: [answer: TableInviteAnswer];
  }
}

/** These count whoever they are addressed to; all others must list the player in `to_id`. */
const BROADCASTS: readonly GameOp[] = [
  GameOp.DESK_CHANGE,
  GameOp.GAME_START,
  GameOp.DESK_LIST_REFRESH,
  GameOp.CHANGE_TABLE,
  GameOp.ROOM_ONLIE,
  GameOp.ROOM_CHANGE,
];

/**
 * A desk without a player list seats nobody, which gives false rather than undefined.
 */
function seatsUser(desk: Desk): boolean {
  return !!desk.playerDTOList?.some(({ playerId }) => playerId === DUser.playerId);
}

/** Keeps the room of seat tables that the player is in, and passes its news on to the screens as `TABLE_EVENT`s. */
export class C_TableMgr extends Owner {
  @observable roomInfo: TableRoom | undefined = undefined;
  /** The player's own desk. */
  @observable deskInfo: Desk | undefined = undefined;
  @observable playerList: readonly RoomPlayer[] = [];
  /**
   * Set on joining a room and by each desk taken through gameDeskInfo. It outlasts the desk when
   * the player leaves his table, until forgetRoom empties it.
   */
  ruleId: Id | undefined;
  private readonly readiness = new Said(this);

  /**
   * These go straight to the socket, without the lock that joinTable and changeTable hold until
   * their answer comes.
   */
  readonly joinRoom = CSocket.reqJoinRoom;
  readonly leaveRoom = CSocket.reqLeaveRoom;
  readonly leaveTable = CSocket.reqLeaveTable;
  readonly reqTableInfo = CSocket.reqTableInfo;
  readonly getRoomOnlineInfo = CSocket.reqRoomOnline;
  readonly reqRoomFastStart = CSocket.reqRoomFastStart;
  readonly reqInvite = CSocket.reqInvite;
  readonly reqInviteCnf = CSocket.reqInviteCnf;

  get deskId(): Id | undefined {
    return this.deskInfo?.deskId;
  }

  /**
   * Taking a desk through this setter keeps ruleId in step with it. Code that drops the desk
   * writes deskInfo directly and so leaves ruleId standing.
   */
  set gameDeskInfo(desk: Desk) {
    this.deskInfo = desk;
    this.ruleId = desk.ruleId;
  }

  init(): void {
    // Drops what an earlier init registered, so that no message is handled twice.
    this.release();
    this.hear(GameOp.JOIN_ROOM, (room, message) => {
      this.ruleId = room.ruleId;
      this.takeRoom(room);
      Dispatcher.dispatch(TABLE_EVENT.JOIN_ROOM, message);
      // Must follow takeRoom: the condition given in reqTableReady reads deskId and the desk's
      // state, which takeRoom has just renewed.
      this.readiness.repeat();
    });
    this.hear(GameOp.LEAVE_ROOM, (_, message) => {
      this.forgetRoom();
      Dispatcher.dispatch(TABLE_EVENT.LEAVE_ROOM, message);
    });
    this.hear(GameOp.DESK_LIST_REFRESH, (room, message) => {
      this.takeRoom(room);
      Dispatcher.dispatch(TABLE_EVENT.DESK_LIST_REFRESH, message);
    });
    this.hear(GameOp.JOIN_TABLE, (desk) => {
      this.gameDeskInfo = desk;
      Dispatcher.dispatch(TABLE_EVENT.JOIN_TABLE, desk);
    });
    this.hear(GameOp.LEAVE_TABLE, (_, message) => {
      // Another player's departure is passed on too, but only the user's own empties his desk and
      // his readiness.
      if (message.from_id === DUser.playerId) {
        this.deskInfo = undefined;
        this.readiness.forget();
      }
      Dispatcher.dispatch(TABLE_EVENT.LEAVE_TABLE, message);
    });
    this.hear(GameOp.ROOM_ONLIE, (players) => {
      // A body that is not an array empties the list. Null entries are dropped, because
      // onRoomChange reads playerId from each one.
      this.playerList = Array.isArray(players) ? players.filter(Boolean) : [];
      Dispatcher.dispatch(TABLE_EVENT.ROOM_ONLINE_INFO);
    });
    this.hear(GameOp.DESK_CHANGE, this.onDeskChange);
    this.hear(GameOp.DESK_INFO, this.onDeskInfo);
    this.hear(GameOp.TABLE_FAST_START, this.onFastStart);
    this.hear(GameOp.ROOM_CHANGE, this.onRoomChange);
    // A start that is replayed from a recording opens nothing, and a review does not keep the player from his own game.
    this.hear(GameOp.GAME_START, ({ t }, message, isReplayed) => {
      if (t === GameKind.sudoku && !isReplayed && uicenter.hold < Hold.place)
        CGameMgr.getMgrByGameType(t)?.startSeatGame?.(message);
    });
    // The new desk comes with a later DESK_CHANGE.
    this.hear(GameOp.CHANGE_TABLE);
    this.hear(GameOp.PLAYER_READY, (_, message) => Dispatcher.dispatch(TABLE_EVENT.PLAYER_READY, message));
    this.hear(GameOp.ROOM_INVITE, (invitation) => Dispatcher.dispatch(TABLE_EVENT.ROOM_INVITE, invitation));
    this.hear(GameOp.ROOM_INVITE_CNF, (answer) => Dispatcher.dispatch(TABLE_EVENT.ROOM_INVITE_CNF, answer));
  }

  clear(): void {
    this.forgetRoom();
    this.release();
  }

  forgetRoom(): void {
    this.roomInfo = undefined;
    this.deskInfo = undefined;
    this.ruleId = undefined;
    this.readiness.forget();
  }

  joinTable(kind: GameKind, ruleId: Id, deskId: Id): void {
    this.awaitAnswer(GameOp.JOIN_TABLE, CSocket.reqJoinTable(kind, ruleId, deskId));
  }

  changeTable(kind: GameKind, ruleId: Id, deskId: Id, replaceDeskId: Id): void {
    this.awaitAnswer(GameOp.CHANGE_TABLE, CSocket.reqChangeTable(kind, ruleId, deskId, replaceDeskId));
  }

  reqTableReady(kind: GameKind, ruleId: Id, deskId: Id, isReady: 0 | 1): void {
    const send = () => CSocket.reqTableReady(kind, ruleId, deskId, isReady);
    // Readiness is worth saying again only while the user still holds this very desk and play has
    // not begun. With isReady 0 this is false from the start.
    const stillStands = () => !!isReady && this.deskId === deskId && this.deskInfo?.state !== PLAYING;
    this.awaitAnswer(GameOp.PLAYER_READY, this.readiness.say(GameOp.PLAYER_READY, send, stillStands));
  }

  showSeatHall(rule: SeatRule, isReconnect = false, deskId?: Id): void {
    uicenter.show('SudokuSeatHall', UILayer.sceneTop, { data: { rule, isReconnect, deskId }, tween: false });
  }

  /**
   * Locks the interface until the answer to this one request settles. The promise is not awaited,
   * since the answer's content is dealt with by the handlers from init.
   */
  private awaitAnswer(op: MessageOp, requestId: string): void {
    void uicenter.lockWhile(this, answerTo(op, requestId));
  }

  private hear<Op extends MessageOp>(
    op: Op,
    handler?: (body: BodyOf<Op>, message: DGameResp, isReplayed: boolean) => void,
  ): void {
    hear(this, op, (body, message, kind) => {
      // An operation outside BROADCASTS that does not name the user in to_id stops here, so he is
      // not shown refusals meant for others either.
      if (!BROADCASTS.includes(op) && !message.to_id?.includes(DUser.playerId)) return;
      if (message.code !== GameRespCode.SUCCESS) {
        if (message.msg) uicenter.createWaitBox(message.msg);
        return;
      }
      // Runs after the refusal check, so an operation heard without a handler still shows its
      // refusals. The call with this is what lets init pass methods such as onDeskChange unbound.
      if (body !== undefined) handler?.call(this, body, message, kind === GameKind.unknown);
    });
  }

  /**
   * Takes over a full room and derives the user's desk from it. If no desk seats him, a held desk
   * is dropped only when it belongs to this room's rule; ids are compared as text, so 7 matches
   * "7".
   */
  private takeRoom(room: TableRoom): void {
    this.roomInfo = room;
    const own = room.deskDtoList?.find(seatsUser);
    if (own) this.gameDeskInfo = own;
    // The seat has been given up for him while he was away.
    else if (String(this.deskInfo?.ruleId) === String(room.ruleId)) this.deskInfo = undefined;
  }

  private onDeskChange(desk: Desk): void {
    if (seatsUser(desk)) this.gameDeskInfo = desk;
    // Swaps the changed desk into its old position; a desk that the list does not hold is not
    // added.
    const deskDtoList = this.roomInfo?.deskDtoList?.map((held) => (held.deskId === desk.deskId ? desk : held));
    // Assigns a new object instead of altering the held one, and does nothing while there is no
    // room.
    this.roomInfo &&= { ...this.roomInfo, deskDtoList };
    Dispatcher.dispatch(TABLE_EVENT.DESK_CHANGE, desk);
  }

  private onDeskInfo(desk: Desk, message: DGameResp): void {
    this.gameDeskInfo = desk;
    Dispatcher.dispatch(TABLE_EVENT.DESK_INFO, message);
  }

  private onFastStart(desk: Desk, message: DGameResp): void {
    // The desk has to be taken over before readiness is sent, because the condition in
    // reqTableReady compares deskId with it. Kind and rule come from the room, so without a room
    // no readiness goes out.
    this.onDeskInfo(desk, message);
    if (this.roomInfo) this.reqTableReady(this.roomInfo.type, this.roomInfo.ruleId, desk.deskId, 1);
  }

  private onRoomChange(player: RoomPlayer): void {
    const list = this.playerList;
    const isHe = ({ playerId }: RoomPlayer) => playerId === player.playerId;
    // From [A, B], news of B gives [A, new B], news of an unknown C then appends C, and A with
    // LEFT_ROOM leaves [new B, C].
    if (player.online === LEFT_ROOM) this.playerList = list.filter((other) => !isHe(other));
    else this.playerList = list.some(isHe) ? list.map((other) => (isHe(other) ? player : other)) : [...list, player];
    Dispatcher.dispatch(TABLE_EVENT.ROOM_INFO_CHANGE, player);
  }
}

export const CTableMgr = new C_TableMgr();
