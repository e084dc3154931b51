import type { PlayableKind } from '#protocol/kinds.ts';
import { LEVEL_ITEM_PRICE } from '#protocol/replies/levels.ts';
import { ShopCode } from '#protocol/replies/shop.ts';
import { DMallSignScene, DMallSignType } from '#protocol/spending.ts';
import { HOUR } from '../calendar.ts';
import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';

// The app's help box names both figures.
const FULL = 5;
export const REFILL_MS = HOUR / 2;

interface Stock {
  playerId: string;
  count: number;
  /** When the next point began to grow. */
  since: number;
}

/** Each player's life points, by game. */
export class Lives extends Service {
  private readonly stocks = this.db.collection<Stock>('level_lives');

  count(playerId: string, kind: PlayableKind): number {
    return this.stock(playerId, kind).count;
  }

  /** Refuses to take more than there are. */
  add(playerId: string, kind: PlayableKind, change: number): void {
    const stock = this.stock(playerId, kind);
    if (stock.count + change < 0) refuse('生命值不足');
    this.stocks.put(`${playerId}:${kind}`, { ...stock, count: stock.count + change });
  }

  /** Gives the gold that is left. */
  buy(playerId: string, kind: PlayableKind, count: number): number {
    const cause = { type: DMallSignType.RUSH_POINT_HEALTH, scene: DMallSignScene.PASS_POINT, chessType: kind };
    return this.db.transaction(() => {
      this.add(playerId, kind, count);
      const players = this.ctx.service(Players);
      return players.debit(playerId, 'goldCoin', count * LEVEL_ITEM_PRICE, cause, ShopCode.shortOfGold).goldCoin;
    });
  }

  forget(playerId: string): void {
    this.stocks.removeWhere('playerId', playerId);
  }

  private stock(playerId: string, kind: PlayableKind): Stock {
    const now = this.clock.now();
    const { count, since } = this.stocks.get(`${playerId}:${kind}`) ?? { count: FULL, since: now };
    // Nobody knows how long ago one was spent while the machine's clock was ahead.
    const grown = since > now + REFILL_MS ? FULL : Math.max(0, Math.floor((now - since) / REFILL_MS));
    if (count + grown >= FULL) return { playerId, count: Math.max(count, FULL), since: now };
    return { playerId, count: count + grown, since: since + grown * REFILL_MS };
  }
}
