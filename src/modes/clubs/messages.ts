import { DUser } from '#core/user.ts';
import type { Owner } from '#engine/owner.ts';
import { hear } from '#net/socket/hear.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { BodyOf } from '#protocol/game.ts';
import type { MessageOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Who has caused a message. An answer need not name its asker, but only an answer names a request. */
export const senderOf = ({ from_id, request_id }: DGameResp): string | undefined =>
  from_id || (request_id ? DUser.playerId : undefined);

export const isOwn = (message: DGameResp): boolean => senderOf(message) === DUser.playerId;

export function tellRefusal({ msg }: DGameResp): void {
  if (msg) uicenter.createWaitBox(msg);
}

/** Hears a club operation of either game, whoever has caused it. */
export function hearClub<Op extends MessageOp>(
  owner: Owner,
  op: Op,
  onSuccess: (body: BodyOf<Op> | undefined, message: DGameResp) => unknown,
  onFailure: (message: DGameResp) => unknown = tellRefusal,
): void {
  hear(owner, op, (body, message) =>
    message.code === GameRespCode.SUCCESS ? onSuccess(body, message) : onFailure(message),
  );
}
