import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp, JsonObject } from '#protocol/envelope.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { type GameOp, localToSvrOp } from '#protocol/operations.ts';
import type { Params } from '../params.ts';

/** A reply or push, before it is numbered and sealed. */
export interface Message {
  op: GameOp;
  kind?: GameKind;
  /** Success unless given. */
  code?: number;
  msg?: string;
  /** Sent as its JSON text. */
  body?: unknown;
  requestId?: string;
  fromId?: string;
  toId?: readonly string[];
  groupId?: string;
  roomId?: string;
}

/** One request of a logged-in player. */
export interface SocketRequest {
  /** From the login, never from the frame. */
  readonly playerId: string;
  readonly op: GameOp;
  readonly kind: GameKind;
  readonly requestId: string;
  readonly groupId: string;
  readonly roomId: string;
  readonly toId: readonly string[];
  /** Outside input: read it through `params`, which refuses bad values. */
  readonly body: JsonObject;
  readonly params: Params;
  /** The answer under this request's operation, kind and ids, for pushing to others as well. */
  answer(body?: unknown, changes?: Partial<Message>): Message;
  /** Sends the answer to the asker alone. */
  reply(body?: unknown, changes?: Partial<Message>): void;
  /** `msg` is shown to the player. */
  fail(msg: string, code?: number): void;
}

/** The message as a client's listeners will get it. */
export function toResp(message: Message, timestamp: number): DGameResp {
  return {
    op: localToSvrOp(message.op, message.kind),
    code: message.code ?? GameRespCode.SUCCESS,
    msg: message.msg,
    body: message.body === undefined ? undefined : JSON.stringify(message.body),
    request_id: message.requestId || undefined,
    from_id: message.fromId || undefined,
    to_id: message.toId?.length ? message.toId : undefined,
    group_id: message.groupId || undefined,
    room_id: message.roomId || undefined,
    timestamp,
  };
}
