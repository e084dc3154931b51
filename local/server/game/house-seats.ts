import type { Cancel } from '../clock.ts';
import { between } from './chance.ts';
import type { Seat } from './game.ts';
import type { HouseAction } from './plugin.ts';
import type { Table } from './table.ts';

const SHORTEST_PAUSE = 1000;
const LONGEST_PAUSE = 2500;

/** Plays for the house players of a table. */
export class HouseSeats {
  private readonly pausing = new Map<Seat, Cancel>();
  private readonly thinking = new Set<Seat>();
  private changes = 0;

  constructor(private readonly table: Table) {}

  /** After every change. A pause that has begun runs on, or a quick rival in a game without turns would starve it. */
  review(): void {
    const { table } = this;
    this.changes++;
    for (const seat of table.game.seats) {
      if (!this.isAwaited(seat)) {
        this.pausing.get(seat)?.();
        this.pausing.delete(seat);
      } else if (!this.pausing.has(seat) && !this.thinking.has(seat)) {
        const pause = table.rules.pace?.(seat) ?? between(SHORTEST_PAUSE, LONGEST_PAUSE);
        this.pausing.set(
          seat,
          table.ctx.clock.after(Math.round(pause), () => this.think(seat)),
        );
      }
    }
  }

  private isAwaited(seat: Seat): boolean {
    const { isRunning, offers, rules } = this.table;
    return seat.house && isRunning && !offers.isOpen && (rules.awaits?.(seat) ?? rules.turn() === seat.color);
  }

  private async think(seat: Seat): Promise<void> {
    const { changes } = this;
    this.pausing.delete(seat);
    const thought = this.table.rules.think(seat);
    if (!(thought instanceof Promise)) return this.act(seat, thought);
    this.thinking.add(seat);
    const action = await thought.finally(() => this.thinking.delete(seat));
    if (changes === this.changes) this.act(seat, action);
    else this.review();
  }

  private act(seat: Seat, action: HouseAction): void {
    if (typeof action === 'string') this.table.play(seat, action);
    else this.table.change(action);
  }
}
