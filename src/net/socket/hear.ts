import { Logger } from '#core/log/log.ts';
import { getJson, isRecord } from '#core/util/objects.ts';
import type { Owner } from '#engine/owner.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { BodyOf } from '#protocol/game.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { normalized } from '#protocol/normalized.ts';
import { FConst, type MessageOp } from '#protocol/operations.ts';
import { CSocket } from './socket.ts';

/** A recorded game is replayed as messages of the kind `unknown`. One that seeks sets `instant`: no delays, no effects. */
export type MessageHandler<Op, Body = BodyOf<Op>> = (
  body: Body | undefined,
  message: DGameResp,
  kind: GameKind,
  instant: boolean,
) => unknown;

/** A message's body; nothing when it has none. Its shape is the server's promise for that operation. */
export function jsonFromResp<Op extends MessageOp, Body = BodyOf<Op>>(op: Op, message: DGameResp): Body | undefined;
export function jsonFromResp(op: MessageOp, { body }: DGameResp): unknown {
  const json = normalized(getJson(body || undefined));
  if (isRecord(json) || Array.isArray(json)) return json;
  if (body) Logger.warn('CSocket', 'dropped an unreadable body', op);
  return undefined;
}

/** Hears an operation of all games, whatever its code, for as long as `owner` lives. */
export function hear<Op extends MessageOp, Body = BodyOf<Op>>(
  owner: Owner,
  op: Op,
  handler: MessageHandler<Op, NoInfer<Body>>,
): void {
  owner.listen(CSocket, FConst.gameEvent.get(op), (message, kind, instant = false) =>
    handler.call(owner, jsonFromResp<Op, Body>(op, message), message, kind, instant),
  );
}
