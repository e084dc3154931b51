import type { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { uicenter } from '#ui/uicenter.ts';

/** The times that the server offers for rooms and queues, of every game. */
export const DJoinRule = {
  reqRoomRule: (owner: Owner) => uicenter.lockWhile(owner, LHttpAPI.reqJoinRule()),
};

/** A competition with its rounds. */
export const DMatchRule = {
  req: (code: Id) => LHttpAPI.getCompetitionRule(code),
};
