import { Service } from '../context.ts';
import type { Table } from './table.ts';

/** What is asked sooner after the last answer is no routine check: whoever opens a link looks first, and then goes there. */
const SHORTEST_PAUSE = 2000;

/** Every few seconds a board game's page compares notes with the server, which also mends the page's own faults. */
export class PeriodicChecks extends Service {
  /** A journey turns it off, so that such a fault shows. */
  bringNews = true;
  /** When each player has last had a running game's record since he came to its table. */
  private readonly informed = new WeakMap<Table, Map<string, number>>();

  inform(table: Table, playerId: string): void {
    if (!table.isPlaying) return;
    const times = this.informed.get(table) ?? new Map<string, number>();
    this.informed.set(table, times.set(playerId, this.clock.now()));
  }

  /** After a login the next request is no routine one. */
  forget(table: Table, playerId: string): void {
    this.informed.get(table)?.delete(playerId);
  }

  isIgnored(table: Table, playerId: string): boolean {
    const informedAt = this.informed.get(table)?.get(playerId) ?? Number.POSITIVE_INFINITY;
    return !this.bringNews && this.clock.now() - informedAt > SHORTEST_PAUSE;
  }
}
