/*
 * Counts, spends and gives out hint bags, which lie in the player's inventory, and limits what
 * sharing earns in a day.
 */
import type { ReplyOf } from '#protocol/replies.ts';
import type { PropBillState } from '#protocol/spending.ts';
import { dayOf } from '../calendar.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { KIT } from '../shop/catalogue.ts';
import { Inventory } from '../shop/inventory.ts';

const SHARES_A_DAY = 3;
const BAGS_A_SHARE = 2;

/** The hint bags, of which a player has one stock for all games. */
export class Hints extends Service {
  private readonly shares = this.db.collection<{ day: number; count: number }>('level_shares');
  private readonly inventory = this.ctx.service(Inventory);

  count(playerId: string): number {
    return this.inventory.count(playerId, KIT.productId);
  }

  /** Refuses to take more than there are. */
  add(playerId: string, change: number, state?: PropBillState): void {
    // With one bag, a change of -1 leaves 0 and passes; -2 would leave -1 and is refused.
    if (this.count(playerId) + change < 0) refuse('锦囊不足');
    this.inventory.add(playerId, KIT.productId, change, state);
  }

  rewardShare(playerId: string): ReplyOf<'reqCheckPointAddTips'> {
    const day = dayOf(this.clock.now());
    const earlier = this.shares.get(playerId);
    // A count from another day is taken as 0, so nothing has to reset it at midnight. The day's
    // first share answers 2 remaining and the third 0; from the fourth on it is -1, with nothing
    // stored and no bags.
    const count = (earlier?.day === day ? earlier.count : 0) + 1;
    if (count <= SHARES_A_DAY) {
      this.db.transaction(() => {
        this.shares.put(playerId, { day, count });
        this.add(playerId, BAGS_A_SHARE);
      });
    }
    return { remaining: Math.max(-1, SHARES_A_DAY - count), tips: this.count(playerId) };
  }

  /**
   * Only the share count goes here; the bags belong to the inventory.
   */
  forget(playerId: string): void {
    this.shares.remove(playerId);
  }
}
