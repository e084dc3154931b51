import { LHttpAPI } from '#net/http/api.ts';
import { failure, type HttpResult } from '#net/http/result.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { HttpCode } from '#protocol/http.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { RankCheckCode } from '#protocol/replies/online-game.ts';

/** The player's unfinished game or exam. */
export const DGameCheck = {
  req: () => LHttpAPI.getGaming(),
};

/** Whether the player has a rating in a game yet. Without one it fails with `RankCheckCode.unplaced`. */
export const DLevelCheck = {
  async req(kind: GameKind): Promise<HttpResult> {
    const reply = await LHttpAPI.checkRank(kind);
    if (!reply.ok || reply.data?.code === RankCheckCode.placed) return reply;
    return failure({ ...reply.reply, code: reply.data?.code ?? HttpCode.unreachable, msg: reply.data?.msg });
  },
  reqUpdate: (rank: Id, kind: GameKind) => LHttpAPI.updateRank(rank, kind),
};
