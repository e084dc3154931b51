import type { GameKind } from '#protocol/kinds.ts';
import type { GameOp } from '#protocol/operations.ts';

/** Rules, desks and club rooms are numbered by the server; callers pass their ids on as they got them. */
export type Id = string | number;

/** The caller's own record, sent as its JSON text. */
export type Body = object | '' | null | undefined;

export type Receivers = string | readonly string[];

export interface RequestParts {
  body?: Body;
  groupId?: Id;
  toId?: Receivers;
  roomId?: Id;
}

/** Sends one request. Returns its id, or empty text when nothing went out. */
export type Ask = (op: GameOp, kind: GameKind, parts?: RequestParts) => string;
