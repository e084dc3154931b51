import { Service } from '../context.ts';
import type { Table } from './table.ts';

/** Every few seconds a board game's page compares notes with the server, which also mends the page's own faults. */
export class PeriodicChecks extends Service {
  /** A journey turns it off, so that such a fault shows. */
  bringNews = true;
  /** Who has had a running game's record since he came to its table. */
  private readonly informed = new WeakMap<Table, Set<string>>();

  inform(table: Table, playerId: string): void {
    if (table.isPlaying) this.informed.set(table, (this.informed.get(table) ?? new Set<string>()).add(playerId));
  }

  /** After a login the next request is no routine one. */
  forget(table: Table, playerId: string): void {
    this.informed.get(table)?.delete(playerId);
  }

  isIgnored(table: Table, playerId: string): boolean {
    return !this.bringNews && !!this.informed.get(table)?.has(playerId);
  }
}
