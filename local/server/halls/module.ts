/*
 * Serves the notices of the halls and lets a player see and collect gold that is owed to him.
 */
import { GameKind } from '#protocol/kinds.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { type Context, Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';

const NOTICES = ['欢迎来到枰澜！棋力测评全天开放，以棋定级，步步高升。', '请文明对局，使用软件作弊将被禁止对局。'];
const SUDOKU_NOTICES = ['欢迎来到枰澜数独！金币场全天开放，入座即可开局。', '初学数独？先到数独教学看看排除法吧。'];

/** Gold owed for the hint bags of the old endgame challenge. */
export class Refunds extends Service {
  private readonly owed = this.db.collection<{ coins: number }>('endgame_refunds');

  /**
   * Sets the amount and does not add to it: owing 50 after 30 leaves 50.
   */
  owe(playerId: string, coins: number): void {
    this.owed.put(playerId, { coins });
  }

  of(playerId: string): number {
    return this.owed.get(playerId)?.coins ?? 0;
  }

  /**
   * A debt of zero is refused just like a missing one. Removal and credit share a transaction, so
   * a second claim finds nothing, and a failed credit leaves the debt in place.
   */
  pay(playerId: string): void {
    this.db.transaction(() => {
      const coins = this.of(playerId) || refuse('没有可领取的金币');
      this.owed.remove(playerId);
      this.ctx.service(Players).credit(playerId, 'goldCoin', coins, { type: DMallSignType.SEND });
    });
  }
}

export default function hallRoutes(routes: Routes, ctx: Context): void {
  const refunds = () => ctx.service(Refunds);
  routes.get('api/sudoku/find_race_lamp', ({ params }) => {
    // Any other type, or none, gets the general notices.
    const notices = params.optionalInt('type') === GameKind.sudoku ? SUDOKU_NOTICES : NOTICES;
    return notices.map((content) => ({ content }));
  });
  routes.get('api/check/point/queryRefundableCoin', ({ player }) => refunds().of(player.playerId));
  routes.get('api/check/point/receiveSilkBagCoin', ({ player }) => refunds().pay(player.playerId));
}
