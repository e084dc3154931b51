/*
 * Turns chat messages from the socket into typed records and keeps the latest of each kind in an
 * observable field. The constructor registers a handler for each of four operations, and the
 * instance made at the end does so as soon as the module loads. Handlers read the loosely typed
 * body through converting helpers and then assign a new object, which is what observers react to.
 * A game message also runs through the live-message handler, so it sets two fields. Saving to
 * local history is a separate step that callers ask for.
 */
import { Dispatcher, TEACH_LIVE_EVENT } from '#core/events.ts';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { asText, numberOf } from '#core/util/objects.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { ChatType, type MsgType } from '#protocol/chat.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp, JsonObject } from '#protocol/envelope.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { hear } from '../socket/hear.ts';

export interface PublicMsg {
  /** The sender. */
  id: string;
  msgId: string;
  groupId: string;
  name: string;
  avatar: string;
  content: string;
  chatType: ChatType;
  msgType: MsgType;
  sysType: string;
  url: string;
  step: string;
  /** Milliseconds. */
  createAt: number;
}

export interface PrivateMsg {
  /** The sender. */
  id: string;
  /** The other party of the conversation. */
  keyId: string;
  msgId: string;
  nickName: string;
  avatar: string;
  content: string;
  sendTime: string | number;
}

export interface DTeachReceiveMsg {
  /** The game's group, or the class's room. */
  keyId: string;
  nickName: string;
  content: string;
  type: number;
  book: string;
  step: string;
}

/** A school message. */
export interface DNetWorkMsg {
  /** The other party of the conversation. */
  keyId: string;
  schoolId: string;
  sendId: string;
  receiveId: string;
  nameNick: string;
  avatar: string;
  content: string;
  sendTime: string | number;
}

/** A message that the player sent files under its receiver, one received under its sender. */
function partnerOf({ from_id = '', to_id = [] }: DGameResp): string {
  // With `to_id` ['me'] no other receiver is found, so the sender is the partner; with ['b'] it is
  // `b`. A missing list counts as empty and gives the sender as well.
  return to_id.findLast((id) => id !== DUser.playerId) ?? from_id;
}

/**
 * True means that a box was shown and the caller should stop. A failure without text gives false,
 * so its body is still handled.
 */
function showRefusal({ code, msg }: DGameResp): boolean {
  if (code === GameRespCode.SUCCESS || !msg) return false;
  uicenter.createWaitBox(msg);
  return true;
}

/**
 * Numbers stay numbers and anything else becomes text, so readers of `sendTime` must cope with
 * both.
 */
function timeOf(value: unknown): string | number {
  return typeof value === 'number' ? value : asText(value);
}

function appendToHistory(key: string, message: object): void {
  // The whole list is read, copied with the message at its end, and written back. A stored value
  // that is not an array counts as an empty history and is replaced.
  const history = DCache.getLocalDataByJson(key);
  DCache.setLocalDataByJson(key, [...(Array.isArray(history) ? history : []), message]);
}

/** Holds the latest chat message of each kind. Every message is a new record, so two equal ones notify twice. */
export class CMsgListener extends Owner {
  @observable newPublicMsg: PublicMsg | undefined;
  @observable newPrivateMsg: PrivateMsg | undefined;
  @observable newTeachMsg: DTeachReceiveMsg | undefined;
  @observable newNetWorkMsg: DNetWorkMsg | undefined;

  constructor() {
    super();
    hear(this, GameOp.MSG, this.onMsg);
    hear(this, GameOp.PRIVATE_MSG, this.onPrivateMsg);
    hear(this, GameOp.NET_WORK_MSG, this.onNetWorkMsg);
    hear(this, GameOp.LIVE_MESSAGE, this.onLiveMsg);
  }

  saveChatLocal(peerId: string, message: PrivateMsg): void {
    appendToHistory(UserCacheType.chatLocalData + peerId, message);
  }

  /**
   * The key puts `second` before `first`, so swapping the arguments leads to a different history.
   */
  saveNetWorkMsgLocal(first: string, second: string, message: DNetWorkMsg): void {
    appendToHistory(UserCacheType.netWorkMsgLocalData + second + first, message);
  }

  private onMsg(body: JsonObject | undefined, message: DGameResp): void {
    if (showRefusal(message)) return;
    const chatType = numberOf(body?.c);
    // Tested before either field is assigned, so a comment on the game leaves both as they were.
    if (!body || (chatType !== ChatType.PUBLIC && chatType !== ChatType.GIFT)) return;
    // Sets `newTeachMsg` before `newPublicMsg`, so an observer of the public message already finds
    // its teaching counterpart in place.
    this.onLiveMsg(body, message);
    this.newPublicMsg = {
      id: message.from_id ?? '',
      msgId: asText(body.id),
      groupId: message.group_id ?? '',
      name: asText(body.n),
      avatar: asText(body.a),
      content: asText(body.ct),
      chatType,
      msgType: numberOf(body.t),
      sysType: asText(body.sysType),
      url: asText(body.url),
      step: asText(body.step),
      createAt: Math.trunc(numberOf(body.d)),
    };
  }

  private onPrivateMsg(body: JsonObject | undefined, message: DGameResp): void {
    if (!body) return;
    this.newPrivateMsg = {
      id: message.from_id ?? '',
      keyId: partnerOf(message),
      msgId: asText(body.id),
      nickName: asText(body.nickName),
      avatar: asText(body.avatar),
      content: asText(body.content),
      sendTime: timeOf(body.sendTime),
    };
  }

  private onNetWorkMsg(body: JsonObject | undefined, message: DGameResp): void {
    if (!body) return;
    this.newNetWorkMsg = {
      keyId: partnerOf(message),
      schoolId: asText(body.schoolId),
      sendId: asText(body.sendId),
      receiveId: asText(body.receiveId),
      nameNick: asText(body.nameNick),
      avatar: asText(body.avatar),
      content: asText(body.content),
      sendTime: timeOf(body.sendTime),
    };
    // Comes after the assignment because the event carries no data: its listeners have to read the
    // record from the field.
    Dispatcher.dispatch(TEACH_LIVE_EVENT.NET_WORK_MSG);
  }

  private onLiveMsg(body: JsonObject | undefined, message: DGameResp): void {
    if (showRefusal(message) || !body) return;
    // Serves live messages and the game messages that `onMsg` passes on, which differ in where the
    // key comes from. The long body names win over the short ones, and an empty long name also
    // falls back to the short one.
    this.newTeachMsg = {
      keyId: (message.op === GameOp.MSG ? message.group_id : message.room_id) ?? '',
      nickName: asText(body.nickName || body.n),
      content: asText(body.content || body.ct),
      type: numberOf(body.type),
      book: asText(body.book),
      step: asText(body.step),
    };
  }
}

/** Listens for the whole run. */
export const SocketListener = new CMsgListener();
