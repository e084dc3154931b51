import { Service } from '../context.ts';

/** How many of each shop product a player holds. */
export class Inventory extends Service {
  private readonly counts = this.db.collection<number>('inventory');

  count(playerId: string, productId: number): number {
    return this.counts.get(`${playerId}:${productId}`) ?? 0;
  }

  add(playerId: string, productId: number, count = 1): void {
    this.counts.put(`${playerId}:${productId}`, this.count(playerId, productId) + count);
  }
}
