/*
 * Registers three routes that keep one-off facts about a player. Guide progress lives on the
 * player himself, while the chosen go rank lives in the rank_placements collection, which both
 * rank routes consult through isPlaced. Each change is written in one transaction with the coins
 * or points that go with it.
 */
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { RankCheckCode } from '#protocol/replies/online-game.ts';
import { DMallSignType } from '#protocol/spending.ts';
import type { Context } from '../context.ts';
import { LADDERS } from '../players/levels.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';

const GUIDE_DONE = 2;
const GUIDE_REWARD = 10_000;

/** What a player does once: finish the guide, and name the go rank that he starts from. */
export function serveNewcomers(routes: Routes, ctx: Context): void {
  const players = ctx.service(Players);
  const placements = ctx.db.collection<string>('rank_placements');
  // Every kind but go counts as placed, so the check passes for it and an update is refused.
  const isPlaced = (playerId: string, kind: PlayableKind) => kind !== GameKind.go || !!placements.get(playerId);

  routes.post('api/game/guide', ({ player: { playerId, guideState }, params }) => {
    const state = params.int('state', { min: 0, max: GUIDE_DONE });
    // The state never goes back, so the reward is paid once.
    if (state <= guideState) return;
    ctx.db.transaction(() => {
      players.update(playerId, { guideState: state });
      if (state === GUIDE_DONE) players.credit(playerId, 'goldCoin', GUIDE_REWARD, { type: DMallSignType.SEND });
    });
  });

  routes.get('api/rank/check', ({ player, params }) =>
    isPlaced(player.playerId, params.kind('type'))
      ? { code: RankCheckCode.placed }
      : { code: RankCheckCode.unplaced, msg: '请先设置棋力' },
  );

  routes.post('api/rank/update', ({ player: { playerId, ratings }, params }) => {
    const kind = params.kind('type');
    const rank = params.text('rank');
    if (isPlaced(playerId, kind)) refuse('棋力已设置，不能修改');
    const levels = LADDERS[kind].ability;
    const level = levels.find(({ name }) => name === rank) ?? refuse('没有这个级别');
    // From the foot of his rank, his first loss would demote him.
    const score = Math.floor((level.from + (levels[levels.indexOf(level) + 1] ?? level).from) / 2);
    ctx.db.transaction(() => {
      placements.put(playerId, rank);
      // addScore gets a difference, so the present ability is taken off: for a score of 150 and an
      // ability of 20 it is 130.
      players.addScore(playerId, kind, 'ability', score - ratings[kind].ability);
    });
    return { code: RankCheckCode.placed };
  });
}
